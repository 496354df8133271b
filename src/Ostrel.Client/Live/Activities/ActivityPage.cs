using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Live;

/// <summary>
/// A page of the event window. An event's <see cref="ActivityShowTemplate"/> names the template in <c>content/screens/events</c>
/// that has it; without such a file the event is left out of the window.
/// </summary>
public abstract class ActivityPage : Component
{
    /// <summary>One event, or all those that share the page.</summary>
    protected IReadOnlyList<Activity> Activities { get; private set; } = [];

    protected Activity Activity => Activities[0];

    public static string PathOf(ActivityShowTemplate template) => $"events/{template}";

    public void Show(IReadOnlyList<Activity> activities)
    {
        Activities = activities;
        Fill();
        this.Observe(PlayerTopics.ActivitiesChanged, Follow);
    }

    /// <summary>Closes the window, and takes the player elsewhere.</summary>
    protected static void Leave(Action go)
    {
        NotificationCenter.DefaultCenter.Announce(ShowItemsFormBoxControl.CloseActivities);
        go();
    }

    /// <summary>An event that begins anew has other dates.</summary>
    private void Follow()
    {
        Activities = [.. Activities.Select(static known => ActivityManager.Instance.GetActivityById(known.Id) ?? known)];
        Fill();
    }

    /// <summary>At first, and whenever the player's progress has changed.</summary>
    protected abstract void Fill();
}
