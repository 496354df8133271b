using Keel;
using Ostrel.Client.Data;
using Ostrel.Client.Hub;
using Ostrel.Client.Shop;
using Ostrel.Client.Ui;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Ships;

/// <summary>The menu around a ship that the player is offered: what she can do, what comes with her, and what she costs.</summary>
public sealed class PreviewShipView : Component
{
    /// <summary>A limit of so many or more is not worth telling.</summary>
    private const long Plenty = 100;

    private GiftInfoPrototype? _gift;
    private MainUIMenu? _backTo;

    public ShipTitle Title = null!;
    public RatingList Ratings = null!;
    public ShipInfoCon shipInfoCon = null!;
    public GiftShelf itemCon = null!;
    public Node buyCont = null!, returnCont = null!, ReturnButton = null!;
    public PriceLabel PriceLab = null!;
    public Label restrictLab = null!;

    /// <summary>Opens the menu for a ship alone, and brings her into the harbour.</summary>
    /// <returns>None where there is no hub to open it in.</returns>
    public static PreviewShipView? Open(ShipProto ship)
    {
        if (MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.PreviewShip)?.Get<PreviewShipView>() is not { } view) return null;
        NotificationCenter.DefaultCenter.PostNotification("PreviewShip", ship);
        view.InitView(ship);
        return view;
    }

    public void InitView(ShipProto ship)
    {
        Title.Show(ship);
        Ratings.Show(ship);
        shipInfoCon.Node.Active = ship.CanBuyByDiamond;
        if (ship.CanBuyByDiamond) shipInfoCon.SetShipInfoCon(ship);
        ShowReturn();
        EnableBackToShop(null);
    }

    /// <summary>Shows a ship as part of a gift that can be bought.</summary>
    /// <param name="showContent">Tells what the gift's skin does.</param>
    public void InitView(GiftInfoPrototype gift, ShipProto ship, bool showContent)
    {
        InitView(ship);
        _gift = gift;
        (buyCont.Active, returnCont.Active) = (true, false);
        itemCon.Show([.. gift.ItemsList.Where(entry => entry.Id != gift.ShipId)], ship, showContent);
        restrictLab.Text = gift.Duration != GiftInfoPrototype.NoDuration ? GameUtil.Text("RestrictDuration", gift.Duration)
            : gift.RestrictCount is > 0 and < Plenty ? GameUtil.Text("RestrictCount", gift.RestrictCount)
            : "";
        PriceLab.Node.Active = gift.CostList.Count > 0;
        if (gift.CostList is [var cost, ..]) PriceLab.SetPrice(CurrencyOf(cost, gift), cost.Price);
    }

    public void EnableBackToShop(bool active) => EnableBackToShop(active ? MainUIMenu.ShopPrefab : null);

    /// <summary>Offers the way back to the menu that the player came from, which the menu stack forgets.</summary>
    public void EnableBackToShop(MainUIMenu? backTo) => (_backTo, ReturnButton.Active) = (backTo, backTo is not null);

    /// <summary>There is nothing to buy, or no more.</summary>
    public void ShowReturn() => (itemCon.Node.Active, buyCont.Active, returnCont.Active) = (false, false, true);

    protected override void OnCreated() => this.Observe(UIBackgroundScene.ShipNotShown, () =>
    {
        if (IsShown) Return();
    });

    private static string CurrencyOf(ShopGoodCostItem cost, GiftInfoPrototype gift) =>
        ItemManager.GetItemProto(cost.PriceType)?.KeyName ?? ShopGoodManager.Instance.GetGoodData(gift.GoodId)?.GetCurrency() ?? "point";

    private static void Return() => MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.Main);

    private void OnReturnClicked() => Return();

    private void BuyGift() => ShopGoodManager.Instance.FirstRequestBuyGood(_gift!.GoodId, ShowReturn);

    private void OnClickBackToShop() => MainUISwitchContrller.Instance.ChangeMenu(_backTo!.Value, isBack: true);
}
