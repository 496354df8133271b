using System.Numerics;
using Keel;
using Ostrel.Client.Battle;
using Ostrel.Client.Tutorials;

namespace Ostrel.Client.Tests.Tutorials;

public sealed class MatchTipTests
{
    [Theory]
    [InlineData("Wickes", "Albany", false, PVPTipType.load_explosive)] // her belt stops them
    [InlineData("South Carolina", "Chester", false, PVPTipType.load_explosive)] // they pass right through
    [InlineData("Wickes", "Chester", true, PVPTipType.load_piercing)]
    [InlineData("Wickes", "Sampson", true, null)]
    [InlineData("Wickes", "Sampson", false, null)]
    public void A_beginner_hears_of_the_other_shells_when_they_would_do_far_more(
        string own,
        string enemy,
        bool loadsHE,
        PVPTipType? expected
    )
    {
        using var battle = new TestBattle(own, new SkirmishShip(enemy, new Vector3(0, 0, 100), 90));
        battle.PlayUntil(() => battle.Own.Radar.lockTarget == battle.Enemy);
        DDControlPanel panel = battle.Engine.Singles.Need<DDControlPanel>();
        if (panel.isHE != loadsHE)
            panel.OnHEAPButtonClicked();
        BattleManager.Mode = BattleManager.BattleMode.PVP;
        UserData.Instance.SetItem("regular_battle", 1, 0, "");
        PVPGuideManager tips = battle.Engine.Assets.Template("PVPGuideManager")!.Spawn().Need<PVPGuideManager>();
        battle.Play(1);

        PVPTipType[] told = Array.FindAll(Enum.GetValues<PVPTipType>(), tips.IsFinished);
        Assert.Equal(expected is { } tip ? [tip] : [], told);
    }
}
