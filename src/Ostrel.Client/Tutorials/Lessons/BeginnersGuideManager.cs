using Ostrel.Client.Battle;
using static Ostrel.Client.Battle.GameShip;
using static Ostrel.Client.Tutorials.BattleTutorial;

namespace Ostrel.Client.Tutorials;

/// <summary>Starts the lessons at sea, and knows which one the next battle scene has to show.</summary>
public sealed class BeginnersGuideManager
{
    private const string Bay = "Novice Village",
        NavalBase = "PearlHarbor";

    public GameShipType CurrentTutorialShipType { get; private set; }

    public TutorialChapter Chapter { get; private set; } = TutorialChapter.move_tutorial;

    public static BeginnersGuideManager ShareManager() => Scope.Login.Get<BeginnersGuideManager>();

    /// <summary>Asks for name and flag on the screen of the moment. The callback runs when the server has them.</summary>
    public static NameAndNationPickUpBox? SetNameNation(Action callback)
    {
        NameAndNationPickUpBox? box = UiRoot.Open<NameAndNationPickUpBox>("NameAndNationPickUpBox");
        box?.Callback = callback;
        return box;
    }

    /// <param name="chapter">Only the destroyer's lesson has several.</param>
    public void StartBattleTutorial(GameShipType shipType, TutorialChapter chapter)
    {
        Prepare(shipType, chapter);
        GameUtil.RemoveUIBackgroundScene();
        GameManager.ShareManager().LoadBattleScene(SceneOf(shipType, chapter));
    }

    /// <summary>Makes this the lesson that the next battle scene shows.</summary>
    public void Prepare(GameShipType shipType, TutorialChapter chapter)
    {
        (CurrentTutorialShipType, Chapter) = (shipType, chapter);
        BattleManager.Mode = BattleManager.BattleMode.BATTLE_TUTORIAL;
    }

    public static string SceneOf(GameShipType shipType, TutorialChapter chapter) =>
        shipType == GameShipType.Carrier || shipType != GameShipType.Submarine && chapter == TutorialChapter.anti_submarine
            ? NavalBase
            : Bay;
}
