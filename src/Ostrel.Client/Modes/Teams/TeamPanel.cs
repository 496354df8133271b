/*
 * Draws the team that TeamManager holds and passes the player's choices to it. Readiness and ship
 * changes go to the server first; when it agrees, TeamManager announces Changed, and Draw renders
 * seats, chat, buttons and friend rows anew. OnShown takes over the left button of the top bar and
 * fetches the people to invite, and OnHidden gives the button back. Draw also starts the countdown
 * once there is a mate.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;
using Ostrel.Client.Crew;
using Ostrel.Client.Hub;
using Ostrel.Client.Seasons;
using Ostrel.Client.Ships;
using Ostrel.Client.Social;
using Ostrel.Rules.Players;

namespace Ostrel.Client.Modes;

/// <summary>The menu of a team: two ships, and for the leader a list of those whom he can invite.</summary>
public sealed class TeamPanel : Component
{
    private Action? _formerWayBack;
    private int _secondsLeft;

    public TabRow Lists = null!;
    public Node Friends = null!,
        Rows = null!,
        Start = null!,
        ReadyButton = null!,
        Time = null!;
    public Label Empty = null!,
        Mode = null!;
    public TeamSeat Own = null!,
        Mate = null!;
    public ShipChoiceList Choice = null!;
    public TeamChat Chat = null!;
    public QuickPanel QuickPhrases = null!;

    private static TeamManager Team => TeamManager.Instance;

    private bool ShowsFleet => Lists.Current == 1;

    protected override void OnCreated() => this.Observe(TeamManager.Changed, Draw);

    protected override void OnShown()
    {
        (_formerWayBack, GameTopBar.On_LeftButtonClicked) = (GameTopBar.On_LeftButtonClicked, OnLeftButtonClicked);
        Choice.Node.Active = false;
        _secondsLeft = 0;
        Draw();
        Fetch(ShowsFleet, ShowWhoeverIsThere);
    }

    protected override void OnHidden()
    {
        // Another screen may have set its own handler by now, and that one must stay.
        if (GameTopBar.On_LeftButtonClicked == OnLeftButtonClicked)
            GameTopBar.On_LeftButtonClicked = _formerWayBack;
        Unschedule(CountDown);
        UserData.Instance.SendEnterSceneToServer(SceneId.MainScene);
    }

    private void Draw()
    {
        // Changed is announced while another menu is open too. Drawing then would report a wrong
        // scene to the server and could start the countdown that OnHidden has stopped.
        if (!Node.ActiveInTree)
            return;
        // Friends may invite whoever is still alone.
        UserData.Instance.SendEnterSceneToServer(Team.Mate is null ? SceneId.MainScene : SceneId.TeamScene);
        Mode.Text = ModeManager.Instance.NameOf(Team.ModeId);
        // IsReady is one flag for the pair and belongs to the member; the leader is drawn as
        // ready. If the player leads and the flag is false, his own seat shows ready and the
        // mate's does not.
        Own.Show(UserData.Instance.Info!, SailorManager.TypeOf(MainSceneData.Instance.OwnShip!), isReady: Team.IsLeader || Team.IsReady);
        Mate.Show(Team.Mate, isReady: !Team.IsLeader || Team.IsReady);
        long mate = Team.Mate?.Id ?? 0;
        Chat.TalkWith(mate == 0 ? [] : [mate]);
        QuickPhrases.TeamMateId = mate;
        Chat.Node.Active = mate != 0 && !CaptainIds.IsComputer(mate);
        Friends.Active = Team.IsLeader;
        Start.Active = Team.IsLeader;
        ReadyButton.Active = !Team.IsLeader;
        ReadyButton.Part<Label>("Text").Key = Team.IsReady ? "Cancel" : "Ready";
        foreach (Node row in Rows.Children)
            row.Get<TeamFriendItem>()?.Draw();
        ShowCountDown();
    }

    /// <summary>Both have so long to get ready; then the leader queues, and a member who isn't ready leaves.</summary>
    private void ShowCountDown()
    {
        // Draw comes here on every change, so a running countdown is left alone, or each change
        // would set it back. Without a mate it stops, and the next mate gets the full time.
        if (Team.Mate is null)
            Unschedule(CountDown);
        else if (!IsScheduled(CountDown))
        {
            // A missing or unreadable setting counts as 0, which ends the wait at the first tick.
            _secondsLeft = int.TryParse(ClientConfig.GetValue("team_wait_ready"), out int seconds) ? seconds : 0;
            Schedule(CountDown, after: 0, every: 1);
        }
        Time.Active = Team.Mate is not null;
    }

    private void CountDown()
    {
        Time.Part<Label>("Seconds").Text = $"{Math.Max(0, _secondsLeft)}";
        // The value is tested before it is lowered: from 3 the ticks show 3, 2, 1 and 0, and the
        // tick that shows 0 goes on to end the wait.
        if (_secondsLeft-- > 0)
            return;
        Unschedule(CountDown);
        if (Team.IsLeader)
            Team.Queue();
        else if (!Team.IsReady)
        {
            Team.Leave();
            GameUtil.Infor("TeamTimeoutTips");
        }
    }

    /// <summary>
    /// Unlike the fetch in OnShown, this stays on the current list even if nobody in it is online.
    /// </summary>
    private void RefreshFriend() => Fetch(ShowsFleet, SetTeamMember);

    private static void Fetch(bool isFleet, Action<IReadOnlyList<PlayerInfo>> show)
    {
        if (isFleet)
            FleetManager.Instance.UpdateFleetMembers(() => show(FleetManager.Instance.GetFleetMembersList()));
        else
            FriendManager.Instance.Update(() => show(FriendManager.Instance.GetFriendsList()));
    }

    /// <summary>Turns to the other list if this one has nobody to invite.</summary>
    private void ShowWhoeverIsThere(IReadOnlyList<PlayerInfo> players)
    {
        SetTeamMember(players);
        if (!players.Any(static player => player.Online))
            Fetch(
                !ShowsFleet,
                others =>
                {
                    // The answer may come after the panel is destroyed. Tabs are 0 and 1, so 1 -
                    // Current is the other one.
                    if (this.Exists() && others.Any(static player => player.Online))
                        Lists.Current = 1 - Lists.Current;
                }
            );
    }

    private void SetTeamMember(IReadOnlyList<PlayerInfo> players)
    {
        if (!this.Exists())
            return;
        Empty.Key = ShowsFleet && UserData.Instance.FleetInfo is null ? "ChatNoFleetTips" : "Team_NoFriend";
        Rows.FillRows(
            Engine.Assets.Template("modes/TeamFriendItem")!,
            players.Where(player => player.Online),
            static (row, player) => row.Need<TeamFriendItem>().SetData(player),
            Empty.Node
        );
    }

    private void OnReplaceShip() =>
        Choice.Offer(
            "team_ship",
            [.. (UserData.Instance.Ships?.Ships ?? []).Where(IsOffered)],
            ship => ship.Id == UserData.Instance.EquipedShipId,
            Team.ChangeShip
        );

    /// <summary>
    /// An ExpiredAt of 0 means that the ship does not expire. A ship that expires tomorrow is
    /// offered for an ordinary mode but not for a ranking one, which also demands a level in range.
    /// </summary>
    private static bool IsOffered(PlayerShip ship) =>
        ship.Status == ShipStatus.Normal
        && GameDataManager.ShareManager.GetShipProto(ship.PiShipId) is { IsEnabled: true }
        && (
            ModeManager.Instance.IsRanking(Team.ModeId)
                ? ship.ExpiredAt == 0 && RankManager.Instance.IsShipLevelInTheRange(ship.PiShipId)
                : ship.ExpiredAt == 0 || ship.ExpiredAt > OnlineManager.ServerNowTimestamp
        );

    private void OnPlay() => Team.Queue();

    private void OnReady() => Team.MemberSetStaus(!Team.IsReady);

    private void OnServiceDisconnect() => Team.Leave();

    private static void OnLeftButtonClicked() => GameUtil.Alert("Team_SomeoneLeave", Team.Leave);
}
