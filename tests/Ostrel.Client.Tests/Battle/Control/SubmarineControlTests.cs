/*
 * Plays a Gato through keys and gauge clicks to check her torpedoes, mines, telescope and diving.
 * Each test makes its own Hands and lets enough battle time pass for turning, reloading or diving
 * before it presses a key. Results are read from the boat, from the buttons and from the attacks
 * that GunControlTests.Attacks lists.
 */
using System.Numerics;
using Keel;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Tests.Battle;

public class SubmarineControlTests
{
    /// <summary>
    /// At 25 degrees the tubes 0 and 1 bear, at 160 the tubes 6 and 7. At 60 and -120 neither end
    /// does, so the empty list expects no shot.
    /// </summary>
    [Theory]
    [InlineData(25, SSFaceDirection.Front, "torpedo 1 0", "torpedo 1 1")]
    [InlineData(60, SSFaceDirection.FrontOutRange)]
    [InlineData(-120, SSFaceDirection.BackOutRange)]
    [InlineData(160, SSFaceDirection.Back, "torpedo 1 6", "torpedo 1 7")]
    public void Each_press_fires_one_tube_of_the_end_that_bears(float yaw, SSFaceDirection facing, params string[] attacks)
    {
        using var hands = new Hands("Gato");
        hands.Battle.TurnViewTo(yaw);
        hands.Wait(4);
        BattleManager.Mode = BattleManager.BattleMode.PVP;

        // The mouse button and the space bar both fire, one tube each, which makes two attacks.
        hands.Press(Key.MouseLeft, Key.Space);

        Assert.Equal(facing, hands.Own.Node.Need<SSFireController>().FaceDirection);
        Assert.Equal(attacks, GunControlTests.Attacks(hands));
        // Ties the reports to what is really in the water.
        Assert.Equal(attacks.Length, FiringRange.Flying<LSTorpedo>().Count);
    }

    [Fact]
    public void A_mine_is_reported_only_when_one_is_laid()
    {
        using var hands = new Hands("Gato");
        // Without a loaded layer even the first press would lay nothing.
        hands.Battle.PlayUntil(hands.Own.Weapons.MineLayers[0].IsReloadReady);
        BattleManager.Mode = BattleManager.BattleMode.PVP;

        // The second press comes while the layer reloads, so it must neither be reported nor use
        // up a mine.
        hands.Press(Key.G, Key.G);

        Assert.Equal(["mine 1 0"], GunControlTests.Attacks(hands));
        Assert.Equal(hands.Own.mineAmmoCount - 1, hands.Find("B_Mine").Need<CDSprite>().Count);
    }

    [Fact]
    public void A_player_who_gets_his_boat_back_sees_how_many_mines_are_left()
    {
        using var hands = new Hands("Gato");
        hands.Wait(0.1);
        GameShipRemote runner = hands.Own.Node.Need<GameShipRemote>();
        long own = hands.Own.identity.ownerID;
        // The boat passes to another owner, the count changes to 1 while she is away, and only
        // then does she come back. The button must show the new count, not the one from before.
        runner.Reorganize(own + 1);
        hands.Own.Weapons.MineLayers[0].AmmunitionCount = 1;
        hands.Own.identity.Execute(116, [new object[] { hands.Own.Weapons.MineLayers[0].Record }, OnlineManager.ServerNowTimestamp]);
        runner.Reorganize(own);

        hands.Wait(0.1);
        Assert.Equal(1, hands.Find("B_Mine").Need<CDSprite>().Count);
    }

    [Fact]
    public void Diving_closes_the_telescope_and_blocks_both_depth_keys_for_ten_seconds()
    {
        using var hands = new Hands("Gato");
        hands.Press(Key.F, Key.LeftShift);
        Assert.True(SniperViewController.Instance!.IsUnderSniper);

        // C starts the dive, which closes the telescope, and the LeftShift right after it must not
        // open it again.
        hands.Press(Key.C, Key.LeftShift);
        Assert.False(SniperViewController.Instance.IsUnderSniper);

        hands.Wait(9);
        // Nine seconds in, both keys are still blocked and the level stays at 1. One second later
        // F works.
        hands.Press(Key.F, Key.C);
        Assert.Equal(1, hands.Own.Physics.Depth);

        hands.Wait(1);
        Assert.True(hands.Own.IsDeep);
        hands.Press(Key.F);
        Assert.Equal(0, hands.Own.Physics.Depth);
    }

    [Fact]
    public void The_depth_slider_moves_one_level_and_then_rests()
    {
        using var hands = new Hands("Gato");
        var deepest = new Vector2(0, -50);

        hands.Click("Gauge", deepest);
        // This click falls into the rest after the first, so the level is 1 and not 2.
        hands.Click("Gauge", deepest);
        Assert.Equal(1, hands.Own.Physics.Depth);

        hands.Wait(2);
        hands.Click("Gauge", -deepest);
        Assert.Equal(0, hands.Own.Physics.Depth);
    }

    [Theory]
    [InlineData("Gato", 2, -6)]
    [InlineData("Iowa", 0, 0)]
    public void Torpedoes_run_at_the_depth_of_the_locked_ship(string enemy, int level, float depth)
    {
        using var hands = new Hands("Gato", new SkirmishShip(enemy, new Vector3(0, 0, 30), Heading: 90));
        TestBattle.TakeHelm(hands.Battle.Enemy).Depth = level;
        // Gives the enemy time to reach her level; level 2 lies at a depth of -6.
        hands.Wait(40);

        hands.Press(Key.Space);

        // The depth below means something only if this ship is the one locked.
        Assert.Same(hands.Battle.Enemy, hands.Own.Radar.lockTarget);
        Assert.Equal(depth, hands.Own.Weapons.BowTubes[0].TargetDepth, 0.3f);
    }
}
