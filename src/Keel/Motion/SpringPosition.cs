using System.Numerics;

namespace Keel;

/// <summary>
/// Pulls a node to a place within its parent: fast at first, then ever slower. A higher strength arrives sooner.
/// </summary>
public sealed class SpringPosition : Component
{
    private float _near;

    public Vector3 Target { get; set; }

    public float Strength { get; set; } = 10;

    /// <summary>Raised on arrival; the spring is off then.</summary>
    public Signal Arrived { get; } = new();

    public void Go(Vector3 target, float strength = 10)
    {
        Target = target;
        Strength = strength;
        Enabled = true;
        _near = 0;
    }

    protected override void OnShown() => _near = 0;

    protected override void OnFrame()
    {
        float distance = Vector3.Distance(Node.LocalPosition, Target);
        if (_near == 0) _near = distance * 0.001f;
        Node.LocalPosition = Vector3.Lerp(Node.LocalPosition, Target, 1 - MathF.Exp(-Strength * Engine.Time.RealDelta));
        if (Vector3.Distance(Node.LocalPosition, Target) > _near) return;
        Node.LocalPosition = Target;
        Enabled = false;
        Arrived.Raise();
    }
}
