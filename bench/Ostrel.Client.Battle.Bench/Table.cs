namespace Ostrel.Client.Battle.Bench;

internal static class Table
{
    /// <summary>As Markdown, with columns that also line up in a terminal.</summary>
    public static void Print<T>(IEnumerable<T> rows, params (string Title, Func<T, string> Cell)[] columns)
    {
        string[][] lines =
        [
            [.. columns.Select(column => column.Title)],
            [.. columns.Select(_ => "-")],
            .. rows.Select(row => columns.Select(column => column.Cell(row)).ToArray()),
        ];
        foreach (string[] line in lines)
            Console.WriteLine($"| {string.Join(" | ", line.Select((cell, i) => cell.PadLeft(lines.Max(other => other[i].Length))))} |");
        Console.WriteLine();
    }

    public static double Median<T>(this IEnumerable<T> items, Func<T, double> value) => items.Select(value).Percentile(0.5);

    public static double Percentile(this IEnumerable<double> values, double part) =>
        values.Order().ToArray() is { Length: > 0 } sorted ? sorted[(int)(sorted.Length * part)] : double.NaN;

    public static double Share<T>(this IEnumerable<T> items, Func<T, bool> counts) => (double)items.Count(counts) / items.Count();
}
