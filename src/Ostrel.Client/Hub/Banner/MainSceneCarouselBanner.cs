using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Live;

namespace Ostrel.Client.Hub;

/// <summary>
/// The server's offers, a page each. It turns by itself, there and back; the player can drag it, pick a page, or open one.
/// </summary>
public sealed class MainSceneCarouselBanner : Component
{
    private const float Spring = 8;

    /// <summary>All that can be seen; there is nothing without offers.</summary>
    public Node Body = null!;
    public ScrollView ScrollView = null!;
    public Node Pages = null!,
        Dots = null!;
    public Template Page = null!,
        Dot = null!;

    /// <summary>Seconds between two turns.</summary>
    public float ScrollInterval = 5;

    private readonly List<Toggle> _dots = [];
    private readonly List<MainSceneCarouselBannerItem> _pages = [];
    private (IReadOnlyList<Activity>? Events, string Language, long? Pass) _builtFrom;
    private int _direction = 1;
    private double _turnAt = double.MaxValue;

    /// <summary>For a banner that shows the offers of a season pass instead of the hub's.</summary>
    public long? WorkForSeasonPassID { get; set; }

    /// <summary>The page that is shown, or that the banner is turning to.</summary>
    public int CurrentIndex { get; private set; }

    private static ActivityManager Events => ActivityManager.Instance;

    public List<Activity> GetAllActivity() =>
        WorkForSeasonPassID is { } pass
            ? Events.GetSeasonPassBannerActivity(pass)
            : Events.GetCarouselBannerActivity().FindAll(activity => !ActivityTab.IsTabHidden(activity.TabId));

    public void StartTimer() => _turnAt = Engine.Time.Now + ScrollInterval;

    public void StopTimer() => _turnAt = double.MaxValue;

    protected override void OnCreated() => ScrollView.Centered.Add(OnCentered);

    protected override void OnShown()
    {
        if (_pages.Count > 0)
            TurnTo(CurrentIndex);
    }

    protected override void OnHidden() => StopTimer();

    /// <summary>The events may come later than the hub does.</summary>
    protected override void OnFrame()
    {
        if (_builtFrom != (Events.sActivitiesConfig, Engine.Texts.Language, WorkForSeasonPassID))
            RefreshItem();
        if (ScrollView.IsDragged)
            StartTimer();
        else if (Engine.Time.Now >= _turnAt)
            AutoScroll();
    }

    private void RefreshItem()
    {
        _builtFrom = (Events.sActivitiesConfig, Engine.Texts.Language, WorkForSeasonPassID);
        Pages.DestroyChildren();
        Dots.DestroyChildren();
        _pages.Clear();
        _dots.Clear();
        List<Activity> offers = GetAllActivity().FindAll(activity => activity.Levels.Count > 0);
        Body.Active = offers.Count > 0;
        Dots.Active = offers.Count > 1;
        foreach (Activity offer in offers)
            AddPage(offer);
        (CurrentIndex, _direction) = (0, 1);
        ScrollView.Reset();
        if (offers.Count == 0)
            return;
        MarkDot();
        StartTimer();
    }

    private void AddPage(Activity offer)
    {
        int index = _pages.Count;
        MainSceneCarouselBannerItem page = Page.Spawn(Pages).Need<MainSceneCarouselBannerItem>();
        page.SetData(offer);
        page.Node.Need<Button>().Clicked.Add(() => page.Goto((int)(WorkForSeasonPassID ?? -1)));
        _pages.Add(page);

        Toggle dot = Dot.Spawn(Dots).Need<Toggle>();
        dot.Node.Name = $"goGridItem_{index}";
        dot.Changed.Add(_ => TurnTo(index));
        _dots.Add(dot);
    }

    private void AutoScroll()
    {
        if (_pages.Count < 2)
            return;
        if (CurrentIndex + _direction < 0 || CurrentIndex + _direction >= _pages.Count)
            _direction = -_direction;
        TurnTo(CurrentIndex + _direction);
    }

    private void TurnTo(int index)
    {
        CurrentIndex = index;
        MarkDot();
        ScrollView.CenterOn(_pages[index].Node, Spring);
        StartTimer();
    }

    private void MarkDot()
    {
        for (int i = 0; i < _dots.Count; i++)
            _dots[i].SetSilently(i == CurrentIndex);
    }

    /// <summary>The view has come to rest, also after a drag.</summary>
    private void OnCentered(Node page)
    {
        CurrentIndex = Math.Max(0, _pages.IndexOf(page.Need<MainSceneCarouselBannerItem>()));
        MarkDot();
    }
}
