/*
 * Steers robots through a played battle and checks how they cope with islands, oncoming ships, the
 * map edge, a hull overhead and moving to a target. Each test builds a RobotDrill, then either
 * orders the helm directly through Enabled and TargetPosition or hands the robot a behaviour tree
 * with Think. PlayUntil advances the battle until a condition holds, and where a test ends in one,
 * that wait is its check. SailTo wraps the two steps for a plain voyage and also reports contact
 * on the way.
 */
using System.Numerics;
using Keel;
using Ostrel.Client.Battle;
using static Ostrel.Client.Tests.Battle.RobotDrill;

namespace Ostrel.Client.Tests.Battle;

public class RobotSteeringTests
{
    [Theory]
    [InlineData("Fletcher")]
    [InlineData("Iowa")]
    public void A_robot_sails_round_an_island_without_touching_it(string ship)
    {
        using var drill = new RobotDrill(At(ship, 1000, 1024, heading: 270), [At("Erie", 100, 100)], "TwinIslands");
        var goal = new Vector3(660, 0, 1024);
        // The straight line to the goal has to be blocked, or arriving untouched would say nothing
        // about going round.
        Assert.False(drill.Robot.Helm.Waters!.IsClear(drill.Robot.Node.Position, goal));

        Assert.False(SailTo(drill, goal, seconds: 240));
    }

    [Fact]
    public void Robots_that_meet_head_on_pass_each_other()
    {
        using var drill = new RobotDrill(At("Iowa", 0, 0), [At("Erie", -900, 0)], friends: At("Yamato", 0, 200, heading: 180));
        // The last ship in the list is the friend. She is sent down the same line, X = 0, from Z
        // 200 to -300 while the robot goes up it to 250, so their courses cross head on.
        AIMoveController oncoming = drill.Battle.Manager.GetAllShips()[^1].Helm;
        (oncoming.Enabled, oncoming.TargetPosition) = (true, new Vector3(0, 0, -300));

        Assert.False(SailTo(drill, new Vector3(0, 0, 250), seconds: 150));
    }

    [Fact]
    public void A_robot_that_has_run_aground_backs_off_and_sails_on()
    {
        using var drill = new RobotDrill(At("Fletcher", 1000, 1024, heading: 270), [At("Erie", 100, 100)], "TwinIslands");
        AIMoveController helm = drill.Robot.Helm;
        // Without the nav agent she runs onto the island between her and the goal, which is how
        // the grounding is brought about.
        helm.SetNavAgentEnabled(false);
        (helm.Enabled, helm.TargetPosition) = (true, new Vector3(660, 0, 1024));
        drill.Battle.PlayUntil(() => helm.CollisionOccur);
        // A tenth of a second lets the helm answer the collision before Stall is read; -1 is the
        // order that backs her off.
        drill.Battle.Play(0.1);
        Assert.Equal(-1, drill.Robot.Physics.Stall);

        helm.SetNavAgentEnabled(true);
        // The result is dropped because she starts this leg in contact with the island; only
        // getting there matters.
        SailTo(drill, helm.TargetPosition, seconds: 240);
    }

    [Theory]
    [InlineData("Fletcher")]
    [InlineData("Iowa")]
    public void A_robot_that_has_reached_the_edge_of_the_map_sails_on(string ship)
    {
        using var drill = new RobotDrill(At(ship, 1990, 1600, heading: 90), [At("Erie", 100, 100)], "TwinIslands");
        AIMoveController helm = drill.Robot.Helm;
        helm.SetNavAgentEnabled(false);
        (helm.Enabled, helm.TargetPosition) = (true, new Vector3(2200, 0, 1600));
        // The goal at X 2200 lies beyond the border, so she is driven against it before she could
        // arrive.
        drill.Battle.PlayUntil(drill.Robot.Physics.IsPhysicsOnBorder);

        helm.SetNavAgentEnabled(true);
        // Heading 90 points towards +X, so a goal at X 1850 makes her turn away from the edge
        // instead of pushing on.
        SailTo(drill, new Vector3(1850, 0, 1600), seconds: 150);
    }

