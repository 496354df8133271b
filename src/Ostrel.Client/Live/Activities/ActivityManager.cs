using System.Text.Json.Nodes;
using Orvanta.Common.proto;

namespace Ostrel.Client.Live;

/// <summary>The events that run on this server, and how far the player is in each.</summary>
public sealed partial class ActivityManager
{
    private const int ForEverybody = -1;

    private string _version = "0";

    public static ActivityManager Instance => Scope.Login.Get<ActivityManager>();

    /// <summary>All events of the server, in the order in which they are shown.</summary>
    public IReadOnlyList<Activity> sActivitiesConfig { get; private set; } = [];

    /// <summary>When the events were last asked for, by the server's clock. Each day brings others.</summary>
    public DateTime AskedAt { get; private set; } = OnlineManager.ServerNow;

    private static UserData Player => UserData.Instance;

    /// <summary>An event without a beginning of its own runs from the day the player came.</summary>
    private static long JoinedAt => Player.Info?.CreatedAt ?? 0;

    /// <summary>Asks for the events and for the player's progress.</summary>
    public void GetActivityData(Action? callback = null)
    {
        AskedAt = OnlineManager.ServerNow;
        OnlineManager.ServiceConnection.RequestAsync(
            Commands.Player.GetActivitys,
            _version,
            reply =>
            {
                if (reply.Config is { } config && config.Version != _version)
                {
                    _version = config.Version ?? "0";
                    sActivitiesConfig = [.. config.Activitys.OrderBy(activity => activity.ShowOrder)];
                }
                Player.PlayerActivitys = reply.PlayerActivities;
                callback?.Invoke();
            }
        );
    }

    /// <summary>An event that can be seen now.</summary>
    public Activity? GetActivityById(long id) =>
        sActivitiesConfig.FirstOrDefault(activity =>
            activity.Id == id && activity.CanShowNoTemplate(OnlineManager.ServerNowTimestamp, JoinedAt)
        );

    /// <summary>The event has a page, and that can be seen now.</summary>
    public bool CanShow(Activity activity) =>
        activity.CanShow(OnlineManager.ServerNowTimestamp, JoinedAt, ActivityShowTemplate.BlankTemplate)
        && HubMenus.Has(ActivityPage.PathOf(activity.ShowTemplate))
        && !IsOver(activity)
        && IsForPartnersOf(activity);

    /// <summary>The event window lists it now.</summary>
    public bool IsListed(Activity activity) =>
        IsOfKind(activity, "Normal") && CanShow(activity) && (activity.Type != LinkageCorvex || IsCorvexActivityOpen());

    /// <summary>The player has collected all there was.</summary>
    private static bool IsOver(Activity activity) =>
        Player.PlayerActivitys.Exists(record => record.Id == activity.Id && record.Status == StatusType.End);

    /// <summary>Some events are only for those who have, or have not, bound an account of a partner.</summary>
    private static bool IsForPartnersOf(Activity activity) =>
        activity.BindShow == ForEverybody || activity.BindShow == (Player.Info?.BindStatus ?? 0);

    private static bool IsOfKind(Activity activity, string kind) =>
        Json.TryParse(activity.Kind) is JsonObject kinds && kinds[kind] is JsonValue flag && flag.TryGetValue(out bool isSet) && isSet;
}
