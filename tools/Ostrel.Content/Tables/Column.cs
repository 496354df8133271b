namespace Ostrel.Content.Tables;

public enum ColumnKind
{
    Text,
    Integer,
    Real,

    /// <summary>A whole number that names the row.</summary>
    Id,

    /// <summary>A text that names the row; references are written with it.</summary>
    Key,

    /// <summary>A row of another table, written by its key and stored as its id; empty is 0.</summary>
    Reference,

    /// <summary>The key of a text in content/texts; may be empty.</summary>
    Label,

    Json,

    /// <summary>An item list, <see cref="ItemList"/>.</summary>
    Items,

    /// <summary>One entry of an item list; may be empty.</summary>
    Item,

    /// <summary>An item list whose entries are stored as {"item": key, "count": "n", "duration": "7d"}.</summary>
    Rewards,

    /// <summary>Whole numbers, or keys of another table, parted by a comma and a blank; stored as a JSON array.</summary>
    List,

    /// <summary>Several lists parted by "; "; stored as an array of arrays. A 0 stands for itself.</summary>
    Lists,

    /// <summary>A UTC date, stored in milliseconds since 1970; empty is 0.</summary>
    Date,

    /// <summary>Periods that recur for ever, stored as written; may be empty.</summary>
    Recurrence,
}

/// <summary>One column of a table file. The header cell reads "name" for a text, else "name:kind", "name:&gt;table"
/// for a reference or "name:[table]" for a list of references.</summary>
public sealed record Column(string Name, ColumnKind Kind, string Target = "")
{
    private static readonly Dictionary<string, ColumnKind> s_kinds = new()
    {
        ["int"] = ColumnKind.Integer,
        ["real"] = ColumnKind.Real,
        ["id"] = ColumnKind.Id,
        ["key"] = ColumnKind.Key,
        ["label"] = ColumnKind.Label,
        ["json"] = ColumnKind.Json,
        ["items"] = ColumnKind.Items,
        ["item"] = ColumnKind.Item,
        ["rewards"] = ColumnKind.Rewards,
        ["date"] = ColumnKind.Date,
        ["recurrence"] = ColumnKind.Recurrence,
    };

    public string StorageType =>
        Kind switch
        {
            ColumnKind.Integer or ColumnKind.Id or ColumnKind.Reference or ColumnKind.Date => "INTEGER",
            ColumnKind.Real => "REAL",
            _ => "TEXT",
        };

    public static Column? Parse(string header)
    {
        int colon = header.IndexOf(':');
        if (colon < 0)
            return new Column(header, ColumnKind.Text);
        (string name, string kind) = (header[..colon], header[(colon + 1)..]);
        if (kind.StartsWith('>'))
            return new Column(name, ColumnKind.Reference, kind[1..]);
        if (kind.StartsWith("[[", StringComparison.Ordinal) && kind.EndsWith("]]", StringComparison.Ordinal))
            return new Column(name, ColumnKind.Lists, kind[2..^2]);
        if (kind.StartsWith('[') && kind.EndsWith(']'))
            return new Column(name, ColumnKind.List, kind[1..^1]);
        return s_kinds.TryGetValue(kind, out ColumnKind known) ? new Column(name, known) : null;
    }
}
