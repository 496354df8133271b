using Keel;
using Ostrel.Client.Hub;

namespace Ostrel.Client.Tutorials;

/// <summary>
/// Where a player chooses his name who left the first lessons without one: a ship lies in the harbour, and then he is asked.
/// </summary>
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
        if (!this.Exists())
            return;
        PickNamePanel.Need<NameAndNationPickUpBox>().Callback = GameManager.ShareManager().StartGame;
        (Veil.Active, PickNamePanel.Active) = (false, true);
    }
}
