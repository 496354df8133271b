using Orvanta.Common.proto;
using Ostrel.Client.Battle;
using Ostrel.Client.Ships;
using Ostrel.Client.Social;

namespace Ostrel.Client.Modes;

/// <summary>The player's team: himself and a mate, until they queue. It also keeps the invitations that he has not answered.</summary>
public sealed class TeamManager
{
    /// <summary>Topic: the team, its ships or who is ready has changed.</summary>
    public const string Changed = "TeamChanged";

    private const long Ready = 1;

    private readonly List<TeamPlayerInfo> _invitations = [];

    /// <summary>The player's ship, as his team knows it.</summary>
    private long _ship;

    public static TeamManager Instance => Scope.Login.Get<TeamManager>();

    /// <summary>Null while the player is alone.</summary>
    public TeamPlayerInfo? Mate { get; private set; }

    /// <summary>Whoever has no mate leads.</summary>
    public bool IsLeader => Mate is not { Leader: true };

    /// <summary>The member's word; the leader is ready when he queues.</summary>
    public bool IsReady { get; private set; }

    public long ModeId { get; private set; }

    /// <summary>Whom the player has invited, and who has not answered.</summary>
    public HashSet<long> Invited { get; } = [];

    /// <summary>The invitation to be shown next.</summary>
    public TeamPlayerInfo? Invitation => _invitations.FirstOrDefault();

    /// <summary>Opens a team for a mode. A mode that the catalogue lacks opens nothing.</summary>
    public static void JumpTeamBattle(string mode)
    {
        if (ModeManager.Instance.ModeInfoDic.TryGetValue(mode, out ModeInfo? info))
            Instance.CreateTeam(info.id);
    }

    public void CreateTeam(long modeId) =>
        WithChosenShip(ship =>
            Commands.Team.Create.Ask(
                new CreateTeam { ModeId = modeId, PlayerShipId = ship },
                _ =>
                {
                    Clear();
                    (ModeId, _ship) = (modeId, ship);
                    MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.TeamPanel);
                }
            )
        );

    public void Invite(PlayerInfo player)
    {
        if (Mate is not null)
            GameUtil.Infor("Team_SelectFriendTips");
        else
            Commands.Team.Invite.Ask(
                player.Id,
                _ =>
                {
                    // A computer captain has joined by now.
                    if (Mate is not null)
                        return;
                    Invited.Add(player.Id);
                    GameUtil.Infor(Localized.Text("Team_ScrollContent_Invite", player.Name));
                    NotificationCenter.DefaultCenter.Announce(Changed);
                }
            );
    }

    /// <param name="joined">Runs only when the server has taken the player into the team.</param>
    public void Accept(TeamPlayerInfo invitation, Action joined) =>
        WithChosenShip(ship =>
            Commands.Team.Accept.Ask(
                new TeamInvitation
                {
                    FriendPlayerId = invitation.Id,
                    PlayerShipId = ship,
                    ModelId = invitation.ModeId,
                },
                reply =>
                {
                    joined();
                    Clear();
                    (ModeId, _ship, IsReady) = (invitation.ModeId, ship, true);
                    ChatScene.Close();
                    // He may have waited for a mate in a team of his own.
                    if (MainUISwitchContrller.Instance.CurrentMenu != MainUIMenu.TeamPanel)
                        MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.TeamPanel);
                    SetMate(reply.members.FirstOrDefault() ?? invitation);
                }
            )
        );

    /// <summary>It needs no answer: the server may have ended the team already, and nobody must be kept in one that is gone.</summary>
    public void Leave()
    {
        OnlineManager.ServiceConnection.RequestAsync(Commands.Team.Leave);
        Clear();
        MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.BattleModeSelect, isBack: true);
    }

    /// <summary>The leader takes both into the queue.</summary>
    public void Queue()
    {
        if (Mate is not null && !IsReady)
            GameUtil.Infor("TeamQueueTips");
        else if (BattleEntry.CheckRentals())
            Commands.Team.Queue.Ask(new TeamInfo { ModeId = ModeId });
    }

    public void MemberSetStaus(bool isReady) =>
        Commands.Team.MemberSetStaus.Ask(
            new TeamInfo { ModeId = ModeId, Status = isReady ? 1 : 0 },
            _ =>
            {
                IsReady = isReady;
                NotificationCenter.DefaultCenter.Announce(Changed);
            }
        );

    public void ChangeShip(PlayerShip ship) =>
        Commands.Team.ChangeShip.Ask(
            ship.Id,
            _ =>
            {
                _ship = ship.Id;
                UserData.Instance.SetEquipedShipId(ship.Id);
                MainSceneData.Instance.CurrentShip = GameDataManager.ShareManager.GetShipProto(ship.PiShipId)!;
                NotificationCenter.DefaultCenter.Announce(Changed);
            }
        );

    public void SetMate(TeamPlayerInfo? mate)
    {
        Mate = mate;
        Invited.Clear();
        NotificationCenter.DefaultCenter.Announce(Changed);
    }

    public void SetMemberInfo(MemberInfo member)
    {
        if (Mate is null || Mate.Id != member.PlayerId)
            return;
        Mate.PiShipId = member.UsedShip?.PiShipId ?? Mate.PiShipId;
        if (IsLeader)
            IsReady = member.Status == Ready;
        NotificationCenter.DefaultCenter.Announce(Changed);
    }

    public void AddInvitation(TeamPlayerInfo invitation)
    {
        _invitations.RemoveAll(earlier => earlier.Id == invitation.Id);
        _invitations.Add(invitation);
    }

    /// <summary>It was answered, or its team is no more.</summary>
    public void RemoveInvitation(long inviter) => _invitations.RemoveAll(invitation => invitation.Id == inviter);

    public void ForgetInvitations() => _invitations.Clear();

    /// <summary>The team is over, and no way back leads to it.</summary>
    public void Clear()
    {
        IsReady = false;
        SetMate(null);
        MainUISwitchContrller.Instance.Forget(MainUIMenu.TeamPanel);
    }

    /// <summary>The player may have gone out with another ship last.</summary>
    private static void WithChosenShip(Action<long> ask)
    {
        long ship = MainSceneData.Instance.OwnShip!.Id;
        GameUtil.EquipShip(ship, () => ask(ship));
    }

    /// <summary>The team is queued: its battle is like any other. Its ships sail, whatever was chosen in port meanwhile.</summary>
    public void BattleLoading()
    {
        string? mode = ModeManager.Instance.ModeInfoDic.FirstOrDefault(entry => entry.Value.id == ModeId).Key;
        if (mode is null || BattleModes.QueueOf(mode) is not { } queue)
            return;
        PVPBattleController.PVPMode = queue;
        GameUtil.EquipShip(_ship, static () => SceneLoader.LoadScene(BattleEntry.QueueScene));
    }
}
