using System.Numerics;
using Keel;
using Ostrel.Rules.Campaigns;

namespace Ostrel.Client.Campaigns;

/// <summary>The chart of a campaign at one degree, with its levels of which one is selected.</summary>
public sealed class PveSelectMapLeft : Component
{
    /// <summary>The whole width of the chart in the units of the levels' locations.</summary>
    private const float ChartWidth = 1500;

    /// <summary>Units of the screen to one of the locations, upwards.</summary>
    private const float Rise = 1.5f;

    public Picture MapPicture = null!;
    public Sketch Course = null!;
    public Node Levels = null!;
    public Template Level = null!;
    public Label MapName = null!,
        Stars = null!;
    public TabRow Tabs = null!;

    /// <summary>Covers the tab of the hard degree while that is closed.</summary>
    public Node HardLock = null!;

    private CampaignData_t _campaign = null!;
    private List<MapItem> _items = [];
    private float _laidWidth;

    public Signal<CampaignBattleNodeData_t> Selected { get; } = new();

    /// <summary>Each drawing selects the level to play next. Otherwise only a click selects.</summary>
    public bool SelectsByItself { get; set; } = true;

    public Degree curDegree { get; private set; } = Degree.Normal;

    public void ShowMapNodes(CampaignData_t campaign, Degree degree)
    {
        (_campaign, curDegree) = (campaign, degree);
        MapPicture.Texture = CampaignLook.ChartOf(campaign);
        MapName.Text = Localized.Text("ui_label_value", campaign.Chapter(), Localized.Text(campaign.Name));
        Stars.Text = campaign.StarCount(degree);
        HardLock.Active = !PVEManager.Progress.IsUnlocked(campaign, Degree.Hard);
        Tabs.Current = degree - Degree.Normal;
        _items = Levels
            .FillRows(
                Level,
                campaign.Nodes.Where(node => PVEManager.Tables.Battle(node, degree) is not null),
                (row, node) => row.Need<MapItem>().SetData(node, degree, Select)
            )
            .ConvertAll(row => row.Need<MapItem>());
        Lay();
        MapItem? first = FirstToPlay();
        _items.ForEach(item => item.IsSelected = item == first && item.State != MapItem.StateType.Locked);
        if (SelectsByItself && first is not null)
            Selected.Raise(first.Battle);
    }

    protected override void OnFrame()
    {
        if (_laidWidth != MapPicture.Width)
            Lay();
    }

    /// <summary>The next level; when all are passed, the last that lacks a star, or else the first.</summary>
    private MapItem? FirstToPlay() =>
        _items.Find(item => item.State == MapItem.StateType.InProgress)
        ?? _items.FindLast(item => item.State == MapItem.StateType.Passed && item.Score < StarBits.MostStars)
        ?? _items.FirstOrDefault();

    private void Select(MapItem chosen)
    {
        _items.ForEach(item => item.IsSelected = item == chosen);
        Selected.Raise(chosen.Battle);
    }

    /// <summary>The levels spread over whatever width the window leaves to the chart.</summary>
    private void Lay()
    {
        _laidWidth = MapPicture.Width;
        List<Vector2> places = _items.ConvertAll(item => item.Location * new Vector2(_laidWidth / ChartWidth, Rise));
        Course.Clear();
        for (int i = 0; i < _items.Count; i++)
        {
            _items[i].Node.LocalPosition = new Vector3(places[i], 0);
            if (i > 0)
                DrawLeg(places[i - 1], places[i], _items[i].StateColor);
        }
    }

    /// <summary>A dashed curve that leaves and arrives level, clear of the stars above a level and of its name below.</summary>
    private void DrawLeg(Vector2 from, Vector2 to, Color color)
    {
        const float DashPeriod = 46;
        int dashes = (int)(Vector2.Distance(from, to) / DashPeriod);
        for (int i = 0; i < dashes; i++)
            Course.Line(At((i + 0.2f) / dashes), At((i + 0.8f) / dashes), 8, color);

        Vector2 At(float part) => new(float.Lerp(from.X, to.X, part), float.Lerp(from.Y, to.Y, part * part * (3 - (2 * part))));
    }

    private void OnTabChanged(int tab)
    {
        if (Degree.Normal + tab != curDegree)
            ShowMapNodes(_campaign, Degree.Normal + tab);
    }

    private void OnHardLocked() => GameUtil.Infor("PveDifficultLockTips");
}
