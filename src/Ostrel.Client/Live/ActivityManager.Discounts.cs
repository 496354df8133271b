namespace Ostrel.Client.Live;

/// <remarks>This part tells what running events make cheaper.</remarks>
public sealed partial class ActivityManager
{
    /// <summary>The percentage of a good's price that is charged.</summary>
    public long GetGoodDiscount(long goodId, long defaultDiscount) =>
        FindOffer(type => type is 2 or 3 or 4 or 7, goodId) ?? defaultDiscount;

    /// <summary>The value that an event of a type sets for something.</summary>
    /// <param name="targetId">0 where the type alone tells what is meant.</param>
    public long GetDiscount(long type, long targetId, long defaultVal) => FindOffer(other => other == type, targetId) ?? defaultVal;

    private long? FindOffer(Func<long, bool> isMeant, long target) =>
        sActivitiesConfig
            .Where(activity => isMeant(activity.Type) && activity.IsProgressing(Util.Clock.UnixNow, JoinedAt))
            .SelectMany(activity => activity.Levels)
            .FirstOrDefault(level => target == 0 || level.Target.FirstOrDefault() == target)
            ?.TargetValue;
}
