/*
 * Checks where guns and torpedoes aim: which ship the radar locks, where shells fall, and what the
 * telescope and the turret markers show. Each test stages its own TestBattle, turns the view with
 * the helpers of Lookout, lets battle time pass and reads the radar or the HUD. Tests that need a
 * shot call FireAtCrosshair once the view is set, because it fires at the aim target of that
 * moment.
 */
using System.Numerics;
using Keel;
using Ostrel.Client.Battle;
using static Ostrel.Client.Tests.Battle.Lookout;

namespace Ostrel.Client.Tests.Battle;

public class AimingTests
{
    [Fact]
    public void The_lock_goes_to_the_ship_nearest_the_middle_but_not_for_a_hair()
    {
        using var battle = new TestBattle("Iowa", new SkirmishShip("Kongo", At(-14, 200)), new SkirmishShip("Nagato", At(14, 200)));
        GameShip[] enemies = [.. battle.Manager.GetAllShips().Where(static ship => !ship.isAlliance)];
        battle.Play(0.1);
        GameShip? LockedAt(float yaw)
        {
            battle.TurnViewTo(yaw);
            battle.Play(1.3);
            return battle.Own.Radar.lockTarget;
        }

        // The ships stand at -14 and 14. At yaw -5 the first is 9 degrees off and the second 19.
        // At 0.3 the second is nearer, by 13.7 to 14.3, too little to move the lock; at 3 it wins
        // by 11 to 17.
        Assert.Same(enemies[0], LockedAt(-5));
        Assert.Same(enemies[0], LockedAt(0.3f));
        Assert.Same(enemies[1], LockedAt(3));
        // With StayLocking, even a view straight at the first ship leaves the lock on the second,
        // until yaw 60 puts that one 46 degrees off.
        battle.Rig.StayLocking = true;
        Assert.Same(enemies[1], LockedAt(-14));
        Assert.Null(LockedAt(60));

        Assert.Same(enemies[1], LockedAt(28));
        battle.Manager.OnPVEShipSunk(enemies[1].playerId);
        Assert.Null(LockedAt(28));
    }

    [Fact]
    public void Torpedoes_lock_in_a_wider_cone_and_land_hides_a_target()
    {
        using var battle = new TestBattle("Fletcher", new SkirmishShip("Iowa", At(50, 100)));
        battle.Play(1);
        Assert.Null(battle.Own.Radar.lockTarget);

        DDControlPanel.On_AttackModeChange.Raise(DDControlPanel.AttackMode.B_Torpedo);
        // No frame is played since the event, so the change of mode itself has to renew the lock.
        Assert.Same(battle.Enemy, battle.Own.Radar.lockTarget);

        // Half way along the line of sight to a ship that is 100 away.
        var island = new Node("Island") { Layer = battle.Engine.Layers.Number("Terrain"), Position = At(50, 50) };
        island.Add(new BoxCollider { Size = new Vector3(40), QueryOnly = true });
        battle.Play(0.5);
        Assert.Null(battle.Own.Radar.lockTarget);
    }

    [Theory]
    [InlineData("Fletcher", -30_000)]
    [InlineData("Fletcher", -100)]
    [InlineData("Iowa", -400)]
    [InlineData("Iowa", 30_000)]
    public void Shells_fall_under_the_telescopes_crosshair_after_the_time_it_tells(string ship, float mouseUp)
    {
        using var battle = new TestBattle(ship, new SkirmishShip("Iowa", new Vector3(-2000, 0, -2000)));
        battle.Play(0.1);
        battle.TurnViewTo(80);
        battle.ToggleSniper();
        battle.MoveMouse(0, mouseUp);
        battle.Play(1);
        float range = battle.Own.Radar.AimDistance,
            farthest = GameUtil.GetGameLengthByWorldLength(battle.Own.gunMaxRange);
        Assert.InRange(range, 29, farthest + 1);
        // The pushes of 30,000 pixels have to reach the ends of the range; for the small ones only
        // the bounds are checked.
        if (MathF.Abs(mouseUp) > 10_000)
            Assert.Equal(mouseUp > 0 ? farthest : 30, range, tolerance: 1);

        LSBullet shell = FireAtCrosshair(battle);
        double seconds = battle.PlayUntil(() => shell.Node.Position.Y < 0.01f);

        Assert.InRange(Vector3.Distance(shell.Node.Position, battle.Own.Radar.aimTarget!.Position), 0, 1);
        Assert.Equal(Lead.FlightTime(battle.Own, range), seconds, tolerance: 0.15);
        Assert.InRange(HudPoint.Of(battle.Own.Radar.aimTarget.Position).Position.Length(), 0, 1);
    }

