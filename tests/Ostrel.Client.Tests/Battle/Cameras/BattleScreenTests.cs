/*
 * Checks what the battle screen shows about the own ship, and that a battle range holds her. Each
 * test stages a TestBattle, plays some seconds with a changed ship or setup, and reads the widgets
 * below GameScene.Instance or the ship's state.
 */
using System.Numerics;
using Keel;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Tests.Battle;

public class BattleScreenTests
{
    private static readonly SkirmishShip s_farAway = new("Iowa", new Vector3(-2000, 0, -2000));

    [Fact]
    public void The_status_panel_raises_its_alarms_below_a_quarter()
    {
        using var battle = new TestBattle("Gato", s_farAway);
        BattleCrosshair status = GameScene.Instance!.Node.GetBelow<BattleCrosshair>()!;
        battle.Play(0.2);
        Assert.Equal((true, false, false), (status.Air.Node.Active, status.RedAlert.Active, status.Air.RedAlert.Active));

        battle.Own.CurDurability = battle.Own.durability * 0.2f;
        battle.Own.CurOxygen = 0;
        battle.Play(0.2);
        Assert.Equal((true, true), (status.RedAlert.Active, status.Air.RedAlert.Active));
        Assert.Equal(0.2, status.BloodSlider.Value, tolerance: 0.01);
        // This slider still stands at full 0.2 s after the loss and sinks to the other one only
        // later, so the two have to be read at different times.
        Assert.Equal(1, status.BloodAnimationSlider.Value);

        battle.Play(3);
        Assert.Equal(0.2, status.BloodAnimationSlider.Value, tolerance: 0.01);
    }

    [Fact]
    public void A_robot_at_the_helm_leaves_the_status_but_no_controls_and_no_lock()
    {
        // Straight ahead at 100, so that a missing lock is not due to her being far off or to the
        // side.
        SkirmishShip enemy = new("Iowa", new Vector3(0, 0, 100));
        using var battle = new TestBattle(
            new SkirmishSetup(TestBattle.OpenSea, [new("Fletcher", Vector3.Zero)], [enemy]) { IsAutoCombat = true, RobotsThink = false }
        );
        battle.Play(1);
        GameScene screen = GameScene.Instance!;

        Assert.True(screen.AutoCombat.ActiveInTree && screen.Node.GetBelow<BattleCrosshair>()!.IsShown);
        Assert.False(screen.DestroyerBtns.ActiveInTree || screen.GameStallSlider.ActiveInTree || screen.CrosshairMgr.IsShown);
        Assert.Null(battle.Own.Radar.lockTarget);
    }

    [Fact]
    public void A_battle_range_keeps_a_ship_inside()
    {
        // Range 2 is 1600 wide around 960, 960.
        var edge = new Vector3(1760, 0, 960);
        SkirmishShip own = new("Fletcher", edge - Vector3.UnitX * 20, Heading: 90);
        using var battle = new TestBattle(new SkirmishSetup(TestBattle.OpenSea, [own], [s_farAway]) { RobotsThink = false });

        GameScene.Instance!.LimitBattle(level: 1, battleRangeId: 2);
        TestBattle.TakeHelm(battle.Own).Stall = 2;
        battle.Play(30);

        // She starts at 1740 and steers for the edge. The lower bound of 1745 shows that she has
        // moved, the upper one of 1760 that she was held.
        Assert.InRange(battle.Own.Node.Position.X, edge.X - 15, edge.X);
    }
}
