using System.Text.Json.Nodes;
using Orvanta.Common.proto;

namespace Ostrel.Client.Live;

/// <remarks>The pages of the banners.</remarks>
public sealed partial class ActivityManager
{
    private const long ActivityPopup = 64,
        CarouselBanner = 65;

    /// <summary>The text in the player's language, or else in Chinese.</summary>
    public static string GetLanguageString(I18NLanguage? text) =>
        (text?.Texts.Find(one => one.Language == GameTexts.LanguageKey) ?? text?.Texts.Find(one => one.Language == "zh_CN"))?.Text ?? "";

    /// <summary>The title of an event's page is a JSON text with all that the page writes large.</summary>
    public static string TitleOf(Activity activity) =>
        (Json.TryParse(GetLanguageString(activity.Title)) as JsonObject)?["title1"]?.ToString() ?? GetLanguageString(activity.Name);

    /// <summary>The events that make themselves known in the hub.</summary>
    public List<Activity> GetPopupActivity() => OnShow(ActivityPopup);

    /// <summary>The pages of all banners that can be seen now.</summary>
    public List<Activity> GetCarouselBannerActivity() => OnShow(CarouselBanner);

    private List<Activity> OnShow(long type)
    {
        long now = OnlineManager.ServerNowTimestamp;
        return
        [
            .. sActivitiesConfig.Where(activity =>
                activity.Type == type && activity.CanShowNoTemplate(now, JoinedAt) && activity.CanShow(now, activity.BeginTime)
            ),
        ];
    }

    public List<Activity> GetSeasonPassBannerActivity(long seasonPassId) =>
        ItemManager.GetSeasonPassConfig(seasonPassId) is { } pass
            ? GetCarouselBannerActivity()
                .FindAll(activity => activity.TabId == pass.ActivityTabId && ActivityTab.IsTabHidden(activity.TabId))
            : [];
}