    [Theory]
    [InlineData(90)]
    [InlineData(260)]
    public void The_telescope_opens_on_the_lead_that_hits_and_its_scale_reads_the_targets_speed(float distance)
    {
        using var battle = new TestBattle("Baltimore", new SkirmishShip("Iowa", new Vector3(distance, 0, 100), Heading: 180));
        TestBattle.TakeHelm(battle.Enemy).Stall = 2;
        battle.PlayUntil(() => battle.Enemy.Node.Position.Z < 15, seconds: 90);
        battle.TurnViewTo(85);
        battle.Play(0.5);
        battle.ToggleSniper();
        Assert.True(HudPoint.Of(battle.Enemy.TailPosition).IsOnScreen(margin: 200));

        Node tenKnots = GameScene
            .Instance!.Node.GetBelow<LeadScale>()!
            .Node.Children.Last(static tick => tick.GetBelow<Label>()!.Text == "10");
        // The crosshair leads the target, so the ship lies across the middle from the tick, hence
        // the minus sign: a tick at 50 and a ship at -100 read 20 knots.
        float read = -HudPoint.Of(battle.Enemy.Node.Position).Position.X / tenKnots.Position.X * 10;
        Assert.Equal(GameUtil.GetKtByMps(battle.Enemy.Body.Velocity.Length()), read, tolerance: 2);

        FireAtCrosshair(battle);
        battle.PlayUntil(() => battle.Enemy.DurabilityRate < 1, seconds: 8);
    }

    [Fact]
    public void Each_main_turret_has_a_marker_that_meets_the_crosshair_as_she_turns()
    {
        using var battle = new TestBattle("Iowa", new SkirmishShip("Iowa", new Vector3(-2000, 0, -2000)));
        battle.Play(0.1);
        battle.TurnViewTo(120);
        battle.Own.Weapons.MainGuns.ForEach(gun => gun.SetTarget(battle.Own.Radar.aimTarget));
        battle.Play(0.1);
        GunMarker[] markers = [.. GameScene.Instance!.CrosshairMgr.Node.AllBelow<GunMarker>(withInactive: false)];
        Assert.Equal(["1", "2", "3"], markers.Select(static marker => marker.Index.Text));
        // The view is at 120, so turrets 1 and 2 come round from the bow, on the left, and turret
        // 3 from the stern, on the right.
        Assert.Equal([-1, -1, 1], markers.Select(static marker => MathF.Sign(marker.Node.Position.X)));

        battle.Play(30);
        Assert.All(markers, static marker => Assert.InRange(marker.Node.Position.Length(), 0, 3));
        Assert.All(markers, static marker => Assert.Equal(marker.LockedColor, marker.Ring.Color));

        DDControlPanel.On_AttackModeChange.Raise(DDControlPanel.AttackMode.B_Torpedo);
        battle.Play(0.1);
        Assert.DoesNotContain(markers, static marker => marker.Node.Active);
    }

    /// <summary>
    /// Takes away spread, lead, slow mounts and reload, which would keep the shell off the
    /// crosshair or delay it. At a speed of 1000 the 0.4 s before the shot are enough to train the
    /// gun. The first shell in flight is returned, so no other may be in the air at the call, and
    /// the gun keeps its altered values.
    /// </summary>
    private static LSBullet FireAtCrosshair(TestBattle battle)
    {
        LSTurret gun = battle.Own.Weapons.MainGuns[0];
        gun.Accuracy = 0;
        gun.EnablePrediction = false;
        gun.YawSpeed = 1000;
        gun.PitchSpeed = 1000;
        gun.SetTarget(battle.Own.Radar.aimTarget);
        gun.ImmediatelyFinishReload(gun.ProjectileType);
        battle.Play(0.4);
        gun.Fire();
        battle.Play(0.04, frameLength: 0.02);
        return FiringRange.Flying<LSBullet>()[0];
    }
}
