using System.Text.Json.Nodes;
using Orvanta.Common.proto;
using Ostrel.Rules.Shop;

namespace Ostrel.Client.Live;

/// <summary>
/// When an event runs and when it can be seen. Instants are Unix milliseconds; an event without a beginning of its own begins
/// when the caller says.
/// </summary>
public static class ActivityExtension
{
    private const string TaskOption = "--check-task=";

    public static long GetBeginTimeAt(this Activity activity, long defaultBeginAt) => EventOffers.BeginOf(activity, defaultBeginAt);

    public static bool IsProgressing(this Activity activity, long now, long defaultBeginAt) =>
        EventOffers.IsRunning(activity, now, defaultBeginAt);

    public static bool CanShowNoTemplate(this Activity activity, long now, long defaultBeginAt) =>
        activity.ShowTime < now && (activity.RewardTime == 0 || now <= activity.GetBeginTimeAt(defaultBeginAt) + activity.RewardTime);

    /// <summary>The event is on show, and so is the player's own time in it, if it has such a time.</summary>
    public static bool CanShow(this Activity activity, long now, long defaultBeginAt, ActivityShowTemplate? excludeTemplate = null)
    {
        if (activity.ShowTemplate == excludeTemplate || !activity.CanShowNoTemplate(now, defaultBeginAt))
            return false;
        List<PlayerActivity> records = UserData.Instance.PlayerActivitys;
        if (activity.PlayerActivityDuration == 0 || records.Count == 0)
            return true;
        long joined =
            records.Find(record => record.Id == activity.Id)?.CreateAt ?? (activity.LevelCondType == 0 ? TasksFinishedAt(activity) : 0);
        return joined != 0 && joined <= now && now < joined + activity.PlayerActivityDuration;
    }

    /// <summary>When the last of the tasks that open the event was finished; 0 while one is not.</summary>
    private static long TasksFinishedAt(Activity activity)
    {
        List<PlayerTask?> tasks =
        [
            .. (Json.TryParse(activity.ActivityParams) as JsonArray ?? [])
                .Select(option => $"{option}")
                .Where(option => option.StartsWith(TaskOption, StringComparison.Ordinal))
                .Select(option => long.TryParse(option[TaskOption.Length..], out long id) ? UserData.Instance.GetTask(id) : null),
        ];
        return tasks.TrueForAll(task => task?.Status == TasksStaus.finished) ? tasks.Max(task => task?.UpdateAt) ?? 0 : 0;
    }
}
