/*
 * Tests how ships move and what follows from it: speed, turning, diving, ramming, spotting, the
 * water's height and the pace of the game clock. Most tests take the helm with
 * TestBattle.TakeHelm, set Stall, Steer or Depth on the ShipPhysics, and play battle time before
 * they read the body's state. The later ones change the battle itself, by firing, ending the match
 * or sending server ticks.
 */
using System.Numerics;
using Keel;
using Orvanta.Common.Battle;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Tests.Battle;

public class ShipHandlingTests
{
    [Theory]
    [InlineData("Fletcher")]
    [InlineData("Erie")]
    [InlineData("Iowa")]
    [InlineData("UI")]
    [InlineData("Essex")]
    public void Every_class_floats_reaches_her_rated_speed_and_turns_to_starboard(string type)
    {
        using var battle = new TestBattle(type);
        GameShip ship = battle.Own;
        ShipPhysics helm = TestBattle.TakeHelm(ship);
        battle.Play(5);
        Assert.InRange(ship.Body.Position.Y, -0.05f, 0.05f);

        helm.Stall = 2;
        battle.Play(120);
        Assert.Equal(ship.maxVelocity, GameUtil.GetKtByMps(helm.ForwardSpeed), tolerance: 0.3);

        helm.Steer = 1;
        // She starts out heading along +Z, so this waits until she has turned about, to within
        // some 8 degrees of the opposite course. Her sideways distance is then the width of the
        // turn, and a positive X means to starboard.
        battle.PlayUntil(() => ship.Body.Forward.Z < -0.99f, seconds: 120);
        Assert.InRange(ship.Body.Position.X / ship.ShipLength, 1.5f, 7);
        Assert.True(ship.Node.Up.Y > 0.9f, "She capsizes in a turn");
    }

    [Fact]
    public void A_ship_handles_alike_at_20_and_at_60_frames_a_second()
    {
        // Thirty seconds are 600 steps in one run and 1800 in the other, so a force or damping
        // applied per frame instead of per second would drive the end points apart.
        Assert.True(Vector3.Distance(Sail(1.0 / 20), Sail(1.0 / 60)) < 0.3f);

        static Vector3 Sail(double frameLength)
        {
            using var battle = new TestBattle("Fletcher");
            ShipPhysics helm = TestBattle.TakeHelm(battle.Own);
            (helm.Stall, helm.Steer) = (2, 0.6f);
            battle.Play(30, frameLength);
            return battle.Own.Body.Position;
        }
    }

    [Fact]
    public void A_submarine_holds_her_depth_and_suffocates_when_the_air_is_gone()
    {
        using var battle = new TestBattle("UI");
        GameShip boat = battle.Own;
        List<long> sunk = [];
        // Collects an id for each report, so the comparison below also fails if the sinking is
        // reported twice.
        battle.Manager.ShipSunk.Add(sunk.Add);
        TestBattle.TakeHelm(boat).Depth = 2;
        battle.Play(20);
        Assert.InRange(boat.Body.Position.Y, -6.25f, -5.75f);
        Assert.True(boat.isUnderWater && boat.CurOxygen < boat.oxygenCapability);

        // She has to surface and dive anew before the long wait, which then lasts until the air
        // runs out and she sinks.
        boat.Physics.Depth = 0;
        battle.PlayUntil(() => !boat.isUnderWater);
        boat.Physics.Depth = 1;
        battle.PlayUntil(() => boat.isSunk, seconds: 400);
        Assert.Equal([boat.playerId], sunk);
        battle.Play(31);
        Assert.Null(GameShip.playerShip);
    }

    [Fact]
    public void A_ramming_damages_both_ships()
    {
        using var battle = new TestBattle("Fletcher", new SkirmishShip("Iowa", new Vector3(0, 0, 60), Heading: 90));
        // The Iowa's helm is taken too but gets no orders, so she lies across the Fletcher's
        // course, 60 units ahead.
        TestBattle.TakeHelm(battle.Enemy);
        TestBattle.TakeHelm(battle.Own).Stall = 2;
        battle.PlayUntil(() => battle.Own.DurabilityRate < 1);
        Assert.True(battle.Enemy.DurabilityRate < 1);
    }

    [Fact]
    public void An_enemy_shows_only_while_she_is_spotted_and_gunfire_gives_her_away()
    {
        using var battle = new TestBattle("Fletcher", new SkirmishShip("Iowa", new Vector3(0, 0, 3000)));
        GameShip enemy = battle.Enemy;
        // Camouflage beyond what the type has must not be lost by firing.
        enemy.SetShipPropertyValue(ShipPropertyId.HideRate, enemy.hideRate + 0.05f);
        float concealment = enemy.hideRate;
        // The range at which she is seen shrinks with her hide rate: at 0.2 it would be 80 percent
        // of the radar range. She is placed 2 units outside it, so only gunfire can reveal her.
        float range = GameUtil.GetGameLengthByWorldLength(battle.Own.radarScanRange) * (1 - concealment);
        enemy.Body.Teleport(new Vector3(0, 0, range + 2), Quaternion.Identity);
        battle.Play(1);
        Assert.False(enemy.Visible);

        enemy.RevealByGunfire();
        battle.Play(3);
        // The second shot comes 3 seconds after the first. She must still be visible 4 seconds
        // after it and hidden again 6.5 seconds after it.
        enemy.RevealByGunfire();
        battle.Play(4);
        Assert.True(enemy.Visible);

        battle.Play(2.5);
        Assert.False(enemy.Visible);
        // Firing lowers the hide rate for a while. What comes back must be the raised value,
        // including the extra 0.05, and not the rate of her type.
        Assert.Equal(concealment, enemy.hideRate, precision: 4);
    }

    [Fact]
    public void The_water_is_flat_for_ships_until_a_match_has_ended()
    {
        using var battle = new TestBattle("Fletcher");
        WaterSurface water = battle.Manager.Node.Need<WaterSurface>();
        var point = new Vector3(12, 0, 40);
        battle.Manager.IsBattleEnd = true;
        // The end of the battle alone does not raise waves. The height becomes nonzero only once
        // the mode is PVP as well.
        Assert.Equal(0, water.GetHeightAtPoint(point));
        BattleManager.Mode = BattleManager.BattleMode.PVP;
        Assert.NotEqual(0, water.GetHeightAtPoint(point));
    }

    [Fact]
    public void Server_ticks_pace_the_game_and_their_absence_slows_it_to_a_crawl()
    {
        using var battle = new TestBattle("Fletcher");
        battle.Manager.OnGameTick();
        Assert.Equal(1, battle.Engine.Time.Scale);
        // Just over 4 seconds without a tick bring the scale down to 0.1. The next tick lifts it
        // to 0.5 and not straight to 1, while the end of the battle restores 1 without any tick.
        battle.Play(4.1);
        Assert.Equal(0.1f, battle.Engine.Time.Scale);
        battle.Manager.OnGameTick();
        Assert.Equal(0.5f, battle.Engine.Time.Scale);
        battle.Manager.IsBattleEnd = true;
        Assert.Equal(1, battle.Engine.Time.Scale);
    }
}
