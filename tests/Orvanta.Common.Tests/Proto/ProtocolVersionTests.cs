namespace Orvanta.Common.Tests.Proto;

/// <summary>
/// Clients and servers of one protocol version play together, whatever release they are from. So the file protocol.txt holds the
/// messages and commands of the version, and who changes them is reminded to raise it.
/// </summary>
public class ProtocolVersionTests
{
    private const string Known = "tests/Orvanta.Common.Tests/Proto/protocol.txt",
        Written = "out/protocol.txt";

    [Fact]
    public void Who_changes_the_protocol_decides_whether_its_version_is_raised()
    {
        string[] lines = [$"version {GameConstants.ProtocolVersion}", .. Commands(), .. Enumerations(), .. Messages()];
        Directory.CreateDirectory(Path.Combine(Repository.Root, "out"));
        File.WriteAllLines(Path.Combine(Repository.Root, Written), lines);

        HashSet<string> known = [.. File.ReadLines(Path.Combine(Repository.Root, Known)).SelectMany(Parts)],
            now = [.. lines.SelectMany(Parts)];
        string[] changes =
        [
            .. known.Except(now).Select(part => $"gone: {part}"),
            .. now.Except(known).Where(IsRefusedByOldPeers).Select(part => $"new: {part}"),
        ];
        Assert.True(
            changes.Length == 0,
            $"""
            Clients and servers of earlier releases don't know this:
            {string.Join('\n', changes)}
            If they can't play on without it, raise GameConstants.ProtocolVersion: see docs/release.md. Then: cp {Written} {Known}
            """
        );
    }

    private static IEnumerable<string> Commands() =>
        from line in File.ReadLines(Path.Combine(Repository.Root, "content/tables/commands.tsv"))
        where char.IsAsciiHexDigitUpper(line.FirstOrDefault('#'))
        select string.Join(' ', line.Split('\t').Take(5)).TrimEnd();

    private static IEnumerable<string> Enumerations() =>
        from type in SchemaFiles.Load().SelectMany(file => file.AllEnums)
        orderby type.Path
        select $"enum {type.Path}: {string.Join(", ", type.Members.Select(member => member.Value))}";

    private static IEnumerable<string> Messages() =>
        from message in SchemaFiles.Load().SelectMany(file => file.Messages)
        orderby message.Name
        let fields = message.Fields.Select(field => $"{field.Number} {(field.Repeated ? "repeated " : "")}{field.Type}")
        select $"message {message.Name}: {string.Join(", ", fields)}";

    /// <summary>Each member of an enumeration and field of a message by itself.</summary>
    private static IEnumerable<string> Parts(string line) =>
        line.Split(": ") is [var owner, var members] ? members.Split(", ").Select(member => $"{owner}: {member}") : [line];

    /// <summary>They pass on fields that they don't know, and ignore pushes.</summary>
    private static bool IsRefusedByOldPeers(string part) => part.Contains(" client") || part.StartsWith("enum ");
}
