using Microsoft.Data.Sqlite;
using Orvanta.Common.Server;

namespace Ostrel.Server.Store;

/// <summary>
/// All that the server keeps: records by their owner and kind, in one SQLite file. Transactions run one after the other. Each is saved as a
/// whole or not at all.
/// </summary>
public sealed class GameStore : IDisposable
{
    /// <summary>Owner of what belongs to no single player.</summary>
    public const long Shared = 0;

    // What a transaction wrote survives the end of this process, however it ends.
    private const string Schema = """
        pragma journal_mode = wal;
        pragma synchronous = normal;
        create table if not exists records (
            owner integer not null, kind text not null, body blob not null, primary key (owner, kind)) without rowid;
        create index if not exists records_by_kind on records (kind);
        create table if not exists players (id integer primary key, name text not null unique collate nocase);
        create table if not exists fleets (
            id integer primary key, name text not null unique collate nocase, members integer not null, status integer not null);
        create table if not exists accounts (
            domain text not null, name blob not null, player_id integer not null, primary key (domain, name)) without rowid;
        create table if not exists tokens (
            hash blob primary key, purpose integer not null, player_id integer not null, expires_at integer not null) without rowid;
        create index if not exists tokens_by_player on tokens (player_id, purpose, expires_at);
        create table if not exists scores (
            list integer not null, season integer not null, owner integer not null, score integer not null,
            day integer not null, score_before integer not null, primary key (list, season, owner)) without rowid;
        create index if not exists scores_by_place on scores (list, season, score);
        create table if not exists scores_last_week (
            list integer not null, season integer not null, owner integer not null, week integer not null, score integer not null,
            primary key (list, season, owner)) without rowid;
        """;

    private readonly Lock _lock = new();
    private readonly Dictionary<long, Dictionary<Type, Record>> _records = [];
    private readonly Statements _db;
    private bool _busy,
        _isClosed;

    /// <exception cref="SaveException">The file can't be opened.</exception>
    public GameStore(string path, TimeProvider time)
    {
        File = new SaveFile(path, time);
        _db = new Statements(new Sqlite(new SqliteConnectionStringBuilder { DataSource = path, Pooling = false }.ToString()));
        try
        {
            _db.Run(Schema);
        }
        catch (SqliteException failure)
        {
            Dispose();
            throw File.Explain(failure);
        }
    }

    public SaveFile File { get; }

    /// <summary>Whose records are cached between transactions, beside the shared ones. All others are read each time.</summary>
    public Func<long, bool> StaysInMemory { get; set; } = _ => false;

    /// <summary>How many owners have records in memory.</summary>
    public int CachedOwners
    {
        get
        {
            lock (_lock)
                return _records.Count;
        }
    }

    /// <summary>Runs a transaction and saves its changes. If it throws, nothing has happened.</summary>
    /// <exception cref="ObjectDisposedException">The server has closed, and another may use the file by now.</exception>
    public T Do<T>(Func<UnitOfWork, T> action)
    {
        lock (_lock)
        {
            ObjectDisposedException.ThrowIf(_isClosed, this);
            if (_busy)
                throw new InvalidOperationException("Nested transactions are not supported");
            _busy = true;
            var work = new UnitOfWork(this, _db);
            try
            {
                T result = action(work);
                work.Save();
                return result;
            }
            catch
            {
                foreach ((long owner, Type kind) in work.Touched)
                    _records[owner].Remove(kind);
                throw;
            }
            finally
            {
                _busy = false;
                foreach ((long owner, _) in work.Touched)
                    if (owner != Shared && !StaysInMemory(owner))
                        _records.Remove(owner);
            }
        }
    }

    /// <summary>Frees the memory of an owner's records. They are read again when they are needed.</summary>
    public void Forget(long owner)
    {
        lock (_lock)
            _records.Remove(owner);
    }

    public void Dispose()
    {
        lock (_lock)
        {
            _isClosed = true;
            _db.Dispose();
        }
        File.Dispose();
    }

    internal Record Get((long Owner, Type Kind) key)
    {
        if (_records.TryGetValue(key.Owner, out Dictionary<Type, Record>? cached) && cached.TryGetValue(key.Kind, out Record? record))
            return record;
        using System.Data.Common.DbDataReader row = _db.Read(
            "select body from records where owner = @owner and kind = @kind",
            new { owner = key.Owner, kind = RecordKeys.Declared.KeyOf(key.Kind) }
        );
        byte[]? saved = row.Read() ? (byte[])row[0] : null;
        object value = RecordFormat.Read(key.Kind, saved ?? []);
        if (cached is null)
            _records[key.Owner] = cached = [];
        // A new record that nobody changes is not worth a row.
        return cached[key.Kind] = new Record(value) { Saved = saved ?? RecordFormat.Write(value) };
    }

    /// <summary>A record in memory, and the bytes that stand for it in the file.</summary>
    internal sealed class Record(object value)
    {
        public object Value { get; } = value;

        public byte[] Saved { get; set; } = [];
    }
}
