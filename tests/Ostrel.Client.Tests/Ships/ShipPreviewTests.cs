/*
 * Plays through the preview of ships in a running port, with a client and a server behind
 * PlayedPort. The tests open a preview by code, by the banner in the carousel or from a reward,
 * then try, buy or leave what is shown. They check which ship lies in the harbour afterwards.
 * Purchases go through the real dialogs, so the clicks must come in the order in which the panels
 * open. Loading takes time, so the tests wait with AwaitShip or PlayUntil before they look.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Hub;
using Ostrel.Client.Live;
using Ostrel.Client.Models;
using Ostrel.Client.Ships;
using Ostrel.Client.Shop;
using Ostrel.Server.Tests;
using static Ostrel.Client.Tests.PlayedPort;

namespace Ostrel.Client.Tests.Ships;

public sealed class ShipPreviewTests : IDisposable
{
    private const long HoodOnSale = 23003;

    private readonly PlayedPort _port = new();

    public void Dispose() => _port.Dispose();

    [Fact]
    public void After_previews_of_other_ships_the_players_own_returns()
    {
        // Albany is not the ship the port starts with, so her return at the end proves that the
        // choice was kept.
        _port.Choose("Albany");
        foreach (string ship in new[] { "Hood", "Essex" })
        {
            PreviewShipView.Open(TypeOf(ship));
            _port.AwaitShip(ship);
            // The advantages belong to Hood alone and have to vanish again when Essex follows.
            Assert.Equal(ship == "Hood", _port.Shows("Premium/Advantages"));
        }
        // The loop ended with Essex, so these are the ratings of a carrier's aircraft.
        Assert.True(_port.Shows("Ratings/fighter_airplane"));
        _port.Click("Ratings/bomber_airplane");
        Assert.Contains(_port.Find("Ratings").AllBelow<Label>(), label => label is { IsShown: true, Node.Name: "Component" });

        _port.Click("ToPort");
        _port.AwaitShip("Albany");
        Assert.Equal(TypeOf("Albany"), _port.Strip.FocusShip);
    }

    [Fact]
    public void A_ship_that_cannot_be_built_leads_back_to_the_port()
    {
        _port.Game.Logged.Expect("create ship error");
        PreviewShipView.Open(TypeOf("Hood"));
        // Hood's preview is open when a ship is asked for that cannot be made. The player gets a
        // notice and is back in the main menu with Erie.
        UIBackgroundScene.Instance!.ShowShipById(shipId: 1, isLock: false, null, "");

        _port.Game.AwaitNotice("ship_not_shown");
        _port.AwaitShip("Erie");
        Assert.Equal(MainUIMenu.Main, MainUISwitchContrller.Instance.CurrentMenu);
    }

    [Fact]
    public void The_banner_leads_to_its_ship_who_is_sold_there_once()
    {
        _port.Click("CarouselBanner/6501");
        _port.AwaitShip("Hood");
        BuyInVain();

        // Seven diamonds more than the price, so that the rest shows that exactly the price was
        // taken.
        _port.SetItem("diamond", ShipProgress.Prices.Purchase(TypeOf("Hood")) + 7);
        _port.Click("Offer/Buy");
        _port.Click("BuyGoodComfirmPanel(Clone)/Yes");
        _port.Click("ShowItemsPanel(Clone)/Ok");
        _port.Click("ToPort");
        Assert.Equal((7, Own("Hood")), (UserData.Instance.GetItem("diamond"), MainSceneData.Instance.CurrentPlayerShip));
        Assert.Contains("Hood", _port.ShownCards);

        _port.Click("CarouselBanner/6501");
        // The banner still leads to the ship after the purchase, but now there is only the way to
        // the port and no button to buy.
        Assert.Equal((true, false), (_port.Shows("ToPort"), _port.Shows("Offer/Buy")));
    }

    [Fact]
    public void A_ship_that_was_paid_over_a_dying_link_is_offered_no_more()
    {
        _port.Game.Logged.ExpectLostLink();
        _port.SetItem("diamond", 50_000);
        _port.Click("CarouselBanner/6501");
        _port.AwaitShip("Hood");
        // The link is cut before the server sells the ship, so the client does not ask for the
        // purchase itself and has to find out about it afterwards. The button to the port then
        // takes the place of the offer.
        OnlineManager.ServiceConnection.ResetConnection();
        long hood = TypeOf("Hood").ShipProtoId;
        _port.Game.OnServer(player => player.World.Get<Ostrel.Server.Ships.Shipyard>().Buy(player, hood, agreedPrice: 0));

        _port.Game.PlayUntil(() => _port.Shows("ToPort"));
    }

    [Fact]
    public void A_gift_stays_on_offer_until_it_is_paid()
    {
        var gift = GiftInfoPrototype.Of(ShopGoodManager.Instance.GetGoodData(HoodOnSale)!);
        PreviewShipView.Open(TypeOf("Hood"))!.InitView(gift, TypeOf("Hood"), showContent: true);
        BuyInVain();

        _port.SetItem("diamond", _port.Game.World.PriceOf(HoodOnSale));
        _port.Click("Offer/Buy");
        _port.Click("BuyGoodComfirmPanel(Clone)/Yes");
        _port.Click("ToPort");

        _port.AwaitShip("Hood");
        Assert.Contains("Hood", _port.ShownCards);

        // The second gift is paid for in the payment panel and not with diamonds; the list has to
        // hold it before it can be opened.
        _port.Game.PlayUntil(() => ShopGoodManager.Instance.GetFirstRechargeGood().Count == 1);
        ShopControl.PreviewShopGood(ShopGoodManager.Instance.GetFirstRechargeGood()[0]);
        _port.Click("Offer/Buy");
        _port.Game.Press<TestPaymentPanel>("Yes");
        _port.Game.Press<ShowItemsFormBoxControl>("Ok");
        _port.Click("ToPort");
    }

    [Fact]
    public void A_gifts_skin_is_tried_on_and_taken_off_again()
    {
        // The ship must be the player's own, so that there is a paint of hers to return to.
        _port.Give("Bismarck");
        Material own = Paint();
        var gift = new GiftInfoPrototype(0, [new(TypeOf("Bismarck").ShipProtoId, 1, ""), new(ItemId.Get("iron_cross"), 1, "")], []);

        PreviewShipView.Open(TypeOf("Bismarck"))!.InitView(gift, TypeOf("Bismarck"), showContent: true);
        // Opening the gift puts its skin on at once; the first click on it therefore takes it off,
        // and the second puts it on again.
        _port.Game.PlayUntil(() => Paint() != own);
        _port.Click("Goods/iron_cross");
        Assert.Same(own, Paint());
        _port.Click("Goods/iron_cross");
        Assert.NotSame(own, Paint());

        _port.Click("PreviewShip(Clone)/Panorama");
        Assert.NotSame(own, Paint());
        // The first step back leads from the panorama to the preview, where the skin stays on.
        // Only the second leaves the preview and restores the ship's own paint.
        MainUISwitchContrller.Instance.Back();
        Assert.NotSame(own, Paint());
        MainUISwitchContrller.Instance.Back();
        Assert.Same(own, Paint());

        // Looks up the ship in the harbour on each call, as the material and the view can change
        // between two checks.
        Material Paint() => _port.InHarbour!.Node.GetBelow<ShipView>()!.Material;
    }

    [Fact]
    public void A_ship_among_rewards_can_be_looked_at_and_leads_back_to_them_and_tasks_to_the_players_own()
    {
        MainUISwitchContrller menus = MainUISwitchContrller.Instance;
        menus.ChangeMenu(MainUIMenu.SeasonTicketPanel);
        TipsShowInfo reward = _port.Hub.AllBelow<TipsShowInfo>().First(tip => tip is { IsShown: true, item.IsShip: true });

        reward.Node.Need<Button>().Click();
        _port.AwaitShip(reward.item!.KeyName);
        // Leaving must lead to the season ticket, where the preview was opened, and not to the
        // main menu.
        _port.Click("ReturnButton");
        Assert.Equal(MainUIMenu.SeasonTicketPanel, menus.CurrentMenu);

        const long refit = 5;
        TaskGoals.Of(new PlayerTask { Id = refit }).Go!();
        // The task opens the refit of Erie, the player's own ship, although another one was looked
        // at just before.
        Assert.Equal(TypeOf("Erie"), _port.Game.Shown<RefitPanel>().Choice.Ship);
    }

    /// <summary>Without diamonds the player is led to the shop, and comes back.</summary>
    private void BuyInVain()
    {
        _port.Click("Offer/Buy");
        _port.Confirm("DiamondNotEnoughTips");
        // The shop has to be open before Back is called, or the step back would start from the
        // wrong menu.
        _port.Game.PlayUntil(() => MainUISwitchContrller.Instance.CurrentMenu == MainUIMenu.ShopPrefab);
        MainUISwitchContrller.Instance.Back();
    }
}
