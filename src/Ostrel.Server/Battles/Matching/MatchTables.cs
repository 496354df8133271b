using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Rules.Matches;
using Ostrel.Server.Tables;

namespace Ostrel.Server.Battles;

/// <summary>A mode for which matches are made.</summary>
/// <param name="Wait">Milliseconds that a player waits for others.</param>
/// <param name="ClassLimits">The most ships of each class on one side.</param>
/// <param name="Options">By key name: fuel, rank, open_from, open_util, daily_limit.</param>
public sealed record MatchMode(
    long Id,
    string Key,
    int Fewest,
    int Most,
    long Wait,
    long LowestGrade,
    double RewardRate,
    IReadOnlyDictionary<string, int> ClassLimits,
    IReadOnlyDictionary<string, long> Options,
    IReadOnlyList<MatchField> Fields
)
{
    public const string Ladder = "ladder",
        Ranking = "ranking",
        Sprint = "sprint_race",
        Fleet = "fleet_race";

    /// <summary>Players choose whom they fight, and could hand each other victories: it pays little, and nothing in it counts.</summary>
    public bool IsArranged => Key == Fleet;

    public long Fuel => Options.GetValueOrDefault("fuel");

    public int SideSize(long grade) => (int)Math.Min(Most, Fewest + (grade - 1) / 2);
}

/// <summary>One mode on one map.</summary>
/// <param name="Length">Milliseconds.</param>
public sealed record MatchField(long BattleId, long FieldId, string Map, long Length, MatchRules Rules);

/// <summary>One of a new player's first battles: the size of the sides, and how strong the robots are.</summary>
public sealed record BeginnerBattle(int Ships, Handicap Enemies, Handicap Allies);

/// <summary>The share of their values that robots keep.</summary>
public sealed record Handicap(double Durability, double Damage);

/// <summary>The tables that matches need.</summary>
public sealed class MatchTables
{
    private static readonly string[] s_classes = ["destroyer", "cruiser", "battleship", "submarine", "carrier"];

    private readonly GameTables _tables;

    public MatchTables(GameTables tables)
    {
        _tables = tables;
        Rules = new RuleTables(
            BattleCalculateConfig.Parse(tables.Options["BattleCalculateConfigs"]),
            tables.Load(ItemUseManager.Read),
            tables.Sailors
        );
        Modes = tables.Read("SelectMatchModes", ReadMode).ToDictionary(mode => mode.Id);
        Beginners = tables.Read(
            "SelectBeginnerBattles",
            row => new BeginnerBattle(
                (int)row.GetInt("ships"),
                new Handicap(row.GetInt("durability") / 100.0, row.GetInt("damage") / 100.0),
                new Handicap(1, row.GetInt("ally_damage") / 100.0)
            )
        );
    }

    public RuleTables Rules { get; }

    public IReadOnlyDictionary<long, MatchMode> Modes { get; }

    /// <summary>By the number of battles fought.</summary>
    public IReadOnlyList<BeginnerBattle> Beginners { get; }

    /// <summary>The start points of each side, the front row first.</summary>
    public ILookup<long, SpawnLocation> Starts(MatchField field, long grade) =>
        _tables
            .Read(
                "SelectBattleStarts",
                row =>
                    (
                        Side: row.GetInt("side"),
                        Place: new SpawnLocation
                        {
                            LocationX = row.GetInt("x"),
                            LocationZ = row.GetInt("z"),
                            Angle = row.GetInt("angle"),
                        }
                    ),
                new { field = field.FieldId, grade }
            )
            .ToLookup(start => start.Side, start => start.Place);

    private MatchMode ReadMode(IRow row)
    {
        (long id, string key) = (row.GetInt("id"), row.GetString("keyname")!);
        return new MatchMode(
            id,
            key,
            (int)row.GetInt("fewest"),
            (int)row.GetInt("most"),
            row.GetInt("wait") * 1000,
            row.GetInt("lowest_grade"),
            row.GetInt("reward") / 100.0,
            s_classes.ToDictionary(name => name, name => (int)row.GetInt(name)),
            _tables
                .Read("SelectBattleModeOptions", option => (option.GetString("keyname")!, option.GetInt("value")), new object[] { id })
                .ToDictionary(),
            _tables.Read("SelectBattlesOfMode", field => ReadField(key, field), new object[] { id })
        );
    }

    private MatchField ReadField(string mode, IRow row)
    {
        string field = row.GetString("field")!;
        return new MatchField(
            row.GetInt("id"),
            row.GetInt("field_id"),
            field,
            row.GetInt("battle_time") * 1000,
            _tables.Read("SelectMatchRules", MatchRules.Read, new { mode, field }).Single()
        );
    }
}
