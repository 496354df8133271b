/*
 * Lists the open invitations with a button to reject and one to accept each.
 */
using static Orvanta.Common.proto.HandleInvitationRequest;

namespace Ostrel.Client.Social;

/// <summary>Who wants to be the player's friend.</summary>
public sealed class FriendVerificationPanel : PlayerListPage
{
    public override void UpdateList() => InitPlayerList(Friends.GetInvitationPlayers(), Friends.GetFriendFleet());

    /// <summary>
    /// An answer needs no redraw of its own: once the server replies, HandleInvitation drops the
    /// invitation and announces Changed, which rebuilds the list.
    /// </summary>
    protected override void OnCreated() => this.Observe(FriendManager.Changed, UpdateWhenShown);

    protected override void UpdateButtons(FriendItem item)
    {
        FriendItem.SetButton(item.Button0, "reject", () => Friends.HandleInvitation(item.PlayerInfo, HandleType.Reject));
        FriendItem.SetButton(item.Button1, "agree", () => Friends.HandleInvitation(item.PlayerInfo, HandleType.Accept));
    }
}
