/*
 * Switches between the campaign cards and the chart of one campaign, with curCampaignDataT telling
 * which is shown. Both choosing a campaign and going back pass through ShowCampaign, which has
 * Left draw the levels. A selected battle goes through OnBattleSelected to the brief on the right
 * and the bar below.
 */
using Keel;
using Ostrel.Client.Hub;
using Ostrel.Rules.Campaigns;

namespace Ostrel.Client.Campaigns;

/// <summary>The scene of the campaigns. It shows their cards, or the chart of the one that was chosen.</summary>
public sealed class PveSelectMapScene : ChartScene
{
    public SelectMapPanel SelectMapPanel = null!;

    /// <summary>Holds the three areas.</summary>
    public Node Map = null!;
    public PveSelectMapLeft Left = null!;
    public PveSelectMapRight Right = null!;
    public PveSelectMapBottom Bottom = null!;

    /// <summary>Null while the cards are shown.</summary>
    public CampaignData_t? curCampaignDataT { get; private set; }

    public override void OnLeftButtonClicked()
    {
        // Going back from a chart leads to the cards. From the cards it leaves the scene, to the
        // port or to the battle mode menu, depending on whether the background scene exists.
        if (curCampaignDataT is not null)
            ShowCampaign(null);
        else if (UIBackgroundScene.Instance is null)
            GameManager.ShareManager().ReturnToPort();
        else
            GameUtil.ShowShipYardSceneMenu(MainUIMenu.BattleModeSelect);
    }

    protected override void OnCreated()
    {
        this.Observe(
            PVEManager.Changed,
            () =>
            {
                // Sends the same battle through again, so that the brief and the bar show the new
                // progress. With the cards shown there is no battle to refresh.
                if (curCampaignDataT is not null)
                    OnBattleSelected(Bottom.Lineup.Battle);
            }
        );
        // Whoever fetches diamonds in the shop comes back to this chart.
        this.Observe(HubTopics.MenuChanged, () => PVEManager.Instance.LeaveChart(curCampaignDataT));
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        // Null, when there is no campaign to return to, shows the cards.
        ShowCampaign(PVEManager.Instance.TakeCampaignLastPlayed());
    }

    private void OnCampaignChosen(CampaignData_t campaign) => ShowCampaign(campaign);

    private void ShowCampaign(CampaignData_t? campaign)
    {
        // Exactly one of the two views is active after this, and only that one restarts its fade.
        curCampaignDataT = campaign;
        (SelectMapPanel.Node.Active, Map.Active) = (campaign is null, campaign is not null);
        (campaign is null ? SelectMapPanel.Node : Map).Need<TweenAlpha>().Restart();
        GameTopBar.SetMenuName(campaign?.Name ?? "GameSingle");
        if (campaign is not null)
            Left.ShowMapNodes(campaign, ChartMemory.DegreeOf(campaign));
    }

    private void OnBattleSelected(CampaignBattleNodeData_t battle)
    {
        PVEManager.Instance.CurrentBattleId = battle.Id;
        Right.SetData(battle);
        Bottom.InitAllShips(battle);
    }
}
