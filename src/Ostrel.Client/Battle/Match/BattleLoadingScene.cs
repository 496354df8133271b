using Keel;
using Orvanta.Common.Net;
using Orvanta.Common.proto;
using Ostrel.Client.Hub;
using Ostrel.Client.Modes;
using Ostrel.Client.Shop;
using Ostrel.Client.Tutorials;

namespace Ostrel.Client.Battle;

/// <summary>
/// The road from the wish for a match to its map: queues the player, takes the server's match, connects to the relay and joins the
/// channel. The screen covers the map while it loads, and goes when the server starts the battle.
/// </summary>
[Single]
public sealed partial class BattleLoadingScene : Component
{
    /// <summary>Topic: with the id of a player whose ships are loaded.</summary>
    public const string RefreshBattleLoadingStatusNotify = "RefreshBattleLoadingStatusNotify";

    private const double RosterDelay = 1,
        ConnectPeriod = 1,
        LeaveDelay = 0.6;

    public QueueView WaitingContainer = null!;
    public MatchRoster PlayerInfoContainer = null!;
    public Label BattleModeLabel = null!,
        TipsLabel = null!;
    public Button ReturnButton = null!;

    private GameQueueRequest _request = null!;
    private GameGo? _go;
    private bool _isQueued,
        _isLeaving;

    /// <summary>Asks for this battle in place of any of the mode; it counts once.</summary>
    public static long DesignatedBattleId
    {
        get => BattleSession.Current.DesignatedBattleId;
        set => BattleSession.Current.DesignatedBattleId = value;
    }

    public static long GetBattleModeId(string keyName)
    {
        using Orvanta.Db.DbQuery? row = DB.Get().ReadOne(Sql.Client["SelectBattleMode"], keyName);
        return row?.GetInt("id") ?? 0;
    }

    /// <summary>The longest wait in seconds.</summary>
    public static long GetMatchTimeoutValue(long battleModeId, long roomLevel)
    {
        using Orvanta.Db.DbQuery? row = DB.Get().ReadOne(Sql.Client["SelectMatchTimeout"], new { battleModeId, roomLevel });
        return row is null ? 0 : row.GetInt("timeout") / 1000 + 5;
    }

    public void OnReturnButtonClicked()
    {
        if (_isLeaving)
            return;
        Abandon();
        _isLeaving = true;
        ReturnButton.Enabled = false;
        OnlineManager.ServiceConnection.RequestAsync(Commands.Game.Dequeue);
        CancelQueueGame();
        Schedule(ReturnToPort, after: LeaveDelay);
    }

    protected override void OnCreated()
    {
        Node.KeepAcrossScenes();
        // Nothing of the harbour shows behind this screen, so it is not drawn.
        if (Engine.Graphics.MainCamera is { } camera)
        {
            camera.Enabled = false;
            AtEnd(() => camera.Enabled = true);
        }
        UserData.Instance.SendEnterSceneToServer(SceneId.MatchScene);
        this.Observe(SceneTopics.CloseBattleLoading, Close);
        this.Observe(SessionHandlers.Ended, Abandon);
        this.Observe(Engine.Scenes.SceneLoaded, OnSceneLoaded);
        this.Observe(TeamManager.Changed, ShowMate);
        this.Observe(RefreshBattleLoadingStatusNotify, player => PlayerInfoContainer.MarkReady((long)player[0]!));
    }

