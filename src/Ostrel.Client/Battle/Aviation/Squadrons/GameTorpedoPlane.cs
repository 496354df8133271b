using System.Numerics;
using Keel;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using static Ostrel.Client.Battle.PlaneSteering;

namespace Ostrel.Client.Battle;

/// <summary>
/// Torpedo planes circle onto a run-in line along <see cref="FireDirection"/>, go down, and drop a fan of torpedoes: at the ordered
/// point, or where the fan will meet the ordered ship.
/// </summary>
public sealed class GameTorpedoPlane : GamePlane
{
    private const byte AttackPositionCall = 72,
        DirectionCall = 73;
    private const float DropHeight = 5,
        DropFall = 15,
        TurnSlack = 2,
        Reached = 1;

    private Vector3 _fireDirection,
        _rotateEndPosition,
        _attackPosition;
    private Vector3? _rotateBeginPosition;

    /// <summary>It is turning onto the run, whose start no longer moves.</summary>
    private bool _isOnCircle;

    /// <summary>Where the torpedoes will run. Unless it is set for a sortie, that is the line from the squadron to its target.</summary>
    public Vector3 FireDirection
    {
        get => _fireDirection;
        set
        {
            if (Heading(value) == _fireDirection)
                return;
            SetDirection(value);
            Tell(DirectionCall, _fireDirection);
        }
    }

    /// <summary>How far from a ship the torpedoes are dropped.</summary>
    public float DropDistance => GameUtil.GetGameLengthByWorldLength((float)Data.TorpedoDropDistance);

    private float TorpedoSpeed => GameUtil.GetTorpedoMpsByKt((float)Data.TorpedoVelocity);

    private float RunLength => AttackDistance - DropDistance;

    private GameShip? SeenTarget => TargetShip is { IsSeenByEnemy: true, isSunk: false } ship ? ship : null;

    /// <summary>Across a ship's course, from the side on which the planes are.</summary>
    public static Vector3 BeamRun(Vector3 planes, GameShip ship)
    {
        Vector3 starboard = Rotate(Heading(ship.Body.Forward), 90);
        return Vector3.Dot(starboard, ship.Body.Position - planes) < 0 ? -starboard : starboard;
    }

    public float GetTurnRadius() => TurnRadius(CruiseSpeed, turnSpeed) + TurnSlack;

    /// <summary>Where the torpedoes are to meet the ship, or else the ordered point.</summary>
    public Vector3 GetAimCirclePositionForUIDraw() =>
        TargetShip is not { } ship || !IsOutbound ? TargetPosition
        : _isOnCircle || State == PlaneState.Attacking ? _rotateEndPosition + _fireDirection * AttackDistance
        : ship.Node.Position + LeadOf(ship);

    public override Vector3 GetTargetPositionForUIDraw() =>
        IsOutbound && TargetShip is not null
            ? GetAimCirclePositionForUIDraw() - _fireDirection * AttackDistance
            : base.GetTargetPositionForUIDraw();

    public override Vector3 GetPlaneTargetPosition() =>
        State switch
        {
            PlaneState.Attacking => _attackPosition,
            PlaneState.Flying => GetFlyTargetPosition(),
            _ => base.GetPlaneTargetPosition(),
        };

    /// <summary>Where it joins the circle that leads onto the run, and from there on the run's start.</summary>
    public Vector3 GetFlyTargetPosition()
    {
        Vector3 here = Flat(Body.Position);
        if (!_isOnCircle)
        {
            _rotateEndPosition = Flat(
                SeenTarget is { } ship
                    ? ship.Body.Position + LeadOf(ship) - _fireDirection * AttackDistance
                    : TargetPosition - _fireDirection * RunLength
            );
            _rotateBeginPosition =
                _rotateBeginPosition is { } last && Vector3.Distance(here, last) < Reached ? null : CalculateRotateCircle(here);
            _isOnCircle = _rotateBeginPosition is null;
        }
        return (_rotateBeginPosition ?? _rotateEndPosition) with { Y = FlyHeight };
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        identity.On<Vector3>(AttackPositionCall, SyncPlaneAttackPosition);
        identity.On<Vector3>(DirectionCall, SyncPlaneAttackDirection);
        TargetChanged.Add(OnTargetChanged);
        StateChanged.Add(_ => SetDirection(IsOutbound ? _fireDirection : Vector3.Zero));
    }

