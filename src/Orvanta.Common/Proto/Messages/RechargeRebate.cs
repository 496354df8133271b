using System.Globalization;

namespace Orvanta.Common.proto;

/// <remarks>What was drawn, locked or recharged counts only on the day on which it was.</remarks>
public sealed partial class RechargeRebate
{
    /// <summary>The device's clock, whose date is today.</summary>
    public TimeProvider Time { private get; set; } = TimeProvider.System;

    public int DrawRebate => IsToday(draw_time) ? draw_rebate : 0;

    public int LockRebate => IsToday(lock_time) ? lock_rebate : 0;

    public int RechargeDiamond => IsToday(recharge_time) ? recharge_diamond : 0;

    public RechargeRebateStatus Status => IsToday(draw_time) ? status : RechargeRebateStatus.Init;

    private bool IsToday(string? time) =>
        DateTime.TryParse(time, CultureInfo.CurrentCulture, out DateTime date) && date.Date == Time.GetLocalNow().Date;
}
