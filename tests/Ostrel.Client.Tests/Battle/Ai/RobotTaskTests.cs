/*
 * Gives robots single tasks or whole included trees and checks what they decide: whom to target,
 * what to load, when to hold fire, dive, repair or launch. A RobotDrill sets the robot against a
 * list of ships, the first of which is the player's own, Battle.Own. Think turns indented text
 * into a behaviour tree, which a test then ticks by hand or leaves to the played battle. Results
 * are read from drill.Target, from the packets in drill.Reported, from ammunition counts or from
 * the tree's RunningActions.
 */
using System.Numerics;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;
using static Ostrel.Client.Tests.Battle.RobotDrill;

namespace Ostrel.Client.Tests.Battle;

public class RobotTaskTests
{
    /// <summary>
    /// Ends in an indent of two spaces, so the task appended to it becomes the second child of
    /// Together. A child of that task needs four spaces, as in "SpareBeginner\n    CarrierWait".
    /// </summary>
    private const string Scan = "Together\n  ScanTargetNew\n  ";

    [Theory]
    [InlineData("Fletcher", true)]
    [InlineData("Iowa", false)]
    public void Only_small_ships_go_for_a_dived_submarine(string robot, bool isTarget)
    {
        using var drill = new RobotDrill(At(robot, 0, 25), [At("Gato", 0, 0)]);
        TestBattle.TakeHelm(drill.Battle.Own).Depth = 1;
        // The submarine must be deep before the scan, because a ship still on her way down would
        // not put the rule to the test.
        drill.Battle.PlayUntil(() => drill.Battle.Own.IsDeep);
        Assert.True(drill.Battle.Own.Lighten);

        // One tick by hand is enough, since the scan chooses drill.Target within it.
        drill.Think("ScanTargetNew").Tick();

        Assert.Equal(isTarget, drill.Target == drill.Battle.Own.Node);
    }

    [Fact]
    public void The_scan_prefers_close_enemies_and_never_draws_friends_or_the_unseen()
    {
        // In the ship list the close Yamato gets index 0 and the far one index 1. The friend, at
        // 50, is nearer than either, so distance alone would favour her.
        using var drill = new RobotDrill(
            At("Iowa", 0, 0),
            [At("Yamato", 0, 60), At("Yamato", 0, -250), At("Fletcher", 430, 0)],
            friends: At("Yamato", 50, 0)
        );
        BehaviorTree tree = drill.Think("ScanTargetNew cRange=3");
        List<GameShip> ships = drill.Battle.Manager.GetAllShips();
        int[] drawn = new int[ships.Count];

        for (int i = 0; i < 500; i++)
        {
            // Zero makes the scan due again, so each of the 500 ticks is a new draw and not the
            // target kept from the last one.
            drill.Robot.radarScanTime = 0;
            tree.Tick();
            // With no target FindIndex gives -1 and the access throws, so a tick that draws nobody
            // fails the test as well.
            drawn[ships.FindIndex(ship => ship.Node == drill.Target)]++;
        }

        // The far Yamato may get 1 to 8 percent of the draws: seldom, but not never.
        Assert.InRange(drawn[1], 5, 40);
        // The two Yamatos account for all 500 draws, which leaves none for the friend or for the
        // Fletcher at 430.
        Assert.Equal(500, drawn[0] + drawn[1]);
    }

    /// <summary>
    /// The first case gives armour-piercing; the second changes only the enemy and the third only
    /// the robot, and either change is enough to get high explosive.
    /// </summary>
    [Theory]
    [InlineData("Iowa", "Yamato", BattleAttackType.ap_gun)]
    [InlineData("Iowa", "Fletcher", BattleAttackType.he_gun)]
    [InlineData("Baltimore", "Yamato", BattleAttackType.he_gun)]
    public void Battleships_load_armour_piercing_shells_for_heavy_ships(string robot, string enemy, BattleAttackType shell)
    {
        using var drill = new RobotDrill(At(robot, 0, 0), [At(enemy, 0, 200, heading: 90)]);
        drill.Think(Scan + "ShipAI.FireGun");

        drill.Battle.PlayUntil(() => drill.Reported.OfType<UnderAttackPacket>().Any(), seconds: 200);

        // Only the first hit is judged, so it shows the shell she chose at the start of the fight.
        Assert.Equal(shell, drill.Reported.OfType<UnderAttackPacket>().First().AttackType);
    }

