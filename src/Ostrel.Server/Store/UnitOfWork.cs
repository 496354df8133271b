using Ostrel.Server.World;

namespace Ostrel.Server.Store;

/// <summary>One transaction on the store. Records are changed in place; whatever differs at the end is saved.</summary>
public sealed class UnitOfWork
{
    /// <summary>No record grows beyond this many bytes: every request that touches it encodes it under the store's lock.</summary>
    public const int LargestRecord = 1 << 20;

    private readonly GameStore _store;
    private readonly Statements _db;
    private readonly Dictionary<(long Owner, Type Kind), GameStore.Record> _touched = [];
    private readonly List<(string Sql, object Values)> _statements = [];
    private readonly List<Action> _afterCommit = [];

    internal UnitOfWork(GameStore store, Statements db) => (_store, _db) = (store, db);

    /// <summary>Known once they are saved.</summary>
    internal bool HasChanges => _statements.Count > 0;

    internal IEnumerable<(long Owner, Type Kind)> Touched => _touched.Keys;

    /// <summary>The owner's record of a kind; a new one when there is none yet.</summary>
    public T Get<T>(long owner)
        where T : class, new()
    {
        (long owner, Type) key = (owner, typeof(T));
        if (!_touched.TryGetValue(key, out GameStore.Record? record))
            _touched[key] = record = _store.Get(key);
        return (T)record.Value;
    }

    /// <summary>Copies of everybody's saved records of a kind, for rankings. Changes to them are not saved.</summary>
    public List<(long Owner, T Record)> Scan<T>()
        where T : class, new() =>
        Find(
            "select owner, body from records where kind = @kind",
            new { kind = RecordKeys.Declared.KeyOf(typeof(T)) },
            row => (row.GetInt64(0), (T)RecordFormat.Read(typeof(T), (byte[])row[1]))
        );

    /// <summary>Rows of the tables by which players are found.</summary>
    public List<T> Find<T>(string sql, object values, Func<System.Data.Common.DbDataReader, T> read)
    {
        using System.Data.Common.DbDataReader rows = _db.Read(sql, values);
        var found = new List<T>();
        while (rows.Read())
            found.Add(read(rows));
        return found;
    }

    /// <summary>What "like ... escape '\'" takes to find whatever holds a text.</summary>
    public static string PatternFor(string text) => "%" + text.Replace("\\", "\\\\").Replace("%", "\\%").Replace("_", "\\_") + "%";

    /// <summary>Adds a statement to those that save the changes.</summary>
    public void Write(string sql, object values) => _statements.Add((sql, values));

    /// <summary>
    /// Runs after the changes are saved and before the next transaction: what is sent here arrives in the order of the changes.
    /// </summary>
    public void AfterCommit(Action action) => _afterCommit.Add(action);

    internal void Save()
    {
        var changed = _touched
            .Select(entry => (entry.Key, Record: entry.Value, Bytes: RecordFormat.Write(entry.Value.Value)))
            .Where(entry => !entry.Bytes.AsSpan().SequenceEqual(entry.Record.Saved))
            .ToList();
        if (changed.Exists(entry => entry.Bytes.Length > Math.Max(LargestRecord, entry.Record.Saved.Length)))
            throw new Refusal("server_storage_full");
        foreach (((long Owner, Type Kind) key, _, byte[] body) in changed)
            Write(
                "insert into records (owner, kind, body) values (@owner, @kind, @body) on conflict do update set body = excluded.body",
                new
                {
                    owner = key.Owner,
                    kind = RecordKeys.Declared.KeyOf(key.Kind),
                    body,
                }
            );
        if (_statements.Count > 0)
            _db.RunAll(_statements);
        foreach ((_, GameStore.Record record, byte[] bytes) in changed)
            record.Saved = bytes;
        foreach (Action action in _afterCommit)
            Notify(action);
    }

    /// <summary>The changes are saved by now, so a push that fails is only logged.</summary>
    private static void Notify(Action action)
    {
        try
        {
            action();
        }
        catch (Exception error)
        {
            Log.Default.ErrorFormat("push failed: {0}", error);
        }
    }
}
