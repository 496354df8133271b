/*
 * Plays the way from the port into battle and the refusals that can stop it. The start is pressed
 * in the port, the client checks mode and ship, and the server then accepts or refuses. Tests for
 * a refusal by the server change the ship there with tell: false, so that the client knows nothing
 * of it and lets the player go on. Most results are awaited with PlayUntil, because scenes, panels
 * and answers take several frames.
 */
using Orvanta.Common.proto;
using Ostrel.Client.Battle;
using Ostrel.Client.Modes;
using Ostrel.Client.Ships;
using Ostrel.Client.Shop;
using Ostrel.Server.Players;
using static Ostrel.Client.Tests.PlayedPort;

namespace Ostrel.Client.Tests.Hub;

public sealed class BattleEntryTests : IDisposable
{
    private readonly PlayedPort _port = new();

    /// <summary>
    /// What the server holds; UserData.Instance.EquipedShipId is the client's view, and some tests
    /// check that instead.
    /// </summary>
    private long EquippedOnServer => _port.Game.OnServer(player => player.Items["equiped_ship_id"]);

    public void Dispose() => _port.Dispose();

    [Fact]
    public void The_start_button_equips_the_chosen_ship_for_the_ladder()
    {
        Assert.Equal(Localized.Text("PVPModeLadder"), _port.TextOf("StartButton/Mode/Name"));
        _port.Choose("Albany");

        _port.Click("StartButton/Start");
        _port.Game.PlayUntil(() => SceneLoader.loadedSceneName == "BattleLoadingScene");

        Assert.Equal((Own("Albany")!.Id, PVPBattleController.Mode.Ladder), (EquippedOnServer, PVPBattleController.PVPMode));
    }

    [Fact]
    public void Who_lacks_the_gold_for_a_ship_that_he_looks_at_goes_to_battle_with_his_own()
    {
        PreviewShipView.Open(TypeOf("Hood"));
        // No purse holds this much, so the panel for lacking gold opens while the Hood is being
        // looked at.
        ShopGoodManager.Instance.IsResourceEnough("gold", long.MaxValue);
        _port.Game.Press<LackResourcePanel>("No");

        _port.Click("ladder/Battle");
        _port.Game.PlayUntil(() => SceneLoader.loadedSceneName == "BattleLoadingScene");
        Assert.Equal(Own("Erie")!.Id, EquippedOnServer);
    }

    [Fact]
    public void A_player_without_fuel_can_fill_up_in_the_queue_and_goes_on_waiting()
    {
        PlayedGame game = _port.Game;
        PressWithoutFuel();

        BuyFuelPanel tank = game.Shown<BuyFuelPanel>();
        Assert.True(game.IsOnTop(tank.BuyButton));
        // The first click has to fail for want of diamonds and leave the panel open, since the
        // same button is clicked again once there are 100.
        game.SetItem("diamond", 0);
        tank.BuyButton.Click();
        game.Message("DiamondNotEnoughTips").CancleButton.Click();
        game.SetItem("diamond", 100);
        tank.BuyButton.Click();
        game.PlayUntil(() => game.Match is not null);
    }

    [Fact]
    public void Who_is_refused_in_the_queue_sees_in_port_what_bars_his_ship()
    {
        // The client still takes the ship for sound, so the refusal comes from the server. Back in
        // port it must have learnt of the repair.
        _port.Change("Erie", static ship => ship.RepairGold = 100, tell: false);
        _port.Click("StartButton/Start");
        _port.Confirm(Constants.ShipNotHasRepaired);
        _port.Game.PlayUntil(static () => SceneLoader.loadedSceneName == SceneLoader.Main && Own("Erie")!.RepairGold == 100);
    }

    [Theory]
    [InlineData("No", MainUIMenu.BattleModeSelect)]
    [InlineData("Close", MainUIMenu.Main)]
    public void Whoever_does_not_fill_up_leaves_the_queue(string button, MainUIMenu menu)
    {
        PressWithoutFuel();

        _port.Game.Press<BuyFuelPanel>(button);
        // The scene alone is not enough: the right menu must be open and the loading scene's
        // object gone, or the player would still be half in the queue.
        _port.Game.PlayUntil(() =>
            SceneLoader.loadedSceneName == SceneLoader.Main
            && MainUISwitchContrller.Instance.CurrentMenu == menu
            && _port.Game.Engine.Singles.Get<BattleLoadingScene>() is null
        );
    }

