using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Crew;
using Ostrel.Client.Hub;
using Ostrel.Client.Live;
using Ostrel.Client.Shop;
using Ostrel.Client.Social;

namespace Ostrel.Client.Prompts;

/// <summary>
/// The red dots of the hub. Whoever changes what a dot tells of refreshes it; buttons observe its topic and are given
/// whether it shows. No dot calls the player to a screen that is not open yet: he could never put it out.
/// </summary>
public sealed class TipsManager
{
    public const string REFRESH_FRIEND = "refreshFriend";
    public const string REFRESH_MAIL = "refreshMail";
    public const string REFRESH_REFIT = "refreshRefit";
    public const string REFRESH_ACTIVITY = "refreshActivity";
    public const string REFRESH_ACHIEVE = "refreshAchieve";
    public const string REFRESH_PACKAGE = "refreshPackage";
    public const string REFRESH_RECRUIT = "refreshRecruit";
    public const string REFRESH_RECRUITTIMELIMIT = "refreshRecruitTimeLimit";
    public const string REFRESH_DAILY = "refreshDaily";
    public const string REFRESH_WELFARE = "refreshWelfare";
    public const string REFRESH_MONTHCARD = "refreshMonthCard";
    public const string REFRESH_FIRSTRECHARGE = "refreshFirstRecharge";
    public const string REFRESH_LINKAGE = "refreshLinkage";
    public const string REFRESH_SAILOR = "refreshSailor";
    public const string REFRESH_SHOP = "refreshShop";

    /// <summary>Where the player puts each dot out. Those that sum up others have no screen of their own.</summary>
    private static readonly IReadOnlyDictionary<string, string> s_screens = new Dictionary<string, string>
    {
        [REFRESH_FRIEND] = HubMenus.PathOf(MainUIMenu.Friend),
        [REFRESH_MAIL] = HubMenus.PathOf(MainUIMenu.Notice),
        [REFRESH_REFIT] = HubMenus.PathOf(MainUIMenu.Refit),
        [REFRESH_ACHIEVE] = HubMenus.PathOf(MainUIMenu.AchievePanel),
        [REFRESH_SAILOR] = HubMenus.PathOf(MainUIMenu.SailorPanel),
        [REFRESH_SHOP] = HubMenus.PathOf(MainUIMenu.ShopPrefab),
        [REFRESH_ACTIVITY] = "Activity",
        [REFRESH_PACKAGE] = "SupplyBox",
        [REFRESH_RECRUITTIMELIMIT] = "TimeLimitGiftPanel",
        [REFRESH_DAILY] = "TimeLimitGiftPanel",
        [REFRESH_MONTHCARD] = "MonthEnforce",
        [REFRESH_FIRSTRECHARGE] = "FirstRechargeEnforce",
        [REFRESH_LINKAGE] = "LinkageActivity",
    };

    private readonly HashSet<string> _shown = [];

    public static TipsManager Instance => Scope.Login.Get<TipsManager>();

    public bool showFriendTips => IsShown(REFRESH_FRIEND);

    public bool showMailTips => IsShown(REFRESH_MAIL);

    public bool showRefitTips => IsShown(REFRESH_REFIT);

    public bool showActivityTips => IsShown(REFRESH_ACTIVITY);

    public bool showAchieveTips => IsShown(REFRESH_ACHIEVE);

    public bool showPackageTips => IsShown(REFRESH_PACKAGE);

    public bool showRecruitTimeLimitTips => IsShown(REFRESH_RECRUITTIMELIMIT);

    public bool showRecruitTips => IsShown(REFRESH_RECRUIT);

    public bool showDailyTips => IsShown(REFRESH_DAILY);

    public bool showWelfareTips => IsShown(REFRESH_WELFARE);

    public bool showMonthCardTips => IsShown(REFRESH_MONTHCARD);

    public bool showFirstRechargeTips => IsShown(REFRESH_FIRSTRECHARGE);

    public bool showLinkageTips => IsShown(REFRESH_LINKAGE);

    public bool showSailorTips => IsShown(REFRESH_SAILOR);

