using System.Text.RegularExpressions;

namespace Ostrel.Content.Tables;

/// <summary>
/// A named statement of the game with what its callers rely on: sample parameters to try it with and the columns it gives.
/// It is written in content/tables/sql as a comment line "-- Name(?='value', @id=1) -> column kind, ..." over its text.
/// </summary>
public sealed partial record Statement(
    Source At,
    string Name,
    string Sql,
    IReadOnlyList<(string Name, object Value)> Samples,
    IReadOnlyList<(string Name, string Kind)> Columns
)
{
    [GeneratedRegex(@"^-- (?<name>\w+)(?:\((?<samples>.*)\))?(?: -> (?<columns>.+))?$")]
    private static partial Regex Heading();

    public static List<Statement> ReadFile(string root, string path, Report report)
    {
        string file = Path.GetRelativePath(root, path);
        var statements = new List<Statement>();
        string[] lines = File.ReadAllLines(path);
        for (int i = 0; i < lines.Length; i++)
        {
            if (Heading().Match(lines[i]) is not { Success: true } heading)
                continue;
            var at = new Source(file, i + 1);
            string sql = string.Join('\n', lines.Skip(i + 1).TakeWhile(l => l.Length > 0)).TrimEnd(';');
            if (sql.Length == 0)
                report.Error(at, "no statement under its heading");
            else
                statements.Add(
                    new Statement(
                        at,
                        heading.Groups["name"].Value,
                        sql,
                        Samples(heading.Groups["samples"].Value),
                        Columns(heading.Groups["columns"].Value)
                    )
                );
        }

        return statements;

        static (string, object)[] Samples(string text) =>
            [
                .. Parts(text)
                    .Select(p => p.Split('=', 2))
                    .Select(p => (p[0], long.TryParse(p[1], out long n) ? (object)n : p[1].Trim('\''))),
            ];

        static (string, string)[] Columns(string text) => [.. Parts(text).Select(p => p.Split(' ')).Select(p => (p[0], p[1]))];

        static string[] Parts(string text) => text.Split(", ", StringSplitOptions.RemoveEmptyEntries);
    }
}
