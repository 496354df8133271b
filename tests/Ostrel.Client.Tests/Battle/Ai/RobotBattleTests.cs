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
        Assert.True(battle.Manager.PlayerBattleDatas.Values.Count(static player => player.OutputDamage > 0) >= 3);
    }
}
