using Keel;

namespace Ostrel.Client.Hub;

/// <summary>A new VIP level, and the gift that waits with it.</summary>
public sealed class VipUpgradeTipsView : Component
{
    public Sprite Badge = null!,
        RewardItemsIcon = null!;
    public Label VipReward = null!;

    /// <param name="name">The sprite of the gift.</param>
    public void ShowTips(long level, string name)
    {
        Badge.Name = $"V{level}";
        RewardItemsIcon.Name = name;
        VipReward.Text = Localized.Text("VipRewardItems", level);
        Engine.Sound.Play("Promotion");
    }

    private void GotoVipProfab()
    {
        Close();
        MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.VipPrefab);
    }

    private void Close() => Node.Destroy();
}
