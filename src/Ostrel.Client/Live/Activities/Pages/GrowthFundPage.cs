using Keel;
using Ostrel.Client.Shop;

namespace Ostrel.Client.Live;

/// <summary>A fund that pays for the player's rise, once he has a share in it.</summary>
public class GrowthFundPage : GoalsPage
{
    /// <summary>Sells the share; it goes when the player has one.</summary>
    public Node Offer = null!;
    public PriceLabel Price = null!;

    private long GoodId => Activity.Levels[0].Target[0];

    protected override void OnCreated() => this.Observe(ShopGoodManager.Bought, Fill);

    protected override void Fill()
    {
        base.Fill();
        GoodData? share = ShopGoodManager.Instance.GetGoodData(GoodId);
        Offer.Active = share is not null && !IsHeld(share);
        if (Offer.Active)
            Price.SetPrice(share!);
    }

    protected virtual bool IsHeld(GoodData share) => UserData.Instance.GetItem(share.ItemId) > 0;

    private void OnBuy() => ShopGoodManager.Instance.FirstRequestBuyGood(GoodId);
}
