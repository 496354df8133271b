/*
 * Turns achievement levels into goals for the reward lists, each carrying the actions that lead to
 * it and collect it. The caller supplies the levels and their common state; nothing here checks
 * that the two agree. Collecting asks the server by achievement, not by level, then updates the
 * player's stored progress and reports back through the callback.
 */
using Orvanta.Common.proto;
using Ostrel.Client.Hub;
using Ostrel.Rules.Catalogue;
using static Orvanta.Common.proto.ReceiveAchievementRewardResponse;

namespace Ostrel.Client.Live;

/// <summary>The levels of the player's achievements as goals.</summary>
public static class AchievementGoals
{
    private const long NoLink = -1,
        RegularBattle = 11,
        LadderBattle = 12;

    private static UserData Player => UserData.Instance;

    public static IEnumerable<Goal> Of(IEnumerable<AchievesReward> levels, GoalState state) =>
        levels.OrderBy(level => level.achievement_id).ThenBy(level => level.level).Select(level => Of(level, state));

    /// <summary>
    /// Levels of one achievement share its count: at 30, a level with target 10 and one with target
    /// 50 both get Value 30. Without a stored record it is 0. The achievement must be in the
    /// dictionary, or the lookup throws.
    /// </summary>
    private static Goal Of(AchievesReward level, GoalState state)
    {
        long link = ItemManager.AchievementDictionary[level.achievement_id].link;
        return new Goal($"{Localized.Text(level.i18n_name)} {level.level}", level.i18n_detail, state)
        {
            Value = Player.PlayerAchievesInfo?.Achievements.Find(held => held.Id == level.achievement_id)?.CurrentVal ?? 0,
            Target = level.target_val,
            Rewards = level.dic.Values,
            Go = link == NoLink ? null : () => ItemManager.ChangeMenuByLink(link),
            IsBattle = link is RegularBattle or LadderBattle,
            Collect = answered => Collect(level, answered),
        };
    }

    private static void Collect(AchievesReward level, Action answered)
    {
        // The server pays the lowest level that is due, whichever was clicked.
        var rewards = ItemManager
            .AchievementDictionary[level.achievement_id]
            .list.ToDictionary(one => one.level, one => Replacement.MarkReplaced(one.dic.Values));
        OnlineManager.ServiceConnection.RequestAsyncWithLoadIndicator(
            Commands.Player.ReceiveAchievementReward,
            level.achievement_id,
            reply =>
            {
                if (reply.Error == ReceiveAchievementRewardError.None)
                {
                    Player
                        .PlayerAchievesInfo?.Achievements.Find(held => held.Id == reply.AchievementId)
                        ?.RewardedLevel = reply.RewardedLevel;
                    // The reply names the level that was paid. If level 3 was clicked while 2 was
                    // due, the items of level 2 are shown; an unknown level shows an empty list.
                    GameUtil.ShowItemsPanel(rewards.GetValueOrDefault(reply.RewardedLevel, []), "成就奖励");
                }
                else
                {
                    // It was paid before, and the answer was lost.
                    if (reply.Error != ReceiveAchievementRewardError.NothingReward)
                        Requests.ShowRefusal($"E_ResearchError_{reply.Error}");
                    // A refusal means the stored progress no longer matches the server's, so it is
                    // dropped.
                    Player.PlayerAchievesInfo = null;
                }
                // Runs after the progress was changed or dropped, so that the check sees the new
                // state.
                TaskWatch.CheckPlayerAchieveInformation();
                answered();
            },
            (code, detail) =>
            {
                OnlineManager.LogFailure(code, detail);
                // Called after a failed request too, so the caller is not left waiting.
                answered();
            }
        );
    }
}
