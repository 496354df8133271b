using System.Numerics;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Keel;

/// <summary>World axes along and about which a body cannot move.</summary>
[Flags]
public enum FrozenAxes
{
    None = 0,
    X = 1,
    Y = 2,
    Z = 4,
    AboutX = 8,
    AboutY = 16,
    AboutZ = 32,
    Position = X | Y | Z,
    Rotation = AboutX | AboutY | AboutZ,
    All = Position | Rotation,
}

/// <summary>A rigid body: moves its node by forces and contacts. Its shape is the colliders on the node and below it.</summary>
/// <remarks>
/// During a step the node has the true pose. During a frame it shows a pose between the last two steps, so that motion is
/// smooth at any frame rate; <see cref="Position"/> and <see cref="Rotation"/> are always the true ones.
/// </remarks>
public sealed partial class Body : Component
{
    private const float LeastMass = 1e-6f;

    private float _mass = 1;
    private Vector3 _force,
        _torque;

    /// <summary>The inertia of a mass of 1 about the body's own axes.</summary>
    private Vector3 _unitInertia = Vector3.One;
    private bool _massChanged,
        _shapeChanged;

    public float Mass
    {
        get => _mass;
        set
        {
            _massChanged |= _mass != value;
            _mass = MathF.Max(value, LeastMass);
        }
    }

    /// <summary>In the node's space. Moving it leaves the node where it is.</summary>
    public Vector3 CentreOfMass { get; set; }

    /// <summary>The part of its velocity that the body loses in a second.</summary>
    public float Drag { get; set; }

    public float AngularDrag { get; set; }

    public float MaxVelocity { get; set; } = float.PositiveInfinity;

    /// <summary>In radians a second.</summary>
    public float MaxAngularVelocity { get; set; } = float.PositiveInfinity;

    public float Friction { get; set; } = 0.2f;

    public bool UseGravity { get; set; } = true;

    public FrozenAxes Frozen { get; set; }

    /// <summary>Moves only when its pose is set. It pushes other bodies as if it had <see cref="Velocity"/>.</summary>
    public bool IsKinematic { get; set; }

    /// <summary>Of the centre of mass.</summary>
    public Vector3 Velocity { get; set; }

    /// <summary>About the world's axes, in radians a second.</summary>
    public Vector3 AngularVelocity { get; set; }

    public Vector3 WorldCentreOfMass => TruePose.ToOutside(CentreOfMass);

    internal List<Collider> Colliders { get; } = [];

    /// <summary>The solver's body; null while this one is hidden.</summary>
    internal RigidBody? Solved { get; private set; }

    /// <summary>Acts through the centre of mass during the next step.</summary>
    public void AddForce(Vector3 force) => _force += force;

    /// <summary>Acts at a point of the world during the next step.</summary>
    public void AddForceAt(Vector3 force, Vector3 point)
    {
        _force += force;
        _torque += Vector3.Cross(point - WorldCentreOfMass, force);
    }

    public void AddTorque(Vector3 torque) => _torque += torque;

    protected override void OnShown()
    {
        Solved = Engine.Physics.Add(this);
        _massChanged = _shapeChanged = true;
        StartAtNode();
        AttachCollidersAnew();
    }

    protected override void OnHidden()
    {
        Engine.Physics.Remove(this, Solved!);
        Solved = null;
        _force = _torque = default;
        AttachCollidersAnew();
    }

    internal void MarkShapeChanged() => _shapeChanged = true;

