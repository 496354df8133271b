/*
 * Teaches the submarine in five steps, which Lesson.Play runs after Open and before Finish. The
 * steps build on each other: AimStep places the ship that FireTorpedoStep waits to see sunk, and
 * FireMineStep then puts a second one into the same field. Each script shows one control, says
 * what to do and waits for the state of the boat or target to change, so it goes by the result and
 * not by the key pressed.
 */
using Keel;
using Orvanta.Common.Battle;
using Ostrel.Client.Battle;
using static Ostrel.Client.Tutorials.BattleTutorial;

namespace Ostrel.Client.Tutorials;

/// <summary>The lesson for submarines: dive, torpedoes, mines, and up for air.</summary>
public sealed class SubmarineBattleTutorial : Lesson
{
    private const long TargetId = -2,
        ChaserId = -4;

    private const string Prey = "Wickes";

    /// <summary>A submarine crawls; the steps should not.</summary>
    private const float TorpedoSeconds = 6;

    private GameShip _target = null!;

    protected override string OwnShip => "UI";

    protected override string Title => "submarine";

    protected override IReadOnlyList<LessonStep> Steps =>
        [
            new("SubmarineTutorialDive", DiveStep),
            new("SubmarineTutorialAim", AimStep),
            new("SubmarineTutorialFireTorpedo", FireTorpedoStep),
            new("SubmarineTutorialFireMine", FireMineStep),
            new("SubmarineTutorialGoFloat", GoFloatStep),
        ];

    private SSControlPanel Panel => Engine.Singles.Need<SSControlPanel>();

    /// <summary>
    /// The ship type alone picks this lesson; its steps do not depend on the chapter that is
    /// passed.
    /// </summary>
    public override void Restart() =>
        BeginnersGuideManager.ShareManager().StartBattleTutorial(GameShip.GameShipType.Submarine, TutorialChapter.move_tutorial);

    protected override IEnumerable<Wait> Open()
    {
        GameGuideManager.FinishSavePoint("SubmarineGuide");
        // Whoever takes his time must not suffocate.
        Schedule(() => Own.ShipData?.IncrOxygen(Own.ShipData.OxygenCapability), after: 1, every: 1);
        Own.SetShipPropertyValue(ShipPropertyId.TorpedoLongLoading, TorpedoSeconds);
        // Sent after the new loading time is set, so that whatever listens finds the 6 seconds
        // already there.
        Own.Node.SendDown("OnShipPropertyChanged");
        ShowOnly(Panel.Dive);
        yield return Wait.Frame;
    }

    /// <summary>
    /// Without a chapter the window has no next one to offer, and shows only its Close button.
    /// </summary>
    protected override void Finish() => UiRoot.Open<LessonEnd>("LessonEnd")?.Show();

    private IEnumerable<Wait> DiveStep()
    {
        Say("lesson_dive", Panel.Dive);
        // Level is what the panel orders, isUnderWater what the boat has reached. The words change
        // between the two, while she is still going down.
        yield return Wait.Until(() => Panel.Level > 0);
        Say("lesson_dived");
        yield return Wait.Until(() => Own.isUnderWater);
    }

    /// <summary>The boat stays where she is: her tubes do not turn, so the target must not get out of their way.</summary>
    private IEnumerable<Wait> AimStep()
    {
        using IDisposable held = HoldShip();
        // Half the damage of one torpedo: if that is 1000, she can take 500, so a full hit is
        // enough. WaterAt may turn away from the bow in steps of 15 degrees if land is in the way.
        _target = CreateBattleTutorialTargetShip(TargetId, Prey, WaterAt(bearing: 0, distance: 45), Own.torpedoDamage / 2);
        Say("lesson_look_ahead");
        Screen.PointAt(_target.Node);
        // The lock alone is not enough. She must also be within a fifth of the half screen from
        // the middle: less than 192 where that half is 960.
        yield return Wait.Until(() => Own.Radar.lockTarget == _target && IsInView(_target));
    }

    private IEnumerable<Wait> FireTorpedoStep()
    {
        using IDisposable held = HoldShip();
        // The parent is passed because ShowOnly compares direct children of the row, and this
        // button lies one level deeper. The button itself would match none, and the row would be
        // empty.
        ShowOnly(Panel.BowTorpedoButton.Node.Parent!);
        Say("lesson_bow_torpedo", Panel.BowTorpedoButton.Node);
        Screen.PointAt(_target.Node);
        yield return Wait.Until(() => _target.isSunk);
    }

    /// <summary>A destroyer follows in the wake, straight onto the mine.</summary>
    private IEnumerable<Wait> FireMineStep()
    {
        _target = CreateBattleTutorialTargetShip(ChaserId, Prey, WaterAt(bearing: 180, distance: 50), Own.mineDamage / 2);
        _target.Helm.SetNavAgentEnabled(false);
        ShowOnly(Panel.MineLayer.Node);
        // One round for each mine. If it is gone and she still floats, the player is asked to lay
        // another.
        while (!_target.isSunk)
        {
            Say("lesson_mine", Panel.MineLayer.Node);
            yield return Wait.Until(() => _target.isSunk || Mine is not null);
            // No mine here means the wait ended because she sank, and the loop's condition then
            // ends the step.
            if (Mine is not { } mine)
                continue;
            Say("lesson_mine_laid");
            Screen.PointAt(_target.Node);
            // Keeps the player's speed if he is going ahead; stopped or astern, the boat is set to
            // full ahead.
            JoystickController
                .Own
                ?.UnSafeSetStall = JoystickController.Own.OrderedStall > 0 ? JoystickController.Own.OrderedStall : Helm.FullAhead;
            (_target.Helm.TargetPosition, _target.Helm.Stall) = (mine.Position with { Y = 0 }, AIMoveController.FullAhead);
            // Released only once her course and speed are set. The holder must be the one that
            // CreateBattleTutorialTargetShip used, which is this lesson.
            _target.HoldMove(this, isHeld: false);
            yield return Wait.Until(() => _target.isSunk || !mine.Exists());
        }
    }

    private IEnumerable<Wait> GoFloatStep()
    {
        ShowOnly(Panel.Float);
        Say("lesson_surface", Panel.Float);
        yield return Wait.Until(() => Panel.Level == 0);
        Say("lesson_surfaced");
        yield return Wait.Until(() => !Own.isUnderWater);
    }

    /// <summary>
    /// The first mine found in the water, whoever laid it, or null.
    /// </summary>
    private static Node? Mine => ProjectilesContainer.Instance.Node.AllBelow<LSMine>().FirstOrDefault()?.Node;

    private void ShowOnly(Node control)
    {
        foreach (Node button in Panel.Dive.Parent!.Children)
            button.Active = button == control;
    }
}
