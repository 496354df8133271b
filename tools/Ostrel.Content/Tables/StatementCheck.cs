/*
 * Tries each statement's SQL and reports where the result differs from what its heading promises.
 * OnConfiguration uses the database it is given and OnPlayerData a fresh one in memory; both go
 * through Run, which binds the samples and passes the open reader to Check. A failing statement
 * becomes an error in the report, and the next one is still tried.
 */
using Microsoft.Data.Sqlite;

namespace Ostrel.Content.Tables;

/// <summary>
/// Runs every statement with its sample parameters: it must give rows, the promised columns and one storage class a column.
/// </summary>
public static class StatementCheck
{
    public static void OnConfiguration(IEnumerable<Statement> statements, SqliteConnection database, Report report)
    {
        foreach (Statement statement in statements)
            Run(statement, database, report);
    }

    public static void OnPlayerData(IEnumerable<Statement> statements, Report report)
    {
        // This database starts empty and lives only while the connection is open. Statements run
        // on it in order, so those that create tables and rows must stand before those that read
        // them.
        using var database = new SqliteConnection("Data Source=:memory:");
        database.Open();
        OnConfiguration(statements, database, report);
    }

    private static void Run(Statement statement, SqliteConnection database, Report report)
    {
        try
        {
            using SqliteCommand command = database.CreateCommand();
            command.CommandText = Positional(statement.Sql);
            foreach ((string name, object value) in statement.Samples)
                command.Parameters.AddWithValue(name == "?" ? "@p1" : name, value);
            using SqliteDataReader reader = command.ExecuteReader();
            // Reading stays inside the try because SQLite can also fail while it steps through
            // rows.
            Check(statement, reader, report);
        }
        catch (Exception e) when (e is SqliteException or InvalidOperationException)
        {
            report.Error(statement.At, $"{statement.Name} fails: {e.Message}");
        }
    }

    /// <summary>The driver binds by name only, the game also by place.</summary>
    private static string Positional(string sql) => sql.Replace("?1", "?").Replace("?", "@p1");

    private static void Check(Statement statement, SqliteDataReader reader, Report report)
    {
        // Names must match in order, number and letter case.
        string[] found = Enumerable.Range(0, reader.FieldCount).Select(reader.GetName).ToArray();
        if (!found.SequenceEqual(statement.Columns.Select(c => c.Name)))
        {
            report.Error(statement.At, $"{statement.Name} gives the columns {string.Join(", ", found)}");
            return;
        }

        // A statement without columns, such as an insert, has already run by now and has no rows
        // to check.
        if (found.Length == 0)
            return;
        int rows = 0;
        for (; reader.Read(); rows++)
        {
            for (int i = 0; i < found.Length; i++)
            {
                // A blob counts as "null" here too, and only the kind "any" lets a column mix
                // kinds.
                string kind = reader.GetValue(i) switch
                {
                    long => "int",
                    double => "real",
                    string => "text",
                    _ => "null",
                };
                if (statement.Columns[i].Kind == kind || statement.Columns[i].Kind == "any")
                    continue;
                report.Error(statement.At, $"{statement.Name} gives {kind} for {found[i]} in row {rows + 1}");
                return;
            }
        }

        // Without a row the promised kinds would go untested, so the samples must find at least
        // one.
        if (rows == 0)
            report.Error(statement.At, $"{statement.Name} finds no row");
    }
}
