/*
 * Shows the reward that the server's reply lists for a collected expedition. Show opens the panel
 * and Fill spreads the reply over gold, experience and a grid of goods. After a big success the
 * amounts are taken as already doubled, so the halves are shown with a mark of doubling.
 */
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Expeditions;

/// <summary>What an expedition has brought back.</summary>
public sealed class ExpeditionSummarizePanel : Component
{
    public Label ExpeditionResultLabel = null!,
        ExpeditionName = null!,
        GoldReward = null!,
        ExperienceReward = null!;
    public Node SummarizeExpeditionGrid = null!;
    public Template Cell = null!;

    public static void Show(ExpeditionyRewardResponse reward) =>
        UiRoot.Open<ExpeditionSummarizePanel>("ExpeditionSummarizePanel")?.Fill(reward);

    /// <summary>
    /// A doubled 1,200 reads "600 (x2)"; zero stays a plain 0.
    /// </summary>
    private static string Amount(long value, bool isDoubled) => isDoubled && value != 0 ? $"{value / 2:N0} (x2)" : $"{value:N0}";

    private static void FillCell(Node cell, PlayerItem item, bool isBigSuccess)
    {
        // Ships are shown at their full count without the mark, and so is an item whose prototype
        // is not found.
        bool isDoubled = isBigSuccess && ItemManager.GetItemProto(item.Id) is { IsShip: false };
        // Must precede Show, which is to display the halved number: 4 becomes 2 beside the active
        // "Double" node.
        if (isDoubled)
            item.Value /= 2;
        cell.Need<CaptionedItem>().Show(item, delay: 0.3f);
        cell.Descendant("Double")!.Active = isDoubled;
    }

    private void Fill(ExpeditionyRewardResponse reward)
    {
        ExpeditionResultLabel.Key = reward.BigSuccess ? "ExpeditionBigSuccessLabel" : "ExpeditionSuccessLabel";
        ExpeditionName.Key = ExpeditionManager.Rules.GetExpeditionById(reward.ExpeditionId)?.Name ?? "";
        GoldReward.Text = Amount(reward.Items.Gold(), reward.BigSuccess);
        ExperienceReward.Text = Amount(reward.Items.Experience(), reward.BigSuccess);
        SummarizeExpeditionGrid.FillRows(Cell, reward.Items.Goods(), (cell, item) => FillCell(cell, item, reward.BigSuccess));
        SummarizeExpeditionGrid.Active = reward.Items.Goods().Count > 0;
    }

    private void OnReceiveRewardButtonClick() => Node.Destroy();
}
