/*
 * Shows campaigns as tabs and the chosen campaign's expeditions as rows, and swaps this overview
 * for the Prepare panel when a row is joined. Each showing returns to the overview, rebuilds the
 * tabs, has the manager set up the player's expeditions and starts a check of the tips every
 * second. Refresh redraws from _currentCampaignId and _tabs, after a click on an open tab as well
 * as when ExpeditionManager.Changed reports news.
 */
using Keel;
using Ostrel.Client.Campaigns;
using Ostrel.Rules.Campaigns;
using Ostrel.Rules.Expeditions;
using static Ostrel.Client.Expeditions.ExpeditionManager.ExpeditionStatus;

namespace Ostrel.Client.Expeditions;

/// <summary>The hub's menu of expeditions: a tab for each campaign, and a row for each of its expeditions.</summary>
public sealed class ExpeditionController : Component
{
    private const int RowCount = 4;

    /// <summary>
    /// Empty until CreateAllButtons first runs, so a Refresh before that touches no tab.
    /// </summary>
    private List<(CampaignData_t Campaign, Node Node)> _tabs = [];
    /// <summary>
    /// 0 while no campaign is chosen. The choice outlives hiding, so the menu opens again on the
    /// same tab.
    /// </summary>
    private long _currentCampaignId;

    public Node Overview = null!,
        TabButtonGrid = null!,
        ExpeditionContainerGrid = null!;
    public Template TabButtonProto = null!,
        ExpeditionItemProto = null!;
    public Label CanDispatchTeams = null!;
    public ExpeditionPrepare Prepare = null!;

    private static ExpeditionManager Manager => ExpeditionManager.Instance;

    public void JoinExpedition(ExpeditionData expedition)
    {
        (Overview.Active, Prepare.Node.Active) = (false, true);
        Prepare.InitExpeditionPrepare(expedition);
    }

    /// <summary>
    /// Also run at each showing, so that a Prepare panel left open doesn't come back in place of
    /// the overview.
    /// </summary>
    public void CloseExpeditionPreparePanel() => (Overview.Active, Prepare.Node.Active) = (true, false);

    protected override void OnCreated() => this.Observe(ExpeditionManager.Changed, Refresh);

    protected override void OnShown()
    {
        CloseExpeditionPreparePanel();
        CreateAllButtons();
        Manager.InitPlayerExpeditions();
        // A reward can become due in a campaign whose rows are not shown.
        Schedule(UpdateTips, after: 1, every: 1);
    }

    /// <summary>
    /// Ends the check that OnShown started, so it doesn't run on while the menu is hidden.
    /// </summary>
    protected override void OnHidden() => Unschedule(UpdateTips);

    private static List<ExpeditionData> ExpeditionsOf(long campaignId) => ExpeditionManager.Rules.GetExpeditionsByCampaignId(campaignId);

    /// <summary>Null for a campaign whose expeditions are open.</summary>
    private static string? LockOf(CampaignData_t campaign) =>
        PVEManager.GetCampaignNodeByBattleId(ExpeditionManager.Rules.MissingBattle(campaign.Id, UserData.Instance.CampaignBattles))
            is { } level
            ? Localized.Text("expedition_locked", level.Number())
            : null;

    /// <summary>
    /// The lock reasons are set as finished text, so the tabs must be filled again to change their
    /// language.
    /// </summary>
    private void OnLanguageChanged() => CreateAllButtons();

    private void CreateAllButtons()
    {
        // A campaign without expeditions gets no tab.
        List<CampaignData_t> campaigns = [.. PVEManager.Tables.Campaigns.Where(campaign => ExpeditionsOf(campaign.Id).Count > 0)];
        // Zip pairs by position, which relies on FillRows giving the nodes in the order of the
        // campaigns.
        _tabs = [.. campaigns.Zip(TabButtonGrid.FillRows(TabButtonProto, campaigns, FillTab))];
        // Chooses the first open campaign only if none is chosen yet; when all are locked the id
        // stays 0, and the next call tries again.
        if (_currentCampaignId == 0)
            _currentCampaignId = campaigns.Find(campaign => LockOf(campaign) is null)?.Id ?? 0;
        Refresh();
    }

    private void FillTab(Node tab, CampaignData_t campaign)
    {
        string? reason = LockOf(campaign);
        tab.Name = campaign.Keyname;
        tab.Part<Picture>("Art").Texture = CampaignLook.CardOf(campaign);
        tab.Part<Label>("Number").Text = campaign.Chapter();
        tab.Part<Label>("Name").Key = campaign.Name;
        tab.Part<Label>("Reason").Text = reason ?? "";
        tab.Child("Lock")!.Active = reason is not null;
        tab.Need<Button>().Clicked.Add(() => OnLeftButtonClick(campaign));
    }

    private void OnLeftButtonClick(CampaignData_t campaign)
    {
        // The lock is worked out again at the click, since battles won after the tab was filled
        // may have opened the campaign.
        if (LockOf(campaign) is { } reason)
        {
            GameUtil.Infor(reason);
            return;
        }
        _currentCampaignId = campaign.Id;
        Refresh();
    }

    private void Refresh()
    {
        CanDispatchTeams.Text = $"{Manager.FreeTeams}/{ExpeditionManager.Limit}";
        ExpeditionContainerGrid.FillRows(
            ExpeditionItemProto,
            ExpeditionsOf(_currentCampaignId).Take(RowCount).Index(),
            (row, entry) =>
            {
                row.Name = $"ExpeditionItem{entry.Index}";
                row.Need<ExpeditionItem>().InitExpeditionItem(entry.Item, JoinExpedition);
            }
        );
        foreach ((CampaignData_t campaign, Node tab) in _tabs)
            tab.Child("Chosen")!.Active = campaign.Id == _currentCampaignId;
        // Run at once because the choice may have moved: the newly chosen tab must lose its tip
        // without waiting for the next second.
        UpdateTips();
    }

    private void UpdateTips()
    {
        // A tip marks a finished expedition in a campaign other than the chosen one, whose own
        // rows are already in view.
        foreach ((CampaignData_t campaign, Node tab) in _tabs)
            tab.Child("Tips")!.Active =
                campaign.Id != _currentCampaignId
                && ExpeditionsOf(campaign.Id).Exists(static expedition => Manager.StatusOf(expedition) == ExpeditionEnd);
    }
}
