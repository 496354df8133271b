/*
 * Checks lookups and conversions that need no running battle: units and angles, the way between
 * sea and screen, the ships a league admits, and the limits and rewards of boxes. The tests are
 * independent; those that read game data or use a screen make their own TestGame or TestScreen
 * first.
 */
using System.Numerics;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Seasons;
using Ostrel.Client.Tests.Data;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Tests.Battle;

public sealed class LookUpTests
{
    [Fact]
    public void Knots_kilometres_and_angles_come_to_the_scale_of_the_scene()
    {
        // 30 knots are 15.433 metres a second, and the scene runs at 0.19 of that.
        Assert.Equal(2.9323, GameUtil.GetMpsByKt(30), 0.0001);
        Assert.Equal(30, GameUtil.GetKtByMps(GameUtil.GetMpsByKt(30)), 0.001);
        Assert.Equal(300, GameUtil.GetGameLengthByWorldLength(10), 0.001);
        // The sign depends on the order: from X to Z is negative, from Z to X positive.
        Assert.Equal(-90, GameUtil.SignedAngle(Vector3.UnitX, Vector3.UnitZ), 0.001);
        Assert.Equal(90, GameUtil.SignedAngle(Vector3.UnitZ, Vector3.UnitX), 0.001);
    }

    [Fact]
    public void A_point_of_the_sea_is_found_again_under_its_place_on_the_screen()
    {
        using var screen = new TestScreen();
        var point = new Vector3(40, 5, 25);
        // There is no camera yet, and the answer is then zero.
        Assert.Equal(Vector2.Zero, GameUtil.GetUIPositionFromWorld(point));
        // Hangs 200 above the sea and looks straight down.
        new Node("Camera") { Position = new Vector3(0, 200, 0), LocalAngles = new Vector3(90, 0, 0) }.Add<Camera>();

        Vector2 shown = GameUtil.GetUIPositionFromWorld(point);
        Assert.True(shown is { X: > 0, Y: > 0 });
        // A place on the screen fixes only a line of sight, so the point's height of 5 is given to
        // find it again.
        Assert.True(Vector3.Distance(point, GameUtil.GetWorldPositionFromUIPosition(shown, 5)) < 0.01f);
    }

    [Fact]
    public void The_lowest_league_admits_grades_three_to_five()
    {
        using var game = new TestGame();
        IEnumerable<ShipProto> admitted = GameDataManager.ShareManager.AllShipProtos.Where(ship =>
            RankManager.Instance.IsShipLevelInTheRange(ship.ShipProtoId)
        );

        Assert.Equal([3, 4, 5], admitted.Select(ship => (int)ship.Stars).Distinct().Order());
    }

    [Fact]
    public void Boxes_tell_their_limits_and_the_rewards_that_wait()
    {
        using var game = new TestGame();
        // The tuple is built from left to right, so limit is already set by the call when it is
        // read. A box without a limit gives false and -1.
        Assert.Equal((true, 50), (GameUtil.GetEveryDayOpenLimit(ItemId.Get("accessory_crate"), out long limit), limit));
        Assert.Equal((false, -1), (GameUtil.GetEveryDayOpenLimit(ItemId.Get("choose_crate"), out limit), limit));
        Assert.True(GameUtil.IsPakcgeNeedSelect(ItemId.Get("choose_crate")));

        // Ten boxes are open and rewards are taken up to 5, so the one at 5 is done, the one at 10
        // waits and the one at 20 lies ahead.
        var opened = new OpenPackageInfo { OpenCount = 10, AccumulateRewardedLevel = 5 };
        Assert.Equal(
            [AccumulateRewardState.None, AccumulateRewardState.Waiting, AccumulateRewardState.Ahead],
            GameUtil.GetPackageAccumulateRewards(opened, new[] { 5, 10, 20 }.Select(count => new PackageAccumulateReward(1, count, [])))
        );
    }
}
