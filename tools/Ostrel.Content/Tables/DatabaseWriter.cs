/*
 * Creates an SQLite database from the dataset. Open makes the connection, and Write then creates,
 * fills and, where needed, indexes each table inside one transaction. Insert has CellReader
 * convert each cell and reports what fails, so the dataset must be indexed beforehand.
 */
using Microsoft.Data.Sqlite;

namespace Ostrel.Content.Tables;

/// <summary>Writes the tables into a new database. Strict tables without NULL keep every column at one storage class.</summary>
public static class DatabaseWriter
{
    /// <summary>
    /// The caller owns the connection and must dispose it. An empty key opens the database without
    /// a password. With pooling off, disposing really closes the file instead of leaving it open in
    /// a pool.
    /// </summary>
    public static SqliteConnection Open(string path, string key)
    {
        var connection = new SqliteConnection(
            new SqliteConnectionStringBuilder
            {
                DataSource = path,
                Password = key.Length > 0 ? key : null,
                Pooling = false,
            }.ToString()
        );
        connection.Open();
        return connection;
    }

    /// <summary>A table without an id is looked up by its first column.</summary>
    public static void Write(SqliteConnection database, Dataset data, CellReader cells, Report report)
    {
        using SqliteTransaction transaction = database.BeginTransaction();
        foreach (Table table in data.Tables)
        {
            Execute(database, Definition(table));
            Insert(database, table, cells, report);
            if (!table.Columns.Any(c => c.Kind == ColumnKind.Id))
                Execute(database, $"CREATE INDEX {table.StoredName}_first ON {table.StoredName} (\"{table.Columns[0].Name}\")");
        }

        // An exception before this point disposes the transaction uncommitted, which rolls back
        // all tables.
        transaction.Commit();
    }

    /// <summary>
    /// A column of kind Id becomes the primary key, so a table may have at most one. StoredName is
    /// not quoted and has to be a valid bare SQL name.
    /// </summary>
    private static string Definition(Table table)
    {
        IEnumerable<string> columns = table.Columns.Select(c =>
            $"\"{c.Name}\" {c.StorageType} NOT NULL" + (c.Kind == ColumnKind.Id ? " PRIMARY KEY" : "")
        );
        return $"CREATE TABLE {table.StoredName} ({string.Join(", ", columns)}) STRICT";
    }

    private static void Insert(SqliteConnection database, Table table, CellReader cells, Report report)
    {
        // A repeated id was reported when the rows were indexed.
        using SqliteCommand insert = database.CreateCommand();
        string[] names = table.Columns.Select((_, i) => $"@{i}").ToArray();
        insert.CommandText = $"INSERT OR IGNORE INTO {table.StoredName} VALUES ({string.Join(", ", names)})";
        SqliteParameter[] parameters = names.Select(name => insert.Parameters.Add(new SqliteParameter { ParameterName = name })).ToArray();
        insert.Prepare();
        foreach (Row row in table.Rows)
        {
            // The loop goes on after a bad cell so that all errors of a row are reported at once;
            // the row itself is then left out.
            bool complete = true;
            for (int i = 0; i < parameters.Length; i++)
            {
                (object? value, string? error) = cells.Read(table.Columns[i], row.Cells[i]);
                if (error is not null)
                    report.Error(row.At, $"{table.Columns[i].Name}: {error}");
                complete &= error is null;
                parameters[i].Value = value;
            }

            if (complete)
                insert.ExecuteNonQuery();
        }
    }

    private static void Execute(SqliteConnection database, string sql)
    {
        using SqliteCommand command = database.CreateCommand();
        command.CommandText = sql;
        command.ExecuteNonQuery();
    }
}
