using Keel;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Boxes;

/// <summary>The rewards for having turned a wheel many times, above a bar that shows how far the player is.</summary>
public sealed class AccumulatedRewards : Component
{
    public Label HasDrawedTimesLabel = null!;
    public Node Tiers = null!;

    /// <summary>A <see cref="DrawWheelRewardItem"/>.</summary>
    public Template RewardItemPrefab = null!;
    public ProgressBar RewardProgressSlider = null!;
    public Button Collect = null!;

    public void Show(Item crate, OpenPackageInfo record)
    {
        // A wheel that runs empty begins anew, and has no such rewards.
        long pool = crate.IsCountLimited ? 0 : ItemManager.GetAccumalateRewardsPoolId(crate.Id);
        PackageAccumulateReward[] tiers = [.. ItemManager.PackageAccumulateRewards[pool].OrderBy(tier => tier.RequireCount)];
        Node.Active = tiers.Length > 0;
        if (tiers.Length == 0)
            return;
        List<AccumulateRewardState> states = GameUtil.GetPackageAccumulateRewards(record, tiers);
        float width = Tiers.Need<Widget>().Width / tiers.Length;
        Tiers.FillRows(
            RewardItemPrefab,
            tiers.Zip(states),
            (row, tier) =>
            {
                row.Need<Widget>().Width = width;
                row.Need<DrawWheelRewardItem>().Show(tier.First, tier.Second);
            }
        );
        Tiers.Need<Table>().Arrange();
        HasDrawedTimesLabel.Text = Localized.Text("wheel_turns", record.OpenCount);
        RewardProgressSlider.Value = DrawWheelRewardItem.Progress(tiers, record.OpenCount);
        Collect.CanPress = states.Contains(AccumulateRewardState.Waiting);
    }
}
