namespace Ostrel.Client.Prompts;

/// <summary>
/// The red dots that the features declare. Whoever changes the state behind a dot refreshes it; buttons observe its topic and are given
/// whether it shows. No dot calls the player to a screen that is not open yet: he could never put it out. On his first evening he
/// sees only those of menus that he has found by himself, and then one more after each battle. What explains things under the mouse
/// is <see cref="TipsManmager"/>.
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

    /// <summary>
    /// In the order in which a new player gets to know them, what pays before what costs. Any other calls him once his first evening is over.
    /// </summary>
    private static readonly string[] s_screens =
    [
        "menus/RewardPanel",
        "menus/TaskPanel",
        "menus/Refit",
        "menus/SailorPanel",
        "Activity",
        "menus/AchievePanel",
        "SupplyBox",
        "menus/NewBieActivityPanel",
        "menus/ExpeditionPanel",
        "menus/SeasonTicketPanel",
        "menus/ShopPrefab",
        "TimeLimitGiftPanel",
        "menus/VipPrefab",
    ];

    private readonly Dictionary<string, RedDot> _dots = Feature.All.SelectMany(feature => feature.RedDots).ToDictionary(dot => dot.Topic);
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

    /// <summary>Whether the dot of a topic shows, as its last refresh found.</summary>
    public bool IsShown(string topic) => _shown.Contains(topic);

    /// <summary>Asks the dot's feature whether it is due, and posts the result. Dots that sum up others follow by themselves.</summary>
    public void Refresh([Topic] string topic)
    {
        Refresh(_dots[topic]);
        foreach (RedDot sum in _dots.Values.Where(dot => dot.Screen is null))
            Refresh(sum);
    }

    public void RefreshAchieveTips() => Refresh(REFRESH_ACHIEVE);

    public void RefreshPakageTips() => Refresh(REFRESH_PACKAGE);

    public void RefreshActivityTips() => Refresh(REFRESH_ACTIVITY);

    public void RefreshMonthCardTips() => Refresh(REFRESH_MONTHCARD);

    public void RefreshRecruitTimeLimitTips() => Refresh(REFRESH_RECRUITTIMELIMIT);

    public void RefreshDailyTips() => Refresh(REFRESH_DAILY);

    public void RefreshLinkageTips() => Refresh(REFRESH_LINKAGE);

    public void RefreshFriendTips() => Refresh(REFRESH_FRIEND);

    public void RefreshSailorTips() => Refresh(REFRESH_SAILOR);

    public void RefreshMailTips() => Refresh(REFRESH_MAIL);

    public void RefreshRefitTips() => Refresh(REFRESH_REFIT);

    public void RefreshFirstRechargeTips() => Refresh(REFRESH_FIRSTRECHARGE);

    public void RefreshShopTips() => Refresh(REFRESH_SHOP);

    private bool MayCallTo(string screen) => UserData.Instance.ScreensIntroduced > s_screens.IndexOf(screen) || HubMenus.WasOpened(screen);

    private void Refresh(RedDot dot)
    {
        if (dot.Screen is { } screen && !HubMenus.Has(screen))
            return;
        if (dot.IsDue() && (dot.IsFromPeople || dot.Screen is null || MayCallTo(dot.Screen)))
            _shown.Add(dot.Topic);
        else
            _shown.Remove(dot.Topic);
        NotificationCenter.DefaultCenter.Announce(dot.Topic, IsShown(dot.Topic));
    }
}