    private static UserData Player => UserData.Instance;

    /// <summary>Whether the dot of a topic shows, as its last refresh found.</summary>
    public bool IsShown(string topic) => _shown.Contains(topic);

    public void RefreshAchieveTips() => Show(REFRESH_ACHIEVE, Player.CanDoAchieve.Count > 0);

    /// <summary>The player has a box that he can open.</summary>
    public void RefreshPakageTips() =>
        Show(REFRESH_PACKAGE, ShopGoodManager.Instance.GetAllSupplyBoxs().Exists(box => Player.GetItem(box.ItemId) > 0));

    /// <summary>An event has something to collect, or a notice is unread. The notices may have to be fetched first.</summary>
    public void RefreshActivityTips()
    {
        if (!CanBePutOut(REFRESH_ACTIVITY))
            return;
        Set(REFRESH_ACTIVITY, ActivityManager.Instance.SetingNormalState().ContainsValue(true));
        if (!showActivityTips)
            Player.GetPlayerSignInfo(_ => Player.GetNotices(ShowUnreadNotice));
        Post(REFRESH_ACTIVITY);
    }

    public void RefreshMonthCardTips() => Show(REFRESH_MONTHCARD, ActivityManager.Instance.ShowMonthTips());

    public void RefreshRecruitTimeLimitTips() =>
        Show(REFRESH_RECRUITTIMELIMIT, ShopGoodManager.Instance.GetRecruitTimeLimitGood().Count > 0);

    /// <summary>Sums up; refresh the dot of recruits for a limited time before.</summary>
    public void RefreshRecruitTips() => Show(REFRESH_RECRUIT, showRecruitTimeLimitTips);

    /// <summary>The player has not looked at the day's gift yet.</summary>
    public void RefreshDailyTips() => Show(REFRESH_DAILY, !OwnPreferences.WasSeenToday("DailyGift"));

    /// <summary>Sums up; refresh the dots of month cards, partners, first payment and daily gift before.</summary>
    public void RefreshWelfareTips() =>
        Show(REFRESH_WELFARE, showMonthCardTips || showLinkageTips || showFirstRechargeTips || showDailyTips);

    public void RefreshLinkageTips() => Show(REFRESH_LINKAGE, ActivityManager.Instance.ShowLinkageRewardTips());

    public void RefreshFriendTips() =>
        Show(REFRESH_FRIEND, FriendManager.Instance.HaveInvitation() || FriendManager.Instance.HaveLeftGift());

    /// <summary>The first sailor of the current ship is ready for more.</summary>
    public void RefreshSailorTips() =>
        Show(
            REFRESH_SAILOR,
            SailorManager.Instance.GetPlayerShipFirstSailor() is { } sailor && SailorManager.Instance.CheckSailorRedDot(sailor)
        );

    public void RefreshMailTips() => Show(REFRESH_MAIL, MailManager.Instance.IsRedDot());

    public void RefreshRefitTips() => Show(REFRESH_REFIT, MainSceneData.Instance.CheckCanRefit());

    public void RefreshFirstRechargeTips() => Show(REFRESH_FIRSTRECHARGE, ActivityManager.Instance.ShowFirstRechargePackage());

    public void RefreshShopTips() => Show(REFRESH_SHOP, ShopControl.HasUnseenGoods());

    private static bool CanBePutOut(string topic) => !s_screens.TryGetValue(topic, out string? screen) || HubMenus.Has(screen);

    private void ShowUnreadNotice(Notices notices)
    {
        if (notices.Items.Exists(notice => Engine.Current.Preferences.GetInt(OwnPreferences.Key($"NoticeSign{notice.Id}")) != 1))
            Show(REFRESH_ACTIVITY, true);
    }

    private void Show(string topic, bool isShown)
    {
        Set(topic, isShown);
        Post(topic);
    }

    private void Set(string topic, bool isShown)
    {
        if (isShown && CanBePutOut(topic))
            _shown.Add(topic);
        else
            _shown.Remove(topic);
    }

    private void Post(string topic) => NotificationCenter.DefaultCenter.Announce(topic, IsShown(topic));
}
