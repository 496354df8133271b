/*
 * Decides whether each star of a campaign battle is earned. StarConditions.Create picks a class by
 * the condition's type and GetCondition then sets Mission, so nothing here may read Mission while
 * it is constructed. The panel reads Text, built from Progress, and GetState. Elapsed time and
 * lowest durability build up through CheckCondition; the other conditions ask the battle afresh.
 */
using Ostrel.Client.Battle;

namespace Ostrel.Client.Campaigns;

internal sealed class KillAllCondition : PveStarCondition
{
    protected override string Progress => Mission.Fleet.GetPveInfo() is var (sunk, all) ? $"{sunk}/{all}" : "";

    public override bool GetState() => Mission.Fleet.GetPveInfo() is var (sunk, all) && sunk == all;
}

internal sealed class KilltEnmyNumCondition(long count) : PveStarCondition
{
    protected override string Progress => $"{Mission.Fleet.EnemiesSunk}";

    public override bool GetState() => Mission.Fleet.EnemiesSunk >= count;
}

internal sealed class KillTargetEnmyCondition(long shipId) : PveStarCondition
{
    public override bool GetState() => Mission.Fleet.IsAiShipDead(shipId);
}

internal sealed class CostTimeCondition(double minutes) : PveStarCondition
{
    /// <summary>
    /// Counts calls to CheckCondition, not clock time, so it is right only while that runs once a
    /// second.
    /// </summary>
    private int _seconds;

    protected override string Progress => $"{_seconds / 60}:{_seconds % 60:00}";

    /// <summary>The opening lines cost no time, nor does a film: the player cannot fight meanwhile.</summary>
    public override void CheckCondition() => _seconds += Mission.Battle.IsCountingDown && !Mission.Screen.Cinema.IsPlaying ? 1 : 0;

    /// <summary>
    /// The limit itself is too late: 1.5 minutes gives 90, so 89 earns the star and 90 does not.
    /// </summary>
    public override bool GetState() => _seconds < (int)(minutes * 60);
}

/// <summary>The lowest durability counts: a repair does not bring the star back.</summary>
internal sealed class LeftBloodCondition(double fraction) : PveStarCondition
{
    private double _lowest = 1;

    protected override string Progress => $"{Math.Round(_lowest * 100)}%";

    /// <summary>
    /// Rounds to whole percents before comparing, so 0.504 is kept as 0.5 and fails a fraction of
    /// 0.5. A missing ship counts as 0, for good.
    /// </summary>
    public override void CheckCondition() => _lowest = Math.Min(_lowest, Math.Round(GameShip.playerShip?.DurabilityRate ?? 0, 2));

    public override bool GetState() => _lowest > fraction;
}

internal sealed class FlagShipLeftBloodCondition(double points) : PveStarCondition
{
    private static double Left => GameShip.playerShip?.ShipData?.Durability ?? 0;

    protected override string Progress => $"{Left:0}/{points:0}";

    public override bool GetState() => Left > points;
}

internal sealed class FriendShipBloodCondition(long shipId, double fraction) : PveStarCondition
{
    protected override string Progress => $"{Percent}%";

    private double Percent =>
        Mission.Fleet.IsAiShipDead(shipId) ? 0 : Math.Round((Mission.Fleet.GetEnmyGameShip(shipId)?.DurabilityRate ?? 1) * 100);

    /// <summary>
    /// Rounding removes floating-point noise: 0.55 * 100 gives 55.00000000000001, which a ship at
    /// 55 would miss.
    /// </summary>
    public override bool GetState() =>
        Mission.Fleet.GetEnmyGameShip(shipId) is { isSunk: false } && Percent >= Math.Round(fraction * 100, 6);
}

internal sealed class FriendShipAlivCondition(long shipId) : PveStarCondition
{
    public override bool IsLeadTofailure => true;

    public override string Failure => Localized.Text("mission_friend_sunk", PVEManager.GetEnmyShipName(shipId));

    public override bool GetState() => !Mission.Fleet.IsAiShipDead(shipId);
}

internal sealed class GotoTargetAreaCondition : PveStarCondition
{
    /// <summary>
    /// In a mission that is no PVEBattle the cast gives null, and the star stays unmet.
    /// </summary>
    public override bool GetState() =>
        (Mission as PVEBattle)?.ActionController.IsSpecialActionFinished(PVEActionData.ActionType.AddTriggerArea) == true;
}

internal sealed class AliveToEndCondition : PveStarCondition
{
    public override bool GetState() => !Mission.Battle.IsMyShipSunk() && Mission.Battle.RestTime == 0;
}
