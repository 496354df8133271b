using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Hub;
using Ostrel.Client.Shop;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Ships;

/// <summary>The menu around a ship that the player is offered: what she can do, what comes with her, and what she costs.</summary>
public sealed class PreviewShipView : Component
{
    /// <summary>A limit of so many or more is not worth telling.</summary>
    private const long Plenty = 100;

    private Action? _buy;
    private MainUIMenu? _backTo;

    /// <summary>The ship that is for sale by herself; null for a gift.</summary>
    private ShipProto? _offered;

    /// <summary>The id of the good that the ship is part of; empty for none.</summary>
    private string _good = "";

    public ShipTitle Title = null!;
    public RatingList Ratings = null!;
    public ShipInfoCon ShipInfo = null!;
    public GiftShelf Gifts = null!;
    public Node Buying = null!,
        Returning = null!,
        ReturnButton = null!;
    public PriceLabel Price = null!;
    public Label Restriction = null!;

    /// <summary>Opens the menu for a ship alone, and brings her into the harbour.</summary>
    /// <returns>Null where there is no hub to open it in.</returns>
    public static PreviewShipView? Open(ShipProto ship)
    {
        if (MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.PreviewShip)?.Get<PreviewShipView>() is not { } view)
            return null;
        NotificationCenter.DefaultCenter.PostNotification(ShipTopics.Preview, ship);
        view.InitView(ship);
        return view;
    }

    public void InitView(ShipProto ship)
    {
        Title.Show(ship);
        Ratings.Show(ship);
        ShipInfo.Node.Active = ship.CanBuyByDiamond;
        if (ship.CanBuyByDiamond)
            ShipInfo.SetShipInfoCon(ship);
        (_good, _offered) = ("", null);
        ShowReturn();
        EnableBackToShop(null);
    }

    /// <summary>Shows a ship as part of a gift that can be bought.</summary>
    /// <param name="showContent">Shows what the gift's skin does.</param>
    public void InitView(GiftInfoPrototype gift, ShipProto ship, bool showContent)
    {
        InitView(ship);
        _good = $"{gift.GoodId}";
        ShowBuy(() => ShopGoodManager.Instance.FirstRequestBuyGood(gift.GoodId));
        Gifts.Show([.. gift.ItemsList.Where(entry => entry.Id != gift.ShipId)], ship, showContent);
        Restriction.Text =
            gift.Duration != GiftInfoPrototype.NoDuration ? Localized.Text("RestrictDuration", gift.Duration)
            : gift.RestrictCount is > 0 and < Plenty ? Localized.Text("RestrictCount", gift.RestrictCount)
            : "";
        Price.Node.Active = gift.CostList.Count > 0;
        if (gift.CostList is [var cost, ..])
            Price.SetPrice(CurrencyOf(cost, gift), cost.Price);
    }

    /// <summary>Offers a premium ship at her own price, unless the player has her.</summary>
    public void Offer(ShipProto ship)
    {
        if (!ship.CanBuyByDiamond || ship.NotPurchase || UserData.Instance.GetShipByProto(ship.ShipProtoId) is not null)
            return;
        _offered = ship;
        Item currency = ItemManager.GetItemProto(ship.BuyPrice!.ItemId)!;
        ShowBuy(() => AskToBuy(ship, currency));
        Restriction.Text = Localized.Text("preview_price");
        Price.Node.Active = true;
        Price.SetPrice(currency.KeyName, new ShipProgress(ship).Price);
    }

    public void EnableBackToShop(bool active) => EnableBackToShop(active ? MainUIMenu.ShopPrefab : null);

    /// <summary>Offers the way back to the menu that the player came from, which the menu stack forgets.</summary>
    public void EnableBackToShop(MainUIMenu? backTo)
    {
        (_backTo, ReturnButton.Active) = (backTo, backTo is not null);
        ShowWayToPort();
    }

    /// <summary>There is nothing to buy, or no more.</summary>
    public void ShowReturn()
    {
        Gifts.Node.Active = Buying.Active = false;
        ShowWayToPort();
    }

    protected override void OnCreated()
    {
        this.Observe(
            UIBackgroundScene.ShipNotShown,
            () =>
            {
                if (IsShown)
                    Return();
            }
        );
        // Who had to get diamonds in the shop first still wants his gift.
        this.Observe(
            ShopGoodManager.Bought,
            () =>
            {
                if (IsShown)
                    ShowReturn();
            }
        );
    }

    private static string CurrencyOf(ShopGoodCostItem cost, GiftInfoPrototype gift) =>
        ItemManager.GetItemProto(cost.PriceType)?.KeyName ?? ShopGoodManager.Instance.GetGoodData(gift.GoodId)?.GetCurrency() ?? "point";

    private static void Return() => MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.Main);

    /// <summary>One way back is enough: the top bar leads to the port as well.</summary>
    private void ShowWayToPort() => Returning.Active = !Buying.Active && _backTo is null;

    private void ShowBuy(Action buy) => (_buy, Buying.Active, Returning.Active) = (buy, true, false);

    private void AskToBuy(ShipProto ship, Item currency)
    {
        long price = new ShipProgress(ship).Price;
        if (!GameUtil.CheckCurrencyEnough(price, currency.KeyName))
            return;
        GameUtil.LoadGoodsBuyComfrimPanel()?.ComfirmCostTip(Localized.Text("preview_buy", ship.Name), currency, price, Buy);

        void Buy()
        {
            if (!AgreedPrice.Holds(new ShipProgress(ship).Price <= price))
            {
                AskToBuy(ship, currency);
                return;
            }
            GameUtil.BuyShip(
                ship.ShipProtoId,
                price,
                () =>
                {
                    if (this.Exists())
                        ShowReturn();
                    GameUtil.ShowItemsPanel([new PlayerItem { Id = ship.ShipProtoId, Value = 1 }], "buy_ship");
                }
            );
        }
    }

    /// <summary>She may have come to the player otherwise.</summary>
    private void OnFleetChanged()
    {
        if (_offered is not null && UserData.Instance.GetShipByProto(_offered.ShipProtoId) is not null)
            ShowReturn();
    }

    private void OnReturnClicked() => Return();

    private void BuyGift() => _buy?.Invoke();

    private void OnClickBackToShop()
    {
        if (_backTo == MainUIMenu.ShopPrefab && _good.Length > 0)
            (ShopControl.LeftTagName, ShopControl.FocusGoodId) = (ShopControl.CurrentFouceTag, _good);
        MainUISwitchContrller.Instance.ChangeMenu(_backTo!.Value, isBack: true);
    }
}
