using System.Text.Json.Nodes;
using Keel;
using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;
using Ostrel.Client.Boxes;
using Ostrel.Rules.Catalogue;
using Ostrel.Rules.Shop;

namespace Ostrel.Client.Shop;

/// <remarks>Purchases.</remarks>
public sealed partial class ShopGoodManager
{
    private readonly HashSet<string> _shownOrders = [];

    /// <summary>Posted after every purchase that the shop itself shows.</summary>
    public const string Bought = "BuyShopGoodSucceed";

    /// <summary>
    /// Sells a good in the way that suits it: a crate with all that may be in it, others with a choice of how many, where more than one may
    /// be bought.
    /// </summary>
    public void Offer(GoodData good)
    {
        if (good is ShopGoodData && ItemManager.GetItemProto(good.ItemId) is { } item && PackageRules.IsCrate(item))
            UiRoot.Open<SupplyBoxTipView>("SupplyBoxTip")?.InitUIStatus(good.GoodId, isOpen: false);
        else if (good is MallGoodData || good.SurplusBuyCount == 1 || ShopTables.IsSailorOfNoNation(good.ItemId))
            FirstRequestBuyGood(good.GoodId);
        else if (IsResourceEnough(good.GetCurrency(), (long)good.GetPrice()))
            GameUtil.LoadBatchBuyPanel()?.SetDisplayBuyGoods(good);
    }

    /// <summary>Checks that the player can pay, asks him, and buys one.</summary>
    /// <param name="defaultCallback">Shows what came, and notifies the screens.</param>
    /// <param name="quit">Runs when the player leaves for where he gets what he lacks.</param>
    public void FirstRequestBuyGood(long goodId, Action? success = null, bool defaultCallback = true, Action? quit = null)
    {
        if (GetGoodData(goodId) is not { } good || good.GetPrice() <= 0)
            return;
        if (good is MallGoodData forMoney)
            BuyMallGoodFromServer(forMoney);
        else if (!IsResourceEnough(good.GetCurrency(), (long)good.GetPrice(), quit))
            return;
        else if (good.SurplusBuyCount != 1 && ShopTables.IsSailorOfNoNation(good.ItemId))
            GameUtil.LoadSailorPurchasePanel()?.SetData(good, Buy);
        else
            Ask(good, Localized.Text("ShopGoodConfrimBuy"), count: 1, () => Buy(1), quit);

        void Buy(long count) => BuyShopGoodFromServer(goodId, count, success, defaultCallback);
    }

    /// <summary>Checks that the player can pay for several of a good, asks him, and buys them.</summary>
    /// <param name="quit">Runs when the player leaves for where he gets what he lacks, or can't have the good any more.</param>
    /// <inheritdoc cref="FirstRequestBuyGood"/>
    public void AskToBuy(GoodData good, long count, Action? success = null, Action? quit = null) =>
        Ask(
            good,
            Localized.Text("buy_many_ask", count * good.ItemValue, Localized.Text(good.I18nName)),
            count,
            () => BuyGoodWithoutConfir(good.GoodId, count, success, refused: quit),
            quit
        );

    /// <summary>Whether the player has so much of something. If not, a message says so and shows the way to more.</summary>
    /// <param name="quit">Runs when he leaves for it.</param>
    public bool IsResourceEnough([ItemKey] string keyname, long price, Action? quit = null)
    {
        if (UserData.Instance.GetItem(keyname) >= price)
            return true;
        switch (keyname)
        {
            case "gold":
                GameUtil.LackOfResource(
                    Localized.Text("LockOfGold"),
                    () =>
                    {
                        quit?.Invoke();
                        MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.BattleModeSelect);
                    },
                    ExchangeGoldPanel.CreateExchangeGoldPanel,
                    LackResourceKind.LackGold
                );
                break;
            case "diamond":
                LeadTo("DiamondNotEnoughTips", "buy_diamond");
                break;
            case "point":
                LeadTo("PointNotEnoughTips", "mall_point");
                break;
            case "crystal":
                LeadTo("CrystalNotEnoughTips", "buy_crystal");
                break;
            case "precision_parts":
                LeadTo("gear_precision_short", "buy_supplies", "gear_parts_source");
                break;
            case "item_310001":
                LeadTo("AccessorySystemLabel19", "buy_mixing_package", "gear_parts_source");
                break;
            case var _ when ItemManager.ItemDictionaryByKey.TryGetValue(keyname, out Item? item):
                GameUtil.Alert(Localized.Text("NotEnoughItems") + Localized.Text(item.NameKey), null);
                break;
        }
        return false;

