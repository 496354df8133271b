using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Sails to the target, or without one to the target position.</summary>
[TaskGroup(RobotSenses.ShipAI)]
public sealed class Seek : ShipMovement
{
    public Shared<Node> target = new();
    public Shared<Vector3?> targetPosition = new();

    private bool _dynamicTarget;

    private Vector3 Goal =>
        _dynamicTarget && target.Present is { } enemy ? enemy.Position with { Y = Node.Position.Y } : targetPosition.Value ?? default;

    protected override void OnEnter()
    {
        base.OnEnter();
        _dynamicTarget = target.Present is not null;
        Destination = Goal;
    }

    protected override BehaviorStatus OnTick()
    {
        if (Vector3.Distance(Node.Position, Destination) < Arrival)
            return BehaviorStatus.Success;
        Destination = Goal;
        return BehaviorStatus.Running;
    }
}

/// <summary>Like <see cref="Seek"/>, but leaves the way of steering as it finds it.</summary>
[TaskGroup(RobotSenses.ShipAI)]
public sealed class MoveTo : ShipAction
{
    /// <summary>The square of the distance at which the ship has arrived.</summary>
    public float arriveDistance = 5;
    public Shared<Node> target = new();
    public Shared<Vector3?> targetPosition = new();

    protected override void OnEnter()
    {
        if (target.Present is null && targetPosition.Value is null)
            Log.Default.Error("Error: A MoveTowards target value is not set.");
    }

    protected override BehaviorStatus OnTick()
    {
        Vector3 goal = target.Present?.Position ?? targetPosition.Value ?? default;
        if (Vector3.DistanceSquared(Node.Position, goal) < arriveDistance)
            return BehaviorStatus.Success;
        Ship.Helm.TargetPosition = goal;
        return BehaviorStatus.Running;
    }
}

/// <summary>Sails to where the nearest enemy was when the leg began, spotted or not. Fails on arrival.</summary>
[TaskGroup(RobotSenses.ShipAI)]
public sealed class Patrol : ShipMovement
{
    private const float Reach = 2000,
        DeepestFound = -2;

    [LayerNames]
    public string[] targetLayer = ["EnemyShip"];
    public Shared<Node> buffTarget = new();

    private readonly List<Collider> _found = [];
    private bool _findTarget;

    protected override void OnEnter()
    {
        Engine.Physics.OverlapSphere(Node.Position, Reach, _found, Ship.Mask(targetLayer));
        Node? nearest = null;
        foreach (Collider collider in _found)
            if (
                Ship.EnemyAt(collider) is { Node: { Position.Y: >= DeepestFound } other }
                && (nearest is null || Node.DistanceTo(other) < Node.DistanceTo(nearest))
            )
                nearest = other;
        _findTarget = nearest is not null;
        if (nearest is null)
            return;
        base.OnEnter();
        Destination = nearest.Position;
    }

    protected override BehaviorStatus OnTick() =>
        buffTarget.Present is null && _findTarget && Vector3.Distance(Node.Position, Destination) < Arrival
            ? BehaviorStatus.Failure
            : BehaviorStatus.Running;

    protected override void OnContact(in Contact contact) => OnEnter();
}

/// <summary>Circles the target at about two fifths of the weapons' range, which keeps all turrets bearing. Fails without a target.</summary>
[TaskGroup(RobotSenses.ShipAI)]
public sealed class CircleTarget : ShipAction
{
    /// <summary>Degrees round the circle: on in the same sense if there is water, else back.</summary>
    private static readonly float[] s_steps = [30, 60, 90, 120, -30, -60, -90, -120];

    public Shared<Node> target = new();
    public float minRange = 5;

    private float _circleRadius;

    protected override void OnSetUp() =>
        _circleRadius = MathF.Max(minRange, Ship.WeaponRange * float.Lerp(0.35f, 0.45f, Engine.Random.NextSingle()));

