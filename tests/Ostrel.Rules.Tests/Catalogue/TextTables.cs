using System.Globalization;

namespace Ostrel.Rules.Tests.Catalogue;

/// <summary>
/// Tables written as text: the columns' names, then a line for each row, with | between cells. A column that is not
/// written is 0 or empty, a statement that is not there has no rows.
/// </summary>
internal sealed class TextTables : Dictionary<string, string>
{
    public IEnumerable<IRow> Rows(string statement)
    {
        if (!TryGetValue(statement, out string? text))
            yield break;
        string[][] lines = text.Split('\n').Select(line => Array.ConvertAll(line.Split('|'), cell => cell.Trim())).ToArray();
        foreach (string[] cells in lines.Skip(1))
            yield return new Row(lines[0], cells);
    }

    private sealed class Row(string[] names, string[] cells) : IRow
    {
        public long GetInt(string name) => GetString(name) is { Length: > 0 } text ? long.Parse(text, CultureInfo.InvariantCulture) : 0;

        public double GetDouble(string name) =>
            GetString(name) is { Length: > 0 } text ? double.Parse(text, CultureInfo.InvariantCulture) : 0;

        public string? GetString(string name) => Array.IndexOf(names, name) is >= 0 and var column ? cells[column] : null;
    }
}
