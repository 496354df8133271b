using System.Numerics;
using Jitter2;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Keel;

/// <summary>
/// Moves the bodies, finds contacts, and casts rays. Jitter2 tests the shapes and solves the contacts; layers,
/// triggers and the life of a contact are kept here, since it has none of them.
/// </summary>
public sealed partial class PhysicsWorld
{
    public const uint AllLayers = uint.MaxValue;

    private readonly List<Body> _bodies = [];
    private readonly uint[] _meets = [.. Enumerable.Repeat(AllLayers, Layers.Most)];
    private readonly ContactTracker _contacts;
    private World? _solver;

    internal PhysicsWorld(Engine engine) => _contacts = new ContactTracker(engine.Log);

    public Vector3 Gravity { get; set; } = new(0, -9.81f, 0);

    /// <summary>True during the step callbacks and contact callbacks, when nodes with a body have their true pose.</summary>
    public bool IsStepping { get; private set; }

    internal ColliderIndex Index { get; } = new();

    /// <summary>Lets colliders of two layers touch and trigger each other, or not. At first all do.</summary>
    public void SetMeets(int layer, int other, bool meets)
    {
        _meets[layer] = meets ? _meets[layer] | 1u << other : _meets[layer] & ~(1u << other);
        _meets[other] = meets ? _meets[other] | 1u << layer : _meets[other] & ~(1u << layer);
    }

    /// <summary>Lets two colliders pass through each other whatever their layers.</summary>
    public void Ignore(Collider a, Collider b, bool ignore = true)
    {
        a.SetIgnored(b, ignore);
        b.SetIgnored(a, ignore);
    }

    internal RigidBody Add(Body body)
    {
        // The solver takes the greater friction of two, so what stands still leaves it to the body.
        _solver ??= new World
        {
            Gravity = JVector.Zero,
            AllowDeactivation = false,
            NullBody = { Friction = 0 },
        };
        _bodies.Add(body);
        RigidBody solved = _solver.CreateRigidBody();
        solved.Damping = (0, 0);
        return solved;
    }

    internal void Remove(Body body, RigidBody solved)
    {
        _bodies.Remove(body);
        _solver!.Remove(solved);
    }

    internal void BeginStep()
    {
        foreach (Body body in _bodies)
            body.BeginStep();
        IsStepping = true;
    }

    /// <summary>Follows the components' step callbacks, which have added their forces.</summary>
    internal void Simulate(float step)
    {
        if (_solver is null)
            return;
        Index.MarkStale();
        Index.Refresh();
        foreach (Body body in _bodies)
        {
            body.FollowNode();
            body.Submit(Gravity, step);
        }
        foreach (Body body in _bodies)
        foreach (Collider collider in body.Colliders)
            if (!collider.QueryOnly)
                _contacts.Find(collider, Index, _meets[collider.Node.Layer], _solver);
        _contacts.CloseLost(_solver);
        _solver.Step(step, multiThread: false);
        foreach (Body body in _bodies)
            body.TakeResult();
        Index.MarkStale();
        _contacts.Announce();
    }

    internal void EndSteps(float fraction)
    {
        foreach (Body body in _bodies)
            body.ShowBetweenSteps(fraction);
        IsStepping = false;
        Index.MarkStale();
    }

    internal void Close()
    {
        _solver?.Dispose();
        _solver = null;
    }
}
