using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;
using Ostrel.Client.Hub;
using Ostrel.Rules.Campaigns;

namespace Ostrel.Client.Campaigns;

/// <remarks>Carries a battle from its start to its commit.</remarks>
public sealed partial class PVEManager
{
    private CampaignData_t? _campaignLastPlayed;

    /// <summary>An answer to a result is still to come in this login.</summary>
    private bool _isReporting;

    public enum BattleResult
    {
        BattleWin,
        BattleLose,
        BattleEscape,
        Unknown,
    }

    /// <summary>
    /// Of a battle, which the server has not answered yet: the link may stay away until the player has to log in again, or he closes the game.
    /// </summary>
    private static KeptMessage<CommitCampaignBattleRequest> LeftResult => new("CampaignResult");

    /// <summary>The battle that is selected or being played; -1 for none.</summary>
    public long CurrentBattleId { get; set; } = -1;

    public PVEBattleData? CurrentBattleData { get; set; }

    /// <summary>
    /// Looks at the ship that a friend lends. This comes before the begin, which costs fuel and lets her rest: the friend may have parted with
    /// her since.
    /// </summary>
    public static void Borrow(PlayerInfo friend, Action<PveFriendShip> then) =>
        Commands.Player.GetShip.Read(
            new GetShipRequest { PlayerId = friend.Id, PlayerShipId = friend.PlayerShipId },
            ship => then(new PveFriendShip(friend, ship))
        );

    /// <summary>Asks the server for a battle and enters it.</summary>
    public void Begin(CampaignBattleNodeData_t battle, PlayerShip flagship, PlayerShip? escort = null, PveFriendShip? loan = null)
    {
        var request = new BeginCampaignBattleRequest
        {
            CampaignBattleId = battle.Id,
            PlayerShipId = flagship.Id,
            FriendPlayerId = loan?.playerinfo.Id ?? 0,
        };
        Commands.Campaign.BeginCampaignBattle.Ask(
            request,
            reply =>
            {
                PVEBattleData run = Prepare(battle, flagship, escort);
                (run.RecordId, run.FriendShip) = (reply.RecordId, loan);
                SetShipRewards(run, reply.ShipRewards, reply.BossShipRewards);
                Enter(run);
            }
        );
    }

    /// <summary>Makes a battle the current one, without asking the server.</summary>
    public PVEBattleData Prepare(CampaignBattleNodeData_t battle, PlayerShip flagship, PlayerShip? escort = null)
    {
        CurrentBattleId = battle.Id;
        _campaignLastPlayed = Tables.Campaign(Tables.NodeOf(battle)?.CampaignId ?? 0);
        return CurrentBattleData = new PVEBattleData(battle, flagship)
        {
            BattleSceneName = GetBattleFieldSceneNameByBattleId(battle.Id),
            FrigatesIdList = escort is null ? [] : [escort.PiShipId],
        };
    }

    /// <summary>Loads the battle's sea and the battle screen.</summary>
    public static void Enter(PVEBattleData run)
    {
        GameUtil.RemoveUIBackgroundScene();
        BattleManager.Mode = BattleManager.BattleMode.PVE;
        GameManager.ShareManager().LoadBattleScene(run.BattleSceneName);
    }

    /// <summary>Notes a victory or a defeat, which is then reported for sure. Any other result is not.</summary>
    public CommitCampaignBattleRequest? KeepResult()
    {
        if (CurrentBattleData is not { Result: BattleResult.BattleWin or BattleResult.BattleLose } run)
            return null;
        bool isWon = run.Result == BattleResult.BattleWin;
        var result = new CommitCampaignBattleRequest
        {
            RecordId = run.RecordId,
            FriendPiShipId = run.FriendShip?.PlayerShip.PiShipId ?? 0,
            Battle = new PlayerCampaignBattle
            {
                CampaignBattleId = run.BattleId,
                Result = isWon ? PlayerCampaignBattleResult.pass : PlayerCampaignBattleResult.failed,
                Score = isWon ? run.BattleScore : 0,
                ScoreInfo = isWon ? StarBits.Pack(run.MetConditions) : 0,
            },
        };
        result.PlayerShipIds.AddRange(
            run.FrigatesIdList.Prepend(run.FlagShipId).Select(UserData.Instance.GetShipByProto).OfType<PlayerShip>().Select(ship => ship.Id)
        );
        Log.Default.InfoFormat("battleid{0}, result{1}, score{2}", run.BattleId, run.Result, run.BattleScore);
        LeftResult.Keep(result);
        return result;
    }