    [Theory]
    [InlineData(0, false)]
    [InlineData(60, true)]
    public void Torpedoes_are_held_while_a_friend_is_in_the_line_of_fire(float friendZ, bool fires)
    {
        // The target lies at X 100 on the robot's own Z. A friend at X 50 and Z 0 stands right in
        // the line, one at Z 60 well clear of it.
        using var drill = new RobotDrill(At("Fletcher", 0, 0), [At("Iowa", 100, 0)], friends: At("Yamato", 50, friendZ));
        drill.Think(Scan + "ShipAI.FireTorpedo layer=Terrain,rock,Ship");

        drill.Battle.Play(15);

        // An empty tube is the sign of a launch, and one is enough.
        Assert.Equal(fires, drill.Robot.Weapons.TorpedoTubes.Exists(static tubes => tubes.AmmunitionCount == 0));
    }

    /// <summary>
    /// The target lies towards +Z: heading 0 points the bow at her, 180 the stern, and 90 neither,
    /// so then no tube may fire.
    /// </summary>
    [Theory]
    [InlineData(0, true, false)]
    [InlineData(90, false, false)]
    [InlineData(180, false, true)]
    public void A_submarine_fires_the_tubes_that_point_at_the_target(float heading, bool bow, bool stern)
    {
        using var drill = new RobotDrill(At("Gato", 0, 0, heading), [At("Iowa", 0, 100, heading: 90)]);
        drill.Think(Scan + "SubmarineAI.SubmarineFireTorpedo fireRate=1");

        drill.Battle.Play(4);

        Assert.Equal((bow, stern), (HasFired(drill.Robot.Weapons.BowTubes), HasFired(drill.Robot.Weapons.SternTubes)));

        static bool HasFired(List<LSTurret> tubes) => tubes.Exists(static tube => tube.AmmunitionCount == 0);
    }

    [Fact]
    public void A_repair_kit_is_used_once_the_ship_is_damaged_and_then_cools_down()
    {
        using var drill = new RobotDrill(At("Iowa", 0, 0) with { Supplies = ["damage_control", "repair_kit"] }, [At("Erie", 900, 0)]);
        drill.Think("Include robots/Supplies");
        // At 85 percent she is damaged but not badly enough, so three seconds must pass without a
        // request.
        drill.Robot.CurDurability *= 0.85f;
        drill.Battle.Play(3);
        Assert.Empty(drill.Reported.OfType<UseItemRequest>());

        drill.Robot.CurDurability = drill.Robot.durability / 2;
        drill.Battle.Play(15);

        // Assert.Single covers the cooldown too: fifteen seconds give time for a second request,
        // and there must be none.
        Assert.Equal(drill.Robot.playerId, Assert.Single(drill.Reported.OfType<UseItemRequest>()).PlayerId);
        // She was set to exactly half, so a rate above 0.6 shows that the kit has really restored
        // durability.
        Assert.True(drill.Robot.DurabilityRate > 0.6f);
    }

    [Fact]
    public void A_submarine_dives_to_attack_and_comes_up_before_her_air_runs_out()
    {
        using var drill = new RobotDrill(At("Gato", 0, 0), [At("Iowa", 0, 130)]);
        drill.Think("Include robots/Submarine");
        drill.Robot.Helm.Enabled = true;
        // With both ships holding fire neither can sink the other, and the dive and the return are
        // left to the tree.
        drill.Robot.HoldFire(this);
        drill.Battle.Own.HoldFire(this);
        drill.Battle.PlayUntil(() => drill.Robot.Node.Position.Y < -2.5f);

        // Her air is cut to a fifth once she is down, which spares the test the wait until she has
        // used it up.
        drill.Robot.CurOxygen = drill.Robot.oxygenCapability / 5;
        drill.Battle.PlayUntil(() => !drill.Robot.isUnderWater);

        Assert.True(drill.Robot.CurOxygen > 50);
    }

    [Fact]
    public void A_destroyer_runs_down_a_dived_submarine_with_depth_charges()
    {
        using var drill = new RobotDrill(At("Fletcher", 0, 120, heading: 180), [At("Gato", 0, 0)]);
        TestBattle.TakeHelm(drill.Battle.Own).Depth = 1;
        // The destroyer's tree is given only after this, so her hunt begins against a submarine
        // that is already deep.
        drill.Battle.PlayUntil(() => drill.Battle.Own.IsDeep);
        drill.Think("Include robots/Destroyer");
        drill.Robot.Helm.Enabled = true;

        // The wait ends when a depth charge has hit, not when one is dropped: the packet reports
        // an attack on a ship.
        drill.Battle.PlayUntil(() =>
            drill.Reported.Exists(static m => m is UnderAttackPacket { AttackType: BattleAttackType.depth_charge })
        );
    }

