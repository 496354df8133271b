using Orvanta.Common.proto;
using Ostrel.Rules.Social;
using Ostrel.Server.World;

namespace Ostrel.Server.Social;

/// <summary>Checks a line of any chat before others read it: its length, its words, and the accessory that it shows.</summary>
public sealed class LineFilter(WordFilter words)
{
    private const int LongestLine = 200;

    /// <exception cref="Refusal">There is nothing to read, or too much.</exception>
    public string Clean(Player player, string? line)
    {
        string typed = (line ?? "").Trim();
        if (typed.Length is 0 or > LongestLine)
            throw new Refusal(Constants.MessageLengthLimited);
        (string text, string? id, string? name) = AccessoryLink.Split(typed);
        return
            long.TryParse(id, out long accessory)
            && player.Get<PlayerAccessories>().Accessories.Find(held => held.Id == accessory) is { } shown
            ? $"{Clean(text)} {AccessoryLink.Write(shown, words.Mask(name!))}".TrimStart()
            : Clean(typed);
    }

    private string Clean(string text) => words.Mask(AccessoryLink.Neutralise(text));
}
