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

    /// <summary>The player has turned a wheel often enough for a reward that he has not collected.</summary>
    public static bool IsWaiting(Item crate) =>
        GameUtil
            .GetPackageAccumulateRewards(UserData.Instance.GetOpenPackageTimes(crate.Id), TiersOf(crate))
            .Contains(AccumulateRewardState.Waiting);

    public void Show(Item crate, OpenPackageInfo record)
    {
        PackageAccumulateReward[] tiers = TiersOf(crate);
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

    /// <summary>A wheel that runs empty begins anew, and has no such rewards.</summary>
    private static PackageAccumulateReward[] TiersOf(Item crate) =>
        [
            .. ItemManager
                .PackageAccumulateRewards[crate.IsCountLimited ? 0 : ItemManager.GetAccumalateRewardsPoolId(crate.Id)]
                .OrderBy(tier => tier.RequireCount),
        ];
}
