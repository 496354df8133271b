using Keel;
using Ostrel.Client.Hub;
using Ostrel.Client.Ships;
using static Ostrel.Client.Battle.GameShip;
using static Ostrel.Client.Tutorials.BattleTutorial;

namespace Ostrel.Client.Tutorials;

/// <remarks>The lessons that are offered with the first ship of a class.</remarks>
public sealed partial class GameGuideManager
{
    private static readonly ShipLesson[] s_shipLessons =
    [
        new("submarine", "SubmarineGuide", "SubmarineTutorialStartTipsTitle", GameShipType.Submarine, TutorialChapter.move_tutorial),
        new("destroyer", "TorpedoGuide", "TorpedoTutorialStartTipsTitle", GameShipType.Destroyer, TutorialChapter.torpedo_tutorial),
        new("carrier", "CarrierGuide", "CarrierTutorialStartTipsTitle", GameShipType.Carrier, TutorialChapter.move_tutorial),
        new("cruiser", "CruiserGuide", "CruiserTutorialStartTipsTitle", GameShipType.Destroyer, TutorialChapter.cruiser_tutorial)
        {
            LastRank = 5,
        },
    ];

    /// <summary>
    /// Asks whether the player wants the lesson for a ship's class, unless he took or declined it before. If he only closes the question, it
    /// comes back after the next login.
    /// </summary>
    /// <returns>Whether he was asked.</returns>
    public static bool CheckGuideTips(long shipId)
    {
        if (LessonFor(shipId) is not { } lesson)
            return false;
        GameUtil.Alert(
            Localized.Text(lesson.Question),
            () => BeginnersGuideManager.ShareManager().StartBattleTutorial(lesson.Ship, lesson.Chapter),
            () => FinishAtOnce(lesson.SavePoint),
            bgEvent: () => PutOff(lesson.SavePoint)
        );
        return true;
    }

    /// <summary>What comes next must not wait for the server, so the player's own record is changed at once.</summary>
    internal static void FinishAtOnce(string savePoint)
    {
        FinishSavePoint(savePoint);
        Mark(SavePoints[savePoint].order);
    }

    /// <summary>The ship lies in the harbour, and nothing is in the way of a question.</summary>
    private static bool CheckCurrentShip() =>
        Array.Exists(s_shipLessons, static lesson => !IsSavePointFinish(lesson.SavePoint))
        && MainSceneData.Instance.CurrentPlayerShip is { } own
        && LessonFor(own.PiShipId) is not null
        && MainScene.IsUncovered
        && CheckGuideTips(own.PiShipId);

    /// <summary>The lesson that is still to be offered with a ship, or null.</summary>
    private static ShipLesson? LessonFor(long shipId)
    {
        string? type = GameDataManager.ShareManager.GetShipProto(shipId)?.ShipType;
        foreach (ShipLesson lesson in s_shipLessons)
            if (
                lesson.Class == type
                && UserData.Instance.PlayerLevel <= lesson.LastRank
                && !IsSavePointFinish(lesson.SavePoint)
                && !IsPutOff(lesson.SavePoint)
            )
                return lesson;
        return null;
    }

    private sealed record ShipLesson(
        string Class,
        string SavePoint,
        [property: NameOf("text")] string Question,
        GameShipType Ship,
        TutorialChapter Chapter
    )
    {
        /// <summary>Whoever has risen further can do it.</summary>
        public int LastRank { get; init; } = int.MaxValue;
    }
}
