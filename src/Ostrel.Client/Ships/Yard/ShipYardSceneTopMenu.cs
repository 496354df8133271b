/*
 * Fills the top bar from UserData, GameDataManager and the hub's current menu. OnShown sets
 * everything; after that the RefreshTopBar topic renews only the menu's name, while
 * UpdateMoneyInfo and UpdateUserInfo renew money and rank when called. The back button is passed
 * on through OnBackButtonClick, and the shop button changes the menu itself.
 */
using Keel;

namespace Ostrel.Client.Ships;

/// <summary>A yard's top bar: the menu's name, the player's money, and his current ship or else his rank.</summary>
public sealed class ShipYardSceneTopMenu : Component
{
    /// <summary>
    /// The amounts last shown, from which the next growth counts up; 0 also stands for nothing
    /// shown yet.
    /// </summary>
    private long _gold,
        _diamonds;

    public Label PanelNameLabel = null!,
        GoldValueLabel = null!,
        DiamondValueLabel = null!,
        RankLevelLabel = null!;
    public ProgressBar MeritProgressBar = null!;
    public Node ShipInfo = null!,
        UserInfo = null!;

    public Signal OnBackButtonClick { get; } = new();

    private static UserData Player => UserData.Instance;

    /// <summary>Money that grows counts up; money that shrinks is shown at once.</summary>
    public void UpdateMoneyInfo()
    {
        Show(GoldValueLabel, ref _gold, Player.GetItem("gold"));
        Show(DiamondValueLabel, ref _diamonds, Player.GetItem("diamond"));

        static void Show(Label label, ref long shown, long amount)
        {
            // With 500 shown, 800 counts up from 500, 300 is written at once, and 500 again leaves
            // the label alone. From 0 any amount is written directly.
            if (shown != 0 && amount > shown)
            {
                label.PlayTween(shown, amount);
            }
            else if (shown == 0 || amount < shown)
            {
                // The label's tween, if it has one, is switched off first so that an earlier count
                // does not run on over the new text.
                label.Node.Get<TweenLabelValue>()?.Enabled = false;
                label.Text = $"{amount}";
            }
            shown = amount;
        }
    }

    public void UpdateUserInfo()
    {
        long experience = Player.PlayerExperience;
        PlayerRank rank = GameDataManager.ShareManager.GetCurrentRank(experience);
        long span = GameDataManager.ShareManager.GetNextRank(experience).RequiredExperience - rank.RequiredExperience;
        RankLevelLabel.Text = Localized.Text("UserRankLevel", rank.Level);
        // Progress within the rank: between ranks at 1000 and 3000, an experience of 1500 gives
        // 0.25. Where the next rank asks for no more than this one, the bar is full and the
        // division is skipped.
        MeritProgressBar.Value = span > 0 ? (experience - rank.RequiredExperience) / (float)span : 1;
    }

    protected override void OnCreated() => this.Observe(HubTopics.RefreshTopBar, OnMenuChange);

    protected override void OnShown()
    {
        OnMenuChange();
        Refresh();
    }

    private void Refresh()
    {
        UpdateMoneyInfo();
        UpdateUserInfo();
        OnShipChange();
    }

    private void OnMenuChange() => PanelNameLabel.Key = MainUISwitchContrller.Instance.CurrentMenu.NameKey();

    private void OnShipChange()
    {
        ShipInfo.Active = MainSceneData.Instance.CurrentPlayerShip is not null;
        UserInfo.Active = !ShipInfo.Active;
    }

    private void BackButtonClick() => OnBackButtonClick.Raise();

    private void OnShopButtonClick()
    {
        if (GameManager.ShareManager().IsOpenShop)
            MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.ShopPrefab);
        else
            GameUtil.Alarm("FunctionNotReady");
    }
}
