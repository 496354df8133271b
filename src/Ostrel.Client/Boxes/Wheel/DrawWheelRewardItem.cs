using Keel;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Boxes;

/// <summary>A reward for having turned the wheel so many times.</summary>
public sealed class DrawWheelRewardItem : Component
{
    public RewardShelf Rewards = null!;
    public Label RequireCountLabel = null!;

    /// <summary>The player has it already.</summary>
    public Node MaskObj = null!;

    /// <summary>It waits to be collected.</summary>
    public Node CanAwardAnim = null!;

    public void Show(PackageAccumulateReward tier, AccumulateRewardState state)
    {
        Rewards.Show(tier.Rewards);
        RequireCountLabel.Text = $"{tier.RequireCount}";
        MaskObj.Active = state == AccumulateRewardState.None;
        CanAwardAnim.Active = state == AccumulateRewardState.Waiting;
    }

    /// <summary>How full the bar below the rewards is. Each has an equal share of it, whatever it asks for.</summary>
    public static float Progress(IReadOnlyList<PackageAccumulateReward> tiers, long turns)
    {
        int reached = tiers.Count(tier => tier.RequireCount <= turns);
        if (reached == tiers.Count)
            return 1;
        float from = reached == 0 ? 0 : tiers[reached - 1].RequireCount;
        return (reached + ((turns - from) / (tiers[reached].RequireCount - from))) / tiers.Count;
    }
}
