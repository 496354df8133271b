using Orvanta.Common;
using SQLitePCL;

namespace Orvanta.Db;

/// <summary>
/// The rows of one statement, read forward. Columns are found by name in any letter case; <c>row["name"]</c> gives a
/// long, double, string or byte array by the column's kind in the first row, the typed getters read without boxing.
/// </summary>
public sealed class DbQuery : IRow, IDisposable
{
    private readonly sqlite3 _connection;
    private readonly ICollection<DbQuery> _open;
    private string[]? _names;
    private ColumnKind[] _kinds = [];
    private int _lastFound = -1;
    private bool _disposed;

    internal DbQuery(sqlite3 connection, string query, ICollection<DbQuery> open)
    {
        if (raw.sqlite3_prepare_v2(connection, query, out sqlite3_stmt? statement) != raw.SQLITE_OK)
        {
            Log.Console.Error(query);
            throw new DatabaseException("Error with prepare query! error:" + ErrorOf(connection));
        }
        Statement = statement;
        _connection = connection;
        _open = open;
        open.Add(this);
    }

    internal sqlite3_stmt Statement { get; }

    public object? this[string name] => Value(Column(name));

    /// <summary>Steps to the next row; false after the last.</summary>
    public bool Read()
    {
        ObjectDisposedException.ThrowIf(_disposed, this);
        switch (raw.sqlite3_step(Statement))
        {
            case raw.SQLITE_ROW:
                if (_names is null)
                    ReadColumns();
                return true;
            case raw.SQLITE_DONE:
                _names = null;
                return false;
            default:
                throw new DatabaseException("SQLite step fail! error: " + ErrorOf(_connection));
        }
    }

    /// <summary>A column of whole numbers.</summary>
    public long GetInt(string name)
    {
        int column = Column(name);
        return _kinds[column] is ColumnKind.Integer or ColumnKind.Null ? GetInt(column) : throw WrongKind(name, column);
    }

    public long GetInt(int index) => raw.sqlite3_column_int64(Statement, index);

    /// <summary>A column of numbers.</summary>
    public double GetDouble(string name)
    {
        int column = Column(name);
        return _kinds[column] is ColumnKind.Text or ColumnKind.Blob ? throw WrongKind(name, column) : GetDouble(column);
    }

    public double GetDouble(int index) => raw.sqlite3_column_double(Statement, index);

    /// <summary>The column as text; null for a NULL.</summary>
    public string? GetString(string name) => GetString(Column(name));

    public string? GetString(int index) => raw.sqlite3_column_text(Statement, index).utf8_to_string();

    public void Dispose()
    {
        if (_disposed)
            return;
        _disposed = true;
        _names = null;
        _open.Remove(this);
        Statement.Dispose();
    }

    internal object? Value(int index) =>
        _kinds[index] switch
        {
            ColumnKind.Integer => GetInt(index),
            ColumnKind.Real => GetDouble(index),
            ColumnKind.Blob => GetBytes(index),
            _ => GetString(index),
        };

    private byte[]? GetBytes(int index) =>
        raw.sqlite3_column_type(Statement, index) == raw.SQLITE_NULL ? null : raw.sqlite3_column_blob(Statement, index).ToArray();

    private DatabaseException WrongKind(string name, int column) => new($"column {name} holds {_kinds[column]}, not a number");

    private static string? ErrorOf(sqlite3 connection) => raw.sqlite3_errmsg(connection).utf8_to_string();

    private void ReadColumns()
    {
        int count = raw.sqlite3_column_count(Statement);
        string[] names = new string[count];
        _kinds = new ColumnKind[count];
        for (int i = 0; i < count; i++)
        {
            string name = raw.sqlite3_column_name(Statement, i).utf8_to_string().ToLowerInvariant();
            // Of two columns with one name the first is the one that is found.
            names[i] = Array.IndexOf(names, name, 0, i) < 0 ? name : "";
            _kinds[i] = (ColumnKind)raw.sqlite3_column_type(Statement, i);
        }
        _names = names;
    }

    private int Column(string name)
    {
        int column = FindColumn(name);
        return column >= 0 ? column : throw new DatabaseException("SQLite unknown field name: " + name.ToLowerInvariant());
    }

    /// <summary>Callers read the columns of a row in order, so the search goes on behind the last one found.</summary>
    internal int FindColumn(string name)
    {
        string[] names = _names ?? throw new DatabaseException("no result");
        for (int tried = 0; tried < names.Length; tried++)
        {
            if (++_lastFound >= names.Length)
                _lastFound = 0;
            if (names[_lastFound].Equals(name, StringComparison.OrdinalIgnoreCase))
                return _lastFound;
        }
        return -1;
    }
}

/// <summary>SQLite's storage classes.</summary>
internal enum ColumnKind
{
    Integer = 1,
    Real = 2,
    Text = 3,
    Blob = 4,
    Null = 5,
}
