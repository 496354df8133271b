using System.Text.Json;
using System.Text.Json.Nodes;
using Orvanta.Common.proto;
using Ostrel.Client.App;
using Ostrel.Client.Data;

namespace Ostrel.Client.Live;

/// <summary>The events that run on this server, and how far the player is in each.</summary>
public sealed partial class ActivityManager
{
    private string _version = "0";

    public static ActivityManager Instance { get; private set; } = new();

    /// <summary>All events of the server, in the order in which they are shown.</summary>
    public IReadOnlyList<Activity> sActivitiesConfig { get; private set; } = [];

    private static UserData Player => UserData.Instance;

    /// <summary>The next login may be on another server.</summary>
    public static void Clear() => Instance = new ActivityManager();

    /// <summary>Asks for the events and for the player's progress.</summary>
    public void InitActivity(Action? callback = null) => OnlineManager.ServiceConnection.RequestAsync<GetActivitysResponse>("Player.GetActivitys", _version, reply =>
    {
        if (reply.Config is { } config && config.Version != _version)
        {
            _version = config.Version ?? "0";
            sActivitiesConfig = [.. config.Activitys.OrderBy(activity => activity.ShowOrder)];
        }
        if (reply.PlayerActivities.Count > 0) Player.PlayerActivitys = reply.PlayerActivities;
        callback?.Invoke();
    });

    /// <summary>An event that can be seen now.</summary>
    public Activity? GetActivityById(long id) => sActivitiesConfig.FirstOrDefault(activity => activity.Id == id && CanShow(activity));

    /// <summary>An event without a beginning of its own runs from the day on which the player came.</summary>
    public bool CanShow(Activity activity)
    {
        if (activity.ShowTemplate == ActivityShowTemplate.BlankTemplate) return false;
        long now = OnlineManager.ServerNowTimestamp;
        long begin = activity.BeginTime != 0 ? activity.BeginTime : Player.Info?.CreatedAt ?? 0;
        return activity.ShowTime < now && (activity.RewardTime == 0 || now <= begin + activity.RewardTime);
    }

    private static bool IsOfKind(Activity activity, string kind)
    {
        try
        {
            return Json.Parse(activity.Kind ?? "{}") is JsonObject kinds && kinds[kind] is JsonValue flag && flag.TryGetValue(out bool isSet) && isSet;
        }
        catch (JsonException)
        {
            return false;
        }
    }
}
