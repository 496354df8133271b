/*
 * Lays the campaigns out as a strip of pages, one for each campaign in table order, so that an
 * index into _pages is also an index into Campaigns. A clicked level is kept in _battle, which the
 * brief and then the ship panel are shown for. Page changes go through MarkPage, which keeps
 * PageIndex, the arrows and the slider in step.
 */
using Keel;
using Ostrel.Rules.Campaigns;

namespace Ostrel.Client.Campaigns;

/// <summary>The campaigns as pages of charts. A level opens its brief, and the brief leads on to the choice of ships.</summary>
public sealed class PVEMapSelectScene : ChartScene
{
    public ScrollView Strip = null!;
    public Table ScrollViewGrid = null!;
    public Template CampaignMapProto = null!;
    public Button PreviousButton = null!,
        NextButton = null!;
    public UIDragSlider PageSlider = null!;
    public PveBattleBriefPanel BattleBriefWindow = null!;
    public PveShipSelectPanel ShipSelectPanel = null!;

    private List<Node> _pages = [];
    private CampaignBattleNodeData_t _battle = new();
    private float _laidWidth;

    public int PageIndex { get; private set; }

    private static IReadOnlyList<CampaignData_t> Campaigns => PVEManager.Tables.Campaigns;

    /// <summary>
    /// Goes back by one step: from the ships to the brief of the same battle, from the brief to the
    /// chart, and from the chart to the port.
    /// </summary>
    public override void OnLeftButtonClicked()
    {
        if (ShipSelectPanel.IsShown)
        {
            ShipSelectPanel.Node.Active = false;
            BattleBriefWindow.Show(_battle);
        }
        else if (BattleBriefWindow.IsShown)
            BattleBriefWindow.Node.Active = false;
        else
            GameManager.ShareManager().ReturnToPort();
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        _pages = ScrollViewGrid.Node.FillRows(
            CampaignMapProto,
            Campaigns,
            static (page, campaign) =>
            {
                page.Name = campaign.Keyname;
                page.Need<PveSelectMapLeft>().SelectsByItself = false;
                page.Need<PveSelectMapLeft>().ShowMapNodes(campaign, ChartMemory.DegreeOf(campaign));
            }
        );
        PageSlider.Size = _pages.Count;
        long? last = PVEManager.GetCampaignNodeByBattleId(PVEManager.Instance.CurrentBattleId)?.CampaignId;
        // FindIndex gives -1 when there is no current battle or its campaign is not listed;
        // Math.Max turns that into the first page.
        MarkPage(Math.Max(0, Campaigns.ToList().FindIndex(campaign => campaign.Id == last)));
    }

    /// <summary>The padding lets the first and the last page reach the middle of a wide window.</summary>
    protected override void OnFrame()
    {
        float width = Strip.Node.Need<Widget>().Width;
        if (width == _laidWidth || _pages.Count == 0)
            return;
        // Remembering the width limits the layout to frames where it has changed. As it starts at
        // 0, the first layout also centres the page that OnStarted has marked.
        _laidWidth = width;
        // A strip of 1000 with pages of 600 gets 200 on each side; a strip narrower than a page
        // gets 0.
        ScrollViewGrid.Padding = new(Math.Max(0, width - _pages[0].Need<Widget>().Width) / 2, 0);
        ScrollViewGrid.Arrange();
        Strip.CenterOn(_pages[PageIndex]);
    }

    private void MarkPage(int index)
    {
        PageIndex = index;
        (PreviousButton.CanPress, NextButton.CanPress) = (index > 0, index < _pages.Count - 1);
        PageSlider.UpdateSlider(index);
    }

    /// <summary>Each change of page begins at the normal degree.</summary>
    private void OnCentered(Node page)
    {
        // The current page is left alone, so centring it again does not put its degree back to
        // normal.
        if (_pages.IndexOf(page) is var index && index == PageIndex)
            return;
        MarkPage(index);
        page.Need<PveSelectMapLeft>().ShowMapNodes(Campaigns[index], Degree.Normal);
    }

    /// <summary>
    /// The target must exist. MarkPage sees to this by disabling the arrow at either end: with 5
    /// pages, index 4 leaves only the previous one.
    /// </summary>
    private void Turn(int pages)
    {
        Node page = _pages[PageIndex + pages];
        Strip.CenterOn(page);
        OnCentered(page);
    }

    private void OnPreviousButtonClicked() => Turn(-1);

    private void OnNextButtonClicked() => Turn(1);

    /// <summary>
    /// CurrentBattleId outlives the scene's own _battle: OnStarted reads it to open at the campaign
    /// of the battle chosen last.
    /// </summary>
    private void OnCampaignLevelNodeClicked(CampaignBattleNodeData_t battle)
    {
        (_battle, PVEManager.Instance.CurrentBattleId) = (battle, battle.Id);
        BattleBriefWindow.Show(battle);
    }

    private void OnPrepare() => ShipSelectPanel.Show(_battle);
}
