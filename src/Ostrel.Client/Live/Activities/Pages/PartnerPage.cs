using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Live;

/// <summary>
/// Binds the player's account to one of a partner's game. There is no such game: the page says so, and its button stands in for the
/// partner's login.
/// </summary>
public sealed class PartnerPage : ActivityPage
{
    public ActivityHead Head = null!;
    public RewardShelf Rewards = null!;

    /// <summary>Both answers, until the player has given one.</summary>
    public Node Choice = null!;

    /// <summary>For who is bound and could not collect the reward at once.</summary>
    public Node Collect = null!;

    /// <summary>What became of it.</summary>
    public Label Answer = null!;

    private static PlayerInfo Player => UserData.Instance.Info!;

    protected override void Fill()
    {
        Head.Show(Activity);
        Rewards.Show(Activity.Levels[0].Rewards);
        Choice.Active = Player.BindStatus == 0;
        Collect.Active = ActivityManager.Instance.HasReward(Activity);
        Answer.Node.Active = !Choice.Active && !Collect.Active;
        Answer.Key = Player.CorvexUid != 0 ? "partner_bound" : "partner_declined";
    }

    private void OnBind() =>
        Commands.Player.BindCorvexline.Ask(
            $"stand-in {Player.Id}",
            reply =>
            {
                (Player.CorvexUid, Player.BindStatus) = (reply.CorvexUid, 1);
                OnCollect();
            }
        );

    private void OnCollect() => ActivityManager.Instance.ReceiveActivityReward(Activity.Levels[0], Refresh);

    private void OnDecline() =>
        GameUtil.Alert(
            Localized.Text("partner_decline_sure"),
            () =>
                Commands.Player.LinkageActivity.Ask(
                    new LinkageActivityRequest { Bind = false },
                    reply =>
                    {
                        (Player.BindStatus, Player.BindRecharge) = (reply.BindStatus, reply.BindRecharge);
                        Refresh();
                    }
                )
        );

    private void Refresh()
    {
        if (this.Exists())
            Fill();
    }
}
