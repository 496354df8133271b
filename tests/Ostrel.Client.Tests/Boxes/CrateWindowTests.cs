/*
 * Drives the crate, bag, choice and reward windows of a played port against a test server. Most
 * tests give the player crates, open their dialog through Inspect, press buttons as a player
 * would, and compare what is shown with the purse, the player's data or the server's tables.
 * OpenElsewhere opens crates by a direct server call, which lets a test reach a given number of
 * draws without the windows. The port is shared by the helpers and disposed of after the test.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Boxes;
using Ostrel.Client.Gear;
using Ostrel.Client.Live;
using Ostrel.Client.Shop;
using Ostrel.Client.Tests.Hub;
using Ostrel.Server.Packages;
using Ostrel.Server.Shop;
using Ostrel.Server.Tests;

namespace Ostrel.Client.Tests.Boxes;

public sealed class CrateWindowTests : IDisposable
{
    private readonly PlayedPort _port = new();

    private PlayedGame Game => _port.Game;

    /// <summary>
    /// Looked up anew on each use, so a test that closes the dialog and inspects another crate
    /// reads the new one. Entries does the same for the rows.
    /// </summary>
    private SupplyBoxTipView Tip => Game.Shown<SupplyBoxTipView>();

    private List<PackageEntry> Entries => [.. Tip.Node.AllBelow<PackageEntry>()];

    public void Dispose() => _port.Dispose();

    [Fact]
    public void Buying_charges_the_price_shown_and_puts_the_crates_into_the_bag()
    {
        Give("diamond", 500);
        // Read after the diamonds have arrived, so the difference at the end is the price alone.
        long before = Held("diamond");
        _port.Click("Package");
        Game.Press<SupplyBoxContorl>(
            $"{ShopGoodManager.Instance.GetAllSupplyBoxs().Single(good => good.ItemId == Id("gold_crate")).GoodId}"
        );
        Tip.AdjustCount.Value = 3;
        // Read once the count is 3, so the text is the total for three crates, and that total is
        // compared with what left the purse.
        string shown = Tip.Price.Price.Text;

        Tip.BuyButton.Click();
        Game.Press<ShopGoodsBuyComfirmView>("Yes");
        Game.Press<ShowItemsFormBoxControl>("Ok");

        Assert.Equal(shown, $"{before - Held("diamond")}");
        Assert.Equal(3, Held("gold_crate"));
        Assert.Null(Game.Find<SupplyBoxTipView>());
        Assert.True(_port.HasDot("Package"));
    }

    [Fact]
    public void A_crate_that_the_black_market_no_longer_has_closes_with_the_refusal()
    {
        const long RandomCrate = 26002;
        Give("gold", 100_000);
        OfferAtRandom(RandomCrate);
        ShopGoodManager shop = ShopGoodManager.Instance;
        shop.RefreshServerData("random_shop");
        Game.AwaitServer();
        shop.Offer(shop.GetGoodData(RandomCrate)!);
        // Called with no goods, this empties the offer on the server while the client still shows
        // the crate it fetched before. The purchase therefore has to be refused by the server.
        OfferAtRandom();

        Tip.BuyButton.Click();
        Game.Press<ShopGoodsBuyComfirmView>("Yes");
        Game.Message(Constants.InvalidGood);
        Assert.Null(Game.Find<SupplyBoxTipView>());

        void OfferAtRandom(params List<long> goods) =>
            Game.OnServer(player =>
            {
                Purchases purchases = player.Get<Purchases>();
                (purchases.RandomGoods, purchases.RandomDrawnAt) = (goods, player.World.Clock.UnixNow);
            });
    }

    [Fact]
    public void The_bag_lists_new_crates_first_and_filters_by_name()
    {
        // The gold crate is looked at before the bronze one arrives, so gold is no longer new and
        // should be last once the filters are cleared.
        Inspect("gold_crate");
        Tip.CloseTipView();
        Give("bronze_crate", 1);
        SupplyBagView bag = Game.Shown<SupplyBagView>();

        // Dropping the first character and using capitals means that the filter has to match
        // inside the name and disregard case.
        bag.FilterInput.Text = Localized.Text("item_bronze_crate")[1..].ToUpperInvariant();
        Assert.Equal([$"{Id("bronze_crate")}"], bag.Grid.Children.Select(card => card.Name));
        bag.FilterInput.Text = "torpedo";
        Assert.True(bag.FilterNoneResultTips.IsShown);
        bag.ClearFilters();
        Assert.Equal($"{Id("gold_crate")}", bag.Grid.Children.Last().Name);
    }

    [Fact]
    public void A_skipped_opening_still_shows_gold_then_the_rest_summed_up()
    {
        Inspect("daily_crate_3", count: 4);
        // The dialog has to cut 99 down to the four crates held; the sums below are for four.
        Tip.AdjustCount.Value = 99;
        Tip.OpenBox();
        // Destroying the opening window stands for the skip. The results must follow all the same,
        // first a list with the gold and then one with the rest.
        Game.Shown<CrateOpening>().Node.Destroy();

        Assert.Equal(
            $"{4 * Game.World.Packed("gold", "daily_crate_3"):N0}",
            Game.Shown<ShowItemsFormBoxControl>().Node.AllBelow<Itemicon>().Single().Count.Text
        );
        Game.Press<ShowItemsFormBoxControl>("Ok");
        Assert.Equal("4", Game.Shown<ShowItemsFormBoxControl>().Node.AllBelow<Itemicon>().Single().Count.Text);
        Assert.Equal(0, Held("daily_crate_3"));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_has_to_log_in_again_or_leaves_port_before_he_saw_what_a_crate_held_is_shown_it_once_when_he_is_back(bool isNewLogin)
    {
        Inspect("daily_crate_3");
        Tip.OpenBox();
        // Watches the server's count of crates and not the windows, because the player must leave
        // after the crate was opened but before its contents are shown. It gives up after a
        // minute.
        Assert.True(SpinWait.SpinUntil(() => Game.OnServer(static player => player.Items["daily_crate_3"]) == 0, TimeSpan.FromMinutes(1)));
        Return();
        // The first Ok closes the gold, the second the rest, as after an ordinary opening.
        Game.Press<ShowItemsFormBoxControl>("Ok");
        Game.Press<ShowItemsFormBoxControl>("Ok");
        Game.Play(seconds: 1);
        // A second return proves that what was shown is not kept and shown again; three seconds of
        // play give it the chance to appear.
        Return();
        Game.Play(seconds: 3);
        Assert.Null(Game.Find<ShowItemsFormBoxControl>());

        void Return()
        {
            if (isNewLogin)
            {
                ChannelManager.Logout();
                Game.PressStart();
            }
            else
            {
                // The hub is left for the campaign scene, and that scene must be loaded before the
                // way back starts, or the port would not really have been left.
                SceneLoader.LoadScene(SceneLoader.Campaign);
                Game.PlayUntil(static () => SceneLoader.loadedSceneName == SceneLoader.Campaign);
                GameManager.ShareManager().TranslateLevel(SceneLoader.Main);
            }
            Game.ReachHub();
        }
    }

    [Fact]
    public void A_choice_crate_gives_the_chosen_item()
    {
        Inspect("choose_crate");
        // Kept in a variable because Entries searches the current dialog, which changes once the
        // crate is opened.
        PackageEntry wanted = Entries[2];
        wanted.Cell.Item.Node.Need<Button>().Click();
        Tip.OpenBox();
        Game.AwaitServer();

        Assert.Contains(UserData.Instance.PlayerAccessories!.Accessories, held => held.PiAccessoryId == wanted.ItemId);
    }

    [Fact]
    public void Only_components_that_a_ship_of_the_player_lacks_and_can_fit_are_offered()
    {
        Inspect("component_choice_crate", count: 2);
        // With no component to offer, the list is empty and the crate cannot be opened, although
        // the player holds two.
        Assert.Equal((0, false), (Entries.Count, Tip.OpenButton.CanPress));
        Tip.CloseTipView();

        _port.Give("New Orleans");
        // No further crates are given; the dialog is opened again so that its entries take the new
        // ship into account.
        Inspect("component_choice_crate", count: 0);
        Assert.All(Entries, entry => Assert.True(UserData.HasPreComponentItem(PlayedPort.Own("New Orleans"), entry.ItemId)));
        long wanted = Entries[^1].ItemId;
        Entries[^1].Clicked.Raise();
        Tip.OpenBox();
        Game.AwaitServer();
        Assert.Contains(PlayedPort.Own("New Orleans")!.Components!.ResearchedComponents, known => known.ComponentId == wanted);
    }

    [Fact]
    public void Nobody_trades_a_choice_crate_for_the_experience_that_an_owned_ship_brings()
    {
        _port.Give("Hood");
        Inspect("ship_choice_crate");
        Assert.DoesNotContain(Entries, entry => entry.ItemId == Id("Hood"));
        // Without this, an empty list would satisfy the check above.
        Assert.NotEmpty(Entries);
    }

    [Fact]
    public void A_filter_that_hides_the_choice_moves_it_to_what_is_shown()
    {
        Inspect("choose_crate");
        // Each pass opens one drop-down and takes a choice from it; the short play lets the list
        // settle before the next. The three filters add up.
        foreach ((string button, int choice) in new[] { ("Kind", 1), ("By", 3), ("Value", 2) })
        {
            Game.Press<GameItemFilter>(button);
            Game.Press<ChoiceSelector>($"Choice{choice}");
            Game.Play(0.3);
        }
        Assert.Equal([Id("autoloader_4"), Id("torpedo_rammer_4")], Entries.Select(entry => entry.ItemId));
        // Nothing was clicked in the list, so the crate must give the first entry still shown,
        // autoloader_4.
        Tip.OpenBox();
        Game.AwaitServer();

        Assert.Equal(Id("autoloader_4"), UserData.Instance.PlayerAccessories!.Accessories.Single().PiAccessoryId);
    }

    [Fact]
    public void The_selector_hands_on_only_a_choice_that_differs_from_the_earlier_one()
    {
        long? picked = null;
        ItemsSelector.Show(ItemManager.ItemDictionaryByKey["choose_crate"], id => picked = id, cost: null, earlier: Id("turbine_4"));
        ItemsSelector selector = Game.Shown<ItemsSelector>();
        PackageEntry[] entries = [.. selector.Node.AllBelow<PackageEntry>()];
        // The first entry is the earlier choice, turbine_4. Clicking it brings the notice that no
        // change is needed and leaves the confirm button disabled.
        entries[0].Clicked.Raise();
        Game.Message("无需更换").OkButton.Click();
        Assert.False(selector.ConfirmButton.CanPress);

        entries[1].Clicked.Raise();
        selector.ConfirmButton.Click();
        Assert.Equal(Id("rangefinder_4"), picked);
    }

    [Fact]
    public void A_nation_crate_needs_a_nation_that_it_holds_and_gives_only_its_sailors()
    {
        Inspect("nation_crate_10", count: 8);
        // Opened on purpose without a nation: this must end in the notice and use up no crate, as
        // all eight are opened further down.
        Tip.OpenBox();
        Game.AwaitNotice("LocalizeString313");
        Assert.Equal(["US", "JP", "DE", "GB", "FR", "CN", "IT"], Tip.Nations.Children.Select(chip => chip.Name));

        Tip.Nations.Child("JP")!.Need<Toggle>().IsOn = true;
        // One kind of sailor is left for this nation, so its chance is the whole.
        Assert.Equal("100%", Entries.Single().Note.Text);
        Tip.AdjustCount.Value = 8;
        Tip.OpenBox();
        Game.AwaitServer();

        // The item's extend field holds the template id under which the sailors are counted.
        long hayashi = ItemManager.ItemDictionaryByKey["sailor_hayashi"].extend;
        Assert.Equal(8, UserData.Instance.PlayerSailors.Values.Count(sailor => sailor.SailorTemplateId == hayashi));
    }

    [Fact]
    public void A_limited_crate_shows_the_chances_of_the_next_draw_and_is_refilled_for_its_price()
    {
        // An empty purse makes the first refill fail, before 100 diamonds are given for the
        // second.
        Game.SetItem("diamond", 0);
        OpenElsewhere("accessory_crate", 9);
        Inspect("accessory_crate");
        // Nine of ten draws are spent, so one entry is still without its black mask, with one
        // piece left and a chance of 100%.
        Assert.Equal($"100% · {Localized.Text("crate_left", 1)}", Entries.Single(entry => !entry.BlackMask.Active).Note.Text);
        Game.Press<SupplyBoxTipView>("Refill");
        Game.Message("DiamondNotEnoughTips").Node.Destroy();

        Give("diamond", 100);
        long before = Held("diamond");
        Game.Press<SupplyBoxTipView>("Refill");
        string shown = Game.Shown<ShopGoodsBuyComfirmView>().Price.Price.Text;
        Game.Press<ShopGoodsBuyComfirmView>("Yes");
        // After the refill five entries have two pieces each, which makes the ten draws of a full
        // round.
        Game.PlayUntil(() => Entries.Count(entry => entry.Note.Text.EndsWith(Localized.Text("crate_left", 2))) == 5);

        Assert.Equal(shown, $"{before - Held("diamond")}");
        // Straight after a refill nothing has been drawn, and the server must refuse another.
        Assert.False(Game.Call<OpenPackageResponse>("Player.ResetRandomLimitedPackage", Id("accessory_crate")).Success);
    }

    [Fact]
    public void A_crate_that_was_refilled_already_is_offered_no_refill_after_the_refusal()
    {
        OpenElsewhere("accessory_crate", 3);
        Inspect("accessory_crate");
        // Refilled on the server behind the client's back, so the dialog still offers the button
        // and learns of the refill from the refusal.
        Game.OnServer(static player => player.World.Get<PackageOffice>().Refill(player, Id("accessory_crate")));
        Game.Press<SupplyBoxTipView>("Refill");
        Game.Press<ShopGoodsBuyComfirmView>("Yes");
        Game.Message(Constants.InvalidItem).OkButton.Click();
        Game.PlayUntil(() => !Tip.Contents.ForceResetButton.Active);
    }

    [Fact]
    public void The_daily_limit_caps_the_count_and_then_disables_opening()
    {
        OpenElsewhere("accessory_crate", 48);
        Inspect("accessory_crate", count: 5);
        // Five crates are held, but 48 were opened today and two more reach the limit of 50, so
        // the count stops at 2.
        Assert.Equal(2, Tip.AdjustCount.Most);

        OpenElsewhere("accessory_crate", 2);
        Inspect("accessory_crate");
        Assert.False(Tip.OpenButton.CanPress);
        // Fifty draws are five whole rounds of ten, so no entry may be marked as used up.
        Assert.DoesNotContain(Entries, entry => entry.BlackMask.Active);
    }

    [Fact]
    public void A_ship_that_the_player_has_shows_the_experience_that_he_got_for_her()
    {
        _port.Give("Hai Chi");
        long before = Held("battle_experience");
        // The experience is read before the pack is opened, and just the items that were replaced
        // are handed to the panel, so the text must equal the gain.
        GameUtil.ShowItemsPanel(OpenElsewhere("ship_pack", 1).FindAll(item => item.IsReplacedSilver), "");

        Replacement replacement = Game.Shown<ShipFormSupplyBoxView>().ReplaceCon;
        Assert.True(replacement.IsShown);
        Assert.Equal($"+{GameUtil.ConvertToString(Held("battle_experience") - before)}", replacement.Value.Text);
    }

    [Fact]
    public void A_crates_ship_can_be_looked_at_without_the_windows()
    {
        Inspect("gold_crate");
        Entries.Single(entry => entry.ItemId == Id("Ning Hai")).Cell.Item.Node.Need<Button>().Click();

        _port.AwaitShip("Ning Hai");
        Assert.Null(Game.Find<SupplyBoxTipView>());
    }

    [Fact]
    public void A_rented_ship_leads_to_her_refit_and_the_windows_and_the_queue_move_on()
    {
        bool isDone = false;
        // Opened together with the crate window, so that the end can check that the way to the
        // refit closes both.
        SystemMailPanel.Show();
        _port.Click("Package");
        _port.Give("Chungking", TimeSpan.FromDays(7));
        var ship = new PlayerItem
        {
            Id = Id("Chungking"),
            Value = 1,
            Duration = 7 * Constants.DayMilliSeconds,
        };
        // The callback tells that the queue of reward windows has moved on after the refit button
        // was pressed.
        GameUtil.ShowItemsPanel([ship], "", callback: () => isDone = true);

        Assert.True(Game.Shown<ShowItemsFormBoxControl>().BuyTimeShipCon.Active);
        Game.Press<ShowItemsFormBoxControl>("Refit");
        Game.PlayUntil(() => isDone);

        Assert.Equal(MainUIMenu.Refit, MainUISwitchContrller.Instance.CurrentMenu);
        Assert.True(Game.Find<SupplyBoxContorl>() is null && Game.Find<SystemMailPanel>() is null);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_short_reward_list_runs_its_callback_once(bool isConfirmed)
    {
        int runs = 0;
        RewardItemPanel.Show()!.SetData([new PlayerItem { Id = Id("gold"), Value = 5 }], () => runs++);
        Game.Play(seconds: 1);
        if (isConfirmed)
            Game.Press<RewardItemPanel>("Ok");
        // Without a click the list has had four seconds in all to close by itself; with one, the
        // wait would reveal a second run of the callback.
        Game.Play(seconds: 3);

        Assert.Equal(1, runs);
    }

    [Fact]
    public void The_ship_notices_show_their_ships_and_close()
    {
        int runs = 0;
        RewardsShipPanel.Show()!.SetData(Id("Hood"), days: 0);
        Assert.Equal("Hood", Game.Shown<ShipFormSupplyBoxView>().Picture.Name);
        Game.Press<RewardsShipPanel>("Ok");
        UiRoot.Open<UnlockShipTipsBox>("UnlockShipTipsBox")!.SetData([Id("Hood"), Id("Erie")], () => runs++);
        Assert.Equal(["Hood", "Erie"], Game.Shown<UnlockShipTipsBox>().Node.AllBelow<Itemicon>().Select(cell => cell.Icon.Name));
        Game.Press<UnlockShipTipsBox>("Ok");

        Assert.Equal(1, runs);
        Assert.Null(Game.Find<RewardsShipPanel>());
    }

    private static long Id(string item) => ItemManager.ItemDictionaryByKey[item].Id;

    private static long Held(string item) => UserData.Instance.GetItem(Id(item));

    /// <summary>
    /// Waits for the server, so that the client's purse already holds the gift when the helper
    /// returns.
    /// </summary>
    private void Give(string item, long count)
    {
        Game.Give(item, count);
        Game.AwaitServer();
    }

    private List<PlayerItem> OpenElsewhere(string crate, long count)
    {
        Give(crate, count);
        OpenPackageResponse reply = Game.Call<OpenPackageResponse>(
            "Player.OpenPackage",
            new OpenPackageReq { ItemId = Id(crate), Count = count }
        );
        // The server's error text becomes the message of a failed assertion.
        Assert.True(reply.Success, reply.Error);
        return reply.Items;
    }

    /// <summary>Gives the player crates and opens their dialog from the bag.</summary>
    private void Inspect(string crate, long count = 1)
    {
        Give(crate, count);
        SupplyBoxContorl.CreateSupplyBoxPanel();
        // Tab 1 is the bag, where a crate's button is named by its item id.
        Game.Shown<SupplyBoxContorl>().Tabs.Current = 1;
        Game.Press<SupplyBoxContorl>($"{Id(crate)}");
        Game.AwaitServer();
    }
}
