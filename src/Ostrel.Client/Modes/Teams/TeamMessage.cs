using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Ships;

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
            || TeamManager.Instance.Mate is not null
            || Engine.Current.Singles.Get<TeamMessage>() is not null
        )
            return;
        UiRoot.Open<TeamMessage>("TeamMessage")?.SetData(invitation);
        Engine.Current.Sound.Play("TeamInvitation");
    }

    /// <summary>Closes the invitation of a team that is no more.</summary>
    public static void Withdraw(long inviter)
    {
        if (Engine.Current.Singles.Get<TeamMessage>() is { } shown && shown._invitation.Id == inviter)
            shown.Close();
    }

    /// <summary>Whoever leaves the port refuses. If it was only made anew, as for another language, the invitation is shown again.</summary>
    protected override void OnDestroyed()
    {
        if (!_isAnswered)
            Timeout.Instance.Add(0, RefuseOutsidePort);

        void RefuseOutsidePort()
        {
            if (SceneLoader.loadedSceneName != SceneLoader.Main)
                Refuse();
        }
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

    /// <summary>Stays open until the server has agreed: the player can take another ship, or repair her.</summary>
    private void OnBtnAccept()
    {
        bool isBarred = ModeManager.Instance.IsRanking(_invitation.ModeId) && GameUtil.RejectedCurrentPlayershipRanking();
        if (!isBarred && !MainSceneData.Instance.IsCurrentShipLocked())
            TeamManager.Instance.Accept(_invitation, joined: Close);
    }

    private void OnBtnReject()
    {
        Refuse();
        Close();
    }

    /// <summary>It needs no answer: the team may be gone, and so may this screen.</summary>
    private void Refuse()
    {
        TeamManager.Instance.RemoveInvitation(_invitation.Id);
        OnlineManager.ServiceConnection.RequestAsync(Commands.Team.Refuse, _invitation.Id);
    }

    private void OnServiceDisconnect() => Close();

    private void Close()
    {
        if (IsDestroyed)
            return;
        _isAnswered = true;
        TeamManager.Instance.RemoveInvitation(_invitation.Id);
        Node.Destroy();
        Timeout.Instance.Add(500, ShowNext);
    }
}
