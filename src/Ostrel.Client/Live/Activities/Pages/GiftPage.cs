/*
 * Shows the rewards of the event's first level, with a button while they can be collected and a
 * mark once they have been.
 */
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Live;

/// <summary>An event with one reward.</summary>
public sealed class GiftPage : ActivityPage
{
    public ActivityHead Head = null!;
    public RewardShelf Rewards = null!;
    public Button Collect = null!;
    public Node Done = null!;

    protected override void Fill()
    {
        Head.Show(Activity);
        Rewards.Show(Activity.Levels[0].Rewards);
        Collect.Node.Active = ActivityManager.Instance.HasReward(Activity);
        // Without progress for the level this is false, so button and mark can both be hidden.
        Done.Active = ActivityManager.Instance.ProgressOf(Activity.Levels[0])?.Status == StatusType.HasRewared;
    }

    private void OnCollect() => Collect.Send(answered => ActivityManager.Instance.ReceiveActivityReward(Activity.Levels[0], answered));
}
