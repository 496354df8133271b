namespace Ostrel.Content.Tables;

/// <summary>One row as written: cells are texts until the whole content is known, then references can be resolved.</summary>
public sealed record Row(Source At, string[] Cells);

/// <summary>A table of the game, read from a file or made by a builder. It is stored under its name + "_prototypes".</summary>
public sealed class Table
{
    private readonly Dictionary<string, int> _positions = [];

    /// <param name="header">Where the columns are written; none for a table that a builder makes.</param>
    public Table(string name, IEnumerable<Column> columns, Source header = default)
    {
        Name = name;
        Header = header;
        Columns = [.. columns];
        for (int i = 0; i < Columns.Count; i++)
            _positions[Columns[i].Name] = i;
    }

    public string Name { get; }

    public Source Header { get; }

    public IReadOnlyList<Column> Columns { get; }

    public List<Row> Rows { get; } = [];

    public string StoredName => Name == "localization" ? Name : Name + "_prototypes";

    /// <summary>Makes an empty table from a header in the notation of the table files, parted by blanks.</summary>
    public static Table Define(string name, string header) =>
        new(name, header.Split(' ').Select(h => Column.Parse(h) ?? throw new ArgumentException($"bad column {h}")));

    public bool Has(string column) => _positions.ContainsKey(column);

    public int PositionOf(string column) =>
        _positions.TryGetValue(column, out int i) ? i : throw new ContentException(Header, $"there is no column {column}");

    public string Get(Row row, string column) => row.Cells[PositionOf(column)];

    /// <summary>The id of the row with a key, for builders that write it into a text; references find theirs by themselves.</summary>
    public long? FindId(string key)
    {
        (int id, int keyname) = (PositionOf("id"), PositionOf("keyname"));
        return Rows.Find(r => r.Cells[keyname] == key) is { } row && long.TryParse(row.Cells[id], out long number) ? number : null;
    }

    /// <summary>Adds a row made by a builder; columns not named stay empty.</summary>
    public void Add(Source at, params ReadOnlySpan<(string Column, object Value)> values)
    {
        string[] cells = new string[Columns.Count];
        Array.Fill(cells, "");
        foreach ((string column, object value) in values)
            cells[PositionOf(column)] = FormattableString.Invariant($"{value}");
        Rows.Add(new Row(at, cells));
    }
}
