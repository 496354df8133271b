using Keel;
using Ostrel.Client.Hub;

namespace Ostrel.Client.Tutorials;

/// <summary>A new player's first sight of the harbour: a ship lies there, and then he is asked for his name.</summary>
public sealed class PickUpNameScene : Component
{
    private const string Ship = "Wickes";

    public Node PickNamePanel = null!;

    /// <summary>Hides the harbour while it is built.</summary>
    public Node Veil = null!;

    protected override void OnStarted() => Run(Open());

    private IEnumerable<Wait> Open()
    {
        yield return Wait.For(SceneLoader.LoadSceneAsync(SceneLoader.Harbour, added: true));
        if (UIBackgroundScene.Instance is { } harbour && GameDataManager.ShareManager.GetShipProto(Ship) is { } ship)
            harbour.ShowShipById(ship.ShipProtoId, isLock: false, ShowPanel, "");
        else
            ShowPanel();
    }

    private void ShowPanel()
    {
        if (this.Exists())
            (Veil.Active, PickNamePanel.Active) = (false, true);
    }
}
