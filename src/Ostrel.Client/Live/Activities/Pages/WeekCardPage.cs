using Ostrel.Client.Shop;

namespace Ostrel.Client.Live;

/// <summary>Orders for a week, for who has bought them. When the week is over he can buy the next.</summary>
public sealed class WeekCardPage : GrowthFundPage
{
    private long End => UserData.Instance.PlayerActivitys.Find(record => record.Id == Activity.Id)?.NextResetTimestamp ?? 0;

    protected override bool IsHeld(GoodData share) => End > OnlineManager.ServerNowTimestamp;

    protected override void Fill()
    {
        base.Fill();
        if (!Offer.Active)
            Head.CountTo(End);
    }
}
