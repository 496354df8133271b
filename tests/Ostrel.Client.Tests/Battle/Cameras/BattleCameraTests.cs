/*
 * Checks what the player sees: the framing of the ship, turning and zooming, following a lock,
 * diving, land behind the camera, the tracking shot, the view after sinking, and HUD icons. The
 * tests move the view through Lookout's mouse helpers, play frames, and then measure the camera's
 * node or project a point through it. The camera eases into many of its places, so the time played
 * before a measurement is part of the test. TurnViewTo has to come before ToggleSniper, since it
 * works only outside the telescope.
 */
using System.Numerics;
using Keel;
using Ostrel.Client.Battle;
using static Ostrel.Client.Tests.Battle.Lookout;

namespace Ostrel.Client.Tests.Battle;

public class BattleCameraTests
{
    /// <summary>
    /// About 2,830 units from an own ship at the origin, so the battle has an enemy who stays out
    /// of the picture.
    /// </summary>
    private static readonly SkirmishShip s_farAway = new("Iowa", new Vector3(-2000, 0, -2000));

    [Theory]
    [InlineData("Fletcher")]
    [InlineData("Baltimore")]
    [InlineData("Yamato")]
    [InlineData("Gato")]
    [InlineData("Essex")]
    public void Seen_from_abeam_the_own_ship_lies_between_crosshair_and_controls(string ship)
    {
        using var battle = new TestBattle(ship, s_farAway);
        battle.Play(2);

        battle.TurnViewTo(90);

        foreach (Vector3 point in (Vector3[])[battle.Own.HeadPosition, battle.Own.TailPosition])
        {
            // Viewport coordinates run from 0 to 1 with the crosshair at 0.5, so both ends of the
            // ship have to be below it but above the lowest fifth.
            Vector3 seen = battle.Eye.WorldToViewport(point);
            Assert.InRange(seen.X, 0.2, 0.8);
            Assert.InRange(seen.Y, 0.2, 0.4);
        }
    }

    [Fact]
    public void The_mouse_turns_the_view_in_the_same_frame_and_slower_with_the_zoom()
    {
        using var battle = new TestBattle("Fletcher", s_farAway);
        battle.Play(1);

        battle.MoveMouse(100, 100);
        float turned = battle.ViewYaw;
        Assert.InRange(turned, 5, 20);
        // The mouse also went up by 100, yet outside the telescope the view has to stay level.
        Assert.Equal(0, battle.Eye.Node.Forward.Y, tolerance: 1e-4);

        battle.ToggleSniper();
        battle.MoveMouse(100);
        battle.Play(1);
        // The same 100 pixels turn the zoomed view by an eighth: if they made 12 degrees before,
        // they make 1.5 now.
        Assert.Equal(turned / 8, battle.ViewYaw - turned, tolerance: 0.01);
    }

    [Theory]
    [InlineData(false, true)]
    [InlineData(true, true)]
    [InlineData(true, false)]
    public void A_moving_target_does_not_judder_at_sixty_frames(bool isSniper, bool isLocked)
    {
        using var battle = new TestBattle("Fletcher", new SkirmishShip("Fubuki", At(60, 110), Heading: 170));
        (battle.Own.Physics.Stall, battle.Own.Physics.Steer) = (2, 0.3f);
        TestBattle.TakeHelm(battle.Enemy).Stall = 2;
        battle.Play(8);
        Vector3 way = battle.Enemy.Node.Position - battle.Own.Node.Position;
        battle.TurnViewTo(GameUtil.SignedAngle(Vector3.UnitZ, way));
        battle.Play(0.5);
        if (isSniper)
            battle.ToggleSniper();
        Assert.Same(battle.Enemy, battle.Own.Radar.lockTarget);
        if (!isLocked)
        {
            // Without its target the camera no longer turns with the ship, so the picture has to
            // be smooth without that help.
            battle.Rig.SetHandCameraEnemyTarget(null);
            battle.Play(1.5);
        }

        var seen = new List<Vector2>();
        for (int frame = 0; frame < 60; frame++)
        {
            battle.Play(1.0 / 60);
            seen.Add(battle.Eye.WorldToScreen(battle.Enemy.HeadPosition).AsVector2());
        }

        // Judder is a change of speed from one frame to the next, here in pixels.
        float worst = Enumerable.Range(2, seen.Count - 2).Max(i => (seen[i] - 2 * seen[i - 1] + seen[i - 2]).Length());
        // Each value needs the two frames before it, so 60 frames give 58. Positions 10, 12, 14
        // give 0, while 10, 12, 15 give 1 and fail.
        Assert.InRange(worst, 0, 0.2);
    }