    /// <summary>
    /// Turns the step's forces into velocity and hands the result to the solver. The solver's own forces act one step
    /// late, which makes a floating body bounce for ever.
    /// </summary>
    internal void Submit(Vector3 gravity, float step)
    {
        RigidBody solved = Solved!;
        UpdateMass(solved);
        if (!IsKinematic)
            Accelerate(gravity, step);
        _force = _torque = default;

        MotionType motion = IsKinematic ? MotionType.Kinematic : MotionType.Dynamic;
        if (solved.MotionType != motion)
            solved.MotionType = motion;
        if (Frozen != _submittedFrozen)
            solved.AllowedMotion = Allowed(_submittedFrozen = Frozen);
        if (_wasMoved || IsKinematic || CentreOfMass != _submittedCentre)
        {
            solved.Position = WorldCentreOfMass;
            solved.Orientation = _rotation;
            (_wasMoved, _submittedCentre) = (false, CentreOfMass);
        }
        solved.Friction = Friction;
        solved.Velocity = Velocity;
        solved.AngularVelocity = AngularVelocity;
    }

    internal void TakeResult()
    {
        if (IsKinematic)
            return;
        RigidBody solved = Solved!;
        Velocity = Limit(solved.Velocity, MaxVelocity);
        AngularVelocity = Limit(solved.AngularVelocity, MaxAngularVelocity);
        _rotation = solved.Orientation;
        _position = (Vector3)solved.Position - Vector3.Transform(Node.WorldPose.Scale * CentreOfMass, _rotation);
        Show(_position, _rotation);
    }

    private void Accelerate(Vector3 gravity, float step)
    {
        Vector3 velocity = Velocity + (_force / _mass + (UseGravity ? gravity : default)) * step;
        var torque = Vector3.Transform(_torque, Quaternion.Conjugate(_rotation));
        Vector3 spin = AngularVelocity + Vector3.Transform(torque / (_unitInertia * _mass), _rotation) * step;
        if (!float.IsFinite(velocity.LengthSquared() + spin.LengthSquared()))
        {
            Engine.Log.Error($"{this}: a force or velocity is not a number");
            velocity = spin = default;
        }
        Velocity = Limit(velocity * MathF.Max(1 - Drag * step, 0), MaxVelocity);
        AngularVelocity = Limit(spin * MathF.Max(1 - AngularDrag * step, 0), MaxAngularVelocity);
    }

    /// <summary>The mass fills the box around the solid colliders evenly.</summary>
    private void UpdateMass(RigidBody solved)
    {
        if (_shapeChanged)
        {
            Bounds? all = null;
            foreach (Collider collider in Colliders)
                if (collider.IsSolid)
                    all = all?.With(collider.BoundsInBody) ?? collider.BoundsInBody;
            var size = Vector3.Max(all?.Size ?? Vector3.One, new Vector3(0.01f));
            size *= size;
            _unitInertia = new Vector3(size.Y + size.Z, size.X + size.Z, size.X + size.Y) / 12;
        }
        if (_shapeChanged || _massChanged)
            solved.SetMassInertia(JSymmetricMatrix.CreateScale(_unitInertia * _mass), _mass);
        _shapeChanged = _massChanged = false;
    }

    private void AttachCollidersAnew()
    {
        List<Component> below = Engine.Scheduler.RentComponents();
        Node.CollectBelow(below);
        foreach (Component component in below)
            (component as Collider)?.FindBody();
        Engine.Scheduler.ReturnComponents(below);
    }

    private static Vector3 Limit(Vector3 v, float most) => v.LengthSquared() > most * most ? Vector3.Normalize(v) * most : v;

    private static MotionAxes Allowed(FrozenAxes frozen)
    {
        MotionAxes Free(FrozenAxes axis, MotionAxes motion) => (frozen & axis) == 0 ? motion : MotionAxes.None;
        return Free(FrozenAxes.X, MotionAxes.LinearX)
            | Free(FrozenAxes.Y, MotionAxes.LinearY)
            | Free(FrozenAxes.Z, MotionAxes.LinearZ)
            | Free(FrozenAxes.AboutX, MotionAxes.AngularX)
            | Free(FrozenAxes.AboutY, MotionAxes.AngularY)
            | Free(FrozenAxes.AboutZ, MotionAxes.AngularZ);
    }
}
