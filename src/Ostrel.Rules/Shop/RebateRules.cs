using System.Globalization;

namespace Ostrel.Rules.Shop;

/// <summary>What the rebate machines of events can draw, and what that is worth.</summary>
public static class RebateRules
{
    /// <summary>Players see so many of the latest rebates of all players.</summary>
    public const int NewsShown = 5;

    private static readonly int[] s_low = [30, 40, 55, 60, 70, 85, 90, 100, 115, 125, 150];
    private static readonly int[] s_middle = [50, 65, 90, 100, 115, 125, 140, 150, 180, 200];
    private static readonly int[] s_high = [70, 85, 100, 120, 135, 140, 150, 180, 210, 240, 260];

    /// <summary>The percentages that a machine draws from; none for an event of another kind.</summary>
    public static IReadOnlyList<int> PercentagesOf(ActivityShowTemplate machine) =>
        machine switch
        {
            ActivityShowTemplate.LowRechargeRebase => s_low,
            ActivityShowTemplate.MidRechargeRebase => s_middle,
            ActivityShowTemplate.HighRechargeRebase => s_high,
            _ => [],
        };

    /// <summary>A started crystal counts as a whole one.</summary>
    public static long RebateOn(long paid, int percentage) => ((paid * percentage) + 99) / 100;
}

/// <summary>What counts of a player's rebate on one day of the server's clock: all of it begins anew with the next.</summary>
/// <param name="Paid">The diamonds and crystals that he has paid for.</param>
public readonly record struct RebateDay(int Drawn, int Kept, long Paid, bool IsReceived)
{
    /// <summary>What he would get now, in crystals.</summary>
    public long Due => RebateRules.RebateOn(Paid, Math.Max(Drawn, Kept));

    /// <summary>The day on which the player last paid for something.</summary>
    public static RebateDay LastOf(RechargeRebate rebate) =>
        DateTime.TryParse(rebate.recharge_time, CultureInfo.InvariantCulture, out DateTime day) ? Of(rebate, day) : default;

    public static RebateDay Of(RechargeRebate rebate, DateTime now)
    {
        return new RebateDay(
            IsToday(rebate.draw_time) ? rebate.draw_rebate : 0,
            IsToday(rebate.lock_time) ? rebate.lock_rebate : 0,
            IsToday(rebate.recharge_time) ? rebate.recharge_diamond : 0,
            IsToday(rebate.receive_time)
        );

        bool IsToday(string? time) => DateTime.TryParse(time, CultureInfo.InvariantCulture, out DateTime date) && date.Date == now.Date;
    }
}