    [Fact]
    public void Each_mode_says_why_it_refuses_and_equips_nothing()
    {
        long equipped = EquippedOnServer;
        _port.Give("Hood", TimeSpan.FromDays(1));
        _port.Give("Midway");

        // The order matters, as nothing is undone between the calls. The Albany still has her
        // expedition when she needs repair, and both when she is locked, yet the latest reason is
        // the one that must be named.
        Refused("simulation", "Albany", "simulation_no_UnlockDesc_temporary");
        Refused("ranking", "Hood", "LocalizeString321");
        Refused("ranking", "Albany", "RankingShipLevelTips");
        _port.Game.Clock.Skip(TimeSpan.FromHours(3));
        Refused("ranking", "Albany", "ranking_no_Unlock_Desc");
        // Changed in the client's data only; the reason now differs for the same mode and ship.
        UserData.Instance.SeasonInfo!.Season!.EndAt = 1;
        Refused("ranking", "Albany", "ranking_no_Unlock_Season");
        Refused("sprint_race", "Albany", "请使用Ⅷ~X级战船！");
        UserData.Instance.SprintRaceInfo!.EndAt = 1;
        Refused("sprint_race", "Albany", "赛季未开启!");
        _port.Change("Albany", ship => ship.ExpeditionId = 1);
        Refused("ladder", "Albany", "ShipInExpedition");
        _port.Change("Albany", ship => ship.RepairGold = 1);
        Refused("ladder", "Albany", "ShipNeedRepair");
        _port.Change("Albany", ship => ship.UnlockAt = OnlineManager.ServerNowTimestamp + Constants.HourMilliSeconds);
        Refused("simulation", "Albany", "ShipInBattleTips");
        // Having a ship is not enough: the Midway was given above and still doesn't count as
        // available.
        Assert.False(BattleEntry.IsShipaVailable(TypeOf("Midway")) || BattleEntry.IsShipaVailable(TypeOf("Fubuki")));
        Assert.True(BattleEntry.IsShipaVailable(TypeOf("Yamato")));
        Assert.Equal(equipped, EquippedOnServer);

        // Sets mode and ship directly instead of clicking, then waits for the notice. A reason
        // that never appears fails the test here.
        void Refused(string mode, string ship, string reason)
        {
            (BattleModes.Current, MainSceneData.Instance.CurrentShip) = (mode, TypeOf(ship));
            BattleEntry.OnStartBattleBtnClicked();
            _port.Game.AwaitNotice(reason);
        }
    }

    [Fact]
    public void From_his_third_battle_on_a_player_is_reminded_of_unmanned_stations()
    {
        _port.Give("Kaba");
        // Two battles are behind him, so this start is the third. The reminder holds it up: the
        // Erie stays equipped until Join is clicked.
        _port.SetItem("ladder_battle", 2);

        _port.Click("StartButton/Start");
        Assert.Equal(Own("Erie")!.Id, UserData.Instance.EquipedShipId);
        _port.Click("SailorTipsPanel(Clone)/Join");

        _port.Game.PlayUntil(() => UserData.Instance.EquipedShipId == Own("Kaba")!.Id);
    }

    [Fact]
    public void A_ship_without_anybody_on_the_bridge_leads_to_the_crew()
    {
        _port.RelieveCrew();

        _port.Click("StartButton/Start");
        _port.Game.Message("NotBridgeStation1").OkButton.Click();

        // The pattern is false while Instance is null, so the wait lasts through a change of
        // scene.
        _port.Game.PlayUntil(() => MainUISwitchContrller.Instance is { IsMainSceneExist: true, CurrentMenu: MainUIMenu.SailorPanel });
    }

    [Fact]
    public void A_ship_that_the_server_refuses_is_not_equipped()
    {
        _port.Choose("Albany");
        // Sold on the server only. The client still offers the ship, and must keep the Erie
        // equipped after the refusal.
        _port.Change("Albany", ship => ship.Status = ShipStatus.Sold, tell: false);

        _port.Click("StartButton/Start");
        _port.Confirm(Constants.PlayerShipNotFound);

        Assert.Equal(Own("Erie")!.Id, UserData.Instance.EquipedShipId);
    }

    private void PressWithoutFuel()
    {
        // Spends the regular and the bonus fuel together, as either would do for a battle. The
        // start is clicked only when the client knows of the empty tank.
        _port.Game.OnServer(player =>
        {
            FuelTank tank = player.World.Get<FuelTank>();
            PlayerFuel fuel = tank.Read(player);
            tank.Spend(player, fuel.Value + fuel.Bonus);
        });
        _port.Game.PlayUntil(() => UserData.Instance.CurrentFuel == 0);
        _port.Click("StartButton/Start");
    }
}
