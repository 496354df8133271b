/*
 * Shows one online player in the list of TeamPanel, with either a button to invite him or the
 * reason why he can't come. SetData binds the row to a player; Draw alone is run again by the
 * panel whenever the team changes, and reads the mate and the open invitations from TeamManager.
 */
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Modes;

/// <summary>A friend or fellow member whom the leader of a team can invite.</summary>
public sealed class TeamFriendItem : Component
{
    private PlayerInfo _player = new();

    public NamePlate Player = null!;
    public Label ShipName = null!,
        Status = null!;
    public Button Invite = null!;

    public void SetData(PlayerInfo player)
    {
        _player = player;
        Node.Name = $"{player.Id}";
        Player.Show(player);
        ShipName.Text = GameDataManager.ShareManager.GetShipProto(player.PiShipId)?.Name ?? "";
        Draw();
    }

    /// <summary>Whoever can't come has the reason in place of the button.</summary>
    public void Draw()
    {
        TeamManager team = TeamManager.Instance;
        // The first match wins: an invited player in a battle reads "haveBeenInvited", not
        // "ShipInBattle".
        string? reason =
            team.Mate?.Id == _player.Id ? "ShipTeam"
            : team.Invited.Contains(_player.Id) ? "haveBeenInvited"
            : (SceneId)_player.SceneId switch
            {
                SceneId.TeamScene => "ShipTeam",
                SceneId.CampaignScene => "ShipCampaignScene",
                SceneId.MatchScene or SceneId.GameScene => "ShipInBattle",
                _ => null,
            };
        (Invite.Node.Active, Status.Node.Active) = (reason is null, reason is not null);
        // A team holds one mate, so having one bars the button in every row.
        Invite.CanPress = team.Mate is null;
        if (reason is not null)
            Status.Key = reason;
    }

    private void OnInvite() => TeamManager.Instance.Invite(_player);
}
