/*
 * Fills the grid with one button for each lesson in s_lessons, and starts the chosen one in a new
 * battle. A click runs Start, which first checks that the player owns a submarine or carrier where
 * the lesson is about one, and shows a notice if he does not.
 */
using Keel;
using static Ostrel.Client.Battle.GameShip;
using static Ostrel.Client.Tutorials.BattleTutorial;

namespace Ostrel.Client.Tutorials;

/// <summary>Where a player takes a lesson again. The other chapters for gun ships follow from one another.</summary>
public sealed class TutoriaSelectlPanel : Component
{
    /// <summary>
    /// Title is both the name of the row and the key of its label. The ship type picks the lesson,
    /// so submarine and carrier pass move_tutorial merely to fill the place.
    /// </summary>
    private static readonly (string Title, string Icon, GameShipType Ship, TutorialChapter Chapter)[] s_lessons =
    [
        ("move_tutorial", "symbol-destroyer", GameShipType.Destroyer, TutorialChapter.move_tutorial),
        ("torpedo_tutorial", "hud-torpedoes", GameShipType.Destroyer, TutorialChapter.torpedo_tutorial),
        ("anti_submarine", "hud-depthCharge", GameShipType.Destroyer, TutorialChapter.anti_submarine),
        ("submarine", "symbol-submarine", GameShipType.Submarine, TutorialChapter.move_tutorial),
        ("carrier", "symbol-carrier", GameShipType.Carrier, TutorialChapter.move_tutorial),
    ];

    public Node Grid = null!;
    public Template ButtonPrefab = null!;

    protected override void OnCreated() =>
        Grid.FillRows(
            ButtonPrefab,
            s_lessons,
            (row, lesson) =>
            {
                row.Name = lesson.Title;
                row.Part<Label>("Label").Key = lesson.Title;
                row.Part<Sprite>("Icon").Name = lesson.Icon;
                row.Need<Button>().Clicked.Add(() => Start(lesson.Ship, lesson.Chapter));
            }
        );

    /// <summary>Submarines and carriers are taught to those who have one.</summary>
    private static void Start(GameShipType ship, TutorialChapter chapter)
    {
        // Destroyer lessons pass both checks and start without any look at the player's ships.
        if (ship == GameShipType.Submarine && !Owns("submarine"))
            GameUtil.Alarm("NoSubmarineYet", noCloseBg: true);
        else if (ship == GameShipType.Carrier && !Owns("carrier"))
            GameUtil.Alarm("NoCarrierYet", noCloseBg: true);
        else
            BeginnersGuideManager.ShareManager().StartBattleTutorial(ship, chapter);
    }

    /// <summary>
    /// A ship whose type data is not found counts as no match. The list of ships must be loaded
    /// before a click gets here.
    /// </summary>
    private static bool Owns(string type) =>
        UserData.Instance.Ships!.Ships.Exists(ship => GameDataManager.ShareManager.GetShipProto(ship.PiShipId)?.ShipType == type);
}
