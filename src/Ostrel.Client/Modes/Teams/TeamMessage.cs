using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Modes;

/// <summary>Shows an invitation to a team until it is answered. Others wait.</summary>
[Single]
public sealed class TeamMessage : Component
{
    private TeamPlayerInfo _invitation = null!;
    private bool _isAnswered;

    public NamePlate Player = null!;
    public Label Mode = null!,
        ShipName = null!;
    public Sprite Ship = null!;

    /// <summary>Opens the next invitation if the player is in port and free to answer.</summary>
    public static void ShowNext()
    {
        if (
            TeamManager.Instance.Invitation is not { } invitation
            || SceneLoader.loadedSceneName != SceneLoader.Main
            || MainUISwitchContrller.Instance.CurrentMenu == MainUIMenu.TeamPanel
            || Engine.Current.Singles.Get<TeamMessage>() is not null
        )
            return;
        UiRoot.Open<TeamMessage>("TeamMessage")?.SetData(invitation);
    }

    /// <summary>Closes the invitation of a team that is no more.</summary>
    public static void Withdraw(long inviter)
    {
        if (Engine.Current.Singles.Get<TeamMessage>() is { } shown && shown._invitation.Id == inviter)
            shown.Close();
    }

    protected override void OnDestroyed()
    {
        if (_isAnswered)
            return;
        TeamManager.Instance.RemoveInvitation(_invitation.Id);
        TeamManager.Refuse(_invitation);
    }

    private void SetData(TeamPlayerInfo invitation)
    {
        _invitation = invitation;
        Player.Show(invitation);
        Mode.Text = ModeManager.Instance.NameOf(invitation.ModeId);
        if (GameDataManager.ShareManager.GetShipProto(invitation.PiShipId) is { } ship)
        {
            ShipName.Text = ship.Name;
            GameUtil.SetShipIcon(Ship, ship.KeyName);
        }
    }

    private void OnBtnAccept()
    {
        TeamPlayerInfo invitation = _invitation;
        Close();
        TeamManager.Instance.Accept(invitation);
    }

    private void OnBtnReject()
    {
        TeamPlayerInfo invitation = _invitation;
        Close();
        TeamManager.Refuse(invitation);
    }

    private void Close()
    {
        _isAnswered = true;
        TeamManager.Instance.RemoveInvitation(_invitation.Id);
        Node.Destroy();
        Timeout.Instance.Add(500, ShowNext);
    }
}