    protected override void OnStarted()
    {
        UserData player = UserData.Instance;
        PVPBattleController.Mode mode = PVPBattleController.PVPMode;
        Engine.Suspension.KeepsScreenAwake = true;
        BattleModeLabel.Key = mode switch
        {
            PVPBattleController.Mode.Sprint_race => "冲刺赛",
            PVPBattleController.Mode.Fleet_race => "mode_fleet_race",
            _ => "PVPMode" + mode,
        };
        TipsLabel.Text = MidScene.RandomTip();
        _request = new GameQueueRequest
        {
            ModeId = GetBattleModeId(mode.ToString().ToLowerInvariant()),
            BattleId = DesignatedBattleId,
            PlayerShipId = player.EquipedShipId,
        };
        DesignatedBattleId = 0;
        if (player.GetShip(player.EquipedShipId) is { } ship && GameDataManager.ShareManager.GetShipProto(ship.PiShipId) is { } type)
        {
            // The players of a fleet match have met in its room.
            (string notice, long wait) = mode switch
            {
                PVPBattleController.Mode.Fleet_race => ("InBattleLoading", 0),
                PVPBattleController.Mode.Ranking => (
                    "BattleLoadingNoticeRanking",
                    GetMatchTimeoutValue(_request.ModeId, GameDataManager.ShareManager.GetCurrentMeritLevel().level)
                ),
                _ => ("BattleLoadingNotice", GetMatchTimeoutValue(_request.ModeId, type.Stars)),
            };
            WaitingContainer.Show(ship, type, notice, wait);
        }
        ShowMate();
        ReturnButton.Node.Active = player.BattlesFought > 1;
        Queue();
    }

    /// <summary>Messages that the player has not answered stay on the battle's screen.</summary>
    private void Close()
    {
        if (Engine.Scenes.Find(UiRoot.Name) is { } screen)
            foreach (ConfirmPanel message in Node.AllBelow<ConfirmPanel>().ToList())
                message.Node.SetParent(screen, keepWorldPose: false);
        Node.Destroy();
    }

    /// <summary>Reads what the tables say of the battle; null for one that they lack.</summary>
    private static OnlineManager.Battle? DescribeBattle(GameGo go, BattlePlayer own)
    {
        using Orvanta.Db.DbQuery? row = DB.Get().ReadOne(Sql.Client["SelectBattle"], go.Channel?.BattleId ?? 0);
        return row is null
            ? null
            : new OnlineManager.Battle
            {
                GameGo = go,
                BattlePlayer = own,
                Id = row.GetInt("id"),
                Mode = row.GetString("mode") ?? "",
                FieldKeyname = row.GetString("keyname") ?? "",
                FieldName = row.GetString("name") ?? "",
                Options = DB.Get()
                    .Rows(Sql.Client["SelectBattleModeOptions"], row.GetInt("battle_mode_id"))
                    .ToDictionary(option => option.GetString("keyname") ?? "", option => option.GetInt("value")),
            };
    }

    private void ShowMate() => WaitingContainer.Mate.Show(TeamManager.Instance.Mate, isReady: true);

    private void Queue()
    {
        Log.Default.InfoFormat("request match, battleModeId={0}, ShipId={1}", _request.ModeId, _request.PlayerShipId);
        _isQueued = true;
        OnlineManager.ServiceConnection.RequestAsync(Commands.Game.Queue, _request, OnQueued, OnFailed);
    }

    /// <summary>A request that got no answer is repeated when the link is back.</summary>
    private void OnFailed(Error code, object? what)
    {
        if (!code.IsLost())
            Refused("NetworkNotConnected");
    }

    private void OnQueued(GameQueueResponse reply)
    {
        if (IsDestroyed || _isLeaving || _go is not null)
            return;
        if (reply.Success)
            OnService_Game_MatchStatistics(WireMessage.Decode<BattleMatchStatistics>(reply.BattleMatchStatisticsBytes));
        else if (reply.Error == "E_PLAYER_QUEUE_GAME_INSUFFICIENT_FUEL")
        {
            CancelQueueGame();
            if (BuyFuelPanel.Open() is not { } tank)
                return;
            tank.SetDate(Requeue);
            tank.Node.Need<Prompt>().Dismissed.Add(OnReturnButtonClicked);
        }
        else if (reply.Error == Constants.PlayerQueueSailorNotFull)
            Refused("NotBridgeStation1", static () => MainScene.OnStart += ShowCrew);
        else
            Refused(reply.Error ?? "");
    }

