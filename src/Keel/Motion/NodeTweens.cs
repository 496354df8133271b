using System.Numerics;

namespace Keel;

/// <summary>Moves a node within its parent.</summary>
public sealed class TweenPosition : Tween<Vector3>
{
    public override Vector3 Value
    {
        get => Node.LocalPosition;
        set => Node.LocalPosition = value;
    }

    protected override Vector3 Mix(Vector3 from, Vector3 to, float t) => from + (to - from) * t;
}

/// <summary>Turns a node by angles, so that it can turn more than once round.</summary>
public sealed class TweenRotation : Tween<Vector3>
{
    public override Vector3 Value
    {
        get => Node.LocalAngles;
        set => Node.LocalAngles = value;
    }

    protected override Vector3 Mix(Vector3 from, Vector3 to, float t) => from + (to - from) * t;
}

public sealed class TweenScale : Tween<Vector3>
{
    public TweenScale() => From = To = Vector3.One;

    public override Vector3 Value
    {
        get => Node.LocalScale;
        set => Node.LocalScale = value;
    }

    protected override Vector3 Mix(Vector3 from, Vector3 to, float t) => from + (to - from) * t;
}
