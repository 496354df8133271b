using Orvanta.Db;

namespace Orvanta.Common;

/// <summary>Rows into records, and the few statements that make and change the player database's own tables.</summary>
public static class DBUtil
{
    /// <summary>Loads the records of a named statement.</summary>
    /// <param name="propertyInitFunction">Takes each record when its members are set.</param>
    /// <param name="propertyDictionary">Takes each record under its member Id; an id that comes twice is an error.</param>
    public static void LoadData<T>(
        string sql,
        Action<T>? propertyInitFunction = null,
        IDictionary<long, T>? propertyDictionary = null,
        string? dbName = null
    )
        where T : class, new()
    {
        Func<T, long>? id = propertyDictionary is null ? null : IdOf<T>();
        foreach (T record in Load<T>(DB.Get(dbName), Sql.Client[sql]))
        {
            propertyInitFunction?.Invoke(record);
            propertyDictionary?.Add(id!(record), record);
        }
    }

    /// <summary>The records of a statement's rows, made one by one as they are read.</summary>
    public static IEnumerable<T> Load<T>(this DB db, string query, object? _params = null)
        where T : class, new()
    {
        using DbQuery rows = db.Read(query, _params);
        foreach (T record in RowLoader<T>.Read(rows))
            yield return record;
    }

    /// <summary>The rows of a statement, each to be read before the next.</summary>
    public static IEnumerable<IRow> Rows(this DB db, string query, object? _params = null)
    {
        using DbQuery rows = db.Read(query, _params);
        while (rows.Read())
            yield return rows;
    }

    /// <summary>Makes a table unless it exists. Names and types are the caller's own, never outside input.</summary>
    public static void CreateTable(DB db, string name, IReadOnlyList<string> col, IReadOnlyList<string> colType)
    {
        if (col.Count != colType.Count)
            throw new DatabaseException("columns.Length != colType.Length");
        string columns = string.Join(",", col.Zip(colType, (column, type) => column + " " + type));
        try
        {
            db.Run($"CREATE TABLE IF NOT EXISTS {name} ({columns})");
        }
        catch (DatabaseException error)
        {
            Log.Console.Info(error.Message);
        }
    }

    /// <summary>A statement for <see cref="DB.Run"/> with the values as its parameters, in order.</summary>
    public static string InsertIntoSql(string tableName, IReadOnlyList<string> values) =>
        $"INSERT INTO {tableName} VALUES ({string.Join(", ", values.Select(_ => "?"))})";

    /// <summary>A statement for <see cref="DB.Run"/> with the values, then the key's value, as its parameters.</summary>
    public static string UpdateIntoSql(
        string tableName,
        IReadOnlyList<string> cols,
        IReadOnlyList<string> colsvalues,
        string selectkey,
        string selectvalue
    ) => $"UPDATE {tableName} SET {string.Join(", ", colsvalues.Select((_, i) => cols[i] + " = ?"))} WHERE {selectkey} = ?";

    private static Func<T, long> IdOf<T>()
    {
        if (typeof(T).GetField("Id") is { } field)
            return record => (long)field.GetValue(record)!;
        if (typeof(T).GetProperty("Id") is { } property)
            return property.GetMethod!.CreateDelegate<Func<T, long>>();
        throw new ArgumentException($"{typeof(T).Name} has no member Id");
    }
}
