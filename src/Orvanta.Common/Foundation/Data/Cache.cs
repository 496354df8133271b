/*
 * Loads prototype tables through a database factory and keeps the results in memory for lookups.
 * Each property fills its own backing field on first access, mostly through Read, while the two
 * item indexes are built by Index from PlayerItems. Instance gives the shared cache; another can
 * be constructed with its own factory. A loaded table isn't read again by the same Cache object,
 * so later changes in the database don't show there.
 */
using System.Diagnostics.CodeAnalysis;
using Orvanta.Db;

namespace Orvanta.Common;

/// <summary>Small prototype tables that much of the game looks things up in; each is read once, on first use.</summary>
public sealed class Cache(Func<DB> database)
{
    /// <summary>
    /// DB.Get runs inside the inner lambda, so it is called for each table read and not when the
    /// cache is created.
    /// </summary>
    private static readonly FromTables<Cache> s_shared = new(() => new Cache(() => DB.Get()));

    /// <summary>
    /// Lets callers assign null although the getter's type is non-null.
    /// </summary>
    [AllowNull]
    public static Cache Instance
    {
        get => s_shared.Value;
        set => s_shared.Value = value;
    }

    /// <summary>
    /// Sorted by rising required experience, so callers can walk the ranks in order. If the read
    /// throws, the field stays null and the next access tries again.
    /// </summary>
    public IReadOnlyList<Rank> Ranks =>
        field ??= Read(
            "SELECT * FROM player_rank_prototypes ORDER BY required_experience",
            row => new Rank(row.GetString("keyname")!, row.GetString("name")!, row.GetInt("level"), row.GetInt("required_experience"))
        );

    /// <summary>
    /// The query has no ORDER BY, so the order of this list must not be relied on.
    /// </summary>
    public IReadOnlyList<PlayerItemProto> PlayerItems =>
        field ??= Read(
            "SELECT * FROM player_item_prototypes",
            row => new PlayerItemProto(
                row.GetInt("id"),
                row.GetString("keyname")!,
                row.GetString("name")!,
                row.GetString("effect"),
                row.GetString("attributes")
            )
        );

    /// <summary>
    /// Built from PlayerItems, so both indexes share its records and cost no further query.
    /// </summary>
    public IReadOnlyDictionary<string, PlayerItemProto> PlayerItemsByKeyname => field ??= Index(PlayerItems, i => i.Keyname);

    public IReadOnlyDictionary<long, PlayerItemProto> PlayerItemsById => field ??= Index(PlayerItems, i => i.Id);

    /// <summary>Season ids by key name.</summary>
    public IReadOnlyDictionary<string, long> SeasonProtoIds =>
        field ??= Read("SELECT id, keyname FROM season_prototypes", row => (Id: row.GetInt("id"), Keyname: row.GetString("keyname")!))
            .ToDictionary(s => s.Keyname, s => s.Id);

    /// <summary>Names of the robots that fill up battles, as localisation keys by id.</summary>
    public IReadOnlyDictionary<long, string> BattleRobots =>
        field ??= Read(
                "SELECT id, name, i18n_name FROM battle_robot_prototypes",
                row => (Id: row.GetInt("id"), Name: row.GetString("i18n_name")!)
            )
            .ToDictionary(r => r.Id, r => r.Name);

    /// <summary>
    /// Copies all rows into a list before the query is disposed. The callback gets the same DbQuery
    /// for each row and must take its values at once.
    /// </summary>
    private List<T> Read<T>(string query, Func<DbQuery, T> record)
    {
        var records = new List<T>();
        using DbQuery rows = database().Read(query);
        while (rows.Read())
            records.Add(record(rows));
        return records;
    }

    /// <summary>
    /// A repeated key overwrites: of two records with one key the later stays. ToDictionary, used
    /// for seasons and robots, throws instead.
    /// </summary>
    private static Dictionary<TKey, T> Index<TKey, T>(IEnumerable<T> records, Func<T, TKey> key)
        where TKey : notnull
    {
        var index = new Dictionary<TKey, T>();
        foreach (T record in records)
            index[key(record)] = record;
        return index;
    }

    public sealed record Rank(string Keyname, string Name, long Level, long Experience);

    public sealed record PlayerItemProto(long Id, string Keyname, string Name, string? Effect, string? Attributes);
}
