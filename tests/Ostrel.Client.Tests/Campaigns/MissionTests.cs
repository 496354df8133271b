using System.Numerics;
using Keel;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;
using Ostrel.Client.Campaigns;
using Ostrel.Client.Tests.Battle;
using Ostrel.Client.Tests.Data;

namespace Ostrel.Client.Tests.Campaigns;

public class MissionTests
{
    private const long Reef = 1,
        Lagoon = 2,
        Volcano = 3,
        Stronghold = 4,
        Fjord = 5,
        Ice = 6,
        Atoll = 17,
        Anchorage = 19;

    [Fact]
    public void A_robot_wins_the_first_level_in_a_starter_ship()
    {
        using var level = new TestMission(Reef, "Erie", byRobot: true);

        level.PlayToTheEnd();

        Assert.True(level.IsWon);
        Assert.Equal((3, 3), level.Mission.Fleet.GetPveInfo());
        Assert.Equal([true, true, true], level.Mission.BattleData.MetConditions);
        Assert.Equal(3, level.Mission.BattleData.BattleScore);
    }

    [Fact]
    public void Neither_a_fire_nor_a_late_shell_sinks_the_winner_while_he_reads_the_last_line()
    {
        using var level = new TestMission(Reef);
        BattleManager battle = level.Battle.Manager;
        level.Battle.PlayUntil(() => level.Ship(0) is { IsLoaded: true });
        (GameShip own, GameShip enemy) = (level.Battle.Own, level.Ship(0)!);
        own.CurDurability = 100;
        PlayerBattleData shooter = battle.PlayerBattleDatas[enemy.playerId];
        long now = battle.Rules.UnixNow;
        own.ShipData!.AddBuffStatus(battle.Rules.Buffs.NewStatus(BuffStatus.debuff_fire, shooter, now + 20_000, now + 1000, [1000, 1, 50]));

        level.Mission.GameOver(true);
        TestBattle.ReportHit(battle, enemy.playerId, own.playerId);
        level.Battle.Play(5);

        Assert.Equal((false, 100), (own.isSunk, own.CurDurability));
    }

    [Fact]
    public void A_player_wins_the_first_level_by_looking_at_the_nearest_enemy_and_firing()
    {
        using var level = new TestMission(Reef);
        var hands = new Hands(level.Battle);
        level.Battle.PlayUntil(() => level.Screen.Cinema.IsPlaying);
        hands.Press(Key.Escape);
        level.Battle.PlayUntil(() => level.Screen.ConditionPanel.TaskView.Active);
        hands.Press(Key.Escape, Key.W, Key.W, Key.One);

        while (!level.Mission.IsGameOver)
        {
            GameShip? enemy = level
                .Battle.Manager.GetAllShips()
                .Where(ship => !ship.isAlliance && ship.IsAlive())
                .MinBy(ship => Vector3.Distance(ship.Node.Position, level.Battle.Own.Node.Position));
            if (enemy is not null)
                level.Battle.TurnViewTo(Angles.FromRotation(Angles.LookAlong(enemy.Node.Position - level.Battle.Own.Node.Position)).Y);
            hands.Press(Key.Space);
            hands.Wait(1.5);
        }

        Assert.True(level.IsWon);
    }

    [Theory]
    [InlineData(Reef, 0.2)]
    [InlineData(Reef, 1.4)]
    [InlineData(Reef, 5)]
    [InlineData(Volcano, 5, "UI")]
    [InlineData(Ice, 3, "Langley")]
    public void Skipping_a_film_gives_everything_back_for_good(long battle, double after, string ship = "Erie")
    {
        using var level = new TestMission(battle, ship);
        Cinema cinema = level.Screen.Cinema;
        level.Battle.PlayUntil(() => cinema.IsPlaying);
        level.Battle.Play(after);
        Assert.Equal(0, GameScene.Instance!.HUDRoot.Need<Widget>().Alpha);

        cinema.Stage.Part<Button>("Skip").Click();
        if (level.Screen.ConditionPanel.TaskView.Active)
            level.Screen.ConditionPanel.OnBtnContinueGame();

        for (int i = 0; i < 40; i++)
        {
            level.Battle.Play(0.5, frameLength: 0.05);
            AssertPlayerHasTheView(level);
            Assert.False(level.Battle.Own.stopMove);
        }
    }

