using System.Globalization;
using Orvanta.Common.proto;
using Ostrel.Rules.Shop;

namespace Ostrel.Client.Data;

/// <summary>What the server configured for all players: first-win rewards, prices of ships that leave soon, and switches.</summary>
/// <remarks>Before the first login nothing is configured: no window is open, nothing is cheaper, all switches are off.</remarks>
public sealed class SystemConfigManager
{
    public static SystemConfigManager Instance
    {
        get => Scope.Login.Get<SystemConfigManager>();
        set => Scope.Login.Set(value);
    }

    /// <summary>Replaced at every login.</summary>
    public SystemConfig? Config { get; set; }

    /// <summary>Length of the shortened day of a test server; 0 on all others.</summary>
    public long MockDaySeconds => Config?.MockDaySeconds ?? 0;

    public bool LockShipFlag => Config is { LockShipFlag: not 0 };

    public bool OpenSailorSystem => Config?.OpenSailorSystem ?? false;

    /// <summary>The time in which the day's first win earns more, if one is running.</summary>
    public BattleFirstWinRewardConfig? GetFirstWinRewardConf(DateTime now)
    {
        long time = SinceDayStart(now);
        if (Config is null)
            return null;
        foreach (BattleFirstWinRewardConfig window in Config.FirstWinRewards)
        {
            if (window.BeginAt > time)
                break;
            if (IsOpen(window, time))
                return window;
        }
        return null;
    }

    public double GetFirstWinRewardRatio() => GetFirstWinRewardConf(OnlineManager.ServerNow)?.Ratio ?? 0;

    /// <summary>Whole seconds for which the window is still open.</summary>
    public long GetFirstWinSurplusTime()
    {
        DateTime now = OnlineManager.ServerNow;
        return GetFirstWinRewardConf(now) is { } window ? (window.EndAt - SinceDayStart(now)) / 1000 : 0;
    }

    /// <summary>When the latest of today's windows began, in Unix milliseconds; 0 before the first.</summary>
    public long GetBattleBoxResetAt()
    {
        DateTime now = OnlineManager.ServerNow;
        long time = SinceDayStart(now);
        if (Config is null)
            return 0;
        BattleFirstWinRewardConfig? latest = null;
        foreach (BattleFirstWinRewardConfig window in Config.FirstWinRewards)
        {
            if (window.BeginAt > time)
                break;
            latest = window;
            if (IsOpen(window, time))
                break;
        }
        return latest is null ? 0 : Util.UnixTimestamp(now) - time + latest.BeginAt;
    }

    /// <summary>The factor on a ship's price, which falls the longer the ship stays, with the discount as text.</summary>
    /// <param name="remaining">Hours until the player's ship expires.</param>
    /// <returns>Also when the price changes next, in hours before the end, and the text from then on; 0 and empty for never.</returns>
    public (double Ratio, string Discount, int NextTime, string NextDiscount) GetShipDiscountRatio(float remaining)
    {
        int step = remaining > 0 ? StepAt(remaining) : -1;
        if (step < 0)
            return (1, "", 0, "");
        List<ShipDiscountRate> rates = Config!.ShipDiscountRates;
        (double ratio, string discount) = (rates[step].Ratio, Percent(rates[step].Ratio * 100));
        return step == 0 ? (ratio, discount, 0, "") : (ratio, discount, rates[step].RemainingTime, Percent(rates[step - 1].Ratio * 100));
    }

    /// <summary>By how much a ship is cheaper now; empty when it isn't.</summary>
    public string GetCurrentTimeLimitShipDiscount(float remaining) =>
        StepAt(remaining) is >= 0 and var step ? Percent(100 - (Config!.ShipDiscountRates[step].Ratio * 100)) : "";

    private static bool IsOpen(BattleFirstWinRewardConfig window, long time) => window.BeginAt < time && time <= window.EndAt;

    /// <summary>Rates are products of binary fractions: 15 digits hide what they are off by.</summary>
    private static string Percent(double value) => value.ToString("G15", CultureInfo.InvariantCulture) + "%";

    private static long SinceDayStart(DateTime now) => (long)now.TimeOfDay.TotalMilliseconds;

    private int StepAt(float remaining) => Pricing.LoanStep(Config?.ShipDiscountRates ?? [], remaining);
}
