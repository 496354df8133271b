using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Ships;
using Ostrel.Client.Shop;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Live;

/// <summary>A ship at a special price, with the way to look at her.</summary>
public sealed class ShipOffer : Component
{
    public ShipIconForSelect Ship = null!;
    public Label Discount = null!;
    public PriceLabel Price = null!;

    private long _ship;

    /// <param name="offer">Its first target is the ship, and its value the percentage to pay.</param>
    public void Show(ActivityLevel offer)
    {
        _ship = offer.Target[0];
        if (GameDataManager.ShareManager.GetShipProto(_ship) is not { BuyPrice: { } price } type)
            return;
        Ship.ShipProto = type;
        Ship.Clicked.Set(Look);
        Discount.Text = $"-{100 - offer.TargetValue}%";
        Price.SetPrice(ItemManager.GetItemProto(price.ItemId)?.KeyName ?? "", ShipProgress.Prices.Purchase(type));
    }

    private void Look()
    {
        NotificationCenter.DefaultCenter.Announce(ShowItemsFormBoxControl.CloseActivities);
        GameUtil.ActivityLink($"{MainUIMenu.PreviewShip}.{_ship}", -1);
    }
}