    protected override void CheckFlyState()
    {
        if (Vector3.Distance(Flat(Body.Position), _rotateEndPosition) >= Reached)
            return;
        _attackPosition = (SeenTarget is null ? TargetPosition : _rotateEndPosition + _fireDirection * RunLength) with { Y = AttackHeight };
        Tell(AttackPositionCall, _attackPosition);
        BeginAttack(_rotateEndPosition with { Y = Body.Position.Y }, _attackPosition);
    }

    protected override void FireWeapon()
    {
        var fan = TorpedoFan.Of(Data);
        Vector3 origin = Body.Position with { Y = DropHeight },
            side = Rotate(_fireDirection, 90);
        for (int plane = 0; plane < Data.TeamAlivePlanes; plane++)
        {
            var heading = new Vector3(0, Angles.Wrap(Angles.YawOf(_fireDirection) + fan.Angle * fan.Slot(plane)), 0);
            Quaternion rotation = Angles.ToRotation(heading);
            HWCreater.Create(
                ProjectileKind.Torpedo,
                new SyncLaunchData_t
                {
                    ownerId = PlayerId,
                    WeaponLauncherId = PlaneId,
                    speed = TorpedoSpeed,
                    lifeTime = GameUtil.GetGameLengthByWorldLength((float)Data.TorpedoRange) / TorpedoSpeed,
                    targetEuler = heading,
                    position = origin + side * (fan.Width * fan.Slot(plane)),
                    rotation = rotation,
                    velocity = Vector3.Transform(new Vector3(0, -DropFall, CruiseSpeed / 2), rotation),
                }
            );
        }
        ReportAttack(BattleAttackType.plane_torpedo, Data.TorpedoDamage);
    }

    /// <summary>How far the ship sails from the moment the run's start is fixed: during the turn, the run and the torpedoes' way.</summary>
    private Vector3 LeadOf(GameShip ship)
    {
        Vector3 approach = ship.Body.Position - _fireDirection * AttackDistance - Body.Position;
        float turn =
            Angles.Between(Flat(_rotateBeginPosition is { } tangent ? tangent - Body.Position : approach), _fireDirection) / turnSpeed;
        return Flat(ship.Body.Velocity) * (turn + RunLength / (CruiseSpeed * AttackPace) + DropDistance / TorpedoSpeed);
    }

    /// <summary>The circle touches the run's start on the squadron's side. Null from inside it.</summary>
    private Vector3? CalculateRotateCircle(Vector3 here)
    {
        float radius = GetTurnRadius(),
            side = Vector3.Cross(_fireDirection, here - _rotateEndPosition).Y < 0 ? -1 : 1;
        Vector3 toCentre = _rotateEndPosition + Rotate(_fireDirection, side * 90) * radius - here;
        float distance = toCentre.Length();
        if (distance <= radius)
            return null;
        // Of the two tangents, only the one that has the centre on the inner side goes round the right way.
        float angle = MathF.Asin(radius / distance) * Angles.ToDegrees;
        return here + Rotate(toCentre / distance, -side * angle) * MathF.Sqrt(distance * distance - radius * radius);
    }

    private void SetDirection(Vector3 direction) => (_fireDirection, _rotateBeginPosition, _isOnCircle) = (Heading(direction), null, false);

    private void OnTargetChanged()
    {
        (_rotateBeginPosition, _isOnCircle) = (null, false);
        if (_fireDirection == Vector3.Zero)
            FireDirection = Heading(TargetPoint - Body.Position) is var line && line != Vector3.Zero ? line : Body.Forward;
    }

    private void SyncPlaneAttackPosition(Vector3 position)
    {
        if (Accepts(position))
            _attackPosition = position;
    }

    private void SyncPlaneAttackDirection(Vector3 direction)
    {
        if (Accepts(direction))
            SetDirection(direction);
    }
}
