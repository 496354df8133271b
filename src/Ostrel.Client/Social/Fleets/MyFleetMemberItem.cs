/*
 * Fills one row of a fleet's member list and carries out its buttons. MyFleetPanel calls SetData
 * for each row and says whether the viewer leads the fleet; the member kept there is what the
 * later clicks act on. Appointing and kicking each ask for confirmation before anything is sent.
 */
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Social;

/// <summary>A member of a fleet. A click tells about him; his leader can do more.</summary>
public sealed class MyFleetMemberItem : Component
{
    private const long LeaderRole = 1;

    private FleetMember _member = null!;

    public NamePlate Player = null!;
    public Sprite Nation = null!;
    public Label Merit = null!,
        Role = null!,
        LastSeen = null!;
    public Node Own = null!,
        Appoint = null!,
        Kick = null!;

    /// <param name="isManaged">The viewer leads the fleet.</param>
    public void SetData(FleetMember member, bool isManaged)
    {
        _member = member;
        // The member must have his Player; MyFleetPanel leaves out those without.
        PlayerInfo player = member.Player!;
        Node.Name = $"{player.Id}";
        Player.Show(player);
        GameUtil.SetNationIconTexture(Nation, player.Nation ?? "", makePixelPerfect: false);
        // Merit below zero is shown as 0, so -25 reads "0".
        Merit.Text = $"{Math.Max(0, player.Merit):N0}";
        Role.Key = member.RoleId == LeaderRole ? "Captain" : "CaptainPlayer";
        LastSeen.Text = LastLogin.TextOf(player);
        LastSeen.Color = Engine.Assets.Style.Color(player.Online ? "good" : "soft");
        Own.Active = player.Id == UserData.Instance.Info!.Id;
        // Relies on Own.Active from the line above: a leader gets no buttons on his own row.
        Appoint.Active = Kick.Active = isManaged && !Own.Active;
    }

    private void OnToView() => ProfilePanel.Open(_member.PlayerId);

    /// <summary>
    /// The fleet's id is read when the player confirms, not when the question opens.
    /// </summary>
    private void OnBtnUpCaptain() =>
        GameUtil.Alert(
            Localized.Text("UpCaptainTips", _member.Player!.Name),
            () =>
                Commands.Fleet.Appoint.Ask(
                    new AppointFleetMemberRequest
                    {
                        FleetId = UserData.Instance.FleetInfo?.Fleet?.Id ?? 0,
                        PlayerId = _member.PlayerId,
                        RoleId = LeaderRole,
                    }
                )
        );

    private void OnKickMember() =>
        GameUtil.Alert(Localized.Text("KickFleetMemberTips", _member.Player!.Name), () => Commands.Fleet.Kick.Ask(_member.PlayerId));
}
