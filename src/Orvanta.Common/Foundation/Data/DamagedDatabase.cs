using SQLitePCL;

namespace Orvanta.Db;

/// <summary>Tells damaged files from those that only can't be opened now, and keeps them for who can still read something there.</summary>
public static class DamagedDatabase
{
    /// <summary>SQLite finds what was not yet written into a file by these endings.</summary>
    private static readonly string[] s_logs = ["-wal", "-journal"];

    /// <summary>Whether an error means that the file itself is broken. A full disk or a missing right do not.</summary>
    public static bool IsDamage(int sqliteError) => sqliteError is raw.SQLITE_CORRUPT or raw.SQLITE_NOTADB;

    /// <summary>Renames a database, together with its logs: SQLite would write them into the next file of that name.</summary>
    /// <returns>The new name; null if there is no such file.</returns>
    public static string? SetAside(string path)
    {
        string kept = path + ".bad";
        for (int number = 2; File.Exists(kept) || Array.Exists(s_logs, log => File.Exists(kept + log)); number++)
            kept = $"{path}.bad{number}";
        bool exists = File.Exists(path);
        if (exists)
            File.Move(path, kept);
        foreach (string log in s_logs)
            if (File.Exists(path + log))
                File.Move(path + log, kept + log);
        File.Delete(path + "-shm");
        return exists ? kept : null;
    }
}
