using Microsoft.Data.Sqlite;
using Orvanta.Db;

namespace Ostrel.Server.Store;

/// <summary>What a file is worth as a saved game.</summary>
internal enum SaveState
{
    /// <summary>There is no file, or none that anything was saved in.</summary>
    Empty,
    Sound,
    Damaged,
}

/// <summary>Tells a damaged file from one that only can't be opened now.</summary>
internal static class SaveCheck
{
    /// <summary>Reads the whole file: SQLite knows its own pages, and not what the records in them should be.</summary>
    /// <exception cref="SqliteException">The file may be sound, but can't be read.</exception>
    public static SaveState Read(string path)
    {
        if (!File.Exists(path) || new FileInfo(path).Length == 0)
            return SaveState.Empty;
        try
        {
            using SqliteConnection db = Connect(path);
            if (Text(db, "pragma quick_check(1)") != "ok")
                return SaveState.Damaged;
            if (Text(db, "select name from sqlite_master where name = 'records'") is null)
                return SaveState.Empty;
            ReadRecords(db);
            return SaveState.Sound;
        }
        catch (SqliteException failure) when (DamagedDatabase.IsDamage(failure.SqliteErrorCode))
        {
            return SaveState.Damaged;
        }
        catch (Exception unreadable) when (unreadable is InvalidDataException or InvalidCastException)
        {
            return SaveState.Damaged;
        }
    }

    /// <summary>A connection to a file that exists.</summary>
    public static SqliteConnection Connect(string path)
    {
        SQLitePCL.Batteries_V2.Init();
        var source = new SqliteConnectionStringBuilder
        {
            DataSource = path,
            Mode = SqliteOpenMode.ReadWrite,
            Pooling = false,
        };
        var connection = new SqliteConnection(source.ToString());
        connection.Open();
        return connection;
    }

    private static void ReadRecords(SqliteConnection db)
    {
        using SqliteCommand select = db.CreateCommand();
        select.CommandText = "select kind, body from records";
        using SqliteDataReader rows = select.ExecuteReader();
        while (rows.Read())
            if (RecordKeys.Declared.KindOf(rows.GetString(0)) is { } kind)
                RecordFormat.Read(kind, (byte[])rows[1]);
    }

    private static string? Text(SqliteConnection db, string sql)
    {
        using SqliteCommand command = db.CreateCommand();
        command.CommandText = sql;
        return command.ExecuteScalar() as string;
    }
}
