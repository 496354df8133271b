/*
 * Opens the lesson that fits the chosen ship type once the battle screen starts, and does nothing
 * outside a tutorial battle. Any type but submarine and carrier gets the destroyer's lesson.
 */
using Keel;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Tutorials;

/// <summary>Adds the lesson that was asked for to the battle screen.</summary>
public sealed class LessonStarter : Component
{
    protected override void OnStarted()
    {
        if (GameScene.IsInBattleTutorial())
            UiRoot.Open<Lesson>(
                BeginnersGuideManager.ShareManager().CurrentTutorialShipType switch
                {
                    GameShip.GameShipType.Submarine => "SubmarineBattleTutorial",
                    GameShip.GameShipType.Carrier => "CarrierBattleTutorial",
                    _ => "BattleTutorial",
                }
            );
    }
}
