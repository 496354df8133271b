using System.Numerics;
using Keel;
using Orvanta.Common.Battle;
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
