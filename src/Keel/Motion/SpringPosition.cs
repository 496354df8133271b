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

    /// <summary>Pulls the <see cref="Widget.Shift"/> of the node's widget instead: anchors would undo a change of position.</summary>
    public bool Shifts { get; set; }

    /// <summary>Raised on arrival; the spring is off then.</summary>
    public Signal Arrived { get; } = new();

    private Vector3 Place
    {
        get => Shifts ? new Vector3(Node.Need<Widget>().Shift, 0) : Node.LocalPosition;
        set
        {
            if (Shifts)
                Node.Need<Widget>().Shift = value.AsVector2();
            else
                Node.LocalPosition = value;
        }
    }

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
        float distance = Vector3.Distance(Place, Target);
        if (_near == 0)
            _near = distance * 0.001f;
        Place = Vector3.Lerp(Place, Target, 1 - MathF.Exp(-Strength * Engine.Time.RealDelta));
        if (Vector3.Distance(Place, Target) > _near)
            return;
        Place = Target;
        Enabled = false;
        Arrived.Raise();
    }
}
