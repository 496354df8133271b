using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>A bar whose front grows either way from a zero mark, with a marker at the value.</summary>
public sealed class CentredBar : ProgressBar
{
    public float Zero = 0.5f;
    public Node? Marker;

    protected override void Show()
    {
        Widget track = Node.Need<Widget>();
        int axis = Upright ? 1 : 0;
        float length = track.Size[axis] - 2 * Inset;
        Vector3 along = Upright ? Vector3.UnitY : Vector3.UnitX;
        Marker?.LocalPosition = Marker.LocalPosition.WithElement(axis, (Value - 0.5f) * length);
        if (Front is null)
            return;
        Front.Size = Front.Size.WithElement(axis, MathF.Abs(Value - Zero) * length);
        Front.Node.LocalPosition = along * (((Value + Zero) / 2 - 0.5f) * length);
    }
}
