using System.Text.RegularExpressions;

namespace Ostrel.Rules.Social;

/// <summary>
/// An accessory that a line of the chat shows, written into it as <c>[url=ID]NAME[/url]</c>. The player's client sends the accessory's id. The
/// server puts the record in its place, so that everybody can look at what it was when it was shown.
/// </summary>
public static partial class AccessoryLink
{
    private const string Opening = "[url=";

    public static string Write(long accessoryId, string name) => Write($"{accessoryId}", name);

    public static string Write(PlayerAccessory accessory, string name) => Write(Protobuf.SerializeToHexString(accessory), name);

    /// <summary>Takes the link out of a line.</summary>
    /// <returns>The rest of the line; null twice when it has no link.</returns>
    public static (string Text, string? Id, string? Name) Split(string line) =>
        Form().Match(line) is { Success: true } link
            ? (line.Remove(link.Index, link.Length).Trim(), link.Groups["id"].Value, link.Groups["name"].Value)
            : (line, null, null);

    /// <summary>Makes sure that nothing in a text is read as a link.</summary>
    public static string Neutralise(string text) => text.Replace(Opening, "[url:", StringComparison.Ordinal);

    /// <returns>Null when it is no record.</returns>
    public static PlayerAccessory? Read(string? id)
    {
        try
        {
            return string.IsNullOrEmpty(id) ? null : Protobuf.DeserializeFromHexString<PlayerAccessory>(id);
        }
        catch (Exception fault) when (fault is FormatException or ProtoException)
        {
            return null;
        }
    }

    private static string Write(string id, string name) => $"{Opening}{id}]{name}[/url]";

    [GeneratedRegex(@"\[url=(?<id>\w+)\](?<name>[^\[\]]*)\[/url\]")]
    private static partial Regex Form();
}
