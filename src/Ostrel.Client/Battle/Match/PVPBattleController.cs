using Hawser;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Rules.Ships;

namespace Ostrel.Client.Battle;

/// <summary>Runs a match on this client: readiness, the link to the relay with its losses and returns, and the end.</summary>
[Single]
public sealed partial class PVPBattleController : Component
{
    /// <summary>Topic: two seconds into the scene, when the ships are known.</summary>
    public const string CreatePlayerShipIconsNotify = "CreatePlayerShipIconsNotify";

    public const string CloseBattleSituationPanel = "CloseBattleSituationPanel";

    private const double RetryPeriod = 3,
        ReadyPeriod = 3,
        ExitDelay = 3,
        QuitDelay = 0.5;

    /// <summary>Seconds after which a player without a link may leave: it may never come back, and he can press nothing else.</summary>
    internal const double LinkPatience = 40;

    private BattleManager _battle = null!;
    private GameGo _go = null!;
    private HWSendManager? _sender;
    private PingWatch _pings = null!;
    private ConfirmPanel? _question;
    private long _lastLeaveChannelAt;
    private bool _isEnd,
        _isExit,
        _hasShips;

    public enum Mode
    {
        Regular = 0,
        Ladder = 1,
        Simulation = 2,
        Ranking = 3,
        Sprint_race = 4,
        Fleet_race = 5,
    }

    /// <summary>The mode of the match that is queued for or fought.</summary>
    public static Mode PVPMode
    {
        get => BattleSession.Current.PvpMode;
        set
        {
            BattleSession.Current.PvpMode = value;
            BattleManager.IsAutoCombat = value == Mode.Simulation;
        }
    }

    /// <summary>Null unless a match is running.</summary>
    public static PVPBattleController? Instance =>
        Engine.Current.Singles.Get<PVPBattleController>() is { _sender: not null } running ? running : null;

    private ChannelItem Channel => _go.Channel!;

    /// <summary>Applies a summary to the ship that fought.</summary>
    public static void UpdateBattleSummarizeData(BattleSummarize summary)
    {
        if (summary.Summarize is not { } result || UserData.Instance.GetShip(result.PlayerShipId) is not { } ship)
        {
            Log.Default.WarnFormat("ship {0} not found for experience increase", summary.Summarize?.PlayerShipId);
            return;
        }
        if (
            result is { Result: BattleResult.win or BattleResult.capture_win, FirstWinReward: { } reward }
            && ship.HasFirstWinAhead(OnlineManager.ServerNowTimestamp)
        )
            ship.FirstWinRewardAt = reward.NextAt;
        ship.UnlockAt = summary.EndAt;
    }

    public void GameEnd()
    {
        if (_isEnd)
            return;
        _isEnd = _battle.IsBattleEnd = true;
        StopFighting();
        _battle.Reports.Send(HawserPacket.Packet.ReportPingInfo, _pings.Statistics ?? new PlayerPingInfo());
        _battle.StopAllShipFireAndMove();
        Schedule(Exit, after: ExitDelay);
    }

    public void Exit()
    {
        if (_isExit)
            return;
        _isExit = _isEnd = _battle.IsBattleEnd = true;
        CloseViews();
        StopReconnecting();
        HWManager.Disconnect();
        // A match that is cancelled before its start is still behind the loading screen.
        NotificationCenter.DefaultCenter.Announce(SceneTopics.CloseBattleLoading);
        GameScene.Instance?.ShowEnd();
        ShowPortLink();
    }

    /// <summary>The player leaves a running match; another client or the server takes care of the ship.</summary>
    public void Quit()
    {
        if (_isExit)
            return;
        _isExit = _isEnd = _battle.IsBattleEnd = true;
        StopFighting();
        HWManager.client.Flush();
        _battle.Reports.Send(HawserPacket.Packet.Exit);
        Schedule(ReturnToPort, after: QuitDelay);
    }

    public void KickOff(string message)
    {
        Log.Default.Info("Left the battle: " + message);
        Abandon();
        GameUtil.Alarm(message, ReturnToPort, noCloseBg: true);
    }

    protected override void OnCreated()
    {
        var online = OnlineManager.ShareManager();
        if (BattleManager.Mode != BattleManager.BattleMode.PVP || online.BattleData?.GameGo is not { Channel: not null } go)
        {
            Enabled = false;
            return;
        }
        (_battle, _go) = (BattleManager.Current, go);
        GameClient client = HWManager.client;
        _battle.Reports = _sender = new HWSendManager(client);
        _battle.AddPvpBattlePlayers(go.MatchedPlayers);
        _battle.TimeRanOut.Add(GameEnd);
        _pings = new PingWatch(SystemConfigManager.Instance.Config?.PingCheckConfig);
        BattleManager.BattleMedalsDictionary[Channel.BattleInstanceId] = _battle.BattleMedals;
        BattleSession.Current.LastEndBattleInstanceId = 0;
        client.packetHandlers[Packet.Custom] = OnHawserCustomPacket;
        client.onServerPing = OnPing;
        online.BattleClock = () => client.TimeDifference;
        online.DropBattleLink = client.Disconnect;
        AtEnd(() =>
        {
            client.packetHandlers.Remove(Packet.Custom);
            client.onServerPing = null;
            online.DropBattleLink = null;
            // Nobody comes back to a match that he has left.
            online.BattleData = null;
            client.Disconnect();
        });
        this.Observe(SessionHandlers.Ended, Abandon);
        this.Observe(Engine.Suspension.Slept, OnSlept);
        UserData.Instance.SendEnterSceneToServer(SceneId.GameScene);
        Schedule(static () => NotificationCenter.DefaultCenter.Announce(CreatePlayerShipIconsNotify), after: 2);
    }