    [Fact]
    public void A_player_who_skips_a_film_still_hears_what_to_do()
    {
        using var level = new TestMission(Ice);
        level.Battle.PlayUntil(() => level.Screen.Cinema.IsPlaying);

        level.Screen.Cinema.Stage.Part<Button>("Skip").Click();

        Assert.Equal("ice_help", level.Screen.Dialog.Line?.Text);
    }

    [Fact]
    public void The_other_ships_sail_on_as_soon_as_the_opening_film_is_skipped()
    {
        using var level = new TestMission(Volcano);
        level.Battle.PlayUntil(() => level.Screen.Cinema.IsPlaying && level.Ship(0) is { stopMove: true });
        level.Screen.Cinema.Stage.Part<Button>("Skip").Click();
        level.Battle.Play(0.5);
        Assert.False(level.Ship(0)!.stopMove);
    }

    [Fact]
    public void Opening_lines_take_nothing_from_the_time_for_a_star()
    {
        using var level = new TestMission(Reef, script: "");
        level.Battle.PlayUntil(() => level.Screen.Dialog.Line is not null);
        level.Battle.Play(2.5);
        Assert.Contains("0:00", level.Mission.Conditions[1].Text);
    }

    [Fact]
    public void The_battle_waits_until_its_notice_is_confirmed()
    {
        using var level = new TestMission(Anchorage);
        level.Battle.PlayUntil(() => level.Screen.Cinema.IsPlaying);
        level.Screen.Cinema.Stage.Part<Button>("Skip").Click();

        ConfirmPanel notice = level.Screen.Node.Parent!.GetBelow<ConfirmPanel>()!;
        Assert.Equal(0, level.Battle.Engine.Time.Scale);
        notice.OkButton.Click();

        Assert.Equal(1, level.Battle.Engine.Time.Scale);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Sinking_ends_a_film_or_the_orders_and_loses(bool inFilm)
    {
        using var level = new TestMission(Reef);
        level.Battle.PlayUntil(() => inFilm ? !GameCameraController.Instance!.IsRigEnabled : level.Battle.Engine.Time.Scale == 0);

        level.Sink(level.Battle.Own);
        level.Battle.Play(2);

        AssertPlayerHasTheView(level);
        Assert.Equal((PVEManager.BattleResult.BattleLose, 0), (level.Mission.BattleData.Result, level.Mission.BattleData.BattleScore));
        Assert.Equal("mission_lost", level.Screen.Dialog.Line!.Text);
    }

    [Fact]
    public void Each_wave_comes_when_the_one_before_is_sunk_and_leaves_its_boxes()
    {
        using var level = new TestMission(Lagoon);
        level.Battle.PlayUntil(() => level.Ship(0) is not null);
        level.Battle.Play(5);
        Assert.Null(level.Ship(1));
        level.Mission.BattleData.CarryBoxShipDic[level.Ship(0)!.playerId] = 2;

        for (int i = 0; i < 4; i++)
        {
            level.Battle.PlayUntil(() => level.Ship(i) is { IsLoaded: true });
            Assert.False(level.Mission.IsGameOver);
            level.Sink(level.Ship(i)!);
        }
        level.Battle.PlayUntil(() => level.Mission.IsGameOver, seconds: 5);

        Assert.True(level.IsWon);
        Assert.Equal("2", BattleTopMenu.Instance!.BoxCountLabel.Text);
    }

    [Fact]
    public void An_escort_and_a_friend_start_abreast_and_win_for_an_idle_player()
    {
        using var level = new TestMission(
            Reef,
            prepare: run =>
            {
                run.FrigatesIdList.Add(TestGame.TypeOf("Albany").ShipProtoId);
                run.FriendShip = new PveFriendShip(new() { Id = 77, Name = "Ahab" }, TestGame.NewShip(9, TestGame.TypeOf("Omaha")));
            }
        );
        Assert.Equal(
            [0, 16, -48],
            level
                .Battle.Manager.GetAllShips()
                .Where(ship => ship.isAlliance)
                .Select(ship => MathF.Round(ship.Node.Position.X - level.Battle.Own.Node.Position.X))
        );

        level.PlayToTheEnd();

        Assert.True(level.IsWon);
    }

    [Fact]
    public void Losing_the_escorted_ship_loses_the_battle()
    {
        using var level = new TestMission(Fjord);
        level.Battle.PlayUntil(() => level.Ship(0) is { IsLoaded: true });

        level.Sink(level.Ship(0)!);
        level.Battle.PlayUntil(() => level.Mission.IsGameOver, seconds: 3);

        Assert.False(level.IsWon);
    }

    [Theory]
    [InlineData("pve_end", true)]
    [InlineData("", false)]
    public void The_clock_loses_unless_a_survival_wins(string then, bool isWon)
    {
        using var level = new TestMission(Reef, script: Step("StartSurvivalMode", "'0.1'", then: then));

        level.PlayToTheEnd();

        Assert.Equal((isWon, 0), (level.IsWon, level.Battle.Manager.RestTime));
    }

    [Theory]
    [InlineData("Explode", "''", "Type")]
    [InlineData("AddDelayTrigger", "'soon'", "ActionData")]
    [InlineData("AddBuff", "'7'", "an object")]
    [InlineData("CameraMovie", "{'targetPos':[[0,9,0],[1,9,0]],'speed':[5]}", "speed")]
    public void A_wrong_record_is_logged_and_left_out(string type, string data, string problem)
    {
        using var level = new TestMission(
            Reef,
            script: $"{Step(type, data, then: "pve_failed")},{Step("AddDelayTrigger", "'3'", then: "pve_end")}"
        );
        level.Battle.Logged.Expect(problem);

        level.PlayToTheEnd();

        Assert.True(level.IsWon);
    }

    [Fact]
    public void A_mine_hurts_and_its_owner_is_no_enemy()
    {
        using var level = new TestMission(Reef, script: Step("AddTrap", "{'postions':[[1024,1024]],'damage':900}"));
        level.Battle.PlayUntil(() => level.Battle.Manager.PlayerBattleDatas.Count == 2);
        level.Battle.Play(70, frameLength: 0.1);
        GameShip own = level.Battle.Own;

        own.Node.Need<GameShipRemote>().Place(new Vector3(1024, 0, 1024), Quaternion.Identity);
        level.Battle.PlayUntil(() => own.DurabilityRate < 1, seconds: 3);

        Assert.InRange(own.durability - own.CurDurability, 300, 1000);
        Assert.False(level.Mission.Fleet.HasEnemiesAfloat);
    }

    [Fact]
    public void A_pause_stops_the_clock_of_fires_and_weapons_until_every_holder_is_gone()
    {
        using var level = new TestMission(Reef, script: "");
        level.Battle.Play(2);
        long now = OnlineManager.ServerNowTimestamp;

        level.Battle.Manager.Pause("settings");
        level.Battle.Manager.Pause("question");
        level.Battle.Manager.Resume("settings");
        level.Battle.Play(30);
        Assert.Equal((now, 0), (OnlineManager.ServerNowTimestamp, level.Battle.Engine.Time.Scale));

        level.Battle.Manager.Resume("question");
        level.Battle.Play(1);
        Assert.Equal((1000, 1), (OnlineManager.ServerNowTimestamp - now, level.Battle.Engine.Time.Scale));
    }

    [Fact]
    public void A_script_reveals_what_lies_hidden_on_the_map()
    {
        using var level = new TestMission(Stronghold);
        level.Battle.Play(0.1);

        Assert.All(level.Battle.Engine.Scenes.Find("Passage")!.Children, buoy => Assert.True(buoy.Active));
    }

    [Fact]
    public void Flak_costs_the_raiders_planes()
    {
        using var level = new TestMission(Atoll, "Atlanta");
        long lost = 0;
        level.Battle.Manager.PlaneDamaged.Add(damage => lost += damage.DestroyedPlanes);

        level.PlayToTheEnd();

        Assert.True(lost > 0);
    }

    [Fact]
    public void A_survival_is_won_when_no_enemy_is_left()
    {
        using var level = new TestMission(Atoll);
        level.Battle.PlayUntil(
            () =>
            {
                if (level.Screen.ConditionPanel.TaskView.Active)
                    level.Screen.ConditionPanel.OnBtnContinueGame();
                if (level.Battle.Manager.GetAllShips().FirstOrDefault(ship => !ship.isAlliance && ship.IsAlive()) is { } enemy)
                    level.Sink(enemy);
                return level.Mission.IsGameOver;
            },
            seconds: 120
        );
        Assert.Equal((true, true), (level.IsWon, level.Mission.BattleData.MetConditions[0]));
    }

    [Fact]
    public void A_held_ship_stays_where_she_is_put_until_she_is_released()
    {
        using var level = new TestMission(
            Reef,
            script: string.Join(
                ',',
                Step("CreateAIShipsInPVE", "'1'", on: "init_scene"),
                Step("StopAllAiMove", "'12'", on: "init_scene"),
                Step("Teleport", "{'enmyShipId':101,'targetPos':[1024,0,1024],'targetRot':[0,180,0]}")
            )
        );
        var place = new Vector3(1024, 0, 1024);

        level.Battle.Play(11);
        Assert.InRange(Vector3.Distance(level.Ship(0)!.Node.Position, place), 0, 1);
        level.Battle.Play(15);
        Assert.InRange(Vector3.Distance(level.Ship(0)!.Node.Position, place), 10, 100);
        Assert.Equal((0, 1), level.Mission.Fleet.GetPveInfo());
    }

    [Fact]
    public void A_fire_that_the_script_puts_out_is_out()
    {
        using var level = new TestMission(
            Reef,
            script: string.Join(
                ',',
                Step("CreateAIShipsInPVE", "'1'", on: "init_scene"),
                Step("AddBuff", "{'enmyShipId':101,'buffType':'debuff_fire','duration':100}"),
                Step("AddDelayTrigger", "'5'", then: "alongside"),
                Step("RemoveBuff", "{'enmyShipId':101,'buffType':'debuff_fire'}", on: "alongside")
            )
        );
        level.Battle.PlayUntil(() => level.Ship(0) is { IsOnFire: true });
        level.Battle.PlayUntil(() => !level.Ship(0)!.IsOnFire, seconds: 10);
    }

    [Fact]
    public void A_replaced_line_completes_once_and_the_next_gets_its_own_second()
    {
        using var level = new TestMission(Reef, script: "");
        PveDialog box = level.Screen.Dialog;
        level.Battle.PlayUntil(() => box.Line is not null);
        DialogData line = box.Line!;
        List<string> done = [];

        box.ShowDialog(line, () => done.Add("first"));
        level.Battle.Play(0.7);
        box.ShowDialog(line, () => done.Add("second"));
        level.Battle.Play(0.7);
        Assert.False(box.Touch.Active);
        level.Battle.Play(0.5);
        box.Touch.Need<Button>().Click();
        Assert.Equal(["first", "second"], done);

        level.Battle.Play(5);
        Assert.Equal(2, done.Count);
    }

    private static string Step(string type, string data, string on = "game_start", string then = "") =>
        $"{{'Type':'{type}','ActionData':{data},'StartTriggers':['{on}'],'FinishTrigger':'{then}'}}";

    private static void AssertPlayerHasTheView(TestMission level)
    {
        Assert.True(GameCameraController.Instance!.IsRigEnabled);
        Assert.Equal((1, 0), (GameScene.Instance!.HUDRoot.Need<Widget>().Alpha, level.Screen.Cinema.Black.Alpha));
        Assert.Equal(1, level.Battle.Engine.Time.Scale);
        Assert.False(level.Screen.Cinema.Stage.Active || level.Screen.ConditionPanel.TaskView.Active);
    }

    [Fact]
    public void A_lone_ship_shoots_down_planes_of_an_air_raid()
    {
        using var mission = new TestMission(Atoll, "Albany", byRobot: true);
        long fallen = 0;
        mission.Battle.Manager.PlaneDamaged.Add(hit => fallen += hit.DestroyedPlanes);
        mission.PlayToTheEnd();
        Assert.InRange(fallen, 4, 40);
    }
}
