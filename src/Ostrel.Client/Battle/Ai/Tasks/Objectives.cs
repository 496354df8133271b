using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>A movement towards the places that a battle is about.</summary>
public abstract class ObjectiveMovement : ShipMovement
{
    protected static bool IsSprintRace =>
        BattleManager.Mode == BattleManager.BattleMode.PVP && PVPBattleController.PVPMode == PVPBattleController.Mode.Sprint_race;

    protected List<CaptureArea> Areas => Engine.Singles.Need<BattleDataManager>().GetCaptureAreaList();

    /// <summary>The centre of the nearest area that the robot's side does not hold.</summary>
    protected Vector3? AreaToTake()
    {
        Vector3? nearest = null;
        foreach (CaptureArea area in Areas)
            if (area.OwnerAlliance != Ship.Alliance)
                nearest = Nearer(nearest, area.Position);
        return nearest;
    }

    protected Vector3 Nearer(Vector3? known, Vector3 other) =>
        known is { } first && Vector3.Distance(Node.Position, first) <= Vector3.Distance(Node.Position, other) ? first : other;
}

/// <summary>Sails to the map's nearest patrol point; in a sprint race to the enemy's flag.</summary>
public sealed class GoToBattleArea : ObjectiveMovement
{
    private List<Vector3>? _points;

    protected override void OnEnter()
    {
        base.OnEnter();
        string field = OnlineManager.ShareManager().BattleData?.FieldKeyname ?? "";
        _points ??= Engine.Singles.Need<BattleDataManager>().GetBattleAreaBySceneName(field);
        // The open sea of the tests is no map.
        if (_points.Count == 0 && Engine.Singles.Get<SeaMap>() is not null)
            Log.Default.Error("Error : no battleArea sceneKeyName : " + field);
    }

    protected override BehaviorStatus OnTick()
    {
        Vector3? nearest = null;
        if (IsSprintRace && Areas.Count > 0)
            nearest = AreaToTake();
        else
            foreach (Vector3 point in _points!)
                nearest = Nearer(nearest, point);
        Destination = nearest ?? Destination;
        return BehaviorStatus.Running;
    }
}

/// <summary>Sails to the nearest circle that is not yet its side's, and guards the first once all are.</summary>
public sealed class GoToCaptureCircle : ObjectiveMovement
{
    protected override BehaviorStatus OnTick()
    {
        Destination = AreaToTake() ?? (IsSprintRace || Areas.Count == 0 ? Destination : Areas[0].Position);
        return BehaviorStatus.Running;
    }
}
