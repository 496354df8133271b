using Orvanta.Common.proto;
using Ostrel.Rules.Shop;

namespace Ostrel.Client.Live;

/// <remarks>What running events make cheaper.</remarks>
public sealed partial class ActivityManager
{
    public EventOffers Offers => new(sActivitiesConfig, OnlineManager.ServerNowTimestamp, JoinedAt);

    /// <summary>The percentage of a good's price that is charged.</summary>
    public long GetGoodDiscount(long goodId, long defaultDiscount) => Offers.PercentOf(goodId, defaultDiscount);

    /// <summary>The percentage of a good's diamonds that its next purchase brings.</summary>
    public long GetGoldRechargeMultipleRatio(long goodId) =>
        Offers.TopUpOf(goodId, level => ProgressOf(level)?.Status == StatusType.Finish)?.Target[0] ?? 100;

    /// <summary>The event whose page tells that a component of a ship is cheaper now.</summary>
    public Activity? GetShipComponentActivity(long ship, long component)
    {
        return sActivitiesConfig.FirstOrDefault(activity =>
            Lowers(activity) && activity.IsProgressing(OnlineManager.ServerNowTimestamp, JoinedAt) && IsListed(activity)
        );

        bool Lowers(Activity activity) =>
            activity.Type switch
            {
                ShipPrices.ComponentDiscount => activity.Levels.Exists(level => level.Target.FirstOrDefault() == component),
                ShipPrices.ShipAllComponentDiscount => activity.Levels.Exists(level => level.Target.Contains(ship)),
                _ => false,
            };
    }

    /// <summary>The value that an event of a type sets for something.</summary>
    /// <param name="targetId">0 where the type alone is enough.</param>
    public long GetDiscount(long type, long targetId, long defaultVal) => Offers.ValueOf(type, targetId, defaultVal);
}
