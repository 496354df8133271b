/*
 * Teaches the carrier in six coroutine steps, listed in playing order, each of which says its line
 * and then waits until the player has acted on it. Open keeps the player's ship held for the whole
 * lesson and waits for the plane buttons that the later steps look up. Move spawns the only
 * target, and both attack steps go on with that same ship, so the order of the steps matters.
 * Choose and Attack do the waiting for either kind of plane; the steps hand them a line and, for
 * an attack, the condition that ends it.
 */
using Keel;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;
using static Ostrel.Client.Tutorials.BattleTutorial;

namespace Ostrel.Client.Tutorials;

/// <summary>The lesson for carriers: the view from above, then bombers and torpedo planes against one ship.</summary>
public sealed class CarrierBattleTutorial : Lesson
{
    private const long TargetId = -2;

    /// <summary>Of the target, and what is left of it when the torpedo planes come: one hit should do.</summary>
    private const long Hull = 12000,
        LastHull = 800;

    /// <summary>Bombs and torpedoes may still be on their way when the planes turn home.</summary>
    private const double SecondsToStrike = 6;

    /// <summary>
    /// Unset until Move spawns her. Attack and IsAimed read it without a check, so no step that
    /// uses them may come before Move.
    /// </summary>
    private GameShip _target = null!;

    protected override string OwnShip => "USS Princeton";

    protected override string Title => "carrier";

    protected override IReadOnlyList<LessonStep> Steps =>
        [
            new("CarrierTutorialChangeView", ChangeView),
            new("CarrierTutorialChooseBomber", ChooseBomber),
            new("CarrierTutorialMove", Move),
            new("CarrierTutorialBomberAttack", BomberAttack),
            new("CarrierTutorialChooseTorpedo", ChooseTorpedo),
            new("CarrierTutorialTorpedoAttack", TorpedoAttack),
        ];

    private CarrierControlPanel Panel => Engine.Singles.Need<CarrierControlPanel>();

    /// <summary>
    /// The chapter makes no difference here: SceneOf gives a carrier the same scene whichever is
    /// passed.
    /// </summary>
    public override void Restart() =>
        BeginnersGuideManager.ShareManager().StartBattleTutorial(GameShip.GameShipType.Carrier, TutorialChapter.move_tutorial);

    protected override IEnumerable<Wait> Open()
    {
        GameGuideManager.FinishSavePoint("CarrierGuide");
        // Handed to AtEnd because a using would let go of the ship as soon as Open is through,
        // before the first step.
        AtEnd(HoldShip().Dispose);
        yield return Wait.Until(() => Panel.planeButtons.Count > 0);
    }

    protected override void Finish() => UiRoot.Open<LessonEnd>("LessonEnd")?.Show();

    private IEnumerable<Wait> ChangeView()
    {
        Say("lesson_top_view", Panel.CarrierViewButton);
        yield return Wait.Until(() => Panel.isCarrierView);
        // Planes are commanded from up there, and no later line would lead back to it.
        Panel.CarrierViewButton.Need<Button>().CanPress = false;
    }

    /// <summary>
    /// Over once the plane under control is a bomber; with no plane under control the comparison is
    /// false, and the wait goes on.
    /// </summary>
    private IEnumerable<Wait> ChooseBomber() => Choose(PlaneType.Bomber, "lesson_choose_bombers");

    private IEnumerable<Wait> Move()
    {
        _target = CreateBattleTutorialTargetShip(TargetId, "Satsuma", WaterAt(bearing: 20, distance: 110), Hull);
        Say("lesson_aim_planes");
        Screen.PointAt(_target.Node);
        yield return Wait.Until(IsAimed);
    }

    /// <summary>
    /// A single point of damage is enough, as 11,999 is already below the 12,000 she starts with.
    /// She need not sink, since the torpedo step wants her afloat.
    /// </summary>
    private IEnumerable<Wait> BomberAttack() => Attack("lesson_bomb", () => _target.ShipData!.Durability < Hull);

    private IEnumerable<Wait> ChooseTorpedo() => Choose(PlaneType.Torpedo, "lesson_choose_torpedo_planes");

    private IEnumerable<Wait> TorpedoAttack()
    {
        // Min only ever lowers the value: 11,500 becomes 800, but 500 stays 500, so a badly hit
        // ship is not repaired. This is no iterator, so the line runs when the method is called,
        // before the first wait.
        _target.ShipData!.Durability = Math.Min(_target.ShipData.Durability, LastHull);
        return Attack("lesson_drop_torpedoes", () => _target.isSunk);
    }

    private IEnumerable<Wait> Choose(PlaneType type, [NameOf("text")] string line)
    {
        // Relies on the panel having a button of this type: Find gives null otherwise, and the
        // next line reads from it.
        GamePlaneButton button = Panel.planeButtons.Find(button => button.Type == type)!;
        Say(line, button.Node, button.Key.Action);
        yield return Wait.Until(() => Panel.currentControlPlane?.PlaneType == type);
    }

    /// <summary>The order is explained until it is given, and again when the planes came back for nothing.</summary>
    private IEnumerable<Wait> Attack([NameOf("text")] string line, Func<bool> isDone)
    {
        while (!isDone())
        {
            Screen.PointAt(_target.Node);
            // Remembered so that the wait below can tell when the aim has changed and the words no
            // longer fit.
            bool isAimed = IsAimed();
            if (isAimed)
                Say(line, Panel.AttackButton);
            else
                Say("lesson_aim_planes");
            yield return Wait.Until(() => isDone() || Panel.planeButtons.Exists(IsOut) || IsAimed() != isAimed);
            // Only the aim has changed, so the loop starts over and picks the other line. Past
            // this point planes are on their way.
            if (isDone() || !Panel.planeButtons.Exists(IsOut))
                continue;
            Say("lesson_planes_out");
            // First all planes have to be back, then the strike gets its six seconds: planes home
            // at 100 are given until 106. If nothing has hit by then, the loop explains the order
            // again. A success ends either wait early.
            yield return Wait.Until(() => isDone() || !Panel.planeButtons.Exists(IsOut));
            double end = Engine.Time.Now + SecondsToStrike;
            yield return Wait.Until(() => isDone() || Engine.Time.Now > end);
        }
    }

    private bool IsAimed() => Panel.AimPoint.targetShip == _target;

    /// <summary>
    /// A plane in any other state counts as not under way, including one that has yet to start.
    /// </summary>
    private static bool IsOut(GamePlaneButton button) =>
        button.Plane.State is PlaneState.TakeOff or PlaneState.Flying or PlaneState.Attacking;
}
