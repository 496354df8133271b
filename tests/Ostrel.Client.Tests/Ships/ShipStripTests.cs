/*
 * Tests the strip of ship cards in the port: choosing, filtering, buying berths and ships,
 * repairs, leases and refit reminders. Each test starts a PlayedPort with Erie, Albany and UI, of
 * which Erie is equipped. A test changes the state on the server or presses a card, lets the
 * engine run until the client has caught up, and then compares cards, texts and stored items.
 * Restart followed by LogIn shows what outlasts a session; EndServer and StartServer show what the
 * client learns after a lost link.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Hub;
using Ostrel.Client.Live;
using Ostrel.Client.Ships;
using Ostrel.Server.Tests;
using static Ostrel.Client.Tests.PlayedPort;

namespace Ostrel.Client.Tests.Ships;

public sealed class ShipStripTests : IDisposable
{
    private readonly PlayedPort _port = new();

    private Engine Engine => _port.Game.Engine;

    public void Dispose() => _port.Dispose();

    [Fact]
    public void A_press_brings_the_ship_alongside_and_a_second_one_right_after_it_is_dropped()
    {
        Assert.Equal(["Erie", "Albany", "UI"], _port.ShownCards);

        _port.Click("ShipSelectPanel/Albany");
        // No time is played between the two presses, so the second arrives while the first ship is
        // still on her way and has to be ignored.
        _port.Click("ShipSelectPanel/UI");
        _port.AwaitShip("Albany");

        Assert.Equal([false, true, false], _port.Strip.Cards.Select(card => card.IsSelected));
        Assert.Equal(TypeOf("Albany").Name, _port.TextOf("ShipInfo/Title/Name"));
        // The ship that lay there before must be gone, not merely hidden behind the new one.
        Assert.Single(UIBackgroundScene.Instance!.Node.AllBelow<DisplayShip>());
    }

    [Fact]
    public void The_hub_comes_back_with_the_chosen_ship_and_the_next_login_with_the_equipped_one()
    {
        _port.Choose("UI");
        MainScene left = MainScene.Instance!;
        SceneLoader.LoadScene(SceneLoader.Main);
        // The old hub can still be the current instance while the scene loads, so the wait asks
        // for a different one whose strip has already chosen a ship.
        _port.Game.PlayUntil(() => MainScene.Instance is { } hub && hub != left && _port.Strip.FocusShip is not null);
        Assert.Equal(TypeOf("UI"), _port.Strip.FocusShip);

        // Choosing a ship does not equip her, so a fresh login goes back to Erie.
        _port.Game.Restart();
        _port.Game.LogIn();
        _port.AwaitShip("Erie");
    }

    [Fact]
    public void The_filter_comes_with_the_sixth_ship_and_keeps_what_was_confirmed()
    {
        // Three ships and two more make five, which is still too few for the filter.
        _port.Give("Kaba");
        _port.Give("Hood");
        Assert.False(_port.Shows("Filter"));
        _port.Give("Fubuki");

        _port.Click("Filter/Open");
        // Toggles of one group add up: ships of either nation stay, while Hood and UI drop out.
        Switch("tglFUS", "tglFJP");
        Assert.Equal(["Erie", "Albany", "Kaba", "Fubuki"], _port.ShownCards);
        // Toggles of different groups narrow the choice. Both nations are still switched on, and
        // of their four ships only Fubuki has this type and level.
        Switch("tglTdestroyer", $"tglL{TypeOf("Fubuki").Stars}");
        Assert.Equal(["Fubuki"], _port.ShownCards);
        _port.Click("Filter/Reset");
        Assert.Equal(6, _port.ShownCards.Length);
        Switch("tglG");
        _port.Click("Filter/Done");
        // Switching a toggle changes the strip at once, but only Done stores the filter. This
        // change is not confirmed, so all six cards show now, yet after the next login the stored
        // filter leaves Hood alone.
        _port.Find("tglG").Need<Toggle>().IsOn = false;
        _port.Change("Erie", static ship => ship.Experience = 5);
        Assert.Equal(6, _port.ShownCards.Length);

        _port.Game.Restart();
        _port.Game.LogIn();
        _port.AwaitShip("Erie");
        Assert.Equal(["Hood"], _port.ShownCards);

        // A newly won ship lifts the filter, so that she cannot arrive unseen: all seven cards
        // show.
        _port.Give("Mahan");
        Assert.Equal(7, _port.ShownCards.Length);

        // Only switches toggles on; those set by an earlier call stay as they are.
        void Switch(params string[] toggles) => Array.ForEach(toggles, name => _port.Find(name).Need<Toggle>().IsOn = true);
    }

    [Fact]
    public void Each_berth_costs_what_its_card_said_until_the_diamonds_run_out()
    {
        // The price depends on how many berths were bought before, so the second is asked for with
        // a count of 1.
        const long Berth = 21001;
        (long first, long second) = (_port.Game.World.PriceOf(Berth), _port.Game.World.PriceOf(Berth, 1));
        // Enough for two berths and 10 over: the first purchase leaves the second price + 10, the
        // next leaves 10, which cannot pay for a third.
        _port.SetItem("diamond", first + second + 10);
        _port.Click("SeatForSale");
        foreach ((long fee, long left, string free) in new[] { (first, second + 10, "3"), (second, 10, "4") })
        {
            Assert.Equal($"{fee}", _port.TextOf("SeatForSale/Count"));
            _port.Click("Offers/Buy");
            _port.Click("BuyGoodComfirmPanel(Clone)/Yes");
            _port.Click("ShowItemsPanel(Clone)/Ok");
            Assert.Equal((left, free), (UserData.Instance.GetItem("diamond"), _port.TextOf("FreeBerths/Count")));
        }

        _port.Click("Offers/Buy");
        _port.Confirm("DiamondNotEnoughTips");
        // Three ships and four free berths make seven; the refused third purchase added none.
        Assert.Equal(7, _port.Game.OnServer(player => player.Items["ship_seats"]));
    }

    [Fact]
    public void A_damaged_ship_stays_away_until_her_card_is_pressed_with_gold_enough()
    {
        // One gold piece short of the repair, to test the limit.
        _port.SetItem("gold", 499);
        _port.Change("Albany", ship => ship.RepairGold = 500);
        _port.Choose("Albany");
        Engine.Play(seconds: 0.1);
        Assert.False(_port.InHarbour!.Visible);
        Assert.True(_port.Shows("StartButton/Cover"));
        Assert.Equal(Localized.Text("ShipNeedRepairTips", 500), _port.TextOf("ShipLockTips/Text"));

        _port.SetItem("gold", 600);
        // Pressing the card again pays for the repair without a further question: 600 - 500 leaves
        // 100.
        _port.Choose("Albany");
        _port.Game.AwaitNotice("ShipFinishRepairTips");
        Engine.Play(seconds: 0.1);

        Assert.Equal(100, UserData.Instance.GetItem("gold"));
        Assert.True(_port.InHarbour.Visible);
        Assert.False(_port.Shows("StartButton/Cover") || _port.Shows("ShipLockTips/Text") || _port.Shows("Albany/Away"));
    }

    [Fact]
    public void With_no_sound_ship_left_a_repair_costs_what_the_player_has()
    {
        _port.SetItem("gold", 3);
        // With each ship damaged the player could not sail at all, so the repair is lowered to the
        // 3 gold pieces he has.
        foreach (string ship in new[] { "Erie", "UI", "Albany" })
            _port.Change(ship, damaged => damaged.RepairGold = 500);
        Engine.Play(seconds: 0.1);
        Assert.Equal(Localized.Text("ShipNeedRepairTips", 3), _port.TextOf("ShipLockTips/Text"));

        Engine.Play(seconds: 0.25);
        _port.Click("ShipSelectPanel/Albany");
        _port.Game.AwaitNotice("ShipFinishRepairTips");
        Assert.Equal(0, UserData.Instance.GetItem("gold"));
        // Albany is sound again, so the special price no longer holds and Erie costs her full 500,
        // although the player has nothing left.
        _port.Choose("Erie");
        Engine.Play(seconds: 0.1);
        Assert.Equal(Localized.Text("ShipNeedRepairTips", 500), _port.TextOf("ShipLockTips/Text"));
    }

    [Fact]
    public void A_ship_returns_from_battle_by_the_clock_and_then_tells_of_her_damage()
    {
        // Both reasons to stay away are set together; the battle is named first and hides the
        // damage until the hour is over.
        _port.Change(
            "Erie",
            ship => (ship.UnlockAt, ship.RepairGold) = (OnlineManager.ServerNowTimestamp + Constants.HourMilliSeconds, 10)
        );
        Assert.Equal(Localized.Text("ShipInBattle"), _port.TextOf("Erie/Away/Text"));

        // The ship's data is not changed again: the card has to notice by itself that the time has
        // passed.
        _port.Game.Clock.Skip(TimeSpan.FromHours(1));
        Engine.Play(seconds: 1.1);
        Assert.Equal(Localized.Text("ShipNeedRepair"), _port.TextOf("Erie/Away/Text"));
    }

    [Fact]
    public void What_happened_to_a_ship_while_the_link_was_lost_shows_once_it_is_back()
    {
        _port.Game.Logged.ExpectLostLink();
        // The server changes the ship without telling the client, so the news can only come with
        // the new connection.
        _port.Change("Erie", ship => ship.ExpeditionId = 3, tell: false);
        _port.Game.EndServer();
        _port.Game.StartServer();

        _port.Game.PlayUntil(() => _port.Shows("Erie/Away") && _port.Shows("ShipLockTips/Expeditions"));
    }

    [Fact]
    public void A_lent_ship_is_offered_until_that_is_silenced_and_makes_way_when_her_time_is_over()
    {
        _port.Give("Hood", TimeSpan.FromHours(2));
        _port.Choose("Hood");
        _port.Game.PlayUntil(() => _port.Shows("ShipInfo/Lease"));
        // The toggle in the offer silences it, so choosing the same ship again must not bring it
        // back.
        _port.Hub.GetBelow<LimitedTimeOffer>()!.Node.GetBelow<Toggle>()!.IsOn = true;
        _port.Choose("Hood");
        Assert.Null(_port.Hub.GetBelow<LimitedTimeOffer>());
        // The ship is equipped on purpose: when the lease ends, the client and the server both
        // have to fall back to Erie.
        GameUtil.EquipShip(Own("Hood")!.Id, null);
        _port.Game.PlayUntil(() => UserData.Instance.EquipedShipId == Own("Hood")!.Id);

        _port.Game.Clock.Skip(TimeSpan.FromHours(2));
        _port.AwaitShip("Erie");
        _port.Game.PlayUntil(() => !_port.Shows("ShipInfo/Lease"));

        Assert.DoesNotContain("Hood", _port.ShownCards);
        _port.Game.PlayUntil(() => _port.Game.OnServer(player => player.Items["equiped_ship_id"]) == Own("Erie")!.Id);
    }

    [Fact]
    public void A_ship_is_bought_only_with_a_free_berth_and_then_comes_alongside()
    {
        _port.Game.Logged.Expect("InsufficientShipSeats");
        Rules.Catalogue.ShipProto type = TypeOf("Sampson");
        int bought = 0;
        // The research is done beforehand and the gold is enough, which leaves the missing berth
        // as the one obstacle.
        _port.Game.OnServer(player => player.World.Harbour.Research(player, player.World.Tables.Catalogue.ShipOf("Sampson")!));
        _port.SetItem("gold", type.PriceValue + 7);
        // Three berths for three ships leave none free, and the display of free berths is hidden.
        _port.SetItem("ship_seats", 3);
        Assert.False(_port.Shows("FreeBerths"));

        GameUtil.BuyShip(type.ShipProtoId, type.PriceValue, () => bought++);
        _port.Confirm("E_ResearchError_InsufficientShipSeats");
        // The callback runs only after a successful purchase, so the count stays at 0.
        Assert.Equal((0, 3), (bought, _port.ShownCards.Length));

        _port.SetItem("ship_seats", 4);
        GameUtil.BuyShip(type.ShipProtoId, type.PriceValue, () => bought++);
        _port.Game.PlayUntil(() => bought == 1);
        _port.AwaitShip("Sampson");
        Assert.Equal(["Erie", "Albany", "Sampson", "UI"], _port.ShownCards);
        // The price plus 7 was set before both attempts; 7 left means that the refused one cost
        // nothing.
        Assert.Equal(7, UserData.Instance.GetItem("gold"));
    }

    [Fact]
    public void A_ship_with_all_her_research_done_is_marked_elite_when_the_hub_next_opens()
    {
        Rules.Catalogue.ShipProto type = TypeOf("Erie");
        // All components are researched, but that is not enough to be elite: the ships that follow
        // Erie in the tree count as well.
        _port.Change(
            "Erie",
            ship =>
                ship.Components!.ResearchedComponents.AddRange(
                    type.CanEquipItemList.Select(item => new PlayerShipResearchedComponent { ComponentId = item.Id })
                )
        );
        Assert.False(GameUtil.IsEliteShip(Own("Erie")));
        // Finds the followers by looking for Erie among the ships that each type requires.
        foreach (
            Rules.Catalogue.ShipProto next in GameDataManager.ShareManager.AllShipProtos.Where(next => next.PreShipProtos.Contains(type))
        )
            _port.Game.OnServer(player => player.World.Harbour.Research(player, player.World.Tables.Catalogue.ShipOf(next.KeyName)!));

        _port.Game.Restart();
        _port.Game.LogIn();

        _port.Game.PlayUntil(() => Own("Erie")!.Elite);
        // Single also fails if a second ship was marked, so the server must have recorded Erie and
        // no other.
        Assert.True(_port.Game.OnServer(player => player.Ships.Single(ship => ship.Elite).PiShipId == type.ShipProtoId));
    }

    [Fact]
    public void Every_ship_has_a_row_in_the_tree() =>
        Assert.All(GameDataManager.ShareManager.AllShipProtos, type => Assert.Contains((int)type.ShipProtoId, GameUtil.GetTreeConfig()));

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Of_a_ships_own_skin_one_is_kept_and_the_rest_exchanged(bool isLinked)
    {
        // In the second case the link is cut before the skins are given, so the exchange has to
        // work after the client reconnects too.
        if (!isLinked)
        {
            _port.Game.Logged.ExpectLostLink();
            OnlineManager.ServiceConnection.ResetConnection();
        }
        _port.Game.Give("iron_cross", 3);

        _port.Confirm("获得重复涂装，已转化为其他物品");

        // Each brings half of its price.
        long price = ItemManager.ItemDictionaryByKey["iron_cross"].SyntheticPrices[0].PriceValue;
        // One of the three skins stays and two are exchanged. The half is rounded down for each
        // skin: at a price of 101 they bring 2 * 50 = 100 crystals, not 101.
        Assert.Equal((1, 2 * (price / 2)), (UserData.Instance.GetItem("iron_cross"), UserData.Instance.GetItem("crystal")));
        Assert.True(_port.Shows("ShowItemsPanel(Clone)"));
    }

    [Fact]
    public void The_refit_reminder_counts_the_players_and_the_ships_experience_together_and_waits_for_the_gold()
    {
        Rules.Catalogue.ShipProto type = TypeOf("Erie");
        // Components that the ship carries from the start are left out, as there is nothing to
        // research in them.
        long cheapest = type.CanEquipItemList.Except(type.DefualtEquipItemList).Min(item => ItemManager.GetResearchExperience(item.Id));
        // One point short; the single point on the ship then makes up exactly the cheapest cost,
        // which is enough.
        _port.SetItem("battle_experience", cheapest - 1);
        Assert.False(MainSceneData.Instance.CheckCanRefit());

        _port.Change("Erie", ship => ship.Experience = 1);
        Assert.True(MainSceneData.Instance.CheckCanRefit());

        // Experience alone does not raise the reminder: without gold it goes away again.
        _port.SetItem("gold", 0);
        Assert.False(MainSceneData.Instance.CheckCanRefit());
    }
}