    protected override void OnLateFrame()
    {
        _sender?.SendFlakHits();
    }

    /// <summary>A minimised game fights on, but nobody can play while the computer sleeps.</summary>
    private void OnSlept(TimeSpan length)
    {
        // The game's own server slept as long, and goes on where the match stood.
        if (GameSettings.Current.HasOwnServer)
        {
            Channel.CloseAt += (long)length.TotalMilliseconds;
            Channel.Schedule?.EndAt += (long)length.TotalMilliseconds;
        }
        HWManager.Disconnect();
    }

    private void ReturnToPort()
    {
        HWManager.Disconnect();
        ShowPortLink();
        GameManager.ShareManager().ReturnToPort();
    }

    /// <summary>The fight goes on without the link to the port. Whoever has left it has to wait for that, and must see so.</summary>
    private static void ShowPortLink()
    {
        var online = OnlineManager.ShareManager();
        online.DropBattleLink = null;
        if (online.LoginSuccess && !OnlineManager.ServiceConnection.IsConnected)
            LoadingScreen.Instance.NetConnectIndicator(true);
    }

    /// <summary>Another client takes the ship over.</summary>
    private void Abandon()
    {
        _isExit = _isEnd = _battle.IsBattleEnd = true;
        StopReconnecting();
        GameShip.playerShip?.HoldMove(this);
        HWManager.Disconnect();
        Engine.Receivers.Broadcast("SetAalwaysTouchEnabled");
    }

    private void StopFighting()
    {
        GameShip.playerShip?.Node.Send("SendDrivePacketsToServer");
        _battle.StopBehaviorTreeTick();
        CloseViews();
    }

    private void CloseViews()
    {
        BattleSession.Current.LastEndBattleInstanceId = Channel.BattleInstanceId;
        Engine.Receivers.Broadcast("CloseUnderSniper");
        NotificationCenter.DefaultCenter.Announce(CloseBattleSituationPanel);
    }

    private void OnPing(int milliseconds)
    {
        if (_pings.OnPing(milliseconds) && !_isEnd)
            KickOff(Engine.Texts["LocalizeString191"]);
    }

    private void SendReady() => _battle.Reports.Send(HawserPacket.Packet.Ready, new ProtoInt32 { Value = 100 });

    private void OnNetworkConnect(NetworkResult result)
    {
        if (_sender is null || !result.Success)
            return;
        Unschedule(TryReconnect);
        HWManager.client.JoinChannel(Channel.ChannelId, "", Channel.Password ?? "", _lastLeaveChannelAt);
    }

    private void OnNetworkJoinChannel(NetworkResult result)
    {
        if (_sender is null)
            return;
        if (!result.Success)
        {
            Log.Default.Warn("Join Channel failed! " + result.Message);
            Exit();
            return;
        }
        StopReconnecting();
        GameScene.Instance?.OnGameConnected(true);
        _battle.Reports.Send(_hasShips ? HawserPacket.Packet.Reconnect : HawserPacket.Packet.Connect);
    }

    private void OnNetworkDisconnect()
    {
        // The session may have ended while the map was loading.
        if (_sender is null || _isEnd || !OnlineManager.ShareManager().LoginSuccess)
            return;
        Log.Default.Warn("Network disconnect");
        _lastLeaveChannelAt = HWManager.serverTime;
        AwaitLink();
        // The server's ticks have stopped, and at a crawl the retries would come ten times too seldom.
        _battle.StopPacing();
        Schedule(TryReconnect, after: 0, every: RetryPeriod);
    }

    private void TryReconnect()
    {
        long giveUpAt = Channel.Schedule is { EndAt: > 0 } schedule ? schedule.EndAt : Channel.CloseAt;
        if (OnlineManager.ServerNowTimestamp > giveUpAt)
            Exit();
        else
            HWManager.Connect(_go);
    }

    private void StopReconnecting()
    {
        Unschedule(TryReconnect);
        Unschedule(AskToLeave);
        if (_question.Exists())
            _question.Node.Destroy();
    }

    private void AwaitLink()
    {
        GameScene.Instance?.OnGameConnected(false);
        Schedule(AskToLeave, after: LinkPatience);
    }

    private void AskToLeave()
    {
        GameScene.Instance?.OnGameConnected(true);
        GameUtil.Alert("match_unreachable", LeaveWithoutLink, AwaitLink, bgEvent: AwaitLink);
        _question = ConfirmPanel.current;
    }

    /// <summary>The match takes him for absent: after a new login he is asked whether he wants his ship back.</summary>
    private void LeaveWithoutLink()
    {
        if (OnlineManager.ServiceConnection.IsConnected)
        {
            ReturnToPort();
            return;
        }
        OnlineManager.CloseConnection();
        ChannelManager.CloseConnection();
    }

    /// <summary>The relay link may be dead without having closed, and then never tells of the end.</summary>
    private void OnService_Game_Summarize(BattleSummarize summary)
    {
        if (_sender is not null && summary.BattleInstanceId == Channel.BattleInstanceId)
            GameEnd();
    }

    private void OnService_Game_ChannelShutdown(ProtoString reason)
    {
        if (_sender is null)
            return;
        Log.Default.Info("The battle channel was closed: " + reason.Text);
        Channel.Schedule?.EndAt = OnlineManager.ServerNowTimestamp;
        StopReconnecting();
        GameEnd();
    }
}
