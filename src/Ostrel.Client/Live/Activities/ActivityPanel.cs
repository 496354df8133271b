using Keel;

namespace Ostrel.Client.Live;

/// <summary>The event window: events, gifts and notices on tabs.</summary>
public sealed class ActivityPanel : PopupPanelView
{
    public TabRow Tabs = null!;
    public ActivityBoard Board = null!;

    private readonly List<ActivityTab> _tabs = [.. ActivityTab.Shown];

    /// <summary>The event to open with, or 0.</summary>
    private long _activity;

    private static ActivityManager Events => ActivityManager.Instance;

    /// <param name="tab">0 for the first with news.</param>
    /// <param name="activityId">An event to open, which also decides the tab.</param>
    public static ActivityPanel? Open(long tab = 0, long activityId = 0)
    {
        // The way to an event may lead from another page of the window.
        NotificationCenter.DefaultCenter.Announce(ShowItemsFormBoxControl.CloseActivities);
        ActivityPanel? panel = UiRoot.Open<ActivityPanel>("Activity");
        panel?.Choose(Events.GetActivityById(activityId)?.TabId ?? tab, activityId);
        return panel;
    }

    protected override void OnCreated()
    {
        this.Observe(ShowItemsFormBoxControl.CloseActivities, Node.Destroy);
        this.Observe(HubTopics.MenuChanged, Node.Destroy);
        this.Observe(TipsManager.REFRESH_ACTIVITY, RefreshDots);
        Tabs.SetTabs(_tabs.Select(tab => tab.Title));
        // Events that have begun or ended since the login.
        Events.GetActivityData(() =>
        {
            if (this.Exists())
                RefreshDots();
        });
    }

    protected override void OnHidden()
    {
        base.OnHidden();
        TipsManager.Instance.RefreshActivityTips();
    }

    private void Choose(long tab, long activityId)
    {
        int index = _tabs.FindIndex(known => tab == 0 ? HasNews(known) : known.Id == tab);
        _activity = activityId;
        if (Tabs.Current == Math.Max(0, index))
            ShowTab(Tabs.Current);
        else
            Tabs.Current = index;
        RefreshDots();
    }

    private void ShowTab(int index)
    {
        Board.Show(_tabs[index].Id, _activity);
        _activity = 0;
    }

    private void RefreshDots()
    {
        foreach ((int index, ActivityTab tab) in _tabs.Index())
            Tabs.SetDot(index, HasNews(tab));
    }

    private static bool HasNews(ActivityTab tab) => ActivityMenu.Of(tab.Id).Exists(entry => entry.HasNews());
}
