using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;
using Ostrel.Rules.Matches;

namespace Ostrel.Client.Modes;

/// <summary>Follows what the mate and the server do with the player's team.</summary>
public sealed class TeamFeature : Feature
{
    private static TeamManager Team => TeamManager.Instance;

    /// <summary>From a leader it is an invitation, else the news that somebody was invited.</summary>
    private void OnService_Team_NewInvite(TeamPlayerInfo player)
    {
        if (!player.Leader)
            GameUtil.Infor(Localized.Text("Team_ScrollContent_Invite", player.Name));
        else
        {
            Team.AddInvitation(player);
            TeamMessage.ShowNext();
        }
    }

    private void OnService_Team_SomeoneJoin(TeamPlayerInfo player)
    {
        if (player.Leader)
            return;
        GameUtil.Infor(Localized.Text("Team_ScrollContent_Accept", player.Name));
        Team.SetMate(player);
    }

    private void OnService_Team_RefuseInvite(TeamPlayerInfo player)
    {
        GameUtil.Infor(Localized.Text("Team_ScrollContent_Refuse", player.Name));
        Answered(player.Id);
    }

    private void OnService_Team_HandleInvite(ProtoInt64 player) => Answered(player.Value);

    private void OnService_Team_InviteFailed(ProtoInt64 player)
    {
        GameUtil.Infor("InviteFaileTips");
        Answered(player.Value);
    }

    private void OnService_Team_SomeoneLeave(TeamPlayerInfo player)
    {
        if (player.Leader)
            End(Localized.Text("TeamLeaderLeaveTips", player.Name));
        else
        {
            GameUtil.Infor(Localized.Text("Team_ScrollContent_Leave", player.Name));
            Team.SetMate(null);
        }
    }

    private void OnService_Team_TeamTimeout(Ints players)
    {
        if (players.Values.Contains(UserData.Instance.Info!.Id))
            End("TeamTimeoutTips");
        else
            Team.SetMate(null);
    }

    private void OnService_Team_TeamDismiss(ProtoInt64 leader)
    {
        Team.RemoveInvitation(leader.Value);
        TeamMessage.Withdraw(leader.Value);
    }

    private void OnService_Team_MemberInfoChanged(MemberInfo member) => Team.SetMemberInfo(member);

    /// <summary>It comes again after a lost link, if the player may not have heard of it.</summary>
    private void OnService_Team_BeginQueue(GameQueueResponse queued)
    {
        if (Engine.Singles.Get<BattleLoadingScene>() is null)
            Team.BattleLoading();
    }

    /// <summary>
    /// The server takes a player whose link has closed out of his team, and takes back his invitations: he can be invited again. In the
    /// queue it waits a while for him.
    /// </summary>
    private void OnServiceDisconnect()
    {
        Team.ForgetInvitations();
        if (Engine.Singles.Get<BattleLoadingScene>() is null)
            Team.Clear();
        else
            Schedule(LoseMate, after: MatchRules.SecondsToReturn);
    }

    private void OnServiceConnect() => Unschedule(LoseMate);

    private static void LoseMate() => Team.Clear();

    private static void Answered(long playerId)
    {
        Team.Invited.Remove(playerId);
        NotificationCenter.DefaultCenter.Announce(TeamManager.Changed);
    }

    private static void End([NameOf("text")] string reason)
    {
        Team.Clear();
        if (MainUISwitchContrller.Instance.CurrentMenu == MainUIMenu.TeamPanel)
            MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.Main, isBack: true);
        GameUtil.Infor(reason);
    }
}