    /// <summary>Reports the result to the server and shows what it has paid.</summary>
    public void OnPVEBattleEnd()
    {
        if (KeepResult() is { } result)
            Report(result, CurrentBattleData!.DefeatReason);
    }

    /// <summary>Reports the result of a battle that the player has left, or that an earlier login got no answer for.</summary>
    public void ReportLeftResult()
    {
        if (!_isReporting && CurrentBattleData is null && LeftResult.Find() is { } result)
            Report(result, defeatReason: "");
    }

    public static void ReturnToChart() => SceneLoader.LoadScene(SceneLoader.Campaign);

    /// <param name="campaign">Its chart is the one to return to.</param>
    internal void LeaveChart(CampaignData_t? campaign) => _campaignLastPlayed = campaign;

    /// <summary>The campaign whose chart the player returns to. It is handed out once.</summary>
    internal CampaignData_t? TakeCampaignLastPlayed()
    {
        CampaignData_t? campaign = _campaignLastPlayed;
        _campaignLastPlayed = null;
        return campaign;
    }

    /// <summary>The server books a result once, however often it is told.</summary>
    private void Report(CommitCampaignBattleRequest result, string defeatReason)
    {
        _isReporting = true;
        long rank = UserData.Instance.PlayerLevel;
        OnlineManager.ServiceConnection.RequestAsyncWithLoadIndicator(
            Commands.Campaign.CommitCampaignBattle,
            result,
            reply =>
            {
                End();
                if (reply.Success)
                    ShowEnd(reply, result.Battle!, defeatReason, isPromoted: UserData.Instance.PlayerLevel != rank);
                else
                    ShowFailure(reply.Error ?? "");
            },
            (code, what) =>
            {
                if (code.IsLost())
                {
                    Report(result, defeatReason);
                    return;
                }
                End();
                ShowFailure(what?.ToString() ?? code.ToString());
            }
        );

        void End()
        {
            _isReporting = false;
            LeftResult.Forget();
        }
    }

    /// <summary>Takes over a record as the server has it.</summary>
    internal static void Store(PlayerCampaignBattle stored)
    {
        if (GetBattleNode(stored.CampaignBattleId) is not { } battle)
            return;
        PlayerCampaignBattle record = Progress.Open(battle);
        (record.Result, record.Score, record.ScoreInfo) = (stored.Result, stored.Score, stored.ScoreInfo);
    }

    private static void ShowEnd(CommitCampaignBattleResponse reply, PlayerCampaignBattle outcome, string defeatReason, bool isPromoted)
    {
        Store(reply.Battle!);
        bool isWon = CampaignProgress.IsPassed(outcome);
        if (GameScene.Instance is not null)
            BattleFeedbackMgr.Instance.Feedback(isWon ? BattleFeedbackMgr.Trigger.victory : BattleFeedbackMgr.Trigger.defeat);
        Show(() =>
            PromptQueue
                .OfScene()
                .Add(() =>
                {
                    PVEBattleEndPopupPanel? panel = UiRoot.Open<PVEBattleEndPopupPanel>("PVEBattleEndPopUpPanel");
                    panel?.Refresh(reply, outcome, defeatReason, isPromoted);
                    return panel;
                })
        );
    }

    /// <summary>Nothing is left to do in a battle that has ended, so the message leads out of it.</summary>
    private static void ShowFailure(string reason) =>
        Show(() => GameUtil.Alarm(reason, GameScene.Instance is null ? null : ReturnToChart, noCloseBg: true));

    /// <summary>The player may have left the battle while the reply was on its way, or be on his way into port after a new login.</summary>
    internal static void Show(Action news)
    {
        if (
            GameScene.Instance is not null
            || MainUISwitchContrller.Instance.IsMainSceneExist
            || SceneLoader.loadedSceneName == SceneLoader.Campaign
        )
            news();
        else
            MainScene.OnStart += news;
    }

    private static void SetShipRewards(PVEBattleData run, PlayerItems? shipRewards, PlayerItems? bossShipRewards)
    {
        List<BattleWaveShipData_t> enemies = [.. run.BattleNodeData.Ships.Where(ship => ship.IsEnemy)];
        if (enemies.Count == 0)
            return;
        foreach (PlayerItem item in shipRewards?.Items ?? [])
            Load(Util.RandomItem(enemies)!, item);
        foreach (PlayerItem item in bossShipRewards?.Items ?? [])
            Load(enemies.FindLast(ship => ship.IsBoss) ?? enemies[^1], item);

        void Load(BattleWaveShipData_t ship, PlayerItem item)
        {
            run.ShipRewards.TryAdd(ship.ShipId, new PlayerItems());
            run.ShipRewards[ship.ShipId].Items.Add(item);
        }
    }
}
