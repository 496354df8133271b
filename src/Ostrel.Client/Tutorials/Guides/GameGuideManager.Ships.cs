using Keel;
using Ostrel.Client.Hub;
using static Ostrel.Client.Battle.GameShip;
using static Ostrel.Client.Tutorials.BattleTutorial;

namespace Ostrel.Client.Tutorials;

/// <remarks>The lessons that are offered with the first ship of a class.</remarks>
public sealed partial class GameGuideManager
{
    private static readonly (string Class, string SavePoint, string Question, GameShipType Ship, TutorialChapter Chapter)[] s_shipLessons =
    [
        ("submarine", "SubmarineGuide", "SubmarineTutorialStartTipsTitle", GameShipType.Submarine, TutorialChapter.move_tutorial),
        ("destroyer", "TorpedoGuide", "TorpedoTutorialStartTipsTitle", GameShipType.Destroyer, TutorialChapter.torpedo_tutorial),
        ("carrier", "CarrierGuide", "CarrierTutorialStartTipsTitle", GameShipType.Carrier, TutorialChapter.move_tutorial),
    ];

    /// <summary>Asks whether the player wants the lesson for a ship's class, unless he took or declined it before.</summary>
    /// <returns>Whether he was asked.</returns>
    public static bool CheckGuideTips(long shipId)
    {
        string? type = GameDataManager.ShareManager.GetShipProto(shipId)?.ShipType;
        foreach (var lesson in s_shipLessons)
            if (lesson.Class == type && !IsSavePointFinish(lesson.SavePoint))
            {
                GameUtil.Alert(
                    lesson.Question,
                    () => BeginnersGuideManager.ShareManager().StartBattleTutorial(lesson.Ship, lesson.Chapter),
                    () => FinishAtOnce(lesson.SavePoint)
                );
                return true;
            }
        return false;
    }

    /// <summary>What comes next must not wait for the server, so the player's own record is changed at once.</summary>
    internal static void FinishAtOnce(string savePoint)
    {
        FinishSavePoint(savePoint);
        Mark(SavePoints[savePoint].order);
    }

    /// <summary>The ship lies in the harbour, and nothing is in the way of a question.</summary>
    private static bool CheckCurrentShip() =>
        MainSceneData.Instance.CurrentPlayerShip is { } own
        && GuidePanel.CanClick(ControlPath.Find("StartButton/Start"))
        && CheckGuideTips(own.PiShipId);
}
