/*
 * Gives each physics test its own engine, since xUnit builds a new instance per test and disposes
 * it afterwards. The helpers are static and are handed no engine, yet what they build is found by
 * queries through Physics, so they must run while the instance's engine is alive. With gravity at
 * zero, a body moves only as its velocity or a contact makes it.
 */
using System.Numerics;

namespace Keel.Tests;

/// <summary>An engine without gravity, and short ways to put things into it.</summary>
public abstract class PhysicsScene : IDisposable
{
    protected PhysicsScene() => Physics.Gravity = default;

    protected Engine Engine { get; } = new();

    protected PhysicsWorld Physics => Engine.Physics;

    public void Dispose()
    {
        Engine.Dispose();
        GC.SuppressFinalize(this);
    }

    protected static BoxCollider Box(Vector3 at, Vector3 size, Node? parent = null) =>
        new Node("Box", parent) { LocalPosition = at }.Add<BoxCollider>(box => box.Size = size);

    protected static Body Crate(Vector3 at, Vector3 velocity = default) => Box(at, Vector3.One).Node.Add<Body>(b => b.Velocity = velocity);

    /// <summary>An upright wall along z at some x, 4 high and 100 long, of many triangles.</summary>
    protected static MeshCollider Wall(float x)
    {
        // Points zigzag between y -2 and 2 while whole division lets z climb from -50 to 50:
        // points 0, 1 and 2 are (0, -2, -50), (0, 2, -50) and (0, -2, -49). Three neighbours make
        // a triangle, and the last one, 199 to 201, uses the last point.
        var mesh = new Mesh
        {
            Positions = [.. Enumerable.Range(0, 202).Select(i => new Vector3(0, i % 2 * 4 - 2, i / 2 - 50))],
            Triangles = [.. Enumerable.Range(0, 200).SelectMany(i => new[] { i, i + 1, i + 2 })],
        };
        return new Node("Wall") { Position = new Vector3(x, 0, 0) }.Add<MeshCollider>(wall => wall.Mesh = mesh.Changed());
    }

    protected static void Near(Vector3 expected, Vector3 actual, float tolerance = 0.002f) =>
        Assert.True(Vector3.Distance(expected, actual) <= tolerance, $"Expected {expected}, got {actual}");

    protected sealed class Stepper : Component
    {
        public Action? Each;

        protected override void OnStep() => Each?.Invoke();
    }
}
