using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>The robot's ship burns, leaks or has a breakdown.</summary>
[TaskGroup(RobotSenses.ShipAI)]
public sealed class CheckInjured : ShipCondition
{
    protected override bool Holds() => Ship.ShipData?.HasDebuff() == true;
}

/// <summary>The robot's ship is spotted.</summary>
[TaskGroup(RobotSenses.ShipAI)]
public sealed class CheckVisiable : ShipCondition
{
    protected override bool Holds() => Ship.Lighten;
}

/// <summary>The robot's ship is not spotted.</summary>
public sealed class CheckIfLighten : ShipCondition
{
    protected override bool Holds() => !Ship.Lighten;
}

[TaskGroup(RobotSenses.ShipAI)]
public sealed class CheckIfEnemyUnderWater : ShipCondition
{
    protected override bool Holds() => true;
}

/// <summary>An enemy is within the radius. Destroyers and submarines use the reach of their depth charges or mines instead.</summary>
[TaskGroup(RobotSenses.ShipAI)]
public sealed class CheckIfEnemyNearby : ShipCondition
{
    [LayerNames]
    public string[] TargetLayer = ["EnemyShip"];

    /// <summary>Only a submerged submarine counts.</summary>
    public bool SubmarineEnemy;
    public float Radius;

    private readonly List<Collider> _found = [];

    protected override bool Holds()
    {
        float radius = Ship.ShipType switch
        {
            GameShip.GameShipType.Destroyer => Ship.depthExplosionRadius,
            GameShip.GameShipType.Submarine => 2 * Ship.mineExplosionRadius,
            _ => Radius,
        };
        Engine.Physics.OverlapSphere(Node.Position, radius, _found, Ship.Mask(TargetLayer));
        foreach (Collider collider in _found)
            if (
                Ship.EnemyAt(collider) is { } enemy
                && (!SubmarineEnemy || enemy is { ShipType: GameShip.GameShipType.Submarine, Node.IsSurfaced: false })
            )
                return true;
        return false;
    }
}

/// <summary>Finds a pick-up to collect.</summary>
[TaskGroup(RobotSenses.ShipAI)]
public sealed class CheckIfBuffNearby : ShipCondition
{
    [LayerNames]
    public string[] buffTargetLayer = [];
    public float scanRange;
    public Shared<Node> buffTarget = new();

    private readonly List<Collider> _found = [];

    protected override bool Holds()
    {
        Engine.Physics.OverlapSphere(Node.Position, scanRange, _found, Ship.Mask(buffTargetLayer), triggers: true);
        buffTarget.Value = _found.Count > 0 ? _found[0].Node : null;
        return _found.Count > 0;
    }
}

/// <summary>Hands out the convoy's next waypoint and fails; after the last one the battle is won.</summary>
[TaskGroup(RobotSenses.ShipAI)]
public sealed class CheckIfConvoyedLineFinished : ShipCondition
{
    public Shared<Vector3?> targetPosition = new();

    private readonly Queue<Vector3> _convoyedLinePoints = new([new Vector3(900, 0, 1900)]);

    protected override bool Holds()
    {
        if (_convoyedLinePoints.TryDequeue(out Vector3 next))
        {
            targetPosition.Value = next;
            return false;
        }
        Ship.Battle.ConvoyArrived.Raise();
        return true;
    }
}

public sealed class CheckIfHalfTimeLater : ShipCondition
{
    protected override bool Holds() => Ship.Battle.ElapsedTime >= Ship.Battle.RestTime;
}

/// <summary>Holds during the first three minutes of a match, and throughout a campaign battle.</summary>
public sealed class CheckIfThreeMinLater : ShipCondition
{
    protected override bool Holds() => BattleManager.Mode == BattleManager.BattleMode.PVE || Ship.Battle.ElapsedTime <= 180;
}
