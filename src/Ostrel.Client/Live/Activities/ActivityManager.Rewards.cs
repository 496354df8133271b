using Orvanta.Common.proto;

namespace Ostrel.Client.Live;

/// <remarks>The player's progress in events, and the rewards that he collects.</remarks>
public sealed partial class ActivityManager
{
    public PlayerActivityLevel? ProgressOf(ActivityLevel level) =>
        Player.PlayerActivitys.Find(record => record.Id == level.ActivityId)?.Levels.Find(held => held.Level == level.Level);

    /// <param name="answered">Runs when the server has answered, whatever it said.</param>
    public void ReceiveActivityReward(ActivityLevel level, Action answered)
    {
        List<PlayerItem> rewards = Replacement.MarkReplaced(level.Rewards);
        Commands.Player.ReceiveActivityReward.Ask(
            new ActivityReward { ActivityId = level.ActivityId, ActivityLevel = level.Level },
            _ =>
            {
                Take(ProgressOf(level));
                GameUtil.ShowItemsPanel(rewards, "活动中获得奖励");
                Changed();
                answered();
            },
            answered,
            textPrefix: "event_refused_"
        );
    }

    /// <summary>Events begin and end with the days, and may have changed while there was no link.</summary>
    public void Reload() => GetActivityData(Changed);

    private static void Changed() => NotificationCenter.DefaultCenter.Announce(PlayerTopics.ActivitiesChanged);

    private static void Take(PlayerActivityLevel? progress)
    {
        // A card keeps when it ends and when it paid last, and goes on.
        if (progress?.Data is [_, _, ..] card)
            card[1] = OnlineManager.ServerNowTimestamp;
        else
            progress?.Status = StatusType.HasRewared;
    }
}
