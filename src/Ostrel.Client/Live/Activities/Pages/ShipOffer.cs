using Keel;
using Ostrel.Client.Ships;

namespace Ostrel.Client.Live;

/// <summary>A ship at a special price, or one whose components are, with the way to her.</summary>
public sealed class ShipOffer : Component
{
    public ShipIconForSelect Ship = null!;
    public Label Discount = null!;
    public PriceLabel Price = null!;

    private string _link = ActivityLinks.None;

    /// <param name="percent">Of the price, to pay.</param>
    public void Show(long ship, long percent, bool isForComponents)
    {
        if (GameDataManager.ShareManager.GetShipProto(ship) is not { BuyPrice: { } price } type)
            return;
        _link = $"{(isForComponents ? MainUIMenu.Refit : MainUIMenu.PreviewShip)}.{ship}";
        Ship.ShipProto = type;
        Ship.Clicked.Set(Look);
        Discount.Text = $"-{100 - percent}%";
        Price.Node.Active = !isForComponents;
        Price.SetPrice(ItemManager.GetItemProto(price.ItemId)?.KeyName ?? "", ShipProgress.Prices.Purchase(type));
    }

    private void Look()
    {
        NotificationCenter.DefaultCenter.Announce(ShowItemsFormBoxControl.CloseActivities);
        GameUtil.ActivityLink(_link, -1);
    }
}
