/*
 * Plays the battle lessons to check that a beginner who follows the screen gets through, and that
 * one who strays is led back. A Pupil loads one chapter and acts on what the screen shows; its
 * LearnUntil plays until a condition holds, returns the seconds taken and fails past its limit.
 * Many tests play to a certain Line or StepIndex, disturb the ship, the keys or the view, and then
 * let the pupil carry on. The last one runs the whole game with restarts and follows which chapter
 * or scene comes up.
 */
using System.Numerics;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;
using Ostrel.Client.Tutorials;
using static Ostrel.Client.Tutorials.BattleTutorial;

namespace Ostrel.Client.Tests.Tutorials;

public sealed class LessonTests
{
    [Fact]
    public void A_beginner_fires_his_first_shot_within_two_minutes()
    {
        using var pupil = new Pupil(GameShip.GameShipType.Destroyer);
        bool hasFired = false;
        DDControlPanel.On_AttackButtonClicked.Add(_ => hasFired = true);
        // LearnUntil guards only the upper end; the range also fails a shot that comes before
        // second 20.
        Assert.InRange(pupil.LearnUntil(() => hasFired, seconds: 120), 20, 120);
    }

    [Fact]
    public void The_first_shot_through_the_telescope_takes_the_beginner_along_and_brings_him_back()
    {
        using var pupil = new Pupil(GameShip.GameShipType.Destroyer, TutorialChapter.cruiser_tutorial);
        // While the rig is off the player does not have the camera, and his telescope view has to
        // be closed.
        pupil.LearnUntil(() => pupil.Lesson.StepIndex == 1 && !GameCameraController.Instance!.IsRigEnabled, seconds: 200);
        Assert.False(SniperViewController.Instance!.IsUnderSniper);
        // Each LearnUntil counts from its own start, so this times the interruption alone: 2 to 10
        // seconds.
        Assert.InRange(pupil.LearnUntil(() => GameCameraController.Instance!.IsRigEnabled, seconds: 10), 2, 10);
        // The telescope may open only a moment after the rig is back, hence the extra tenth of a
        // second.
        pupil.Battle.Play(0.1);
        Assert.True(SniperViewController.Instance.IsUnderSniper);
    }

    [Fact]
    public void A_new_player_learns_to_steer_shoot_and_hunt_before_he_gets_his_name()
    {
        using var pupil = new Pupil(GameShip.GameShipType.Destroyer);
        pupil.LearnUntil(() => pupil.Lesson.Screen.Line == "lesson_submarine", seconds: 300);
        Assert.False(pupil.Engine.Singles.Need<DDControlPanel>().TorpedoRange.Active);
        // Another 420 seconds from here, not from the start of the lesson. The save points are
        // left alone, and the way ends at the name box, not at LessonEnd.
        pupil.LearnUntil(() => GameScene.Instance!.Node.GetBelow<NameAndNationPickUpBox>() is not null, seconds: 420);
    }

    [Theory]
    [InlineData(GameShip.GameShipType.Destroyer, TutorialChapter.cruiser_tutorial)]
    [InlineData(GameShip.GameShipType.Destroyer, TutorialChapter.fire_tutorial)]
    [InlineData(GameShip.GameShipType.Destroyer, TutorialChapter.torpedo_tutorial)]
    [InlineData(GameShip.GameShipType.Destroyer, TutorialChapter.anti_submarine)]
    [InlineData(GameShip.GameShipType.Submarine, TutorialChapter.move_tutorial)]
    [InlineData(GameShip.GameShipType.Carrier, TutorialChapter.move_tutorial)]
    public void Whoever_does_what_the_screen_says_finishes_the_lesson(GameShip.GameShipType ship, TutorialChapter chapter)
    {
        // A nervous pupil opens and closes the menu at new lines, so each row also proves that the
        // lesson survives being interrupted.
        using var pupil = new Pupil(ship, chapter) { IsNervous = true };
        // Marks all save points as finished, as the other tests that wait for LessonEnd do too
        // before the pupil plays.
        UserData.Instance.SetItem("newbie_step", long.MaxValue, 0, "");
        pupil.LearnUntil(() => GameScene.Instance!.Node.GetBelow<LessonEnd>() is not null, seconds: 300);
    }

    [Fact]
    public void Who_has_passed_the_ring_is_shown_the_key_that_turns_back_to_it()
    {
        using var pupil = new Pupil(GameShip.GameShipType.Destroyer);
        pupil.LearnUntil(() => pupil.Lesson.Screen.Line == "lesson_turn", seconds: 60);
        // Control is null while no button is pointed at; the check then fails on the missing name
        // instead of throwing.
        Assert.Equal("RightButton", pupil.Lesson.Screen.ButtonClickTip.Control?.Node.Name);
        Node own = pupil.Battle.Own.Node;
        // She keeps her place and turns by 130 degrees, which carries her bow past the ring. The
        // shorter way back is now to the other side, and the tip has to change within 0.1 seconds.
        own.Need<GameShipRemote>().Place(own.Position, own.Rotation * Angles.ToRotation(0, 130));
        pupil.Battle.Play(0.1);
        Assert.Equal("LeftButton", pupil.Lesson.Screen.ButtonClickTip.Control?.Node.Name);
    }