    protected override BehaviorStatus OnTick()
    {
        Node? enemy = target.Present;
        Ship.Helm.Stall = (enemy, Ship.ShipType) switch
        {
            (not null, GameShip.GameShipType.Battleship) => 1,
            (not null, GameShip.GameShipType.Submarine) => 0,
            _ => AIMoveController.FullAhead,
        };
        Ship.Helm.SetAgentSpeed(Ship.Helm.Stall);
        if (enemy is null)
            return BehaviorStatus.Failure;
        Ship.Helm.TargetPosition = NextPoint(enemy.Position with { Y = 0 });
        return BehaviorStatus.Running;
    }

    private Vector3 NextPoint(Vector3 centre)
    {
        Vector3 outwards = Node.Position with { Y = 0 } - centre,
            point = default;
        float sense = Vector3.Cross(outwards, Node.Forward).Y < 0 ? -1 : 1,
            bearing = Angles.YawOf(outwards);
        foreach (float step in s_steps)
        {
            point = centre + Vector3.Transform(Vector3.UnitZ * _circleRadius, Angles.ToRotation(0, bearing + sense * step));
            if (Ship.Helm.Waters is not { } waters)
                break;
            if (waters.TryNearest(point, 1, out Vector3 afloat))
                return afloat;
        }
        return point;
    }
}

/// <summary>Follows the corners of the path to a pick-up. Fails when it has arrived or the pick-up is gone.</summary>
[TaskGroup(RobotSenses.ShipAI)]
public sealed class GoToEatBuff : ShipMovement
{
    public Shared<Node> buffTarget = new();
    public float nextWaypointDistance = 2;

    private readonly List<Vector3> _path = [];
    private int _currentWaypoint;

    protected override void OnEnter()
    {
        _currentWaypoint = 0;
        _path.Clear();
        if (buffTarget.Present is not { } pickUp)
            return;
        if (Ship.Helm.Waters?.FindPath(Node.Position, pickUp.Position, _path) is null)
            _path.Add(pickUp.Position);
        else if (_path.Count > 0)
            // The first corner is where the ship is: by the next tick she has left it behind, and would turn back for it.
            _path.RemoveAt(0);
    }

    protected override BehaviorStatus OnTick()
    {
        if (buffTarget.Present is null || _currentWaypoint >= _path.Count)
            return BehaviorStatus.Failure;
        Destination = _path[_currentWaypoint] with { Y = Node.Position.Y };
        if (Vector3.Distance(Node.Position, Destination) < nextWaypointDistance)
            _currentWaypoint++;
        return BehaviorStatus.Running;
    }

    protected override void OnContact(in Contact contact)
    {
        if (Ship.Physics.IsShore(contact.Other))
            OnEnter();
    }
}

/// <summary>Runs from the target, or from whoever hits the ship next, until half a minute has passed without a hit.</summary>
public sealed class AwayFromHarm : ShipMovement
{
    private const int QuietTicks = 30;

    public Shared<Node> target = new();
    public Shared<bool> BeingAttacked = new();

    private int _countdown;

    protected override void OnEnter()
    {
        base.OnEnter();
        (_countdown, Ship.Hull.AttackerTranform, BeingAttacked.Value) = (QuietTicks, null, true);
    }

    protected override BehaviorStatus OnTick()
    {
        if (Ship.HostileAttacker is { } attacker)
            (target.Value, Ship.Hull.AttackerTranform, _countdown) = (attacker, null, QuietTicks);
        if (target.Present is not { } enemy || enemy.Get<GameShip>() is { isSunk: true } || _countdown-- < 0)
            return BehaviorStatus.Success;
        Destination = Node.Position + Vector3.Normalize(Node.Position - enemy.Position) * GameUtil.GetGameLengthByWorldLength(1);
        return BehaviorStatus.Running;
    }

    protected override void OnExit()
    {
        base.OnExit();
        BeingAttacked.Value = false;
    }
}
