/*
 * Keeps track of the daily gifts for a new player: the table gives the rewards in order, and the
 * player's record tells how many were collected and when. Fetch and Collect replace that record
 * with the server's answer and then announce ActivitiesChanged, so observers read the new state.
 * Both need UserData's Info to be set, since they send its Id.
 */
using Orvanta.Common.Net;
using Orvanta.Common.proto;

namespace Ostrel.Client.Live;

/// <summary>What a new player gets on each of his first days.</summary>
public static class FirstDays
{
    private static readonly FromTables<List<List<PlayerItem>>> s_rewards = new(() =>
        [.. GameTables.Rows("SelectDailyRewards").Select(row => Util.DeserializeItems(row.GetString("rewards")))]
    );

    public static IReadOnlyList<List<PlayerItem>> Rewards => s_rewards.Value;

    public static int CollectedCount => (int)(Record?.Value ?? 0);

    /// <summary>There is still a day to come.</summary>
    public static bool AreOn => Record is not null && CollectedCount < Rewards.Count;

    /// <summary>
    /// One gift per calendar day of the server: with 7 rewards, 3 collected and the record updated
    /// yesterday, the fourth is due; updated today, it waits. AreOn comes first because it rules
    /// out a missing record.
    /// </summary>
    public static bool CanCollect => AreOn && Util.FromUnixTimestamp(Record!.UpdatedAt).Date != OnlineManager.ServerNow.Date;

    public static ActivityEntry Entry =>
        new(0, Localized.Text("first_days"), "assetbundle://key/Sunset", "events/FirstDays", static _ => { }, static () => CanCollect);

    private static PlayerDailyReward? Record => UserData.Instance.DailyReward;

    /// <summary>The answer to today's gift may have been lost with the link: its dot would stay.</summary>
    public static void CatchUp()
    {
        if (Record is not null)
            Fetch(error: OnlineManager.LogFailure);
    }

    public static void Fetch(Action? fetched = null, Action<Error, object?>? error = null) =>
        Commands.Player.GetDailyReward.Read(
            UserData.Instance.Info!.Id,
            record =>
            {
                UserData.Instance.DailyReward = record;
                NotificationCenter.DefaultCenter.Announce(PlayerTopics.ActivitiesChanged);
                fetched?.Invoke();
            },
            error
        );

    public static void Collect(Action answered) =>
        Commands.Player.CollectDailyReward.Ask(
            UserData.Instance.Info!.Id,
            reply =>
            {
                // Stored before the announcement and the callback, as both lead to code that reads
                // CollectedCount.
                UserData.Instance.DailyReward = reply.DailyReward;
                GameUtil.ShowItemsPanel(reply.PlayerItems, "七日奖励");
                NotificationCenter.DefaultCenter.Announce(PlayerTopics.ActivitiesChanged);
                answered();
            },
            answered
        );
}
