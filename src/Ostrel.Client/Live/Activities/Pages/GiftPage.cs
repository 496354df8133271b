using Keel;

namespace Ostrel.Client.Live;

/// <summary>An event with one reward, or with nothing but its picture and the way to where it takes place.</summary>
public sealed class GiftPage : ActivityPage
{
    public ActivityHead Head = null!;
    public RewardShelf Rewards = null!;
    public Button Collect = null!;

    protected override void Fill()
    {
        Head.Show(Activity);
        Rewards.Show(Activity.Levels[0].Rewards);
        Collect.Node.Active = ActivityManager.Instance.HasReward(Activity);
    }

    private void OnCollect() => Collect.Send(answered => ActivityManager.Instance.ReceiveActivityReward(Activity.Levels[0], answered));
}
