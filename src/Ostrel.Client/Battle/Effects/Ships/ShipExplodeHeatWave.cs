/*
 * Draws a flat square with a shimmer material that grows from StartSize to MaxSize while its
 * distortion fades, then destroys its own node.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>The shell of shimmering air that runs out from an exploding ship.</summary>
public sealed class ShipExplodeHeatWave : Component
{
    private readonly Mesh _square = new Mesh
    {
        Positions = [new(-1, -1, 0), new(-1, 1, 0), new(1, 1, 0), new(1, -1, 0)],
        Uvs = [new(-1, -1), new(-1, 1), new(1, 1), new(1, -1)],
        Triangles = [0, 1, 2, 0, 2, 3],
    }.Changed();

    /// <summary>
    /// Each wave has its own material, since OnFrame writes that wave's progress into it.
    /// </summary>
    private readonly Material _material = new("shimmer") { Transparent = true, TwoSided = true };
    private float _elapsed;

    public float Duration = 1;
    public float StartSize;
    public float MaxSize = 3;

    protected override void OnCreated()
    {
        Node.Add<MeshView>(view => (view.Mesh, view.Material) = (_square, _material));
        Node.LocalScale = new Vector3(StartSize);
    }

    protected override void OnFrame()
    {
        _elapsed += Engine.Time.Delta;
        // Held at 1, so size and strength never overshoot on a long frame. With the default
        // duration and sizes, 0.25 seconds in gives a scale of 0.75 and a strength of 0.75.
        float part = MathF.Min(_elapsed / Duration, 1);
        _material.Set("_BumpAmt", 1 - part);
        Node.LocalScale = new Vector3(float.Lerp(StartSize, MaxSize, part));
        if (_elapsed > Duration)
            Node.Destroy();
    }
}