    [Fact]
    public void A_submarine_that_comes_up_under_a_battleship_gets_out_and_surfaces()
    {
        using var drill = new RobotDrill(At("I-19", 0, 0), [At("Erie", -900, 0)], friends: At("Fuso", 200, 0));
        drill.Robot.Physics.Depth = 1;
        drill.Battle.PlayUntil(() => drill.Robot.Node.Position.Y < -2.7f);
        // The battleship is moved overhead only after the dive, almost centred on the submarine,
        // so that the ascent ordered next must end in a collision.
        drill.Battle.Manager.GetAllShips()[^1].Node.Need<GameShipRemote>().Place(new Vector3(0, 0, -6), Quaternion.Identity);
        AIMoveController helm = drill.Robot.Helm;
        (helm.Enabled, helm.Depth, helm.TargetPosition) = (true, 0, new Vector3(0, 0, 300));
        drill.Battle.PlayUntil(() => helm.CollisionOccur);

        // She has to be found below -2.5 after the collision and only then at the surface, so the
        // two waits must stay in this order.
        drill.Battle.PlayUntil(() => drill.Robot.Node.Position.Y < -2.5f, seconds: 15);
        drill.Battle.PlayUntil(() => !drill.Robot.isUnderWater, seconds: 50);
    }

    [Fact]
    public void A_robot_circles_her_target_at_two_fifths_of_her_range()
    {
        using var drill = new RobotDrill(At("Fletcher", 0, 200, heading: 180), [At("Iowa", 0, 0)]);
        // Indentation nests the tasks: the scan and the circling are both children of While.
        drill.Think("While\n  ScanTargetNew\n  ShipAI.CircleTarget");
        drill.Robot.Helm.Enabled = true;

        // She starts at Z 200, so passing -80 means she has come round to the far side of the
        // target.
        drill.Battle.PlayUntil(() => drill.Robot.Node.Position.Z < -80, seconds: 200);

        float range = GameUtil.GetGameLengthByWorldLength(drill.Robot.gunMaxRange);
        // The target lies at the origin, so the length of the robot's position is the distance to
        // her. The bounds enclose two fifths, 0.4.
        Assert.InRange(drill.Robot.Node.Position.Length() / range, 0.3, 0.45);
    }

    [Theory]
    [InlineData("ShipAI.MoveTo targetPosition=30,0,80 arriveDistance=25")]
    [InlineData("Sequence\n  ShipAI.CheckIfBuffNearby buffTargetLayer=HiddenLayer scanRange=100\n  ShipAI.GoToEatBuff")]
    public void A_robot_reaches_a_place_or_a_pick_up(string tree)
    {
        using var drill = new RobotDrill(At("Fletcher", 0, 0), [At("Erie", -900, 0)]);
        // Both trees lead to this spot, about 85 from the start: one by its coordinates, the other
        // by finding a trigger on HiddenLayer within 100.
        var pickUp = new Node("Pick-up") { Position = new Vector3(30, 0, 80), Layer = drill.Battle.Engine.Layers.Number("HiddenLayer") };
        pickUp.Add<SphereCollider>().IsTrigger = true;
        drill.Think(tree);
        drill.Robot.Helm.Enabled = true;

        drill.Battle.PlayUntil(() => Vector3.Distance(drill.Robot.Node.Position, pickUp.Position) < 5);
    }

    [Fact]
    public void Auto_combat_takes_the_helm_and_gives_it_back()
    {
        using var battle = new TestBattle("Fletcher", At("Iowa", 0, 900));
        // The switch is static and not part of this battle, so it has to be turned off again
        // before the test ends.
        BattleManager.IsAutoCombat = true;
        battle.Play(3);
        Assert.Equal(2, battle.Own.Physics.Stall);

        BattleManager.IsAutoCombat = false;
        battle.Play(3);

        // Both must be released: a running action could go on giving orders, and an enabled helm
        // would go on steering.
        Assert.Empty(battle.Own.Captain.Tree!.RunningActions);
        Assert.False(battle.Own.Helm.Enabled);
    }

    /// <summary>Returns whether she touched anything on the way.</summary>
    private static bool SailTo(RobotDrill drill, Vector3 goal, double seconds)
    {
        bool touched = false;
        (drill.Robot.Helm.Enabled, drill.Robot.Helm.TargetPosition) = (true, goal);
        drill.Battle.PlayUntil(
            () =>
            {
                // Contact is sampled at each check and kept with |=, so a touch that is over
                // before she arrives still counts.
                touched |= drill.Robot.Helm.CollisionOccur;
                return Vector3.Distance(drill.Robot.Node.Position, goal) < 20;
            },
            seconds
        );
        return touched;
    }
}
