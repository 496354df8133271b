/*
 * Lets robots fight and checks only broad outcomes, such as a winner or damage done, never single
 * moves. Two tests simulate the battle locally within a limit of seconds; the other plays a match
 * on the server through PlayedGame.
 */
using System.Numerics;
using Keel;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Tests.Battle;

/// <summary>The game's own trees, from the start of a battle.</summary>
public class RobotBattleTests
{
    [Fact]
    public void Robots_find_each_other_and_fight_to_the_end()
    {
        using var battle = new TestBattle(
            new SkirmishSetup("TwinIslands", ["Fletcher", "Iowa"], ["Fubuki", "Albany"]) { IsAutoCombat = true }
        );

        battle.PlayUntil(() => battle.Skirmish.IsOver, seconds: 400);

        Assert.Equal(BattleManager.AlliesCamp, battle.Skirmish.Winner);
        // Three of the four ships must have done damage, so the win cannot come from one ship
        // alone.
        Assert.True(battle.Manager.PlayerBattleDatas.Values.Count(static player => player.OutputDamage > 0) >= 3);
    }

    [Fact]
    public void Robots_of_both_sides_do_damage_in_a_match_on_the_server()
    {
        using var game = new PlayedGame();
        game.LogIn();
        game.StartMatch();

        BattleManager battle = game.Battle!;
        game.PlayUntil(() =>
        {
            // The server would hold the game to real time, and the first hits take up to a minute. The pause spares its rate limit.
            battle.StopPacing();
            game.Play(0.2, frameLength: 0.04);
            Thread.Sleep(10);
            // One ship with a hit on each side is enough: two distinct alliances among those that
            // did damage.
            return battle.PlayerBattleDatas.Values.Where(p => p.OutputDamage > 0).DistinctBy(p => p.Alliance).Count() == 2;
        });
    }

    [Theory]
    [InlineData("Fubuki", BattleManager.AIType.PVEDestroyer)]
    [InlineData("Midway", BattleManager.AIType.PVEDestroyer)]
    [InlineData("Gato", BattleManager.AIType.PVESubmarine)]
    public void Campaign_robots_hunt_down_a_player_who_is_out_of_sight(string ship, BattleManager.AIType type)
    {
        using var battle = new TestBattle("Iowa", new SkirmishShip(ship, new Vector3(0, 0, 500), Heading: 90));
        // The player's ship must not sink the robot before it has found her.
        battle.Own.HoldFire(this);
        battle.Manager.ChangeShipAIType(battle.Enemy, type);

        // Losing more than one percent of her durability counts as having been found and hit.
        battle.PlayUntil(() => battle.Own.DurabilityRate < 0.99f, seconds: 300);
    }
}
