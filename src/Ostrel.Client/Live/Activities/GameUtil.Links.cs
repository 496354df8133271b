using Ostrel.Client.Live;

namespace Ostrel.Client;

/// <remarks>Takes the player to where an event or an offer points.</remarks>
public static partial class GameUtil
{
    /// <param name="link">As <see cref="ActivityLinks"/> reads it.</param>
    /// <param name="seasonPassId">The pass that an event belongs to; -1 for none.</param>
    public static void ActivityLink(string link, int seasonPassId) => ActivityLinks.Follow(link, seasonPassId);

    /// <summary>Shows a web page within the game.</summary>
    public static void OpenH5(string url) => WebActivityController.Show(0, null).OpenByURL(url);

    /// <summary>Leads to an event, if it can be seen now.</summary>
    public static void OpenActivity(string id, int seasonPassId)
    {
        if (!long.TryParse(id, out long number))
            Log.Default.Warn($"'{id}' is no event");
        else if (ActivityManager.Instance.GetActivityById(number) is not { } activity)
            Infor("event_refused_NotExists");
        else if (activity.TabId == ActivityTab.Newcomers)
            MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.NewBieActivityPanel);
        else
            ActivityPanel.Open(activityId: number);
    }
}