    private static void ShowCrew() => MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.SailorPanel);

    private void Requeue()
    {
        if (IsDestroyed || _isLeaving)
            return;
        WaitingContainer.IsCounting = true;
        Queue();
    }

    /// <param name="understood">Runs before the way back to port.</param>
    private void Refused(string reason, Action? understood = null)
    {
        if (IsDestroyed || _isLeaving || _go is not null)
            return;
        CancelQueueGame();
        // The port offered what can't be done.
        MainScene.OnStart += OnlineManager.ShareManager().CatchUp;
        GameUtil.Alarm(
            reason,
            () =>
            {
                understood?.Invoke();
                OnReturnButtonClicked();
            },
            noCloseBg: true
        );
    }

    /// <summary>Also a beginner, who has no way back while he waits, must be able to leave now.</summary>
    private void CancelQueueGame()
    {
        _isQueued = WaitingContainer.IsCounting = false;
        ReturnButton.Node.Active = true;
    }

    private void ReturnToPort()
    {
        HWManager.Disconnect();
        GameManager.ShareManager().ReturnToPort();
    }

    /// <summary>The player is on his way back to port, maybe by a pop-up's button.</summary>
    private void OnSceneLoaded(Scene scene)
    {
        if (scene.Name == SceneLoader.Mid)
            Node.Destroy();
    }

    private void OnService_Game_Go(GameGo go)
    {
        // One that comes before the request is repeated in answer to it.
        if (_go is not null || _request is null)
            return;
        if (
            go.MatchedPlayers.Find(static player => player.Id == UserData.Instance.Info?.Id) is not { } own
            || own.BattlePlayerShip?.PlayerShip?.Id != _request.PlayerShipId
        )
        {
            Log.Default.Error("  invalid player info");
            return;
        }
        if (DescribeBattle(go, own) is not { } battle)
        {
            Log.Default.ErrorFormat("Select battle failed battle_id={0}", go.Channel?.BattleId);
            CancelQueueGame();
            return;
        }
        GameGuideManager.CheckRegularSavePoint();
        // A match that crossed the player's request to leave has his ship and his fuel already: he sails.
        Unschedule(ReturnToPort);
        (_go, _isQueued, _isLeaving) = (go, false, false);
        ReturnButton.Node.Active = false;
        OnlineManager.ShareManager().BattleData = battle;
        Schedule(ShowRoster, after: RosterDelay);
        Schedule(TryConnect, after: GameDataManager.ShareManager.GetGameOption("game_match_display_time", 2), every: ConnectPeriod);
        Schedule(OfferWayBack, after: PVPBattleController.LinkPatience);
    }

    private void ShowRoster()
    {
        WaitingContainer.Node.Active = false;
        PlayerInfoContainer.Show(OnlineManager.ShareManager().BattleData!);
    }

    private void OnServiceConnect()
    {
        if (!_isQueued)
            return;
        // Members of a team that the server has forgotten could meet as enemies.
        if (TeamManager.Instance.Mate is null || !OnlineManager.ShareManager().HasServerForgotten)
            Queue();
        else
        {
            TeamManager.Instance.Clear();
            Refused(Constants.TeamInviterNotHaveTeam);
        }
    }

    /// <summary>The mate has left the queue. Only the leader takes the player with him.</summary>
    private void OnService_Team_CancelQueue(CancelQueueResponse mate)
    {
        string? name = TeamManager.Instance.Mate?.Name;
        if (mate.Leader)
            Refused(Localized.Text("TeamLeaderLeaveTips", name));
        else
            GameUtil.Infor(Localized.Text("Team_ScrollContent_Leave", name));
        TeamManager.Instance.Clear();
    }

    private void OnService_Game_Down(GameDown down) => Refused(down.Error ?? "");

    private void OnService_Game_MatchStatistics(BattleMatchStatistics statistics) => WaitingContainer.SetBattleMatchStatistics(statistics);
}
