using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <summary>What outlives a battle scene: the choices made before it loads and what the result screens need after it.</summary>
internal sealed class BattleSession
{
    public static BattleSession Current => Scope.Login.Get<BattleSession>();

    public BattleManager.BattleMode Mode { get; set; } = BattleManager.BattleMode.Unknown;

    public PVPBattleController.Mode PvpMode { get; set; }

    /// <summary>The match whose summary the result screens wait for.</summary>
    public long LastEndBattleInstanceId { get; set; }

    /// <summary>The summaries that the player has not looked at.</summary>
    public List<BattleSummarize> Summaries { get; } = [];

    public long DesignatedBattleId { get; set; }

    public bool IsAutoCombat { get; set; }

    public int AutoCombatCount { get; set; }

    public Dictionary<long, List<BattleMedal>> Medals { get; } = [];

    public SkirmishSetup? Skirmish { get; set; }
}
