namespace Ostrel.Rules.Shop;

/// <summary>What the events that run at one moment make cheaper for one player. Instants are Unix milliseconds.</summary>
/// <param name="joinedAt">When the player was created: events without a beginning of their own begin then.</param>
public readonly struct EventOffers(IEnumerable<Activity> events, long now, long joinedAt)
{
    /// <summary>
    /// The type of events that raise what battles pay: by their value, in per cent, of the kind of reward that the target names.
    /// </summary>
    public const long BattleBonusType = 31;

    /// <summary>The type of events that set how much gold a diamond gives.</summary>
    public const long GoldRateType = 6;

    /// <summary>The type of events that give so many battles on top of a day's energy.</summary>
    public const long EnergyType = 33;

    /// <summary>The type of events that add to the diamonds of a purchase.</summary>
    public const long TopUpType = 16;

    private const long FirstWinType = 32;

    /// <summary>Leaves every price as it is.</summary>
    public static EventOffers None => new([], now: 0, joinedAt: 0);

    /// <summary>By how much a first victory is multiplied; null without an event that says so.</summary>
    public double? FirstWinRatio => LevelOf(FirstWinType, target: 0)?.Target is [var percent, ..] ? percent / 100.0 : null;

    public static long BeginOf(Activity activity, long defaultBeginAt) => activity.BeginTime != 0 ? activity.BeginTime : defaultBeginAt;

    public static bool IsRunning(Activity activity, long now, long defaultBeginAt) =>
        now - BeginOf(activity, defaultBeginAt) is >= 0 and var running && (activity.EndTime == 0 || running < activity.EndTime);

    /// <summary>The event lowers goods of the shop.</summary>
    public static bool IsSaleOfGoods(long type) => type is 2 or 3 or 4 or 7;

    /// <summary>The percentage of a good's price that is charged.</summary>
    public long PercentOf(long goodId, long usual = Pricing.FullPrice) => Find(IsSaleOfGoods, goodId)?.TargetValue ?? usual;

    /// <summary>The value that an event of a type sets for something.</summary>
    /// <param name="target">0 where the type alone is enough.</param>
    public long ValueOf(long type, long target, long usual) => LevelOf(type, target)?.TargetValue ?? usual;

    public ActivityLevel? LevelOf(long type, long target) => Find(other => other == type, target);

    public long GoldRate(long usual) => Math.Max(1, ValueOf(GoldRateType, 0, usual));

    /// <summary>
    /// The level of an event that adds to the diamonds of a good. Its first target is the percentage, the others are the goods.
    /// </summary>
    /// <param name="isUsed">Each level adds to one purchase only.</param>
    public ActivityLevel? TopUpOf(long goodId, Predicate<ActivityLevel> isUsed)
    {
        foreach (Activity activity in events)
            if (activity.Type == TopUpType && IsRunning(activity, now, joinedAt))
                return activity.Levels.Find(level => level.Target.IndexOf(goodId) > 0 && !isUsed(level));
        return null;
    }

    private ActivityLevel? Find(Func<long, bool> isMeant, long target)
    {
        foreach (Activity activity in events)
            if (isMeant(activity.Type) && IsRunning(activity, now, joinedAt))
                if (activity.Levels.Find(level => target == 0 || Names(activity.Type, level, target)) is { } offer)
                    return offer;
        return null;
    }

    /// <summary>Only the sale of components takes a list of ships. For other types, the further targets say more about the first.</summary>
    private static bool Names(long type, ActivityLevel level, long target) =>
        type == ShipPrices.ShipAllComponentDiscount ? level.Target.Contains(target) : level.Target.FirstOrDefault() == target;
}
