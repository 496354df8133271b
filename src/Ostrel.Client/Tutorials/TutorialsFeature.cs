using Ostrel.Client.Battle;

namespace Ostrel.Client.Tutorials;

/// <summary>Sends a new player to the helm before he sees the hub, and makes sure that he has a name.</summary>
public sealed class TutorialsFeature : Feature
{
    public override bool GoElsewhereFirst()
    {
        if (FirstLessons.Next is { } chapter)
            BeginnersGuideManager.ShareManager().StartBattleTutorial(GameShip.GameShipType.Destroyer, chapter);
        else if (Naming.IsDue)
            SceneLoader.LoadScene(SceneLoader.PickUpName);
        return Naming.IsDue;
    }

    public override void OnEnteringGame()
    {
        if (PVPGuideManager.IsNeeded && Engine.Singles.Get<PVPGuideManager>() is null)
            Engine.Assets.Template("PVPGuideManager")!.Spawn();
    }
}
