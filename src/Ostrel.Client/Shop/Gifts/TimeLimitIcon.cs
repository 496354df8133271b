using Keel;

namespace Ostrel.Client.Shop;

/// <summary>On the hub button of a kind of gift pack: asks the server for the next ones when a sale is over.</summary>
public sealed class TimeLimitIcon : Component
{
    public GiftType Type;

    private long _endsAt = long.MaxValue;

    protected override void OnCreated()
    {
        this.Observe(ShopGoodManager.CategoryChanged, Plan);
        Schedule(Refresh, after: 1, every: 1);
    }

    protected override void OnStarted() => Plan();

    /// <summary>The next packs come also for a player who has taken all of today's.</summary>
    private void Plan() =>
        _endsAt = ShopGoodManager
            .Instance.ShopCategoryInfoList.Where(category => TimeLimitGiftPanel.KindOf(category.KeyName) == Type)
            .Select(category => category.Info?.RefreshAt ?? 0)
            .Where(end => end > OnlineManager.ServerNowTimestamp)
            .DefaultIfEmpty(long.MaxValue)
            .Min();

    private void Refresh()
    {
        if (OnlineManager.ServerNowTimestamp < _endsAt)
            return;
        _endsAt = long.MaxValue;
        ShopGoodManager.Instance.RefreshAllServerData();
    }
}