    [Fact]
    public void Who_has_run_aground_is_told_to_back_off_and_reaches_the_ring()
    {
        using var pupil = new Pupil(GameShip.GameShipType.Destroyer);
        pupil.LearnUntil(() => pupil.Lesson.Screen.Line == "lesson_reach_ring", seconds: 60);
        // Close to the northern shore, and straight at it.
        pupil.Battle.Own.Node.Need<GameShipRemote>().Place(new Vector3(1003, 0, 1505), Quaternion.Identity);
        // The keys of the pupil's last act count as down until the next update, so they are
        // released here and she runs ashore unsteered.
        pupil.Engine.Input.Update([]);
        // The bow has to touch before the pupil acts again, or he might turn away in time and
        // never need to back off.
        pupil.Battle.PlayUntil(() => pupil.Battle.Own.Physics.collisionHead);
        pupil.LearnUntil(() => pupil.Lesson.StepIndex == 1, seconds: 120);
    }

    [Fact]
    public void The_telegraph_stays_at_stop_while_the_lesson_holds_the_ship()
    {
        using var pupil = new Pupil(GameShip.GameShipType.Destroyer);
        pupil.LearnUntil(() => pupil.Lesson.Screen.Line == "lesson_look_enemy", seconds: 120);
        pupil.Engine.Input.Update([], keysDown: [Key.W]);
        pupil.Battle.Play(0.5);
        // W was held for half a second. The order itself has to stay at zero; a ship that merely
        // does not move would not be enough.
        Assert.Equal(0, JoystickController.Own!.OrderedStall);
        pupil.LearnUntil(() => pupil.Lesson.Screen.Line == "lesson_submarine_reach", seconds: 300);
        // The counterpart: once the lesson lets her go, the pupil's own keys must raise the order
        // again, or the check above could pass with a dead telegraph.
        pupil.LearnUntil(() => JoystickController.Own.OrderedStall > 0, seconds: 10);
    }

    [Fact]
    public void Who_creeps_up_to_the_submarine_sinks_her_too()
    {
        using var pupil = new Pupil(GameShip.GameShipType.Destroyer, TutorialChapter.anti_submarine);
        pupil.LearnUntil(() => pupil.Lesson.StepIndex == 1, seconds: 60);
        (GameShip own, GameShip boat) = (pupil.Battle.Own, pupil.Battle.Enemy);
        // Puts her on the surface 5.5 units short of the submarine, which then lies straight
        // ahead. With a boat at (10, -2, 50) and a forward of (0, 0, 1) she is placed at (10, 0,
        // 44.5).
        own.Node.Need<GameShipRemote>().Place(boat.Node.Position with { Y = 0 } - own.Node.Forward * 5.5f, own.Node.Rotation);

        pupil.LearnUntil(() => boat.isSunk, seconds: 120);
    }

    [Fact]
    public void A_target_holds_her_fire_also_after_her_magazine_is_repaired()
    {
        using var pupil = new Pupil(GameShip.GameShipType.Carrier);
        pupil.LearnUntil(() => pupil.Lesson.StepIndex == 3, seconds: 120);
        GameShip target = pupil.Battle.Enemy;
        var breakdown = new BuffStatusInfo { BuffStatus = BuffStatus.debuff_magazine_breakdown };
        // Both events are raised by hand with no frame between them, so what stopFire shows
        // afterwards is the work of their handlers. The end of the breakdown must not lift the ban
        // on firing.
        target.BuffAdded.Raise(new AddedBuff(breakdown, 1));
        target.BuffRemoved.Raise(breakdown);
        Assert.True(target.stopFire);
    }

    [Fact]
    public void The_arrow_to_a_target_above_the_top_view_stays_below_the_words()
    {
        using var pupil = new Pupil(GameShip.GameShipType.Carrier);
        pupil.LearnUntil(() => pupil.Lesson.Screen.Line == "lesson_aim_planes", seconds: 60);
        pupil.Engine.Input.Update([], motion: new Vector2(0, 400));
        pupil.Battle.Play(0.1);

        HudFollower pointer = pupil.Lesson.Screen.Pointer;
        // Makes sure that the target really lies beyond the upper edge; otherwise the range below
        // would prove nothing.
        Assert.True(pointer.Point.Position.Y > pointer.Point.HalfScreen.Y);
        // The upper 250 units are kept for the words: with a half screen of 540 the arrow may
        // stand between 0 and 290.
        Assert.InRange(pointer.Node.Need<PointerArrow>().Turn.Position.Y, 0, pointer.Point.HalfScreen.Y - 250);
    }

