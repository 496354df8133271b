using Keel;

namespace Ostrel.Client.Live;

/// <summary>The events of a tab in a menu, and the page of the chosen one beside it.</summary>
public sealed class ActivityBoard : Component
{
    public ScrollView Menu = null!;
    public Node Rows = null!;
    public Template Row = null!;
    public Node Page = null!;

    /// <summary>Stands in for menu and page while there is nothing on.</summary>
    public Node Empty = null!;

    private List<ActivityEntry> _entries = [];
    private List<LeftMenuItem> _items = [];
    private long _tab,
        _openId;

    /// <summary>Lists the events of a tab and opens one.</summary>
    /// <param name="activityId">The event to open; without one, the first that has news or else the first of all.</param>
    public void Show(long tab, long activityId = 0)
    {
        (_tab, _entries) = (tab, ActivityMenu.Of(tab));
        List<Node> rows = Rows.FillRows(Row, _entries, (row, entry) => row.Need<LeftMenuItem>().Show(entry, Open), Empty);
        _items = [.. rows.Select(row => row.Need<LeftMenuItem>())];
        Page.DestroyChildren();
        Menu.Reset();
        if (_entries.Count == 0)
            return;
        ActivityEntry first =
            _entries.Find(entry => activityId != 0 && entry.Id == activityId) ?? _entries.Find(entry => entry.HasNews()) ?? _entries[0];
        LeftMenuItem chosen = _items[_entries.IndexOf(first)];
        chosen.Toggle.SetSilently(true);
        Open(first);
        Rows.Need<Table>().Arrange();
        Menu.Show(chosen.Node);
    }

    protected override void OnCreated()
    {
        this.Observe(TipsManager.REFRESH_ACTIVITY, RefreshDots);
        this.Observe(PlayerTopics.ActivitiesChanged, Follow);
    }

    /// <summary>Events begin and end while the player looks at them.</summary>
    private void Follow()
    {
        if (_tab != 0 && !ActivityMenu.Of(_tab).Select(KeyOf).SequenceEqual(_entries.Select(KeyOf)))
            Show(_tab, _openId);

        static (long, string) KeyOf(ActivityEntry entry) => (entry.Id, entry.Title);
    }

    private void Open(ActivityEntry entry)
    {
        _openId = entry.Id;
        Page.DestroyChildren();
        if (Engine.Assets.Template(entry.Page)?.Spawn(Page) is { } page)
            entry.Fill(page);
        // Reading a notice puts out its dot.
        RefreshDots();
    }

    private void RefreshDots() => _items.ForEach(static item => item.RefreshDot());
}
