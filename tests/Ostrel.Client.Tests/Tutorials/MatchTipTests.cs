/*
 * Checks which tips a beginner is told in his second match. Each test brings a small battle into
 * the state in question and then calls ToldInSecondMatch, which spawns the tips, plays one second
 * and returns those that were told. The state must be complete before that call.
 */
using System.Numerics;
using Keel;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;
using Ostrel.Client.Tutorials;

namespace Ostrel.Client.Tests.Tutorials;

public sealed class MatchTipTests
{
    [Theory]
    [InlineData(300, false, PVPTipType.load_explosive)] // her belt stops them
    [InlineData(5, false, PVPTipType.load_explosive)] // they pass right through
    [InlineData(50, true, PVPTipType.load_piercing)]
    [InlineData(50, false, null)]
    public void A_beginner_hears_of_the_other_shells_when_they_would_do_far_more(float belt, bool loadsHE, PVPTipType? expected)
    {
        using var battle = new TestBattle("Wickes", new SkirmishShip("Chester", new Vector3(0, 0, 100), 90));
        battle.Enemy.SetShipPropertyValue(ShipPropertyId.ArmorDepth, belt);
        battle.PlayUntil(() => battle.Own.Radar.lockTarget == battle.Enemy);
        DDControlPanel panel = battle.Engine.Singles.Need<DDControlPanel>();
        // The button switches between the two kinds of shell, so it is pressed only when the wrong
        // kind is loaded.
        if (panel.isHE != loadsHE)
            panel.OnHEAPButtonClicked();
        // The whole list is compared, so an additional tip fails as well.
        Assert.Equal(expected is { } tip ? [tip] : [], ToldInSecondMatch(battle));
    }

    [Theory]
    [InlineData(200, 3, 0, true)]
    [InlineData(200, 3, 3, false)] // his side holds as many
    [InlineData(190, 3, 0, false)] // the first zone was taken a moment ago
    public void A_beginner_hears_that_the_enemy_is_winning_on_points_while_he_can_still_take_a_zone(
        int score,
        float increment,
        float ownIncrement,
        bool isTold
    )
    {
        using var battle = new TestBattle(new SkirmishSetup("TwinIslands", ["Wickes"], ["Chester"]) { RobotsThink = false });
        // Stops what the skirmish has scheduled, so that the points come from the notice alone.
        battle.Skirmish.UnscheduleAll();
        battle.Play(0.1);
        var notice = new BattleCapture();
        notice.Score.Add(
            new AllianceScore
            {
                Alliance = battle.Own.Alliance,
                Score = 100,
                Increment = ownIncrement,
            }
        );
        notice.Score.Add(
            new AllianceScore
            {
                Alliance = battle.Enemy.Alliance,
                Score = score,
                Increment = increment,
            }
        );
        // Raised before the tips are spawned, so they must work from what is kept of the notice,
        // not from hearing it.
        battle.Manager.CaptureChanged.Raise(notice);
        Assert.Equal(isTold ? [PVPTipType.behind_on_points] : [], ToldInSecondMatch(battle));
    }

    private static PVPTipType[] ToldInSecondMatch(TestBattle battle)
    {
        BattleManager.Mode = BattleManager.BattleMode.PVP;
        // One battle behind him makes this one the second.
        UserData.Instance.SetItem("regular_battle", 1, 0, "");
        PVPGuideManager tips = battle.Engine.Assets.Template("PVPGuideManager")!.Spawn().Need<PVPGuideManager>();
        battle.Play(1);
        return Array.FindAll(Enum.GetValues<PVPTipType>(), tips.IsFinished);
    }
}
