/*
 * Runs the destroyer's battle lesson, one chapter at a time. Lesson.Play drives it: it waits for
 * Open, reads Steps once, runs their scripts in order and then calls Finish. Chapter decides the
 * ship, the title, the steps and the save points. In a first run Finish moves Chapter on and plays
 * the next one in the same battle, so ships and settings of the last chapter are still there; a
 * repeated lesson ends with a window instead, whose next chapter loads a new battle.
 */
using Keel;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Tutorials;

/// <summary>The lesson for gun ships, in chapters. New players go through the first ones at a stretch, and then choose a name.</summary>
public sealed partial class BattleTutorial : Lesson
{
    /// <summary>Their names are the keys of their titles.</summary>
    public enum TutorialChapter
    {
        /// <summary>
        /// The numbers must stay consecutive, because LessonEnd adds 1 to find the chapter to
        /// offer: after 4 comes 5, while 6 is not defined and leaves only the way back to port.
        /// </summary>
        move_tutorial = 1,
        cruiser_tutorial = 2,
        fire_tutorial = 3,
        torpedo_tutorial = 4,
        anti_submarine = 5,
    }

    /// <summary>
    /// The ids differ between chapters too, since a first run plays several chapters in one battle.
    /// </summary>
    private const long firstEnemyPlayerId = -2,
        secondEnemyPlayerId = -3,
        fourthEnemyPlayerId = -5,
        torpedoFirstEnmy = -6,
        torpedoSecondEnmy = -7,
        antisubmarineEnemyId = -8,
        cruiserEnemyId = -9,
        cruiserSecondEnemyId = -10;

    private const string EasyTarget = "Momo";

    /// <summary>The first chapters share a ship.</summary>
    private bool _isHandy;

    public TutorialChapter Chapter { get; private set; } = BeginnersGuideManager.ShareManager().Chapter;

    /// <summary>
    /// Read when the ship is placed at the start, not when Finish changes the chapter. The chapters
    /// in FirstLessons all take the Wickes, so they can follow one another without a new ship.
    /// </summary>
    protected override string OwnShip =>
        Chapter is TutorialChapter.cruiser_tutorial or TutorialChapter.fire_tutorial ? "Baltimore" : "Wickes";

    protected override string Title => $"{Chapter}";

    protected override IReadOnlyList<LessonStep> Steps =>
        Chapter switch
        {
            TutorialChapter.cruiser_tutorial => [new("step_cruiser_first", SinkCruiser), new("step_cruiser_second", SinkSecondCruiser)],
            TutorialChapter.fire_tutorial =>
            [
                new("step_move_right", MoveRight),
                new("step_move_forward", MoveForward),
                new("step_kill_first", KillFirst),
                new("step_kill_second", KillSecond),
                new("step_kill_fourth", KillFourth),
            ],
            TutorialChapter.torpedo_tutorial =>
            [
                new("step_torpedo_lock_first", TorpedoLockFirst),
                new("step_torpedo_kill_first", TorpedoKillFirst),
                new("step_torpedo_lock_second", TorpedoLockSecond),
                new("step_torpedo_kill_second", TorpedoKillSecond),
            ],
            TutorialChapter.anti_submarine =>
            [
                new("step_anti_submarine_find", FindSubmarine),
                new("step_anti_submarine_move", MoveToSubmarine),
                new("step_anti_submarine_fire_depthcharge", FireDepthCharges),
                new("step_anti_submarine_switch_gun", SwitchToGuns),
            ],
            _ =>
            [
                new("step_move_forward", MoveForward),
                new("step_move_right", MoveRight),
                new("step_kill_second", KillSecond),
                new("step_kill_fourth", KillFourth),
            ],
        };

    private DDControlPanel Panel => Engine.Singles.Need<DDControlPanel>();

    public override void Restart() => Start(Chapter);

    public override void Leave()
    {
        // Only a player whose first lessons are still due has them all marked as finished here;
        // one who repeats a lesson just goes back to port.
        if (!FirstLessons.AreDue)
        {
            ReturnToPort();
            return;
        }
        FirstLessons.FinishAll();
        GoAshore();
    }

    protected override IEnumerable<Wait> Open()
    {
        // The fire control shows its weapons in the first frames.
        yield return Wait.Until(() => Panel.IsShown && Panel.Mode != DDControlPanel.AttackMode.B_Unknown);
        // With no names given, this hides the whole weapon panel until something arms it again.
        Arm();
        if (!_isHandy)
            MakeHandy();
        if (Chapter == TutorialChapter.torpedo_tutorial)
            GameGuideManager.FinishSavePoint("TorpedoGuide");
        if (Chapter == TutorialChapter.cruiser_tutorial)
            GameGuideManager.FinishSavePoint("CruiserGuide");
        if (Chapter == TutorialChapter.move_tutorial)
            yield return Wait.For(Run(Welcome()));
    }

    protected override void Finish()
    {
        bool isFirstTime = FirstLessons.AreDue;
        // Marks a save point only for chapters that FirstLessons lists; for the cruiser and fire
        // chapters it does nothing.
        FirstLessons.Finish(Chapter);
        if (!isFirstTime)
            UiRoot.Open<LessonEnd>("LessonEnd")?.Show(Chapter);
        else if (FirstLessons.After(Chapter) is { } next)
        {
            // Chapter must change before the restart, because Play takes the title, the opening
            // and the steps from it. Chapters already finished are passed over: after
            // move_tutorial comes anti_submarine if the torpedo chapter is done.
            Chapter = next;
            StartTutorial();
        }
        else
            SetName();
    }

    /// <summary>Loads the sea anew, with the ship that the chapter needs.</summary>
    internal static void Start(TutorialChapter chapter) =>
        BeginnersGuideManager.ShareManager().StartBattleTutorial(GameShip.GameShipType.Destroyer, chapter);

    /// <summary>Shows only these buttons of the weapon panel. The keys of the others are dead meanwhile.</summary>
    private void Arm(params ReadOnlySpan<string> buttons)
    {
        // Names are compared with both the AttackMode values and the nodes of the buttons, so the
        // two must be spelled alike.
        bool isArmed = buttons.Length > 0;
        // The marks of a weapon stay on the water for as long as it is chosen.
        if (!buttons.Contains($"{Panel.Mode}"))
            Panel.Select(DDControlPanel.AttackMode.B_Fire);
        Panel.SetVisible(isArmed);
        Scene.Crosshair.Active = Scene.Node.Descendant("TurretCDPanel")!.Active = isArmed;
        // Goes through all siblings of B_Fire, so whatever else lies under that parent is hidden
        // too unless it is named.
        foreach (Node button in Button("B_Fire").Parent!.Children)
            button.Active = buttons.Contains(button.Name);
    }

    private Node Button(string name) => Panel.Node.Descendant(name)!;
}
