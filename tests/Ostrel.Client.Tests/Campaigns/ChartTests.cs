/*
 * Plays the campaign charts from level to battle and back, against a test server. Helpers open the
 * first campaign, click nodes by path, fill the fleet and sail; tests then end the mission or
 * change the server's records and look at levels, rewards and windows. Progress lives on the
 * server and in the client's UserData, so a test that passes battles behind the scenes either
 * writes to both or fetches the progress again. Some tests cut or delay the connection to see that
 * results and rewards survive it.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;
using Ostrel.Client.Campaigns;
using Ostrel.Client.Hub;
using Ostrel.Client.Modes;
using Ostrel.Client.Ships;
using Ostrel.Client.Shop;
using Ostrel.Client.Social;
using Ostrel.Rules.Campaigns;
using Ostrel.Server.Campaigns;
using Ostrel.Server.Captains;
using Ostrel.Server.Players;
using Ostrel.Server.Tests;
using static Ostrel.Client.Campaigns.MapItem.StateType;

namespace Ostrel.Client.Tests.Campaigns;

public sealed class ChartTests : IDisposable
{
    private readonly PlayedPort _port = new();

    /// <summary>The player has the rank that opens the campaigns, so that no promotion pays him fuel.</summary>
    public ChartTests()
    {
        _port.SetItem("rank", 10);
        _port.SetItem("experience", Game.World.Get<Ranks>().ExperienceOf(10));
    }

    private PlayedGame Game => _port.Game;

    /// <summary>
    /// Found anew on each use, because restarts and scene changes replace the chart.
    /// </summary>
    private PveSelectMapScene Scene => Game.Shown<PveSelectMapScene>();

    private Lineup Lineup => Scene.Bottom.Lineup;

    private MapItem[] Levels => [.. Scene.Left.Levels.Children.Select(level => level.Need<MapItem>())];

    /// <summary>On the first ship that is offered.</summary>
    private Label Invitation => Scene.Bottom.List.Cards.Children[0].Part<Label>("Invitation");

    public void Dispose() => _port.Dispose();

    [Fact]
    public void A_won_level_pays_shows_its_stars_and_opens_the_next_also_after_a_restart()
    {
        OpenChart();
        Assert.Equal([InProgress, Locked, Locked, Locked], Levels.Select(level => level.State));
        Click("Level2/Disc");
        Game.AwaitNotice("PVEBattleLockedTips");
        long gold = UserData.Instance.GetItem("gold");
        Assert.Equal(UserData.Instance.EquipedShipId, Lineup.Flagship!.Id);

        Mission mission = Sail();
        // Taken before the mission ends, to be compared with the stars of the end panel and later
        // with those on the chart.
        bool[] met = [.. mission.Conditions.Select(condition => condition.GetState())];
        // Conditions that read the same backwards, such as met, unmet, met, could not reveal stars
        // shown in the wrong order, so the test insists on an uneven pattern.
        Assert.NotEqual(met, met.Reverse());
        Game.Clock.Skip(TimeSpan.FromMinutes(1));
        mission.GameOver(success: true);
        PVEBattleEndPopupPanel end = AwaitEnd();
        Assert.Equal(met.Count(isMet => isMet), end.Stars.Count(star => star.Active));
        Assert.Equal(gold + Game.World.Amount("gold", FirstCampaign(level: 1).FirstPassRewards), UserData.Instance.GetItem("gold"));
        end.OnReturnButtonClick();
        AssertProgress();

        // The restarted client has nothing in memory, so the same progress now has to come from
        // the server.
        Game.Restart();
        Game.LogIn();
        OpenChart();
        AssertProgress();

        void AssertProgress()
        {
            Assert.Equal([Passed, InProgress, Locked, Locked], Levels.Select(level => level.State));
            Assert.Equal(met, Levels[0].Stars.Select(star => star.Color == Game.Engine.Assets.Style.Color("accent")));
            Assert.True(Levels[1].IsSelected);
        }
    }

    [Fact]
    public void A_refused_result_is_reported_and_leaves_the_way_out_open()
    {
        OpenChart();
        Mission mission = Sail();
        // Removes the open battle from the server's log, so the result that follows belongs to no
        // record and is refused.
        Game.OnServer(player => player.Get<Ostrel.Server.Campaigns.CampaignLog>().Open = null);

        mission.GameOver(success: true);
        SkipStoryUntil(() => Game.Find<ConfirmPanel>() is not null);
        Game.Message(Constants.CampaignInvalidRecord).OkButton.Click();

        // The refused victory leaves the first level unpassed and the second locked.
        Assert.Equal([InProgress, Locked, Locked, Locked], Levels.Select(level => level.State));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_victory_that_could_not_be_reported_is_paid_and_shown_after_the_next_login(bool isRestarted)
    {
        // The lost link is announced to the log check beforehand, as the cut below will be logged.
        Game.Logged.ExpectLostLink();
        Game.Restart();
        using Cable cable = Game.LogInByCable();
        OpenChart();
        Mission mission = Sail();
        Game.Clock.Skip(TimeSpan.FromMinutes(1));
        long gold = UserData.Instance.GetItem("gold");
        mission.GameOver(success: true);
        // Cut right after the mission ends, so the client has to hold on to the victory. Waiting
        // until it notices the loss keeps the return from coming too early.
        cable.Cut();
        Game.PlayUntil(() => !OnlineManager.ServiceConnection.IsConnected);
        // Two ways back: a fresh start of the game, or the same game returning after its session
        // has lapsed. Both must bring the end panel and the gold.
        if (isRestarted)
        {
            Game.Restart();
            Game.LogIn();
        }
        else
            Game.ReturnTooLate(cable);

        Game.Press<PVEBattleEndPopupPanel>("Ok");
        Assert.Equal(gold + Game.World.Amount("gold", FirstCampaign(level: 1).FirstPassRewards), UserData.Instance.GetItem("gold"));
        Game.PlayUntil(() => Game.Find<PVEBattleEndPopupPanel>() is null);
        PlayedPort.ComeBack();
        OpenChart();
        Assert.Equal([Passed, InProgress, Locked, Locked], Levels.Select(level => level.State));
    }

    [Fact]
    public void A_new_day_renews_the_entries_of_hard_battles_on_the_open_chart()
    {
        // Marked pass_campaign and not just pass, so the campaign's own reward counts as collected
        // and no award window covers the chart.
        Game.OnServer(static player => Pass(player.Get<PlayerCampaignBattles>()));
        // The records were changed on the server alone, so the client has to fetch them.
        PVEManager.FetchProgress();
        Game.AwaitServer();
        BattleEntry.OnSinglePlayerClicked();
        Click("Picker/IslandPatrol");
        Click("IslandPatrol/Enter");
        Scene.Left.Tabs.Node.Part<Toggle>("Hard").IsOn = true;
        long battle = Lineup.Battle.Id;
        string full = Scene.Right.Count.Text;
        // One entry used today changes the text of the count; the text from before serves as the
        // mark for a full allowance.
        Game.OnServer(player => player.Get<PlayerCampaignBattles>().Battles.Add(new() { CampaignBattleId = battle, DayEnterCount = 1 }));
        PVEManager.FetchProgress();
        Game.PlayUntil(() => Scene.Right.Count.Text != full);

        Game.Clock.Skip(TimeSpan.FromDays(1));
        // Nothing is fetched here: the open chart must renew the count by itself when the day
        // turns.
        Game.PlayUntil(() => Scene.Right.Count.Text == full);

        static void Pass(PlayerCampaignBattles records) =>
            records.Battles.AddRange(
                new long[] { 1, 2, 3, 4 }.Select(id => new PlayerCampaignBattle
                {
                    CampaignBattleId = id,
                    Result = PlayerCampaignBattleResult.pass_campaign,
                })
            );
    }

    [Fact]
    public void Who_fetches_diamonds_for_fuel_comes_back_to_the_chart()
    {
        Game.OnServer(player => player.World.Get<FuelTank>().Spend(player, player.World.Get<FuelTank>().Read(player).Value));
        Game.PlayUntil(() => UserData.Instance.CurrentFuel == 0);
        // Without diamonds the purchase of fuel fails, and confirming the notice leads to the
        // shop.
        Game.SetItem("diamond", 0);
        OpenChart();
        Click("Fleet/Battle");
        Game.Shown<BuyFuelPanel>().BuyButton.Click();
        _port.Confirm("DiamondNotEnoughTips");
        Game.PlayUntil(() => MainUISwitchContrller.Instance.CurrentMenu == MainUIMenu.ShopPrefab && !MidScene.loadedMidScene);

        Click("GameTopBar/Left");
        // Going back from the shop must lead to the same campaign and not merely to the port.
        Game.PlayUntil(() => Game.Find<PveSelectMapScene>()?.curCampaignDataT?.Keyname == "IslandPatrol");
    }

    [Fact]
    public void A_cleared_campaign_is_rewarded_once_and_opens_its_hard_degree_and_the_next_campaign()
    {
        // Passed on the server, which pays the reward, and in the client's copy, which decides
        // what is due. The result is pass, so the reward is still to be collected.
        Game.OnServer(player => Pass(player.Get<PlayerCampaignBattles>()));
        Pass(UserData.Instance.CampaignBattles!);
        long diamonds = UserData.Instance.GetItem("diamond");

        BattleEntry.OnSinglePlayerClicked();
        // The windows come one after another: the cleared campaign, its items, then the hard
        // degree and the next campaign as unlocked.
        CloseAward("pvebattleClear", "campaign_IslandPatrol", Degree.Normal);
        Game.Shown<ShowItemsFormBoxControl>().Node.Destroy();
        CloseAward("pvebattleUnlock", "campaign_IslandPatrol", Degree.Hard);
        CloseAward("pvebattleUnlock", "campaign_NorthernConvoy", Degree.Normal);
        Assert.Equal(
            diamonds + Game.World.Amount("diamond", FirstCampaign(level: 4).PassCampaignRewards),
            UserData.Instance.GetItem("diamond")
        );
        Assert.Empty(PVEManager.Progress.DueChapterRewards());

        // The third campaign is still locked, as clearing the first opens just the second.
        Click("Picker/IronStrait");
        Game.AwaitNotice("PVEBattleLocked");
        Click("Picker/IslandPatrol");
        Click("IslandPatrol/Enter");
        // Battle 2 was passed with a score of 1 and the others with 3, so the chart selects the
        // level that has stars left to win.
        Assert.Equal("Level2", Levels.Single(level => level.IsSelected).Node.Name);
        Scene.Left.Tabs.Node.Part<Toggle>("Hard").IsOn = true;
        Assert.Equal([InProgress, Locked, Locked, Locked], Levels.Select(level => level.State));
        Assert.Equal(Degree.Hard, Lineup.Battle.Degree);

        static void Pass(PlayerCampaignBattles records) =>
            records.Battles.AddRange(
                Enumerable
                    .Range(1, 4)
                    .Select(id => new PlayerCampaignBattle
                    {
                        CampaignBattleId = id,
                        Result = PlayerCampaignBattleResult.pass,
                        Score = id == 2 ? 1 : 3,
                    })
            );

        // Checks title, campaign and degree together before it closes the window, since closing
        // makes room for the next.
        void CloseAward(string title, string campaign, Degree degree)
        {
            PveClearanceAward award = Game.Shown<PveClearanceAward>();
            Assert.Equal((title, campaign, degree.Name()), (award.Title.Key, award.MapName.Key, award.MapType.Text));
            award.OnBtnClose();
        }
    }

    [Fact]
    public void A_campaigns_reward_whose_answer_was_lost_does_not_bar_the_next()
    {
        Game.Logged.ExpectLostLink();
        Game.Restart();
        using Cable cable = Game.LogInByCable();
        Game.OnServer(static player => Pass(player.Get<PlayerCampaignBattles>()));
        Pass(UserData.Instance.CampaignBattles!);

        // With a second of delay the server handles the claim while its answer is still on the
        // way. The loop below sees the reward recorded, and the cut then loses the answer.
        cable.Delay = TimeSpan.FromSeconds(1);
        BattleEntry.OnSinglePlayerClicked();
        Game.PlayUntil(() =>
            Game.OnServer(static player => player.Get<PlayerCampaignBattles>().Battles[0].Result)
            == PlayerCampaignBattleResult.pass_campaign
        );
        cable.Cut();
        Game.Play(0.5);
        cable.Delay = default;
        cable.Mend();

        // Battle 4 ends the first campaign and battle 8 the second. Once the first is known to be
        // paid, 8 must be at the head of what is due.
        Game.PlayUntil(() => PVEManager.Progress.DueChapterRewards().First().Id == 8, "the second campaign's turn");

        static void Pass(PlayerCampaignBattles records) =>
            records.Battles.AddRange(
                new long[] { 4, 8 }.Select(id => new PlayerCampaignBattle
                {
                    CampaignBattleId = id,
                    Result = PlayerCampaignBattleResult.pass,
                })
            );
    }

    [Fact]
    public void A_campaigns_reward_is_shown_in_port_to_whoever_has_left_the_chart_before_it_came()
    {
        Game.Restart();
        using Cable cable = Game.LogInByCable();
        PlayerCampaignBattle passed = new() { CampaignBattleId = 4, Result = PlayerCampaignBattleResult.pass };
        Game.OnServer(player => player.Get<PlayerCampaignBattles>().Battles.Add(passed));
        UserData.Instance.CampaignBattles!.Battles.Add(passed);
        // Two seconds of delay let the player be back in port before the answer to the claim
        // arrives.
        cable.Delay = TimeSpan.FromSeconds(2);
        BattleEntry.OnSinglePlayerClicked();
        Game.Shown<SelectMapPanel>();
        SceneLoader.LoadScene(SceneLoader.Main);
        Game.PlayUntil(() => SceneLoader.loadedSceneName == SceneLoader.Main);
        cable.Delay = default;

        Game.Shown<PveClearanceAward>();
    }

    [Fact]
    public void A_ship_has_one_place_and_only_ships_in_port_are_offered_or_restored()
    {
        _port.Give("Mahan");
        _port.Give("Omaha");
        OpenChart();
        Choose("Flagship", "Mahan");
        Assert.Equal(("Mahan", null), Chosen(Restored()));
        // Another player on this machine.
        UserData.Instance.Info!.Id++;
        // The remembered fleet belongs to a player's id. With another id nothing is remembered and
        // the equipped ship leads.
        Assert.Equal(UserData.Instance.EquipedShipId, Restored().Flagship!.Id);
        UserData.Instance.Info.Id--;
        Choose("Escort", "Mahan");
        // Taking Mahan as escort empties the flagship's place, as a ship cannot hold both.
        Assert.Equal((null, "Mahan"), Chosen(Lineup));
        Choose("Flagship", "Omaha");
        Assert.Equal(("Omaha", "Mahan"), Chosen(Restored()));

        _port.Change("Mahan", ship => ship.ExpeditionId = 1);
        // A ship on an expedition loses her place in the restored fleet, while the other keeps
        // hers.
        Assert.Equal(("Omaha", null), Chosen(Restored()));
        // Locked for another hour, Omaha is out of port too; neither ship is offered, and a ship
        // of one star takes the lead.
        _port.Change("Omaha", ship => ship.UnlockAt = Util.Clock.UnixNow + Constants.HourMilliSeconds);
        Assert.DoesNotContain(Restored().GetShipsForSelect(), ship => NameOf(ship) is "Mahan" or "Omaha");
        Assert.Equal(1, GameTables.Catalogue.ShipsById[Restored().Flagship!.PiShipId].Stars);

        static (string?, string?) Chosen(Lineup lineup) => (NameOf(lineup.Flagship), NameOf(lineup.Escort));

        // A new lineup for the same battle knows nothing of the one on screen, so what it holds
        // comes from the stored choice.
        Lineup Restored()
        {
            var lineup = new Lineup();
            lineup.PrepareFor(Lineup.Battle);
            return lineup;
        }
    }

    [Fact]
    public void Chips_narrow_the_ships_that_are_offered()
    {
        _port.Give("Mahan");
        _port.Give("Omaha");
        OpenChart();
        Click("Slots/Flagship/Ship");
        ShipChoiceList list = Game.Shown<ShipChoiceList>();
        Click("Choice/Filter");
        Switch("tglTcruiser");
        // The player's other ships may pass the filter as well, so just the two given here are
        // compared.
        Assert.Equal(["Omaha"], Offered().Intersect(["Mahan", "Omaha"]));
        Switch("tglL10");
        // The second chip applies on top of the first, and as no ship passes both, the list shows
        // its note instead.
        Assert.Equal((0, true), (Offered().Length, list.NonePasses.Active));

        void Switch(string chip)
        {
            list.Filter.Toggles.Single(toggle => toggle.Node.Name == chip).IsOn = true;
            Game.Play(0.1);
        }

        string[] Offered() => [.. list.Cards.Children.Select(card => card.Name)];
    }

    [Fact]
    public void A_captain_who_accepts_an_invitation_lends_his_ship_until_he_has_sold_her_or_ends_the_friendship()
    {
        using ComputerCaptains captains = Game.OnServer(player => player.World.Get<ComputerCaptains>());
        captains.SignOn();
        // The captains need time to be ready; before that there would be nobody to invite.
        Game.PlayUntil(() => captains.Ready.IsCompleted);
        OpenChart();
        long captain = Borrow();
        // Sold after she was borrowed, so the client still shows her. Setting sail is refused and
        // must clear the friend's place.
        SetShip(ShipStatus.Sold);
        Click("Fleet/Battle");
        Game.AwaitNotice(Constants.PlayerShipNotFound);
        Assert.Null(Lineup.Friend);

        SetShip(ShipStatus.Normal);
        // A loan taken on the server puts the captain's ship to rest, so the next pick asks for
        // payment.
        Game.OnServer(player => player.World.Get<FriendShipLoans>().Borrow(player, captain));
        Game.SetItem("diamond", 0);
        OfferFriends();
        PayForRest();
        Game.Message("DiamondNotEnoughTips").CancleButton.Click();
        // The offer is still open after the refusal, so the same ship can be picked again once
        // there are diamonds.
        Game.SetItem("diamond", 1000);
        PayForRest();
        Game.PlayUntil(() => Lineup.Friend?.Id == captain);
        // Ending the friendship must take the ship out of the fleet without any click on the
        // chart.
        FriendManager.Instance.RemoveFriend(captain);
        Game.PlayUntil(() => Lineup.Friend is null);

        Borrow();
        Mission mission = Sail();
        Assert.Equal(mission.BattleData.FriendShip!.playerinfo.PiShipId, mission.BattleData.FriendShip.PlayerShip.PiShipId);

        void OfferFriends()
        {
            Click("Slots/Friend/Empty");
            Game.PlayUntil(() => Scene.Bottom.List.IsShown);
        }

        void PickFirst() => Scene.Bottom.List.Cards.Children[0].Need<Button>().Click();

        void PayForRest()
        {
            PickFirst();
            Game.Message("chart_end_rest").OkButton.Click();
        }

        long Borrow()
        {
            OfferFriends();
            PickFirst();
            Game.PlayUntil(() => Lineup.Friend is not null);
            return Lineup.Friend!.Id;
        }

        void SetShip(ShipStatus status) =>
            Game.OnServer(player =>
            {
                // The captain is another player, reached through the transaction of the one who is
                // playing.
                Ostrel.Server.World.Player owner = player.Transaction[captain];
                owner.FindShip(owner.Info.PlayerShipId)!.Status = status;
            });
    }

    [Fact]
    public void The_offered_ships_show_who_was_invited_and_who_has_accepted_meanwhile()
    {
        PlayedGame friend = Game.AnotherGame();
        friend.LogIn();
        // Returns to the player's own game after the friend's login.
        Game.Enter();
        OpenChart();
        Click("Slots/Friend/Empty");
        Game.PlayUntil(() => Scene.Bottom.List.IsShown);
        Assert.Equal("invite", Invitation.Key);
        Invitation.Node.GetAbove<ShipItem>()!.Node.Need<Button>().Click();
        Game.PlayUntil(() => Invitation.Key == "haveBeenInvited");
        // Switching a filter on and off again rebuilds the cards but offers the same ships, so the
        // note of the invitation has to come from stored state and not from the old card.
        Scene.Bottom.List.Filter.Toggles[0].IsOn ^= true;
        Scene.Bottom.List.Filter.Toggles[0].IsOn ^= true;
        Assert.Equal("haveBeenInvited", Invitation.Key);

        friend.PlayUntil(() => FriendManager.Instance.HaveInvitation());
        // Answered right after the friend's game was played, so that the manager is the friend's;
        // the next wait goes back to the player.
        FriendManager.Instance.HandleInvitation(
            FriendManager.Instance.GetInvitationPlayers()[0],
            HandleInvitationRequest.HandleType.Accept
        );
        Game.PlayUntil(() => !Invitation.Node.ActiveInTree);
    }

    [Fact]
    public void Without_fuel_the_tank_is_offered_and_the_way_back_leads_over_the_cards_to_the_modes()
    {
        Game.OnServer(player =>
        {
            FuelTank tank = player.World.Get<FuelTank>();
            // Two units are left, too few for the battle, so the fuel panel opens although the
            // tank is not empty.
            tank.Spend(player, tank.Read(player).Value - 2);
        });
        Game.PlayUntil(() => UserData.Instance.CurrentFuel == 2);
        OpenChart();
        Click("Fleet/Battle");
        Game.Shown<BuyFuelPanel>().Node.Destroy();

        Click("GameTopBar/Left");
        Assert.True(Scene.SelectMapPanel.IsShown);
        // The first step back shows the campaign cards over the chart, the second leaves for the
        // choice of modes.
        Click("GameTopBar/Left");
        Game.PlayUntil(() => MainUISwitchContrller.Instance.CurrentMenu == MainUIMenu.BattleModeSelect);
        Assert.True(UIBackgroundScene.Instance!.CS.Node.Active);
    }

    [Fact]
    public void On_the_paged_chart_a_level_leads_over_its_brief_to_a_filled_fleet_and_back()
    {
        Game.OnServer(static player => Pass(player.Get<PlayerCampaignBattles>()));
        Pass(UserData.Instance.CampaignBattles!);
        SceneLoader.LoadScene("PVEMapSelectScene");
        PVEMapSelectScene scene = Game.Shown<PVEMapSelectScene>();
        Click("Next");
        // This level belongs to the second campaign, which is locked with just battle 1 passed.
        Click("NorthernConvoy/Level1/Disc");
        Game.AwaitNotice("PVEBattleLockedTips");
        Click("Previous");
        Assert.Equal((0, false, false), (scene.PageIndex, scene.PreviousButton.CanPress, scene.BattleBriefWindow.IsShown));

        Click("IslandPatrol/Level2/Disc");
        Click("BriefWindow/Prepare");
        Lineup lineup = Game.Shown<PveShipSelectPanel>().Fleet.Lineup;
        Assert.Equal(2, lineup.Battle.Id);
        // The fleet fills itself with the first two ships on offer, in that order.
        Assert.Equal(lineup.GetShipsForSelect()[..2], new[] { lineup.Flagship!, lineup.Escort! });

        Click("GameTopBar/Left");
        // Going back closes the fleet and shows the brief again, one step and not two.
        Assert.Equal((false, true), (scene.ShipSelectPanel.IsShown, scene.BattleBriefWindow.IsShown));

        static void Pass(PlayerCampaignBattles records) =>
            records.Battles.Add(new() { CampaignBattleId = 1, Result = PlayerCampaignBattleResult.pass });
    }

    private CampaignBattleNodeData_t FirstCampaign(long level)
    {
        // Read from the server's own tables, so the expected rewards follow the data.
        CampaignTables tables = Game.World.Tables.Load(CampaignTables.Read);
        return tables.Battle(tables.Node(1, level), Degree.Normal)!;
    }

    private static string? NameOf(PlayerShip? ship) => ship is null ? null : GameTables.Catalogue.ShipsById[ship.PiShipId].KeyName;

    private void OpenChart()
    {
        BattleEntry.OnSinglePlayerClicked();
        Game.Shown<SelectMapPanel>();
        Click("IslandPatrol/Enter");
    }

    private void Click(string path)
    {
        Game.Engine.Play(seconds: 0.05);
        // Each name is sought anywhere below the one before it, so levels in between may be left
        // out; a name not found makes the whole path null.
        Node? Shown() => path.Split('/').Aggregate((Node?)Game.Root, (node, name) => node?.Descendant(name));
        // A click has to wait for the node to show and for input locks to go; the path is then
        // walked again in case the node was replaced.
        Game.PlayUntil(() => Shown() is { ActiveInTree: true } && !Game.Engine.Ui.Locks.IsLocked, $"a click on {path}");
        Shown()!.Need<Button>().Click();
    }

    private void Choose(string slot, string ship)
    {
        Game.Engine.Play(seconds: 0.05);
        // A slot has several faces, for instance an empty one and one with a ship; the last active
        // one with a button is pressed.
        Scene.Bottom.Slots.Child(slot)!.Children.Last(face => face.Active && face.Get<Button>() is not null).Need<Button>().Click();
        // Relies on the cards being in the order of GetShipsForSelect. A ship that is not offered
        // gives index -1 and so no card.
        Scene.Bottom.List.Cards.Children[Lineup.GetShipsForSelect().FindIndex(own => NameOf(own) == ship)].Need<Button>().Click();
    }

    private Mission Sail()
    {
        Click("Fleet/Battle");
        // The mission, the player's ship and the end of the loading scene are all needed before a
        // test may act in the battle.
        Game.PlayUntil(() => Mission.Current is not null && GameShip.playerShip is not null && !MidScene.loadedMidScene);
        return Mission.Current!;
    }

    private PVEBattleEndPopupPanel AwaitEnd()
    {
        SkipStoryUntil(() => Game.Find<PVEBattleEndPopupPanel>() is not null);
        return Game.Find<PVEBattleEndPopupPanel>()!;
    }

    /// <summary>Spoken lines go by themselves, given time.</summary>
    private void SkipStoryUntil(Func<bool> condition) =>
        Game.PlayUntil(() =>
        {
            // Plays 0.3 seconds on each check before it asks, so time for the spoken lines passes
            // while the test waits.
            Game.Engine.Play(seconds: 0.3);
            return condition();
        });
}
