using Orvanta.Common.proto;

namespace Ostrel.Client.Live;

/// <remarks>This part finds the pages of banners.</remarks>
public sealed partial class ActivityManager
{
    private const long CarouselBanner = 65;

    private static readonly FromTables<HashSet<long>> HiddenTabs = new(() =>
        [.. GameTables.Rows("SelecctActivityTabData").Where(row => row.GetInt("is_hidden") == 1).Select(row => row.GetInt("id"))]
    );

    /// <summary>The text in the player's language, or else in Chinese.</summary>
    public static string GetLanguageString(I18NLanguage? text) =>
        (text?.Texts.Find(one => one.Language == GameTexts.LanguageKey) ?? text?.Texts.Find(one => one.Language == "zh_CN"))?.Text ?? "";

    /// <summary>A hidden tab is not on the event screen: it belongs to a season pass.</summary>
    public bool IsTabHidden(long tabId) => HiddenTabs.Value.Contains(tabId);

    /// <summary>The pages of all banners that can be seen now.</summary>
    public List<Activity> GetCarouselBannerActivity()
    {
        long now = OnlineManager.ServerNowTimestamp;
        return
        [
            .. sActivitiesConfig.Where(activity =>
                activity.Type == CarouselBanner && activity.CanShowNoTemplate(now, JoinedAt) && activity.CanShow(now, activity.BeginTime)
            ),
        ];
    }

    public List<Activity> GetSeasonPassBannerActivity(long seasonPassId) =>
        ItemManager.GetSeasonPassConfig(seasonPassId) is { } pass
            ? GetCarouselBannerActivity().FindAll(activity => activity.TabId == pass.ActivityTabId && IsTabHidden(activity.TabId))
            : [];
}
