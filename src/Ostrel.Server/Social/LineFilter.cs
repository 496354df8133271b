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
        (string text, string? id, string? name) = AccessoryLink.Split((line ?? "").Trim());
        PlayerAccessory? shown = long.TryParse(id, out long accessory)
            ? player.Get<PlayerAccessories>().Accessories.Find(held => held.Id == accessory)
            : null;
        if (text.Length + (name?.Length ?? 0) > LongestLine || text.Length == 0 && shown is null)
            throw new Refusal(Constants.MessageLengthLimited);
        string clean = words.Mask(AccessoryLink.Neutralise(text));
        return shown is null ? clean : $"{clean} {AccessoryLink.Write(shown, words.Mask(name!))}".TrimStart();
    }
}