        void LeadTo([NameOf("text")] string text, string tab, [NameOf("text")] string? note = null) =>
            GameUtil.Alert(
                text,
                () => SwitchToShopPrefab(tab, GoodWith(keyname, tab), quit),
                tet: note is null ? null : Localized.Text(note)
            );
    }

    /// <summary>The id of the first good of a category that is the item or contains it; empty for none.</summary>
    private string GoodWith([ItemKey] string keyname, string category)
    {
        long wanted = ItemManager.GetItemIdByKeyName(keyname);
        GoodData? good = Catalogue
            .Find(category)
            ?.Goods.Find(good =>
                IsBuyable(good) && (good.ItemId == wanted || ShopTables.ContentsOf(good.ItemId).Any(one => one.Id == wanted))
            );
        return good is null ? "" : $"{good.GoodId}";
    }

    /// <summary>Brings the player to a tab of the shop, or to the gifts and berths that are sold in panels of their own.</summary>
    public static void SwitchToShopPrefab(string shopCategory, string goodId = "", Action? quit = null)
    {
        if (TimeLimitGiftPanel.KindOf(shopCategory) is { } gift)
        {
            TimeLimitGiftPanel.Show(gift);
            return;
        }
        if (shopCategory == BuySeatPanel.Category)
        {
            UiRoot.Open<BuySeatPanel>("BuySeatPanel");
            return;
        }
        if (Engine.Current.Singles.Get<ShopControl>() is { } shop)
        {
            // Whatever lies in front of the goods goes, as on the way from another menu.
            Topics.Announce(HubTopics.MenuChanged, MainUIMenu.ShopPrefab);
            shop.Open(shopCategory, goodId);
            quit?.Invoke();
            return;
        }
        MainUISwitchContrller menus = MainUISwitchContrller.Instance;
        if (menus.CurrentMenu == MainUIMenu.TeamPanel)
        {
            // The mate would wait for somebody who has gone.
            GameUtil.Infor("Team_OpenShop");
            return;
        }
        (ShopControl.LeftTagName, ShopControl.FocusGoodId) = (shopCategory, goodId);
        // A shop that stayed closed must not open there some other time.
        if (menus.ChangeMenu(MainUIMenu.ShopPrefab) is null && menus.StartUpGoToMenu != MainUIMenu.ShopPrefab)
            ShopControl.LeftTagName = ShopControl.FocusGoodId = "";
        quit?.Invoke();
    }

    /// <summary>Buys at once, without any question.</summary>
    /// <inheritdoc cref="FirstRequestBuyGood"/>
    public void BuyGoodWithoutConfir(long goodId, long count, Action? success = null, bool defaultCallback = true, Action? refused = null)
    {
        if (GetGoodData(goodId) is MallGoodData forMoney)
            BuyMallGoodFromServer(forMoney);
        else
            BuyShopGoodFromServer(goodId, count, success, defaultCallback, refused);
    }

    /// <summary>The server has sent the outcome of an order. It comes again when the link breaks before the reply.</summary>
    public void PayCallMallPackge(PlayerOrder order)
    {
        if (
            order.PayResult != "successed"
            || !_shownOrders.Add(order.OrderId ?? "")
            || !GameUtil.IsNumber(order.GoodId ?? "", out long id)
            || GetGoodDataByCategoryGoodId(id) is not { } good
        )
            return;
        GameUtil.ShowItemsPanel(order.Items, good.shopCategory);
        Announce(good, 1);
    }

    /// <summary>Sends a command that costs something. A message says why when it fails.</summary>
    internal static void Pay<TRequest>(ServiceCall<TRequest, SimpleResponse> command, TRequest request, Action paid, Action? refused = null)
        where TRequest : notnull => command.Ask(request, _ => paid(), refused);

    /// <summary>Whoever thinks about it until an event is over, and the good dearer, is asked again.</summary>
    private void Ask(GoodData good, string question, long count, Action buy, Action? quit)
    {
        double price = good.GetTotalPrice(count);
        if (IsResourceEnough(good.GetCurrency(), (long)price, quit))
            GameUtil.LoadGoodsBuyComfrimPanel()?.ComfirmBuyTip(good, question, Confirm, count);

        void Confirm()
        {
            if (AgreedPrice.Holds(good.GetTotalPrice(count) <= price))
                buy();
            else
                Ask(good, question, count, buy, quit);
        }
    }

    private void BuyShopGoodFromServer(long goodId, long count, Action? success, bool defaultCallback, Action? refused = null)
    {
        if (GetGoodData(goodId) is not { } good)
            return;
        List<PlayerItem> delivery = good.Delivery(count);
        Pay(
            Commands.Player.BuyGood,
            new BuyGoodRequest
            {
                GoodId = goodId,
                Count = count,
                AgreedPrice = AgreedPrice.ForRequest((long)good.GetTotalPrice(count)),
            },
            () =>
            {
                if (defaultCallback)
                {
                    GameUtil.ShowItemsPanel(delivery, good.shopCategory);
                    Announce(good, count);
                }
                success?.Invoke();
            },
            refused
        );
    }

    private static void BuyMallGoodFromServer(MallGoodData good) =>
        Commands.Order.PlaceOrder.Ask(
            new PlaceOrderRequest { Data = "Data", MarketChannelGoodId = good.CategoryGoodId },
            order => ChannelManager.Pay(Payment(good, order))
        );

    private static JsonObject Payment(MallGoodData good, PlaceOrderResponse order) =>
        new()
        {
            ["goodId"] = $"{good.CategoryGoodId}",
            ["goodName"] = Localized.Text(good.I18nName),
            ["goodDesc"] = Localized.Text(good.I18nDetai),
            ["goodData"] = order.GoodData,
            ["amount"] = good.PriceValue,
            ["cpOrderId"] = order.OrderId,
            ["extrasParams"] = $"{UserData.Instance.Info?.Id}_{AccountState.Current.ServerId}_{good.GoodId}",
            ["serverId"] = AccountState.Current.ServerId,
        };

    private static void Announce(GoodData good, long count)
    {
        if (good.IsRestricted)
        {
            good.GoodItem.BuyCount += count;
            if (good.SurplusBuyCount != GoodData.Unlimited)
                good.SurplusBuyCount -= count;
            Topics.Announce(CategoryChanged, good.shopCategory);
        }
        Topics.Announce(Bought);
    }
}
