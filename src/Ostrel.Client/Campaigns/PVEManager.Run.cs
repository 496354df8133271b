using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;
using Ostrel.Rules.Campaigns;

namespace Ostrel.Client.Campaigns;

/// <remarks>Carries a battle from its start to its commit.</remarks>
public sealed partial class PVEManager
{
    private CampaignData_t? _campaignLastPlayed;

    public enum BattleResult
    {
        BattleWin,
        BattleLose,
        BattleEscape,
        Unknown,
    }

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
            RequestId = Random.Shared.NextInt64(1, long.MaxValue),
        };
        Commands.Campaign.BeginCampaignBattle.Insist(
            request,
            reply =>
            {
                Progress.Open(battle).DayEnterCount++;
                PVEBattleData run = Prepare(battle, flagship, escort);
                (run.RecordId, run.FriendShip) = (reply.RecordId, loan);
                SetShipRewards(run, reply.ShipRewards, reply.BossShipRewards);
                Enter(run);
            },
            Requests.ShowRefusal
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

    /// <summary>Reports a victory or a defeat to the server and shows what it has paid. Any other result is not reported.</summary>
    public void OnPVEBattleEnd()
    {
        if (CurrentBattleData is not { Result: BattleResult.BattleWin or BattleResult.BattleLose } run)
            return;
        bool isWon = run.Result == BattleResult.BattleWin;
        var request = new CommitCampaignBattleRequest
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
        request.PlayerShipIds.AddRange(
            run.FrigatesIdList.Prepend(run.FlagShipId).Select(UserData.Instance.GetShipByProto).OfType<PlayerShip>().Select(ship => ship.Id)
        );
        Log.Default.InfoFormat("battleid{0}, result{1}, score{2}", run.BattleId, run.Result, run.BattleScore);
        long rank = UserData.Instance.PlayerLevel;
        Commands.Campaign.CommitCampaignBattle.Insist(
            request,
            reply => ShowEnd(reply, request.Battle, run.DefeatReason, isPromoted: UserData.Instance.PlayerLevel != rank),
            ShowFailure
        );
    }

    public static void ReturnToChart() => SceneLoader.LoadScene(SceneLoader.Campaign);

    /// <summary>The campaign whose chart the player returns to after a battle. It is handed out once.</summary>
    internal CampaignData_t? TakeCampaignLastPlayed()
    {
        CampaignData_t? campaign = _campaignLastPlayed;
        _campaignLastPlayed = null;
        return campaign;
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
        // The player may have left the battle while the reply was on its way.
        if (GameScene.Instance is null)
            return;
        bool isWon = CampaignProgress.IsPassed(outcome);
        BattleFeedbackMgr.Instance.Feedback(isWon ? BattleFeedbackMgr.Trigger.victory : BattleFeedbackMgr.Trigger.defeat);
        UiRoot.Open<PVEBattleEndPopupPanel>("PVEBattleEndPopUpPanel")?.Refresh(reply, outcome, defeatReason, isPromoted);
    }

    /// <summary>Nothing is left to do in a battle that has ended, so the message leads out of it.</summary>
    private static void ShowFailure(string reason) =>
        GameUtil.Alarm(reason, GameScene.Instance is null ? null : ReturnToChart, noCloseBg: true);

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
