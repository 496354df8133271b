using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Modes;

/// <summary>Keeps the totals of a run of automatic battles, across scenes and restarts, and shows them in the hub when it is over.</summary>
public sealed class SimulationGameManager
{
    private const string Count = "SimulationCombatCount",
        Experience = "SimulationCombatEaringsExp",
        ShipId = "SimulationShipId",
        FinishTime = "SimulationFinishTimeAt";

    public static SimulationGameManager Instance => Scope.Login.Get<SimulationGameManager>();

    /// <summary>The run has ended and its totals are due.</summary>
    public bool SimulationMatchFinished { get; set; }

    private long this[string name]
    {
        get => Engine.Current.Preferences.GetWhole(name + UserData.Instance.Info?.Id);
        set => Engine.Current.Preferences.Set(name + UserData.Instance.Info?.Id, value);
    }

    public static bool IsSimulation(BattleSummarize summary) =>
        GameDataManager.ShareManager.GetBattleMode(summary.BattleId) == BattleModes.Simulation;

    public void ResetCombatCountAndEarings() => this[Count] = this[Experience] = 0;

    /// <summary>Counts a battle of the run. The run ends with its last battle, without gold for repairs, or when the player has left.</summary>
    public void CheckSummarzie(BattleSummarize summarize)
    {
        if (!IsSimulation(summarize))
            return;
        if (BattleManager.Instance is null || --BattleManager.AutoCombatCount <= 0 || summarize.Own.LackRepairGold != 0)
            SimulationMatchFinished = true;
        this[Count]++;
        this[Experience] += summarize.OwnRewards.ShipExperience;
        this[ShipId] = summarize.Own.PiShipId;
        this[FinishTime] = summarize.EndAt;
    }

    public void CheckToShowTotalSummarize()
    {
        if (!SimulationMatchFinished)
            return;
        SimulationMatchFinished = false;
        if (this[Count] > 0 && GameDataManager.ShareManager.GetShipProto(this[ShipId]) is { } ship)
            UiRoot
                .Open<SimulationGameSummarizeView>("SimulationGameSummarize")
                ?.SetData(ship, this[FinishTime], this[Count], this[Experience]);
        ResetCombatCountAndEarings();
    }
}
