/*
 * Sails ships at an island and at the edge of the map and checks that they neither leave the water
 * nor get stuck. Each case builds its own battle on TwinIslands, takes the helm of the player's
 * ship, sets gear, depth or rudder directly and plays until the ship has reacted.
 */
using System.Numerics;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Tests.Battle;

public class GroundingTests
{
    [Theory]
    [InlineData("Fletcher", 0)]
    [InlineData("Iowa", 0)]
    [InlineData("Gato", 3)]
    public void A_ship_driven_at_an_island_stays_in_the_water_and_can_back_off(string type, int depth)
    {
        var start = new Vector3(940, 0, 1024);
        using var battle = new TestBattle(
            new SkirmishSetup("TwinIslands", [new(type, start, Heading: 270)], ["Fletcher"]) { RobotsThink = false }
        );
        SeaMap map = battle.Engine.Singles.Need<SeaMap>();
        ShipPhysics helm = TestBattle.TakeHelm(battle.Own);
        (helm.Stall, helm.Depth) = (2, depth);
        // Becomes the highest ground met under the bow, so it starts below any height.
        float closest = float.MinValue;

        for (int second = 0; second < 90; second++)
        {
            battle.Play(1, frameLength: 0.1);
            Assert.True(map.IsWater(battle.Own.Node.Position));
            Assert.True(battle.Own.Node.Position.Y < 0.5f);
            closest = MathF.Max(closest, map.HeightAt(battle.Own.HeadPosition));
        }
        // The lower bound proves that she really reached the shore, the upper one that her bow did
        // not climb it.
        Assert.InRange(closest, -2, 0.3f);

        Vector3 aground = battle.Own.Node.Position;
        helm.Stall = -1;
        battle.PlayUntil(() => Vector3.Distance(aground, battle.Own.Node.Position) > 3, seconds: 30);
    }

    [Theory]
    [InlineData("Fletcher")]
    [InlineData("Iowa")]
    public void A_ship_that_puts_the_rudder_over_at_the_edge_turns_back(string type)
    {
        using var battle = new TestBattle(
            new SkirmishSetup("TwinIslands", [new(type, new Vector3(1950, 0, 1600), Heading: 90)], ["Fletcher"]) { RobotsThink = false }
        );
        ShipPhysics helm = TestBattle.TakeHelm(battle.Own);
        helm.Stall = 2;
        // She must be at the border first, or the wait below would end at once and prove nothing.
        battle.PlayUntil(helm.IsPhysicsOnBorder);
        helm.Steer = 1;

        battle.PlayUntil(() => !helm.IsPhysicsOnBorder(), seconds: 40);
    }
}
