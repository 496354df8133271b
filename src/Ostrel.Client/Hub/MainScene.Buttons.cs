/*
 * Turns each button click on the hub into one navigation step. Many handlers switch the hub's menu
 * through Menus, the shared menu controller that the hub starts once the harbour is loaded and
 * clears when it is destroyed. Others leave that controller alone and open a panel, a scene or a
 * shop page of their own. Buttons that concern the ship in port go through OpenForShipInPort,
 * which checks the ship's lock first. No state is kept here: where a target depends on the player,
 * it is read at the moment of the click.
 */
using Ostrel.Client.Boxes;
using Ostrel.Client.Gear;
using Ostrel.Client.Live;
using Ostrel.Client.Seasons;
using Ostrel.Client.Ships;
using Ostrel.Client.Shop;
using Ostrel.Client.Social;

namespace Ostrel.Client.Hub;

/// <remarks>Handlers of the hub's buttons.</remarks>
public sealed partial class MainScene
{
    public void OnTechnologyBuggonClick() => Menus.ChangeMenu(MainUIMenu.ShipsTree);

    public void OnInfomationButtonClick() => Menus.ChangeMenu(MainUIMenu.ShipInformation);

    /// <summary>
    /// Goes through the lock check, as refit, sailors and accessories do; the ship information and
    /// technology buttons call ChangeMenu directly.
    /// </summary>
    public void OnPatternButtonClick() => OpenForShipInPort(MainUIMenu.PatternSelect);

    public void OnRefitButtonClick() => OpenForShipInPort(MainUIMenu.Refit);

    public void OnBtnSailorCliked() => OpenForShipInPort(MainUIMenu.SailorPanel);

    public void OnAccessoryButtonClick() => OpenForShipInPort(MainUIMenu.AccessoryPanel);

    public void OnStorageButtonClick() => UiRoot.Open<ItemStorageScene>("ItemStorageScene");

    public void onBattleReportButtonClick() => Menus.ChangeMenu(MainUIMenu.BattleReportPanel);

    public void OnBtnRankCliked() => Menus.ChangeMenu(MainUIMenu.RankPrefab);

    public void OnBtnFriendClick() => Menus.ChangeMenu(MainUIMenu.Friend);

    public void OnBtnSystemMail() => SystemMailPanel.Show();

    public void OnRewardButtonClicked() => Menus.ChangeMenu(MainUIMenu.RewardPanel);

    public void OnTaskButtonClicked() => Menus.ChangeMenu(MainUIMenu.TaskPanel);

    public void OnAchieveButtonClicked() => Menus.ChangeMenu(MainUIMenu.AchievePanel);

    /// <summary>The pass that the player has, or else those that he can buy.</summary>
    public void SeasonTicketShop() =>
        Menus.ChangeMenu(
            SeasonPassStatus.Shown.Exists(static pass => pass.Held is not null) ? MainUIMenu.SeasonTicketPanel : MainUIMenu.SeasonTicketShop
        );

    public void NewBieActivityPanel() => Menus.ChangeMenu(MainUIMenu.NewBieActivityPanel);

    public void OnChatButtonClicked() => ChatScene.CreateChatPanel(ChatScene.NoFriend);

    /// <summary>
    /// Without FleetInfo this opens Fleet with id 0. With it, MyFleet opens with the fleet's id, or
    /// again with 0 if FleetInfo holds no Fleet, so an id of 0 does not by itself tell the two
    /// cases apart.
    /// </summary>
    public void OnBtnFleetCliked() =>
        FleetManager.EntranceMgr(
            UserData.Instance.FleetInfo is null ? FleetManager.FleetType.Fleet : FleetManager.FleetType.MyFleet,
            UserData.Instance.FleetInfo?.Fleet?.Id ?? 0
        );

    public void ClickRmbGiftButton() => ShopGoodManager.SwitchToShopPrefab("buy_ship_package");

    public void OnBtnRecruitGiftBag()
    {
        // Does nothing while the shop is closed to the player or already on screen;
        // ClickRmbGiftButton switches without this test.
        if (GameManager.ShareManager().IsOpenShop && !ShopGoodManager.Instance.ShopActiveInHierarchy)
            ShopGoodManager.SwitchToShopPrefab("buy_mixing_package");
    }

    /// <summary>
    /// The page opens from the callback, once the answer for this channel is there; a negative
    /// answer ends in a short notice.
    /// </summary>
    public void OnH5ButtonClicked() =>
        Commands.Player.H5_SpecialDeal.Read(
            GameConstants.Channel,
            isOpen =>
            {
                if (isOpen)
                    WebActivityController.Show(0, null).OpenUserGuideURL();
                else
                    GameUtil.Infor(HubMenus.NotOpenYet);
            }
        );

    public void OnBtnDailyTimeLimitClick() => TimeLimitGiftPanel.Show(GiftType.Daily);

    public void GotoMonth() => ActivityPanel.Open(activityId: ActivityManager.Instance.MonthCardPage);

    public void OnBtnRecruitTimeLimitClick() => TimeLimitGiftPanel.Show(GiftType.Recruit);

    public void OnClickPackageButton() => SupplyBoxContorl.CreateSupplyBoxPanel();

    public void NormalActivity() => ActivityPanel.Open();

    public void OnCheckInClick() => ActivityPanel.Open(ActivityTab.Gifts);

    /// <summary>The dot on the button calls for the reward, once that waits.</summary>
    public void GotoFirstRechargePackage()
    {
        if (ActivityManager.Instance.ShowFirstRechargePackage())
            ActivityPanel.Open(activityId: ActivityManager.ActivityFirstChargetReward);
        else
            TimeLimitGiftPanel.Show(GiftType.FirstRecharge);
    }

    public void SpecialActivity() => ActivityPanel.Open(activityId: ActivityManager.Instance.PartnerPage);

    /// <summary>
    /// Leads to the same page as SpecialActivity, so a new value of PartnerPage moves both buttons.
    /// </summary>
    public void OnCorvexButtonClick() => ActivityPanel.Open(activityId: ActivityManager.Instance.PartnerPage);

    /// <param name="args">Handed to the menu's method <c>RefreshUI</c>, if there are any.</param>
    public static void OpenForShipInPort(MainUIMenu menu, params object?[] args)
    {
        // With a locked ship the current menu stays. isBack is spelled out because args follow it;
        // false marks a step forward.
        if (!MainSceneData.Instance.IsCurrentShipLocked())
            Menus.ChangeMenu(menu, isBack: false, args);
    }
}
