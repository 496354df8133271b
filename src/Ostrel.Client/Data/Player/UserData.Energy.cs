namespace Ostrel.Client.Data;

/// <remarks>What grows back with time, and the VIP level.</remarks>
public sealed partial class UserData
{
    /// <summary>The fuel that there is now: it fills up to its limit, and bonus fuel comes on top.</summary>
    public long CurrentFuel
    {
        get
        {
            if (Fuel is not { } fuel)
                return 0;
            long period = GameDataManager.ShareManager.GetGameOption(GameOptionType.FuelIncreaseSecond);
            long gained = period > 0 ? Math.Max(0, OnlineManager.ServerNowTimestamp - fuel.UpdatedAt) / 1000 / period : 0;
            return fuel.Bonus + Math.Min(fuel.Max, Math.Max(fuel.Value, 0) + gained);
        }
    }

    /// <param name="exp">VIP experience; the player's own when it is left out.</param>
    public long GetCurrentPlayerVipLevel(long exp = -1)
    {
        if (exp == -1)
            exp = VIPInfo?.Experience ?? 0;
        IReadOnlyList<VipLevel> levels = GameDataManager.ShareManager.VipLevels;
        foreach (VipLevel level in levels)
            if (level.Exprience > exp)
                return level.Level - 1;
        return levels.Count;
    }

    public bool IsVipMaxLevel() => GetCurrentPlayerVipLevel() >= GameDataManager.ShareManager.VipLevels.Count;

    /// <summary>Battles that an event gives on top of the day's energy.</summary>
    public int EventPvpEnergy { get; set; }

    public int GetDayRemainPvpEnergy() => (PlayerDayPvpInfo?.DayRemainPvpEnergy ?? 0) + EventPvpEnergy;

    public int GetDayMaxPvpEnergy() => PlayerDayPvpInfo?.DayMaxPvpEnergy ?? 0;
}
