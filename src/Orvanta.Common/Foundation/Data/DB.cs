using Orvanta.Common;
using SQLitePCL;

namespace Orvanta.Db;

/// <summary>
/// A local SQLite database. The client reaches its own by name with <see cref="Get"/>; others make an instance.
/// Values are always bound as parameters: pass a single value or a list for <c>?</c>, or a record of named members
/// such as <c>new { id, type }</c> for <c>@id</c> and <c>@type</c>. One thread at a time uses a handle and its cursors.
/// </summary>
public sealed class DB : IDisposable
{
    private readonly DbConfig _config;
    private readonly HashSet<DbQuery> _open = [];
    private sqlite3? _connection;

    static DB() => Batteries_V2.Init();

    public DB(DbConfig config)
    {
        _config = config;
        try
        {
            _connection = Open(config);
        }
        catch (Exception error)
        {
            // The handle stays usable as a name; each statement on it reports the failure to its caller.
            Log.Console.Error(error);
        }
    }

    public static string OSTREL_SQLITE3_PATH => Path.Combine(Folders.Resources, "ostrel.sqlite3");

    /// <summary>The databases that <see cref="Get"/> knows.</summary>
    public static IReadOnlyList<DbConfig> DbConfigs
    {
        get => Named.Configs;
        set => Named.Configs = value;
    }

    /// <summary>Changes when the configuration database turns out to be another file than the one opened before.</summary>
    public static int Generation => Named.Generation;

    private static NamedDatabases Named => Scope.Program.Get<NamedDatabases>();

    /// <summary>The open handle of a name, the configuration database when none is given. Opened on first use.</summary>
    public static DB Get(string? dbName = null) => Named.Get(dbName ?? NamedDatabases.DefaultName);

    /// <summary>Closes every handle that <see cref="Get"/> gave; the next <see cref="Get"/> opens anew.</summary>
    public static void ReleaseAllDb() => Named.Dispose();

    /// <summary>The rows of a statement, before the first one. The caller disposes the cursor.</summary>
    public DbQuery Read(string query, object? _params = null)
    {
        if (_connection is null)
            throw new DatabaseException($"database {_config} is not open");
        var cursor = new DbQuery(_connection, query, _open);
        try
        {
            Parameters.Bind(cursor.Statement, _params);
            return cursor;
        }
        catch
        {
            cursor.Dispose();
            throw;
        }
    }

    /// <summary>The first row of a statement, or null when it yields none.</summary>
    public DbQuery? ReadOne(string query, object? _params = null)
    {
        DbQuery cursor = Read(query, _params);
        bool found = false;
        try
        {
            found = cursor.Read();
            return found ? cursor : null;
        }
        finally
        {
            if (!found)
                cursor.Dispose();
        }
    }

    /// <summary>Runs a statement that changes data.</summary>
    public DbQuery? Run(string query, object? _params = null) => ReadOne(query, _params);

    /// <summary>Reads the whole file to see whether it is broken.</summary>
    internal bool IsDamaged()
    {
        try
        {
            using DbQuery? result = ReadOne("pragma quick_check(1)");
            return result?.GetString(0) != "ok";
        }
        catch (DatabaseException)
        {
            return _connection is not null && DamagedDatabase.IsDamage(raw.sqlite3_errcode(_connection));
        }
    }

    /// <summary>Closes the connection and every cursor still open on it.</summary>
    public void Destory()
    {
        foreach (DbQuery cursor in _open.ToArray())
            cursor.Dispose();
        _connection?.Dispose();
        _connection = null;
    }

    /// <summary>Leaves the handle open: callers use it in a scope, <see cref="ReleaseAllDb"/> closes it.</summary>
    public void Dispose() { }

    private static sqlite3 Open(DbConfig config)
    {
        if (config.Writable && Path.GetDirectoryName(config.Path) is { Length: > 0 } folder)
            Directory.CreateDirectory(folder);
        int flags = config.Writable ? raw.SQLITE_OPEN_READWRITE | raw.SQLITE_OPEN_CREATE : raw.SQLITE_OPEN_READONLY;
        int result = raw.sqlite3_open_v2(config.Path, out sqlite3? connection, flags, null);
        if (result == raw.SQLITE_OK && config.Key.Length > 0)
            result = raw.sqlite3_key(connection, System.Text.Encoding.UTF8.GetBytes(config.Key));
        if (result == raw.SQLITE_OK)
            return connection;
        connection?.Dispose();
        throw new DatabaseException($"Error with opening database {config.Path} !");
    }
}