    [Fact]
    public void A_carrier_strikes_the_damaged_enemy_rather_than_the_nearest_with_one_squadron_at_a_time()
    {
        // The player's Iowa at 250 is farther off than the other at 150, so choosing by distance
        // would pick the wrong one once she is damaged.
        using var drill = new RobotDrill(At("Midway", 0, 0), [At("Iowa", 0, 250), At("Iowa", 0, -150)]);
        drill.Battle.Own.CurDurability -= 100;
        List<GamePlane> squadrons = drill.Robot.Node.Need<CarrierPlaneController>().Planes;
        drill.Think("Include robots/AirStrike");

        drill.Battle.PlayUntil(() => squadrons.Exists(static plane => plane.IsAirborne));
        // Five more seconds give a second squadron time to follow; Assert.Single then shows that
        // none has.
        drill.Battle.Play(5);

        GamePlane first = Assert.Single(squadrons, static plane => plane.IsAirborne);
        Assert.Equal((PlaneType.Bomber, drill.Battle.Own), (first.PlaneType, first.TargetShip));
    }

    [Fact]
    public void A_convoyed_ship_announces_her_arrival()
    {
        using var drill = new RobotDrill(At("Fletcher", 900, 1840), [At("Erie", 0, 0)]);
        bool hasArrived = false;
        drill.Battle.Manager.ConvoyArrived.Add(() => hasArrived = true);
        // Changing the type gives the robot her orders, so no Think is needed here.
        drill.Battle.Manager.ChangeShipAIType(drill.Robot, BattleManager.AIType.BeConvoyedShip);

        drill.Battle.PlayUntil(() => hasArrived);

        // She starts at Z 1840 and has to sail about 60 before she announces herself; reporting at
        // once would fail.
        Assert.InRange(drill.Robot.Node.Position.Z, 1890, 1910);
    }

    [Theory]
    [InlineData("Erie", 0.3, 0.5)]
    [InlineData("Fletcher", 1, 1)]
    public void A_person_in_a_starter_ship_is_under_fire_for_only_a_part_of_the_time(string ship, double least, double most)
    {
        using var drill = new RobotDrill(At("Fletcher", 0, 100), [At(ship, 0, 0)]);
        // CarrierWait takes the place of a gun task: while SpareBeginner lets its child run, it
        // appears among the running actions and counts as fire.
        BehaviorTree tree = drill.Think(Scan + "SpareBeginner\n    CarrierWait");
        drill.Battle.Play(1);
        int firing = 0;

        for (int second = 0; second < 30; second++)
        {
            drill.Battle.Play(1, frameLength: 0.1);
            // Sampled once a second. The Erie's bounds of 0.3 and 0.5 allow 9 to 15 in thirty
            // samples, while the Fletcher needs all 30.
            firing += tree.RunningActions.Count();
        }

        Assert.InRange(firing / 30.0, least, most);
    }

    [Theory]
    [InlineData("V-25", 0.1, false)]
    [InlineData("V-25", 0.5, true)]
    [InlineData("Fletcher", 0.1, true)]
    public void An_ally_leaves_a_beginner_the_ship_that_he_has_nearly_sunk(string prey, double durability, bool fires)
    {
        using var drill = new RobotDrill(At(prey, 0, 100), [At("Erie", 0, 0), At("Erie", 50, 0)]);
        // The roles are turned round: drill.Robot is the prey, and the ship under test is the
        // player's ally, the second Erie.
        GameShip ally = drill.Battle.Manager.GetAllShips().First(static ship => ship is { isAlliance: true, IsLocalPlayer: false });
        BehaviorTree tree = drill.Think(Scan + "LeaveKill\n    CarrierWait", ally);

        // Credits the player with damage that leaves the prey at the given share of her
        // durability. Only the V-25 at a tenth makes the ally hold back; at half, or with a
        // Fletcher, he fires.
        drill.Battle.Manager.OnDamagePacketNotify(
            new DamagePacket
            {
                AttackPlayerId = drill.Battle.Own.playerId,
                UnderAttackPlayerId = drill.Robot.playerId,
                UnderAttackPlayerBlood = (long)(drill.Robot.durability * durability),
            }
        );
        drill.Battle.Play(5, frameLength: 0.1);
        Assert.Equal(fires, tree.RunningActions.Any());

        drill.Battle.Play(7, frameLength: 0.1);
        // Twelve seconds after the hit the ally fires in all three cases, so the kill is left to
        // the beginner only for a while.
        Assert.True(tree.RunningActions.Any());
    }
}
