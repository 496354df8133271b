using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Hub;

public enum AchievesStaus
{
    /// <summary>Reached, and its reward collected.</summary>
    Done = 0,

    /// <summary>Its reward can be collected.</summary>
    CanDo = 1,
    Doing = 2,
}

/// <summary>
/// Works out how a player stands with the levels of all achievements. Levels that are not open to him yet have no state.
/// </summary>
public sealed class AchievementStates(IReadOnlyDictionary<long, AchievesClassItem> table, PlayerAchievements progress, long playerLevel)
{
    public ILookup<AchievesStaus, AchievesReward> Sort() =>
        table.Values.SelectMany(LevelsOf).ToLookup(known => known.State, known => known.Level);

    private IEnumerable<(AchievesReward Level, AchievesStaus State)> LevelsOf(AchievesClassItem achievement)
    {
        if (playerLevel < achievement.minrank || progress.Achievements.Find(held => held.Id == achievement.Id) is not { } record)
            return [];
        if (achievement.pre_achievement_id == 0)
            return OneByOne(achievement, record);
        return table.TryGetValue(achievement.pre_achievement_id, out AchievesClassItem? gate) ? OpenedBy(gate, achievement, record) : [];
    }

    /// <summary>Each level opens when the one before is done.</summary>
    private static IEnumerable<(AchievesReward, AchievesStaus)> OneByOne(AchievesClassItem achievement, PlayerAchievement record)
    {
        foreach (AchievesReward level in achievement.list)
        {
            AchievesStaus state =
                record.CurrentVal < level.target_val ? AchievesStaus.Doing
                : record.RewardedLevel < level.level ? AchievesStaus.CanDo
                : AchievesStaus.Done;
            yield return (level, state);
            if (state != AchievesStaus.Done)
                yield break;
        }
    }

    /// <summary>Each level opens when its level of another achievement is done.</summary>
    private IEnumerable<(AchievesReward, AchievesStaus)> OpenedBy(
        AchievesClassItem gate,
        AchievesClassItem achievement,
        PlayerAchievement record
    )
    {
        HashSet<long> done = [.. LevelsOf(gate).Where(known => known.State == AchievesStaus.Done).Select(known => known.Level.level)];
        return achievement
            .list.Where(level => done.Contains(level.pre_achievement_level))
            .Select(level =>
                (
                    level,
                    record.RewardedLevel >= level.level ? AchievesStaus.Done
                    : record.CurrentVal < level.target_val ? AchievesStaus.Doing
                    : AchievesStaus.CanDo
                )
            );
    }
}
