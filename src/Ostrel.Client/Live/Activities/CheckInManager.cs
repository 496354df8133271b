using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Client.Shop;

namespace Ostrel.Client.Live;

/// <summary>The player's days in port this month, and what each of them pays.</summary>
public static class CheckInManager
{
    /// <summary>Stands for every month without rewards of its own.</summary>
    private const long AnyMonth = 0;

    private static readonly FromTables<ILookup<long, List<PlayerItem>>> s_rewards = new(() =>
        GameTables.Rows("GetSignPrototype").ToLookup(row => row.GetInt("month"), row => Util.DeserializeItems(row.GetString("rewards")))
    );

    /// <summary>Day by day.</summary>
    public static List<List<PlayerItem>> Rewards =>
        [.. s_rewards.Value[s_rewards.Value.Contains(Now.Month) ? Now.Month : AnyMonth].Take(DateTime.DaysInMonth(Now.Year, Now.Month))];

    /// <summary>How often he has signed in this month, missed days that he made up for included.</summary>
    public static int SignedCount => IsOfThisMonth ? Info!.SignedCount : 0;

    public static bool CanSignToday => Info is not null && !HasSignedToday;

    /// <summary>Missed days for which he may still sign in, for diamonds.</summary>
    public static long MissedDaysLeft =>
        HasSignedToday
            ? Math.Clamp(
                VipManager.GetPrivilegeValue(PrivilegeId.ReplenishSignCount) - Info!.ReplenishSignCount,
                0,
                Math.Max(0, Now.Day - SignedCount)
            )
            : 0;

    private static PlayerSignInfo? Info => UserData.Instance.PlayerSignInfo;

    private static DateTime Now => OnlineManager.ServerNow;

    private static DateTime LastSigned => Util.FromUnixTimestamp(Info?.LastSignedAt ?? 0);

    private static bool IsOfThisMonth => (LastSigned.Year, LastSigned.Month) == (Now.Year, Now.Month);

    private static bool HasSignedToday => LastSigned.Date == Now.Date;

    /// <summary>
    /// The answer to today's check-in may have been lost with the link. The next one would be for a missed day, and cost diamonds
    /// without a question.
    /// </summary>
    public static void CatchUp()
    {
        if (Info is null)
            return;
        Commands.Player.GetSignInfo.Read(
            static info =>
            {
                UserData.Instance.PlayerSignInfo = info;
                NotificationCenter.DefaultCenter.Announce(PlayerTopics.ActivitiesChanged);
            },
            OnlineManager.LogFailure
        );
    }

    /// <summary>Signs in for today, or for a missed day.</summary>
    public static void Sign(Action answered) =>
        Commands.Player.Sign.Ask(
            reply =>
            {
                UserData.Instance.PlayerSignInfo = reply.info;
                if (Rewards.ElementAtOrDefault(SignedCount - 1) is { } rewards)
                    GameUtil.ShowItemsPanel(rewards, "签到奖励");
                NotificationCenter.DefaultCenter.Announce(PlayerTopics.ActivitiesChanged);
                answered();
            },
            answered
        );
}
