/*
 * Lists recent battles and opens the full result of one. Each time the menu is shown it asks for
 * the reports and fills a BattleReportIcon per battle. A click on a card goes up to the panel's
 * ShowDetail, which answers from _details or requests the summary.
 */
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <summary>The hub's menu of the latest battles, the newest first.</summary>
public sealed class BattleReportPanel : Component
{
    /// <summary>
    /// Summaries already opened, by battle instance, so that a second look needs no request.
    /// </summary>
    private readonly Dictionary<long, BattleSummarize> _details = [];

    public Template BattleReportItem = null!;
    public ScrollView BattleReportScrollView = null!;
    public Node BattleReportGrid = null!,
        NoReports = null!;

    /// <summary>The menu stays until the summary is there, so that a failed request leaves the player where he was.</summary>
    public void ShowDetail(long battleInstanceId)
    {
        if (_details.TryGetValue(battleInstanceId, out BattleSummarize? known))
        {
            LadderSummarizePanel.ShowHistory(known);
            return;
        }
        Commands.Player.GetSummarizeDetail.Read(
            battleInstanceId,
            summary =>
            {
                // A summary without the player's own result counts as missing, since the result
                // screens rely on it. If the menu was left in the meantime, the answer is neither
                // shown nor kept.
                if (summary.Summarize is null)
                    GameUtil.Infor("report_missing");
                else if (Node.ActiveInTree)
                    LadderSummarizePanel.ShowHistory(_details[battleInstanceId] = summary);
            },
            static (_, _) => GameUtil.Infor("report_missing")
        );
    }

    protected override void OnShown() => UserData.Instance.GetBattleReports(InitBattleReport);

    private void InitBattleReport(PlayerBasicSummarizes reports)
    {
        // The reports may arrive after the panel is gone.
        if (IsDestroyed)
            return;
        BattleReportGrid.FillRows(
            BattleReportItem,
            reports.Summarizes.OrderByDescending(static battle => battle.EndAt),
            static (card, battle) => card.Need<BattleReportIcon>().Show(battle),
            NoReports
        );
        BattleReportScrollView.Reset();
    }
}

/// <summary>One battle in the list of reports.</summary>
public sealed class BattleReportIcon : ReportCard
{
    public BasicSummarize BasicSummarize { get; private set; } = null!;

    public void Show(BasicSummarize battle) => UpdateItem(BasicSummarize = battle);

    private void OnDetailButtonClicked() => Node.GetAbove<BattleReportPanel>()!.ShowDetail(BasicSummarize.BattleInstanceId);
}
