/*
 * Moves a ship one physics step at a time. OnCreated takes the body and hull box from the ship and
 * sets the mass, drags and torque; each step then adds forces that read those values, and
 * afterwards pulls the hull back inside the map. Motor limit, drags and top speed depend on each
 * other, so new ship properties go through OnShipPropertyChanged and a change of medium through
 * TuneMotor. Once OnShipSink has run, Flood takes the place of motor, rudder and ballast.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>
/// Moves a ship by forces: buoyancy, quadratic drag, motor and rudder. They act only on the client that owns the ship, and on all
/// once she sinks.
/// </summary>
public sealed partial class ShipPhysics : ShipComponent, IContactListener
{
    /// <summary>A hull is never thrown further out of the water.</summary>
    public const float HighestRise = 0.1f;

    public const float SINKING_TIME_LENGTH = 30;

    private const float WaterDensity = 1000;

    public float massCenterY = -0.1f;

    /// <summary>Buoyancy cells along each side of the hull's box.</summary>
    public int samples = 2;

    private Body _body = null!;
    private Bounds _box;
    private WaterSurface? _water;
    private uint _shore;
    private float _dryMass,
        _floodedMass,
        _motorLimit,
        _drag,
        _backDrag,
        _torque;
    private bool _isMoored,
        _isSinking;
    private Vector3 _sinkingCentre;

    /// <summary>Rudder, from -1 (port) to 1 (starboard).</summary>
    public float Steer { get; set; }

    /// <summary>Gear: -1 astern, 0 stop, 1 half ahead, 2 full ahead.</summary>
    public float Stall { get; set; }

    /// <summary>In scene units per second; lower under water.</summary>
    public float TopSpeed { get; private set; }

    /// <summary>In scene units per second; negative astern.</summary>
    public float ForwardSpeed => Vector3.Dot(_body.Velocity, _body.Forward);

    /// <summary>The gear that keeps her at about this speed.</summary>
    public int GearInForce => (int)MathF.Round(2 * ForwardSpeed / TopSpeed);

    public float EnginePower { get; private set; }

    public bool IsMine
    {
        get;
        set
        {
            field = value;
            // Buoyancy acts only on the owner's client or on a wreck, so elsewhere gravity must be
            // off or the hull would fall. A wreck keeps it even if she changes hands.
            _body.UseGravity = value || _isSinking;
        }
    }

    /// <summary>Holds the ship where she is, as after the end of a battle.</summary>
    public bool IsFrozen
    {
        get;
        set
        {
            field = value;
            ApplyConstraints();
        }
    }

    public bool collisionHead { get; private set; }

    public bool collisionTail { get; private set; }

    public bool collisionOccur => collisionHead || collisionTail;

    public void ResetCollisionOccurState() => collisionHead = collisionTail = false;

    public void SetDefaultMassCenter() => _body.CentreOfMass = _box.Center + new Vector3(0, massCenterY, 0);

    public void MoveMassCenter(Vector3 offset) => _body.CentreOfMass += offset;

    public bool IsShore(Collider collider) => (_shore >> collider.Node.Layer & 1) != 0;

    void IContactListener.OnContactBegin(in Contact contact)
    {
        if (!IsShore(contact.Other))
            return;
        // The share of the length runs from about -0.5 at the stern to 0.5 at the bow, and the
        // outer quarters count as ends: 30 units ahead in a hull 100 long gives 0.3, a bow
        // contact. A contact amidships sets both flags to false.
        float along = _body.TruePose.ToInside(contact.Point).Z / _box.Size.Z;
        (collisionHead, collisionTail) = (along > 0.25f, along < -0.25f);
    }

    void IContactListener.OnContactEnd(in Contact contact)
    {
        if (IsShore(contact.Other))
            ResetCollisionOccurState();
    }

    protected override void OnCreated()
    {
        (_body, _box) = (Ship.Body, Ship.Model.Box);
        // The mass of water that would fill the whole box. A boat this heavy is neutral once the
        // box is fully under, which TrimBallast relies on for hovering.
        _floodedMass = _box.Size.X * _box.Size.Y * _box.Size.Z * WaterDensity;
        _shore = Engine.Layers.Mask("Terrain", "rock", "Trees", "Boundary");
        _water = Ship.Battle.Node.Get<WaterSurface>();
        _mapSize = Ship.Battle.MapSize;
        SetDefaultMassCenter();
        // The mass must be right before the first step: heave is hardly damped.
        OnShipPropertyChanged();
    }

    protected override void OnStep()
    {
        if (IsMine || _isSinking)
            ApplyForces();
        if (
            BattleManager.Mode != BattleManager.BattleMode.BATTLE_TUTORIAL
            && KeepOnMap(_body.Position) is var inside
            && inside != _body.Position
        )
            _body.Position = inside;
        if (_isSinking)
            return;
        if (_body.Position.Y > HighestRise)
            _body.Position = _body.Position with { Y = HighestRise };
        if (Ship.IsLocalPlayer)
            BrakeAtBorder();
    }

    private static float Square(float value) => value * value;

    private void OnShipPropertyChanged()
    {
        _dryMass = MathF.Max(GameUtil.GetGameMassByWorldMass(Ship.mass), 1);
        // A dived boat's mass belongs to TrimBallast and a wreck's to Flood; setting the dry mass
        // here would drive her up.
        if (Depth == 0 && !Ship.isUnderWater && !_isSinking)
            _body.Mass = _dryMass;
        // It is this limit, not the torque, that sets the rate of turn.
        _body.MaxAngularVelocity = Ship.maxTurningVelocity;
        TuneMotor();
        // Angular acceleration times inertia, with all the mass taken to lie half a length from
        // the middle: a rate of 0.2 in a time of 10, mass 1000 and length 20 give 0.02 * 1000 *
        // 100 = 2000. A turn time of zero gives no torque.
        _torque = Ship.maxTurnTime > 0 ? Ship.maxTurningVelocity / Ship.maxTurnTime * _body.Mass * Square(_box.Size.Z / 2) : 0;
    }

    /// <summary>Chooses the drag so that it equals the motor's full force at top speed.</summary>
    internal void TuneMotor()
    {
        EnginePower = Ship.isUnderWater ? Ship.enginePowerUnderWater : Ship.enginePower;
        TopSpeed = GameUtil.GetMpsByKt(Ship.isUnderWater ? Ship.maxVelocityUnderWater : Ship.maxVelocity);
        _isMoored = TopSpeed < 0.1f && BattleManager.Mode == BattleManager.BattleMode.PVE;
        // The speed is a divisor below and in the rudder's torque, so it must stay above zero. A
        // moored ship gets 1 and is held by ApplyConstraints instead.
        if (TopSpeed < 0.1f)
            TopSpeed = _isMoored ? 1 : 0.1f;
        ApplyConstraints();
        _motorLimit = GameUtil.GetGamePowerByHorsePower(EnginePower) / TopSpeed;
        _drag = _motorLimit / Square(TopSpeed);
        _backDrag = _motorLimit / Square(MathF.Max(GameUtil.GetMpsByKt(Ship.maxBackupVelocity), 0.1f));
    }

    private void ApplyConstraints() => _body.Frozen = (IsFrozen || _isMoored) && !_isSinking ? FrozenAxes.All : FrozenAxes.None;

    private void ApplyForces()
    {
        Pose hull = _body.TruePose;
        // Overwrites the gear, which stays at 0 after stopMove ends until it is set again. The
        // rudder order survives, as only the value passed to ApplyRudder becomes 0.
        if (Ship.stopMove)
            Stall = 0;
        ApplyBuoyancy(hull);
        ApplyDrag(hull);
        if (_isSinking)
        {
            Flood();
            return;
        }
        if (!IsHeadingOffMap())
            ApplyMotor(hull);
        ApplyRudder(hull, Ship.stopMove ? 0 : Steer);
        if (Ship.ShipType == GameShip.GameShipType.Submarine)
            TrimBallast(hull);
    }

    private void ApplyBuoyancy(in Pose hull)
    {
        Vector3 size = _box.Size;
        (float width, float length) = (size.X / samples, size.Z / samples);
        // A capsized wreck would divide by zero.
        float upright = MathF.Max(Vector3.Transform(Vector3.UnitY, hull.Rotation).Y, 0.2f);
        float lift = -Engine.Physics.Gravity.Y * (_water?.density ?? WaterDensity) * width * length;
        for (int i = 0; i < samples; i++)
        for (int j = 0; j < samples; j++)
        {
            Vector3 cell = hull.ToOutside(
                _box.Center + new Vector3(width * (i - samples * 0.5f + 0.5f), 0, length * (j - samples * 0.5f + 0.5f))
            );
            // Goes from the cell's centre straight down to the hull's bottom, a longer way when
            // she heels: at 60 degrees upright is 0.5 and the distance doubles.
            cell.Y -= size.Y / 2 / upright;
            float submerged = MathF.Min((_water?.GetHeightAtPoint(cell) ?? 0) - cell.Y, size.Y);
            _body.AddForceAt(new Vector3(0, submerged * lift, 0), cell);
        }
    }

    private void ApplyDrag(in Pose hull)
    {
        var velocity = Vector3.Transform(_body.Velocity, Quaternion.Conjugate(hull.Rotation));
        Vector3 force = -new Vector3(20 * _drag, 10 * _drag, velocity.Z >= 0 ? _drag : _backDrag) * velocity * Vector3.Abs(velocity);
        // Drag stops a motion; in one step it must not reverse it, or a hard ram makes the hull shake.
        Vector3 most = Vector3.Abs(velocity) * (_body.Mass / Engine.Time.StepLength);
        force = Vector3.Clamp(force, -most, most);
        (float y, float height) = (hull.Position.Y, _box.Size.Y);
        float submerged = Math.Clamp(height / 2 - y, 0, height);
        _body.AddForceAt(Vector3.Transform(force, hull.Rotation), hull.Position with { Y = y - height / 2 + submerged / 2 });
    }

    private void ApplyMotor(in Pose hull)
    {
        (float speed, float goal) = (ForwardSpeed, Stall * 0.5f * TopSpeed);
        // maxAcceleration divides the top speed, so it works as the time needed to reach that
        // speed, not as an acceleration.
        float push = TopSpeed / MathF.Max(Ship.maxAcceleration, 0.1f) * _body.Mass;
        // Below the goal, the force overcomes drag and accelerates; too fast ahead, it adds only
        // the braking that drag does not give. Otherwise it balances drag at the goal speed. With
        // a goal of -5 and a backup speed of 3, that is 25/9 of the motor's limit, so the clamp
        // below applies and she settles at 3 astern.
        float force = (goal - speed) switch
        {
            > 0.01f => MathF.Max(_drag * Square(goal), push + _drag * Square(speed)),
            < -0.01f => speed < 0 ? -_backDrag * Square(goal) : -MathF.Max(push - _drag * Square(speed), 0),
            _ => goal < 0 ? -_backDrag * Square(goal) : _drag * Square(goal),
        };
        bool isSubmerged = hull.Position.Y + _box.Size.Y / 2 < 0;
        // The push comes from near the stern. Under water it is level with the box's centre, close
        // to the default centre of mass, so it hardly pitches her.
        var screw = new Vector3(0, isSubmerged ? _box.Center.Y : -0.3f * _box.Size.Y, -0.45f * _box.Size.Z);
        _body.AddForceAt(_body.Forward * Math.Clamp(force, -_motorLimit, _motorLimit), hull.ToOutside(screw));
    }

    private void ApplyRudder(in Pose hull, float rudder)
    {
        _body.AddTorque(Vector3.Transform(Vector3.UnitY, hull.Rotation) * (_torque * ForwardSpeed / TopSpeed * rudder));
        // Low damping lets a ship under power reach her full rate of turn; with the rudder near
        // the middle or the engine stopped, high damping ends the swing.
        _body.AngularDrag = MathF.Abs(rudder) > 0.2f && Stall != 0 ? 0.01f : 1;
    }

    private void OnShipSink()
    {
        if (_isSinking)
            return;
        _isSinking = _body.UseGravity = true;
        ApplyConstraints();
        _body.Velocity = Vector3.Zero;
        // Lies off the middle to a random side and not above the origin, so the wreck heels over
        // as Flood shifts her weight there.
        _sinkingCentre = new Vector3(Engine.Random.NextSingle() - 0.5f, Engine.Random.NextSingle() * -0.5f, 0);
        Schedule(() => Node.SendUp("OnSinkEnd"), after: SINKING_TIME_LENGTH);
        if (Ship.IsLocalPlayer)
            GameSoundManager.Instance.PlayRandomBattleBGM();
    }

    private void Flood()
    {
        // Adds a tenth of the flooded mass per second, three times that mass in 30 seconds, while
        // the centre of mass covers about a tenth of its remaining way each second.
        float part = Engine.Time.StepLength * 0.1f;
        _body.Mass += part * _floodedMass;
        _body.CentreOfMass = Vector3.Lerp(_body.CentreOfMass, _sinkingCentre, part);
    }
}
