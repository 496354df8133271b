using Ostrel.Client.Boxes;
using Ostrel.Client.Ships;
using Ostrel.Client.Shop;

namespace Ostrel.Client.Hub;

/// <remarks>Handlers of the bar's buttons.</remarks>
public sealed partial class GameTopBar
{
    private static readonly LoginValue<Action?> s_onLeftButtonClicked = new();

    /// <summary>
    /// What the left button and Escape do instead of returning to the hub. A screen with a way back of its own sets it while it is
    /// open, and puts back what it found.
    /// </summary>
    public static Action? On_LeftButtonClicked
    {
        get => s_onLeftButtonClicked.Value;
        set => s_onLeftButtonClicked.Value = value;
    }

    public void OnLeftFeatureButtonClicked()
    {
        NotificationCenter.DefaultCenter.PostNotification(CurrencyColumn.Topic);
        if (On_LeftButtonClicked is { } back)
            back();
        else if (SceneLoader.loadedSceneName != SceneLoader.Main)
            ReturnToHub();
    }

    public void OnShopButtonClicked() => GotoType("");

    public void EnterShopVip() => Menus.ChangeMenu(MainUIMenu.VipPrefab);

    public void OnBtnArchives() => Menus.ChangeMenu(MainUIMenu.Archives);

    public void OnFuelButtonClicked() => BuyFuelPanel.Open();

    public void OnCommonPartClicked()
    {
        if (SwitchManager.Instance.IsSwitchOpen(SystemSwitchKey.HideKRCustomized))
            SupplyBoxContorl.CreateSupplyBoxPanel();
        else
            GotoType("buy_mixing_package");
    }

    public void OnPvpEnergyClicked() => GameUtil.BuyResourceComfirmPanel(0);

    public void OnRoomCardClicked() => GameUtil.BuyFleetRoomCard();

    /// <summary>Leads to where the player gets more of something.</summary>
    /// <param name="shopType">A tab of the shop, empty for its first; or "exchangeExp" or "exchangeGold".</param>
    public void GotoType(string shopType)
    {
        if (shopType == "exchangeExp")
            ExchangeBattleExperiencePanel.CreateExchangeExpPanel();
        else if (shopType == "exchangeGold")
            ExchangeGoldPanel.CreateExchangeGoldPanel();
        else if (!GameManager.ShareManager().IsOpenShop)
            GameUtil.Alarm("FunctionNotReady");
        else if (shopType.Length > 0 || Engine.Singles.Get<ShopControl>() is not { OnlySeasonPassShops.Count: 0 })
            ShopGoodManager.SwitchToShopPrefab(shopType);
    }

    /// <summary>While the harbour is still there, no transition is needed.</summary>
    private static void ReturnToHub()
    {
        if (UIBackgroundScene.Instance is not null)
            SceneLoader.LoadScene(SceneLoader.Main);
        else
            GameManager.ShareManager().ReturnToPort();
    }
}
