using Keel;
using Ostrel.Client.Hub;

namespace Ostrel.Client.Ships;

/// <summary>
/// Pre-warms the ship preview while the transition still hides the hub. The first preview of a run reads its template and compiles its
/// code, which would delay the player's click.
/// </summary>
public sealed class ShipPreviewWarmUp : HubPart
{
    private static readonly ProgramValue<bool> s_isDone = new();

    public override void OnHubReady()
    {
        if (s_isDone.Value || GameDataManager.ShareManager.AllShipProtos.FirstOrDefault(type => type.CanBuyByDiamond) is not { } ship)
            return;
        s_isDone.Value = true;
        Node menu = HubMenus.Make(MainUIMenu.PreviewShip, MainScene.Instance!.Node);
        PreviewShipView view = menu.Need<PreviewShipView>();
        view.InitView(ship);
        view.Offer(ship);
        menu.Active = false;
        menu.Destroy();
    }
}
