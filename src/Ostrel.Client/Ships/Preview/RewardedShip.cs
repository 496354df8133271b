using Keel;

namespace Ostrel.Client.Ships;

/// <summary>Lets the player look at a ship that he finds among rewards, and leads him back to them.</summary>
public sealed class RewardedShip : Component
{
    private static MainUISwitchContrller Menus => MainUISwitchContrller.Instance;

    protected override void OnCreated() => Node.Need<Button>().Clicked.Add(Preview);

    private void Preview()
    {
        // After a battle there is no harbour to show her in.
        if (!Menus.IsMainSceneExist || Node.Get<TipsShowInfo>()?.item is not { IsShip: true } item)
            return;
        MainUIMenu from = Menus.CurrentMenu;
        if (GameDataManager.ShareManager.GetShipProto(item.Id) is { } ship)
            PreviewShipView.Open(ship)?.EnableBackToShop(from is MainUIMenu.Main or MainUIMenu.PreviewShip ? null : from);
    }
}