    [Fact]
    public void The_view_does_not_jump_at_a_lock_and_then_turns_with_the_target()
    {
        using var battle = new TestBattle("Baltimore", new SkirmishShip("Fubuki", At(40, 100), Heading: 130));
        battle.Play(1);
        Assert.Null(battle.Own.Radar.lockTarget);

        battle.TurnViewTo(25);
        battle.PlayUntil(() => battle.Own.Radar.lockTarget is not null, seconds: 1);
        battle.Play(0.1);
        // The ship is at 40, 15 degrees to the right of the view, and locking her must not centre
        // her.
        Assert.Equal(25, battle.ViewYaw, tolerance: 0.1);

        TestBattle.TakeHelm(battle.Enemy).Stall = 2;
        battle.Play(20);
        float bearing = GameUtil.SignedAngle(Vector3.UnitZ, battle.Enemy.Node.Position);
        Assert.True(bearing > 50);
        // The offset from the moment of the lock is kept: with the ship at bearing 55 the view has
        // to be at 40.
        Assert.Equal(bearing - 15, battle.ViewYaw, tolerance: 0.2);
    }

    [Fact]
    public void A_change_of_view_closes_the_zoom_and_a_shake_leaves_nothing_behind()
    {
        using var battle = new TestBattle("Fletcher", s_farAway);
        battle.Play(3);
        (Vector3 position, float visibility) = (battle.Eye.Node.Position, battle.Engine.Graphics.Sky!.Visibility);

        // The position and visibility read before this zoom are what the camera and the sky have
        // to return to after the zoom, the other view and the shake.
        battle.ToggleSniper();
        Assert.True(battle.Own.View.IsHidden);
        battle.Rig.Process(GameCameraController.Operation.switchToDepthcarge);
        battle.Play(2);
        Assert.False(battle.Own.View.IsHidden);
        Assert.Equal(30, Angles.FromRotation(battle.Eye.Node.Rotation).X, tolerance: 0.1);

        battle.Rig.Process(GameCameraController.Operation.switchToGun);
        battle.Rig.ShakeCamera(0.5f);
        battle.Play(4);
        Assert.Equal(60, battle.Eye.FieldOfView, tolerance: 0.01);
        Assert.Equal(visibility, battle.Engine.Graphics.Sky.Visibility);
        Assert.InRange(Vector3.Distance(position, battle.Eye.Node.Position), 0, 0.02);
    }

    [Fact]
    public void The_view_dives_and_surfaces_with_a_submarine()
    {
        using var battle = new TestBattle("Gato", s_farAway);
        battle.Play(2);
        ShipPhysics helm = TestBattle.TakeHelm(battle.Own);

        // She starts on the surface, so she has to dive before she can come up.
        foreach (int depth in (int[])[1, 0])
        {
            helm.Depth = depth;
            int unseen = 0;
            for (int tenths = 0; tenths < 150; tenths++)
            {
                battle.Play(0.1);
                // The top of her tower is on the other side of the water.
                if (battle.Own.Node.Position.Y < -0.6f != battle.Eye.Node.Position.Y < 0)
                    unseen++;
            }
            // Comparisons bind tighter than !=, so the condition above asks whether boat and
            // camera are on different sides. Five steps, half a second of the 15, are allowed for
            // the passage.
            Assert.InRange(unseen, 0, 5);
            Assert.Equal(depth > 0, battle.Own.Node.Position.Y < -2);
        }
    }

    [Fact]
    public void Land_behind_the_ship_pushes_the_camera_forward()
    {
        using var battle = new TestBattle("Iowa", s_farAway);
        battle.Play(1);
        float usual = battle.Eye.Node.Position.Z;
        // The box is 20 deep, so its front face is at usual + 12, and the camera has to end 1 to 2
        // units before it. It gets only 0.05 s for that, but 10 s to drift back once the cliff is
        // gone.
        var cliff = new Node("Cliff") { Layer = battle.Engine.Layers.Number("Terrain"), Position = new Vector3(0, 0, usual + 2) };
        cliff.Add(new BoxCollider { Size = new Vector3(20, 40, 20), QueryOnly = true });

        battle.Play(0.05);
        Assert.InRange(battle.Eye.Node.Position.Z, usual + 13, usual + 14);

        cliff.Destroy();
        battle.Play(10);
        Assert.Equal(usual, battle.Eye.Node.Position.Z, tolerance: 0.05);
    }

