using Keel;
using Ostrel.Client.Live;
using Ostrel.Client.Shop;

namespace Ostrel.Client.Hub;

/// <summary>Begins the game's new day for a player who stays in port. It begins some hours after midnight of the server's clock.</summary>
public sealed class DayRollOver : HubPart
{
    /// <summary>Our clock may be a moment ahead of the server's, which would answer for the day before.</summary>
    private static readonly TimeSpan s_clockTolerance = TimeSpan.FromSeconds(1);

    /// <summary>Milliseconds after midnight; without the option the day begins at midnight.</summary>
    private static long Offset => ClientConfig.GetValue("day_refresh_offset") is { Length: > 0 } text ? Util.ParseDuration(text) : 0;

    /// <summary>The game's day, by its date.</summary>
    public static DateTime Today => OnlineManager.ServerNow.AddMilliseconds(-Offset).Date;

    /// <summary>When the next day begins; never now.</summary>
    public static DateTime NextDay(DateTime now, long offset) => now.AddMilliseconds(-offset).Date.AddDays(1).AddMilliseconds(offset);

    /// <summary>When the next day begins, or the next week, which begins with a Monday; in Unix milliseconds.</summary>
    public static long Next(bool isWeek)
    {
        DateTime day = NextDay(OnlineManager.ServerNow, Offset);
        int daysToMonday = (8 - (int)day.AddMilliseconds(-Offset).DayOfWeek) % 7;
        return Util.UnixTimestamp(isWeek ? day.AddDays(daysToMonday) : day);
    }

    /// <summary>Until the server has begun the next day, too.</summary>
    public static Wait AwaitNext()
    {
        long next = Next(isWeek: false) + (long)s_clockTolerance.TotalMilliseconds;
        return Wait.Until(() => OnlineManager.ServerNowTimestamp >= next);
    }

    public override void OnHubRunning() => Run(WatchDays());

    /// <summary>It waits by the server's clock, which also runs while the machine sleeps.</summary>
    private IEnumerable<Wait> WatchDays()
    {
        // A day may have begun while the player was in battle.
        DateTime known = ActivityManager.Instance.AskedAt;
        while (true)
        {
            DateTime midnight = NextDay(known, offset: 0),
                next = NextDay(known, Offset);
            TimeChangeRefreshDate(OnlineManager.ServerNow);
            yield return Wait.Until(() => OnlineManager.ServerNow.Add(-s_clockTolerance) is var now && (now >= midnight || now >= next));
            known = OnlineManager.ServerNow;
            ActivityManager.Instance.Reload();
            ShopGoodManager.Instance.RefreshAllServerData();
        }
    }

    /// <summary>The counters are reset as the server will reset them; its own values replace them later.</summary>
    private static void TimeChangeRefreshDate(DateTime now)
    {
        var game = GameManager.ShareManager();
        if (!IsToday(game.TaskRefreshBeginTime))
        {
            OnlineManager.ShareManager().CatchUp();
            game.TaskRefreshBeginTime = now;
        }
        if (UserData.Instance.PlayerDayPvpInfo is not { } day)
            return;
        long stamp = Util.UnixTimestamp(now);
        if (!IsToday(Util.FromUnixTimestamp(day.BuyPvpEnergyAt)))
            (day.DayBuyPvpEnergyTimes, day.BuyPvpEnergyAt) = (0, stamp);
        if (IsToday(Util.FromUnixTimestamp(day.DayPvpCntUpdatedAt)))
            return;
        day.DayPvpCntUpdatedAt = day.DayBoxResetAt = stamp;
        (day.DayRemainPvpEnergy, day.DayBattleExp, day.DayBoxStatus) = (UserData.Instance.GetDayMaxPvpEnergy(), 0, 0);
        NotificationCenter.DefaultCenter.Announce(PlayerTopics.BattleBoxesChanged);
        NotificationCenter.DefaultCenter.PostNotification(PlayerTopics.PvpEnergyChanged);

        bool IsToday(DateTime time) => Util.IsSameDayWithOffset(time, now, Offset);
    }
}
