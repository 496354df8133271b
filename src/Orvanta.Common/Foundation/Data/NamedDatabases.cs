/*
 * Opens databases by name on first request and keeps their handles until Dispose. Get looks in
 * _open and otherwise calls Open, which finds the configuration, notes the configuration
 * database's file and replaces a damaged writable one. Generation lets holders of cached data
 * notice that this file has changed; Dispose keeps the count and the noted file, so reopening the
 * same file does not raise it.
 */
using Orvanta.Common;

namespace Orvanta.Db;

/// <summary>The databases that one game has opened by name.</summary>
internal sealed class NamedDatabases : IDisposable
{
    public const string DefaultName = "ostrel";

    private readonly Dictionary<string, DB> _open = [];
    private string? _configurationFile;
    private int _generation;

    public IReadOnlyList<DbConfig> Configs
    {
        // Built on first use; assigning another list leaves handles that are already open as they
        // are.
        get =>
            field ??= [
                new DbConfig(DefaultName, DB.OSTREL_SQLITE3_PATH, DatabaseKey.Read()),
                new DbConfig("playerData", Path.Combine(Folders.Data, "playerData.sqlite3"), Writable: true),
            ];
        set;
    }

    public int Generation
    {
        get
        {
            // Opening comes first because the count is updated only there; otherwise a first
            // caller would see 0 instead of 1.
            Get(DefaultName);
            return _generation;
        }
    }

    public DB Get(string name) => _open.GetValueOrDefault(name) ?? Open(name);

    /// <summary>Closes all handles; the next <see cref="Get"/> opens anew.</summary>
    public void Dispose()
    {
        foreach (DB db in _open.Values)
            db.Destory();
        _open.Clear();
    }

    private DB Open(string name)
    {
        DbConfig config = Configs.FirstOrDefault(c => c.Name == name) ?? throw new DatabaseException("no db:" + name);
        if (name == DefaultName)
            NoteFile(config.Path);
        var db = new DB(config);
        // What a player's machine gathers by itself begins anew; the shipped tables are replaced by an update.
        if (config.Writable && db.IsDamaged())
        {
            // The connection is closed before the file is renamed, as an open file may refuse to
            // be moved.
            db.Destory();
            Log.Default.ErrorFormat(
                "{0} is damaged: it is kept as {1}, and begins anew",
                config.Path,
                DamagedDatabase.SetAside(config.Path)
            );
            db = new DB(config);
        }
        return _open[name] = db;
    }

    private void NoteFile(string path)
    {
        var file = new FileInfo(path);
        // Path, length and write time stand for the file's identity, without reading its content.
        string known = file.Exists ? $"{path} {file.Length} {file.LastWriteTimeUtc.Ticks}" : path;
        if (known != _configurationFile)
            _generation++;
        _configurationFile = known;
    }
}
