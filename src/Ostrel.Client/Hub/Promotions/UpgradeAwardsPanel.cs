using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Hub;

/// <summary>A promotion: the new rank, its rewards, and the feature that it opens.</summary>
public sealed class UpgradeAwardsPanel : Component
{
    /// <summary>Seconds for which the rank has the stage to itself.</summary>
    private const float RewardDelay = 0.7f;

    public Label Level = null!,
        RankName = null!;
    public RewardShelf Rewards = null!;

    public Node Feature = null!;
    public Sprite FeatureIcon = null!;
    public Label FeatureName = null!;

    public void SetData(IReadOnlyList<PlayerItem> items, long level)
    {
        Level.Text = $"{level}";
        RankName.Key = GameDataManager.ShareManager.GetRankNameByRankId(level);
        Rewards.Show(items, RewardDelay);
        var opened = UnlockItem.At(level);
        Feature.Active = opened is not null;
        if (opened is not null)
            (FeatureIcon.Name, FeatureName.Key) = (UnlockItem.IconOf(opened.keyName), opened.Name);
        Engine.Sound.Play("Promotion");
    }

    private void OnCollectClicked() => Node.Destroy();
}
