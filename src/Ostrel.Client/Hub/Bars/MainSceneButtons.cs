using Keel;
using Ostrel.Client.Live;
using Ostrel.Client.Shop;
using Ostrel.Client.Tutorials;

namespace Ostrel.Client.Hub;

/// <summary>
/// The hub's row of events and gifts: which buttons it has now, and its two drawers. The row puts them in place by itself, and each dot
/// observes its own topic.
/// </summary>
public sealed partial class MainSceneButtons : HubPart
{
    private const string GiftFrames = "124324324341";

    public Node ActivityButton = null!,
        WelfareButton = null!,
        RecruitButton = null!,
        RmbGiftButton = null!;
    public Node DailyGiftButton = null!,
        FirstPurchaseButton = null!,
        LinkageButton = null!,
        CorvexButton = null!,
        RecruitTimeLimitButton = null!,
        NewcomersButton = null!;
    public Drawer WelfareDrawer = null!,
        RecruitDrawer = null!;

    /// <summary>Draws the eye to the welfare button until it was clicked once.</summary>
    public Node WelfareAnim = null!;

    public Label DailyGiftDate = null!;

    private Routine? _shaking;

    private static TipsManager Dots => TipsManager.Instance;

    private static ShopGoodManager Shop => ShopGoodManager.Instance;

    private static string WelfareSeenKey => OwnPreferences.Key("ClickWelfare");

    public override void OnHubInitialised() => this.Observe(PlayerTopics.InfoChanged, Dots.RefreshPakageTips);

    public override void OnHubRunning()
    {
        CheckActivity();
        CheckLinkageActivity();
        CheckGoods();
        BackMainCheckActivity();
    }

    public override void OnHubShownAgain()
    {
        CheckGoods();
        BackMainCheckActivity();
    }

    public override void OnHarbourShown() => ShowRmbGiftIcon();

    public void CheckActivity() => ActivityButton.Active = ActivityManager.Instance.CheckActivityIsOpen();

    public void CheckLinkageActivity()
    {
        LinkageButton.Active = ActivityManager.Instance.ShowLinkageActivity();
        CorvexButton.Active = ActivityManager.Instance.IsCorvexActivityOpen();
    }

    public void ShowRmbGiftIcon() =>
        RmbGiftButton.Active = Shop.GetMallPoint().Count > 0 && SwitchManager.Instance.IsSwitchOpen(SystemSwitchKey.BuyingNotice);

    public void checkDailyState()
    {
        DailyGiftButton.Active = TimeLimitGiftPanel.GoodsOf(GiftType.Daily).Count > 0;
        DailyGiftDate.Text = $"{OnlineManager.ServerNow.Day}";
        Dots.RefreshDailyTips();
        ShowWelfare();
    }

    public void checkRecruitTimeLimitState()
    {
        RecruitTimeLimitButton.Active = Shop.GetRecruitTimeLimitGood().Count > 0;
        Dots.RefreshRecruitTimeLimitTips();
        ShakeGift();
        checkRecruitState();
    }

    public void checkRecruitState()
    {
        NewcomersButton.Active = ActivityMenu.Of(ActivityTab.Newcomers).Count > 0;
        RecruitButton.Active = Shop.GetRecruitTimeLimitGood().Count > 0 || _isNewBieOpen || NewcomersButton.Active;
        // Without its button nobody could close the drawer again.
        if (!RecruitButton.Active)
            RecruitDrawer.IsOpen = false;
        ShowWelfare();
    }

    /// <summary>Looks at all that may have changed while the player was in a menu.</summary>
    public void BackMainCheckActivity()
    {
        ActivityManager.Instance.RefreshMainState(FirstPurchaseButton);
        Dots.RefreshActivityTips();
        Dots.RefreshFirstRechargeTips();
        Dots.RefreshMonthCardTips();
        Dots.RefreshLinkageTips();
        ShowWelfare();
        RefreshH5RedPoints(0);
        SetNewbieIcon();
    }

    public void OnBtnWelfareClick()
    {
        Engine.Preferences.Set(WelfareSeenKey, 1);
        WelfareAnim.Active = false;
        WelfareDrawer.IsOpen = !WelfareDrawer.IsOpen;
        RecruitDrawer.IsOpen = false;
        ShakeGift();
    }

    public void OnBtnRecruitClick()
    {
        RecruitDrawer.IsOpen = !RecruitDrawer.IsOpen;
        WelfareDrawer.IsOpen = false;
        checkRecruitTimeLimitState();
    }

    /// <summary>Buttons are hidden no sooner: their dots have to begin listening first.</summary>
    protected override void OnStarted()
    {
        ShowWebButtons();
        CheckEvents();
        CheckGoods();
        this.Observe(ShopGoodManager.CategoryChanged, _ => CheckGoods());
        this.Observe(PlayerTopics.ActivitiesChanged, CheckEvents);
    }

    protected override void OnShown()
    {
        if (WebNews.HasDots)
            Schedule(() => RefreshH5RedPoints(0), after: WebDotSeconds, every: WebDotSeconds);
        ShakeGift();
    }

    protected override void OnHidden() => UnscheduleAll();

    /// <summary>On a slow line they arrive when the hub is there already, and each day brings others.</summary>
    private void CheckEvents()
    {
        CheckActivity();
        CheckLinkageActivity();
        ActivityManager.Instance.RefreshMainState(FirstPurchaseButton);
        checkRecruitState();
    }

    /// <summary>The server's offers arrive some time after the hub has asked for them.</summary>
    private void CheckGoods()
    {
        ShowRmbGiftIcon();
        ActivityManager.Instance.RefreshMainState(FirstPurchaseButton);
        checkDailyState();
        checkRecruitTimeLimitState();
        Dots.RefreshPakageTips();
    }

    private void ShowWelfare()
    {
        WelfareButton.Active =
            !UserData.Instance.IsNewcomer
            && (
                UserData.Instance.GetItem("ladder_battle") >= 1
                || GameGuideManager.IsSavePointFinish(GameGuideManager.SavePoints["StandardMode"].order)
            );
        WelfareAnim.Active = Engine.Preferences.GetInt(WelfareSeenKey) == 0;
    }

    /// <summary>The recruits' gift rattles while it can be seen.</summary>
    private void ShakeGift()
    {
        if (!IsShown || !RecruitDrawer.IsOpen || !RecruitTimeLimitButton.Active)
            _shaking?.Stop();
        else if (_shaking is not { IsDone: false })
            _shaking = Run(TimeLimitAnimate(RecruitTimeLimitButton.Part<Sprite>("Icon")));
    }

    private static IEnumerable<Wait> TimeLimitAnimate(Sprite icon)
    {
        string[] frames = [.. GiftFrames.Select(frame => $"timedpack_btn_entra_{frame}")];
        while (icon.Exists())
        {
            foreach (string frame in frames)
            {
                icon.Name = frame;
                yield return Wait.Seconds(0.08);
            }
            yield return Wait.Seconds(2);
        }
    }
}
