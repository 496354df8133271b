using Ostrel.Client.Shop;

namespace Ostrel.Client;

/// <remarks>Opens the panels in which something is bought. The caller fills those that are returned.</remarks>
public static partial class GameUtil
{
    /// <summary>Shows that something has run short, with a way to earn it (left) and one to get it at once (right).</summary>
    public static void LackOfResource(string text, Action? left, Action? right, LackResourceKind type) =>
        UiRoot.Open<LackResourcePanel>("LackResourcesTips")?.SetData(text, left, right, type);

    /// <summary>Offers battle energy, unless the player has all he can hold.</summary>
    /// <param name="type">0, for battle energy; nothing else is sold this way.</param>
    /// <returns>Whether the panel was opened.</returns>
    public static bool BuyResourceComfirmPanel(int type)
    {
        if (type != 0)
            return false;
        if (UserData.Instance.GetDayRemainPvpEnergy() >= UserData.Instance.GetDayMaxPvpEnergy())
        {
            Infor("PvpEnergyFull");
            return false;
        }
        return Sell(ShopGoodManager.Instance.GetPvpEnegryItems(), energy => UiRoot.Open<BuySingleGood>("SingleBuyGood")?.SetData(energy));
    }

    public static void BuyFleetRoomCard() =>
        Sell(ShopGoodManager.Instance.GetFleetRoomCard(), card => UiRoot.Open<BuyFleetRoomCard>("BuyRoomCardPanel")?.SetData(card));

    public static ShopGoodsBuyComfirmView? LoadGoodsBuyComfrimPanel() => UiRoot.Open<ShopGoodsBuyComfirmView>("BuyGoodComfirmPanel");

    public static BatchBuyView? LoadBatchBuyPanel() => UiRoot.Open<BatchBuyView>("BatchBuyPanel");

    /// <summary>For a good that can only be looked at until another is bought.</summary>
    public static BatchBuyView? CreatePrerequisiteItemBrowser() => UiRoot.Open<BatchBuyView>("BatchBuyPanelDispaly");

    public static SailorPurchaseTips? LoadSailorPurchasePanel() => UiRoot.Open<SailorPurchaseTips>("PurchasePanel");

    public static ItemBrowserController? CreateItemBrowser() => UiRoot.Open<ItemBrowserController>("ItemBrowser");

    /// <summary>Opens a panel for the first of some goods; a server may have none of them.</summary>
    private static bool Sell(List<GoodData> goods, Action<ShopGoodData> open)
    {
        if (goods is not [ShopGoodData first, ..])
        {
            Infor(HubMenus.NotOpenYet);
            return false;
        }
        open(first);
        return true;
    }
}
