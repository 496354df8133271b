using System.Globalization;

namespace Ostrel.Content.Tables;

/// <summary>Reads the cells of one row for a builder; a cell that is no number is reported and counts as 0.</summary>
public readonly struct Fields(Table table, Row row, Report report)
{
    public Source At => row.At;

    public string Text(string column) => table.Get(row, column);

    public int Int(string column) => (int)Real(column);

    public double Real(string column)
    {
        string cell = Text(column);
        if (cell.Length == 0)
            return 0;
        if (double.TryParse(cell, CultureInfo.InvariantCulture, out double value))
            return value;
        report.Error(row.At, $"{column}: \"{cell}\" is no number");
        return 0;
    }
}
