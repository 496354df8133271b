/*
 * Turns one file into a Table named after the file, and puts what is wrong into the report. A
 * missing or bad header gives null, but a bad row is only left out, so callers must look at the
 * report as well as the result. IsRow decides for header and rows alike which lines count.
 */
namespace Ostrel.Content.Tables;

/// <summary>Reads tab-separated files: a header, then one row a line. Empty lines and lines that start with # are skipped.</summary>
public static class TableReader
{
    public static Table? Read(string root, string path, Report report)
    {
        string file = Path.GetRelativePath(root, path);
        string[] lines = File.ReadAllLines(path);
        int first = Array.FindIndex(lines, IsRow);
        if (first < 0)
        {
            report.Error(new Source(file, 1), "the file has no header");
            return null;
        }

        // The report is shared with other files, so only errors added from here on may reject this
        // header.
        int earlier = report.Errors.Count;
        var columns = new List<Column>();
        foreach (string header in lines[first].Split('\t'))
        {
            if (Column.Parse(header) is { Name.Length: > 0 } column && columns.All(c => c.Name != column.Name))
                columns.Add(column);
            else
                report.Error(new Source(file, first + 1), $"bad column \"{header}\"");
        }

        if (report.Errors.Count > earlier)
            return null;
        var table = new Table(Path.GetFileNameWithoutExtension(path), columns, new Source(file, first + 1));
        for (int i = first + 1; i < lines.Length; i++)
        {
            if (!IsRow(lines[i]))
                continue;
            var at = new Source(file, i + 1);
            string[] cells = lines[i].Split('\t');
            // Short rows are filled up: 3 cells under 5 columns get two empty ones. Every row thus
            // has a cell at each column's position, which Table.Get relies on.
            if (cells.Length > columns.Count)
                report.Error(at, $"{cells.Length} cells for {columns.Count} columns");
            else
                table.Rows.Add(new Row(at, [.. cells, .. Enumerable.Repeat("", columns.Count - cells.Length)]));
        }

        return table;
    }

    private static bool IsRow(string line) => line.Length > 0 && line[0] != '#' && !string.IsNullOrWhiteSpace(line);
}
