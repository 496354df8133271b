using Orvanta.Common.proto;
using Ostrel.Server.Tables;

namespace Ostrel.Server.Seasons;

/// <summary>The leagues of ranked matches, from the lowest.</summary>
public sealed class MeritLevels(GameTables tables)
{
    private const long ForVictory = 30,
        ForDefeat = -20,
        MostForWork = 15;

    private readonly List<MeritLevel> _levels = tables.Read("SelectAllMeritlevelBySeason", MeritLevel.Read, new object[] { 0 });

    /// <summary>The league that an amount of merit reaches.</summary>
    public MeritLevel Of(long merit) => _levels.FindLast(level => level.Merit <= merit) ?? _levels[0];

    /// <summary>The leagues that a player has reached and not been paid for.</summary>
    public IEnumerable<MeritLevel> Due(PlayerSeasonData standing) =>
        _levels.Where(level => level.Level > standing.RewardedMeritRank && level.Merit <= standing.MostMerit);

    public MeritLevel? Find(long level) => _levels.Find(other => other.Level == level);

    /// <summary>What a player takes into the next season.</summary>
    public long InheritedFrom(long merit) => merit * tables.Number("merit_inherit_rate") / 100;

    /// <summary>
    /// What a ranking battle does to a player's merit. Good work earns some even in a defeat, and nobody falls below the last protected
    /// league that he has reached.
    /// </summary>
    /// <param name="points">The player's share in the battle, as <see cref="Battles.Performance.Points"/> counts it.</param>
    public MeritChange ChangeBy(bool? isVictory, double points, long merit)
    {
        long outcome = isVictory switch
        {
            true => ForVictory,
            false => ForDefeat,
            null => 0,
        };
        long work = Math.Min(MostForWork, (long)(points * 10)),
            floor = _levels.FindLast(level => level.IsProtected && level.Merit <= merit)?.Merit ?? 0;
        return new MeritChange(outcome, work, Math.Max(0, floor - (merit + outcome + work)));
    }
}

/// <param name="Credit">What the protection of a league saves.</param>
public readonly record struct MeritChange(long Outcome, long Work, long Credit)
{
    public long Total => Outcome + Work + Credit;
}

/// <param name="Rewards">For reaching it.</param>
/// <param name="SeasonRewards">For standing there when the season ends.</param>
public sealed record MeritLevel(
    long Level,
    long Merit,
    long LowestGrade,
    long HighestGrade,
    bool IsProtected,
    List<PlayerItem> Rewards,
    List<PlayerItem> SeasonRewards
)
{
    public bool Admits(long grade) => grade >= LowestGrade && grade <= HighestGrade;

    internal static MeritLevel Read(IRow row) =>
        new(
            row.GetInt("level"),
            row.GetInt("required_merit"),
            row.GetInt("min_ship_level"),
            row.GetInt("max_ship_level"),
            row.GetInt("level_protect") != 0,
            Util.DeserializeItems(row.GetString("rewards")),
            Util.DeserializeItems(row.GetString("summarize_rewards"))
        );
}