    [Fact]
    public void The_tracking_shot_flies_behind_a_shell_in_sight_of_its_fall_and_gives_the_camera_back()
    {
        using var range = new FiringRange("Iowa");
        TestBattle battle = range.Battle;
        range.Fire(range.Weapons.MainGuns[0], FiringRange.Point(new Vector3(0, 0, 250)));
        Vector3 home = battle.Eye.Node.Position;

        battle.Rig.PlayTrackAnimation();
        battle.Play(1);
        // The list is taken anew for each step, so the loop ends when the last shell has fallen.
        // With several shells in the air the nearest one counts.
        while (FiringRange.Flying<LSBullet>().ToList() is { Count: > 0 } shells)
        {
            Assert.InRange(shells.Min(shell => Vector3.Distance(shell.Node.Position, battle.Eye.Node.Position)), 15, 30);
            Assert.True(HudPoint.Of(new Vector3(0, 0, 250)).IsOnScreen(margin: 400));
            battle.Play(0.1);
        }

        battle.PlayUntil(() => battle.Rig.IsRigEnabled, seconds: 6);
        // Gives the rig, now enabled again, some frames to put the camera back before its place is
        // compared.
        battle.Play(0.1);
        Assert.InRange(Vector3.Distance(home, battle.Eye.Node.Position), 0, 0.1);
    }

    [Fact]
    public void A_sunk_player_leaves_the_telescope_and_watches_the_allies_who_are_afloat()
    {
        SkirmishShip[] allies =
        [
            new("Fletcher", Vector3.Zero),
            new("Iowa", At(90, 60)),
            new("Gato", At(90, 120)),
            new("Essex", At(90, 180)),
        ];
        using var battle = new TestBattle(new SkirmishSetup(TestBattle.OpenSea, allies, [s_farAway]) { RobotsThink = false });
        battle.Play(1);
        GameShip[] ships = [.. battle.Manager.GetAllShips().Where(static ship => ship.isAlliance)];
        CameraSwitchMenu menu = GameScene.Instance!.Node.GetBelow<CameraSwitchMenu>()!;
        BattleCrosshair status = GameScene.Instance.Node.GetBelow<BattleCrosshair>()!;
        battle.ToggleSniper();

        // This ally goes down before the player, so the buttons have to skip her from the start.
        battle.Manager.OnPVEShipSunk(ships[1].playerId);
        battle.Manager.OnPVEShipSunk(battle.Own.playerId);
        battle.Play(2.5);
        Assert.Equal(60, battle.Eye.FieldOfView, tolerance: 0.1);
        Assert.True(battle.Eye.Node.Position.Y > 2);
        Assert.True(menu.Container.Active);
        Assert.StartsWith("0/", status.BloodLabel.Text);

        var watched = new List<GameShip?>();
        foreach (string button in (string[])["Right", "Right", "Right", "Left"])
        {
            menu.Container.Child(button)!.Need<Button>().Click();
            battle.Play(0.5);
            watched.Add(battle.Rig.FollowedShip);
        }
        // Right goes from 0 past the sunken 1 to 2, then to 3, then round past 0 and 1 to 2; Left
        // goes back round to 3.
        Assert.Equal([ships[2], ships[3], ships[2], ships[3]], watched);
        Assert.Equal(Localized.Text("ship_Essex"), status.ShipNameLabel.Text);
        Assert.True(HudPoint.Of(ships[3].Node.Position).IsOnScreen());

        battle.Manager.OnPVEShipSunk(ships[3].playerId);
        battle.Play(4.5);
        Assert.Equal(ships[2], battle.Rig.FollowedShip);
    }

    [Theory]
    [InlineData(20, true, 1)]
    [InlineData(-70, false, -1)]
    [InlineData(170, false, 1)]
    [InlineData(-170, false, -1)]
    public void A_widget_follows_its_node_or_waits_at_the_edge_on_its_side(float bearing, bool isInView, int side)
    {
        using var battle = new TestBattle("Fletcher", s_farAway);
        var target = new Node("Buoy") { Position = At(bearing, 100) };
        var icon = new Node("Icon", GameScene.Instance!.HUDRoot);
        HudFollower follower = icon.Add<HudFollower>(it => (it.Target, it.Margin) = (target, 50));
        Vector2 canvas = GameScene.Instance.Screen.Size;
        battle.Play(0.5);
        // Out of view, the icon has to be farther from the middle than the canvas diagonal is
        // long.
        Assert.Equal(isInView, icon.Position.Length() < canvas.Length());

        follower.StaysAtEdge = true;
        battle.Play(0.1);
        // HUD positions count from the middle of the canvas. On one 1,920 wide, a target behind to
        // the right waits at 960 - 50 = 910 and one behind to the left at -910.
        float expected = isInView ? (battle.Eye.WorldToViewport(target.Position).X - 0.5f) * canvas.X : side * (canvas.X / 2 - 50);
        Assert.Equal(expected, icon.Position.X, tolerance: 1);
    }
}