    [Fact]
    public void A_player_who_was_called_away_still_reaches_his_target()
    {
        using var pupil = new Pupil(GameShip.GameShipType.Destroyer, TutorialChapter.torpedo_tutorial);
        UserData.Instance.SetItem("newbie_step", long.MaxValue, 0, "");
        pupil.LearnUntil(() => pupil.Lesson.StepIndex == 3, seconds: 120);
        pupil.Engine.Input.Update([]);
        // Five minutes without a key, in 6000 frames of 0.05 seconds. The battle goes on
        // meanwhile, and the rest of the lesson must still be possible within a minute.
        pupil.Battle.Play(300, frameLength: 0.05);

        pupil.LearnUntil(() => GameScene.Instance!.Node.GetBelow<LessonEnd>() is not null, seconds: 60);
    }

    /// <summary>The mouse turns the view away for five seconds meanwhile.</summary>
    [Theory]
    [InlineData(GameShip.GameShipType.Submarine, TutorialChapter.move_tutorial, "lesson_dived", new[] { Key.W, Key.D }, 60)]
    [InlineData(GameShip.GameShipType.Carrier, TutorialChapter.move_tutorial, "lesson_choose_bombers", new[] { Key.M }, 0.1)]
    [InlineData(GameShip.GameShipType.Carrier, TutorialChapter.move_tutorial, "lesson_bomb", new[] { Key.W }, 5)]
    [InlineData(GameShip.GameShipType.Destroyer, TutorialChapter.anti_submarine, "lesson_submarine_reach", new[] { Key.W, Key.A }, 20)]
    [InlineData(GameShip.GameShipType.Destroyer, TutorialChapter.move_tutorial, "lesson_reach_ring", new[] { Key.S }, 2)]
    [InlineData(GameShip.GameShipType.Destroyer, TutorialChapter.fire_tutorial, "lesson_telescope_fire", new Key[0], 5)]
    [InlineData(GameShip.GameShipType.Destroyer, TutorialChapter.cruiser_tutorial, "lesson_duel_knots", new[] { Key.W }, 240)]
    public void Who_does_something_else_first_still_finishes_the_lesson(
        GameShip.GameShipType ship,
        TutorialChapter chapter,
        string line,
        Key[] keys,
        double seconds
    )
    {
        using var pupil = new Pupil(ship, chapter);
        UserData.Instance.SetItem("newbie_step", long.MaxValue, 0, "");
        pupil.LearnUntil(() => pupil.Lesson.Screen.Line == line, seconds: 120);
        // Everything is let go for 0.1 seconds first, so that the keys held next are fresh presses
        // even if the pupil had them down.
        pupil.Engine.Input.Update([]);
        pupil.Battle.Play(0.1);
        // Time is read from the engine, not counted in frames. The row of 0.1 seconds gets about
        // two frames, a short tap on M; the row of 240 holds W for four minutes but moves the
        // mouse only in the first five seconds.
        double start = pupil.Engine.Time.Now;
        for (double passed = 0; passed < seconds; passed = pupil.Engine.Time.Now - start)
        {
            pupil.Engine.Input.Update([], keysDown: keys, motion: passed < 5 ? new Vector2(60, 0) : default);
            pupil.Battle.Play(0.05, 0.05);
        }
        pupil.LearnUntil(() => GameScene.Instance!.Node.GetBelow<LessonEnd>() is not null, seconds: 300);
    }

    [Fact]
    public void Who_waits_until_all_rings_are_green_gets_his_salvo()
    {
        using var pupil = new Pupil(GameShip.GameShipType.Destroyer, TutorialChapter.cruiser_tutorial);
        pupil.LearnUntil(() => pupil.Lesson.Screen.Line == "lesson_duel_fire", seconds: 60);
        // The pupil might fire as soon as he can, so he is left out from here. Only the battle
        // plays on, and the guns have 30 seconds to be locked on all at once.
        pupil.Engine.Input.Update([]);
        pupil.Battle.PlayUntil(() => pupil.Battle.Own.Weapons.MainGuns.TrueForAll(static gun => gun.IsTargetLocked()), seconds: 30);
    }

    [Fact]
    public void Who_quits_comes_back_to_his_chapter_and_who_leaves_gets_a_name_and_never_goes_to_school_again()
    {
        using var game = new PlayedGame();
        game.PressStart();
        game.PlayUntil(() => Lesson.Current is not null);
        Assert.Equal(TutorialChapter.move_tutorial, ((BattleTutorial)Lesson.Current!).Chapter);
        FirstLessons.Finish(TutorialChapter.move_tutorial);
        // The restarted game has to learn of the finished chapter from the server, so it must have
        // arrived there.
        game.AwaitServer();

        game.Restart();
        game.PressStart();
        game.PlayUntil(() => Lesson.Current is not null);
        Assert.Equal(TutorialChapter.torpedo_tutorial, ((BattleTutorial)Lesson.Current!).Chapter);

        game.ReachNaming();
        // Nobody's program ends within the moment in which the server hears of it.
        game.AwaitServer();
        game.Restart();
        game.PressStart();
        // The lessons are over but no name has been given, so the start leads to the naming scene.
        // After the hub has been reached once, the next start goes straight there.
        game.PlayUntil(() => SceneLoader.loadedSceneName == SceneLoader.PickUpName);
        game.ReachHub();

        game.Restart();
        game.PressStart();
        game.PlayUntil(() => SceneLoader.loadedSceneName == SceneLoader.Main);
    }
}
