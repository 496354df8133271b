using Keel;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Ships;

/// <summary>Lets the player look at a ship that he finds among rewards, and leads him back to them.</summary>
public sealed class RewardedShip : Component
{
    private static MainUISwitchContrller Menus => MainUISwitchContrller.Instance;

    /// <summary>Other items only have their tip. After a battle there is no harbour to show a ship in.</summary>
    public static void Preview(Item? reward)
    {
        if (reward is not { IsShip: true } || !Menus.IsMainSceneExist)
            return;
        MainUIMenu from = Menus.CurrentMenu;
        if (GameDataManager.ShareManager.GetShipProto(reward.Id) is { } ship)
            PreviewShipView.Open(ship)?.EnableBackToShop(from is MainUIMenu.Main or MainUIMenu.PreviewShip ? null : from);
    }

    protected override void OnCreated() => Node.Need<Button>().Clicked.Add(OnClicked);

    private void OnClicked()
    {
        if (Node.Get<TipsShowInfo>()?.item is { IsShip: true } ship)
            Preview(ship);
        else
            Node.Need<Button>().Outer?.Click();
    }
}
