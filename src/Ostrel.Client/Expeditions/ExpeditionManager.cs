using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;
using Ostrel.Client.Shop;
using Ostrel.Client.Tutorials;
using Ostrel.Rules.Expeditions;

namespace Ostrel.Client.Expeditions;

/// <summary>The player's expeditions. Ships and items change by the server's pushes, which come before each reply.</summary>
public sealed class ExpeditionManager
{
    public const string Changed = "PlayerExpeditionsChanged",
        Dot = "refreshExpedition";

    private static readonly FromTables<ExpeditionRules> s_rules = new(() =>
        new(
            ExpeditionTables.Read(GameTables.Rows),
            ClientConfig.GetValue(ExpeditionRules.Option),
            GameTables.Catalogue,
            GameTables.Rules.Sailors
        )
    );

    private readonly List<long> _returns = [];

    public enum ExpeditionStatus
    {
        CanJoin,
        Inprogress,

        /// <summary>The reward waits.</summary>
        ExpeditionEnd,
    }

    public static ExpeditionManager Instance => Scope.Login.Get<ExpeditionManager>();

    public static ExpeditionRules Rules => s_rules.Value;

    /// <summary>How many expeditions may run at once.</summary>
    public static long Limit => VipManager.GetPrivilegeValue(PrivilegeId.ExpeditionTeamCount);

    /// <summary>Includes those that have ended and whose reward waits.</summary>
    public List<PlayerExpedition> PlayerExpeditions { get; private set; } = [];

    public long FreeTeams => Math.Max(0, Limit - PlayerExpeditions.Count);

    public bool HasReward => PlayerExpeditions.Exists(static record => TimeLeft(record) == 0);

    /// <summary>True when the player's rank has opened expeditions, in spite of the name.</summary>
    public static bool IsExpeditionLocked() =>
        UserData.Instance.PlayerLevel >= GameGuideManager.GetDicUnlockLevelByKeyName(GameGuideManager.RankUnlockKeyName.Expedition);

    /// <summary>Milliseconds until the ships are back.</summary>
    public static long TimeLeft(PlayerExpedition record) => ExpeditionRules.TimeLeft(record, OnlineManager.ServerNowTimestamp);

    public PlayerExpedition? RecordOf(ExpeditionData expedition) => PlayerExpeditions.Find(record => record.ExpeditionId == expedition.Id);

    public ExpeditionStatus StatusOf(ExpeditionData expedition) =>
        RecordOf(expedition) is not { } record ? ExpeditionStatus.CanJoin
        : TimeLeft(record) > 0 ? ExpeditionStatus.Inprogress
        : ExpeditionStatus.ExpeditionEnd;

    public void InitPlayerExpeditions() =>
        OnlineManager.ServiceConnection.RequestAsyncWithLoadIndicator<PlayerExpeditions>(
            Commands.Expedition.GetPlayerExpeditions.Name,
            null,
            Replace
        );

    /// <summary>Takes over what the server has, and watches for ships that come back.</summary>
    public void Replace(PlayerExpeditions news)
    {
        PlayerExpeditions = news.expeditions;
        _returns.ForEach(static key => Timeout.Instance.Remove(key));
        _returns.Clear();
        foreach (PlayerExpedition record in PlayerExpeditions)
            if (TimeLeft(record) is > 0 and var left)
                _returns.Add(Timeout.Instance.Add(left, OnReturn));
        NotificationCenter.DefaultCenter.Announce(Changed);
        TipsManager.Instance.Refresh(Dot);
    }

    public void Begin(ExpeditionData expedition, IEnumerable<PlayerShip> ships, Action done)
    {
        var request = new BeginExpeditionRequest { ExpeditionId = (int)expedition.Id };
        request.PlayerShipIds.AddRange(ships.Select(ship => ship.Id));
        Commands.Expedition.BeginExpedition.Ask(request, _ => Refresh(done));
    }

    public void FinishNow(ExpeditionData expedition, Action done) =>
        Commands.Expedition.DirectFinishExpedition.Ask(new ProtoInt32 { Value = (int)expedition.Id }, _ => Refresh(done));

    public void Collect(ExpeditionData expedition, Action<ExpeditionyRewardResponse> done) =>
        Commands.Expedition.ReceiveExpeditionyReward.Ask(
            new ProtoInt32 { Value = (int)expedition.Id },
            reply => Refresh(() => done(reply))
        );

    /// <summary>During a battle nothing is shown; the dot is there when the player is back.</summary>
    private static void OnReturn()
    {
        TipsManager.Instance.Refresh(Dot);
        if (BattleManager.Instance is null)
            GameUtil.Infor("ExpeditionPushTips");
    }

    private void Refresh(Action then)
    {
        InitPlayerExpeditions();
        then();
    }
}
