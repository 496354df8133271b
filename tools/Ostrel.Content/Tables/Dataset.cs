namespace Ostrel.Content.Tables;

/// <summary>All tables of the game by name, and the ids behind the keys that refer to their rows.</summary>
public sealed class Dataset
{
    private readonly Dictionary<string, Table> _tables = [];
    private readonly Dictionary<(string Table, string Key), long> _ids = [];
    private readonly HashSet<(string Table, long Id)> _known = [];

    public IEnumerable<Table> Tables => _tables.Values.OrderBy(t => t.Name, StringComparer.Ordinal);

    public Table this[string name] =>
        _tables.TryGetValue(name, out Table? table)
            ? table
            : throw new ContentException(new Source("content/tables", 0), $"there is no table {name}");

    public Table Add(Table table) => _tables[table.Name] = table;

    /// <summary>Removes a table that people write but the game does not read; a builder makes others from it.</summary>
    public Table Take(string name)
    {
        Table table = this[name];
        _tables.Remove(name);
        return table;
    }

    /// <summary>Learns the ids and keys of all rows; from then on references can be resolved.</summary>
    public void Index(Report report)
    {
        foreach (Table table in _tables.Values)
        {
            Column? id = table.Columns.FirstOrDefault(c => c.Kind == ColumnKind.Id);
            Column? key = table.Columns.FirstOrDefault(c => c.Kind == ColumnKind.Key);
            foreach (Row row in table.Rows)
            {
                long number = 0;
                if (id is not null && !long.TryParse(table.Get(row, id.Name), out number))
                    report.Error(row.At, $"{id.Name} is no whole number");
                else if (id is not null && !_known.Add((table.Name, number)))
                    report.Error(row.At, $"{id.Name} {number} is there twice in {table.Name}");
                if (key is null)
                    continue;
                string name = table.Get(row, key.Name);
                if (name.Length == 0)
                    report.Error(row.At, $"{key.Name} is empty");
                else if (!_ids.TryAdd((table.Name, name), number))
                    report.Error(row.At, $"{key.Name} {name} is there twice in {table.Name}");
            }
        }
    }

    /// <summary>The id of the row that a reference names by key or by number.</summary>
    public bool TryResolve(string table, string reference, out long id) =>
        _ids.TryGetValue((table, reference), out id) || (long.TryParse(reference, out id) && _known.Contains((table, id)));
}
