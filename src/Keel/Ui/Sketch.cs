using System.Numerics;

namespace Keel;

/// <summary>Lines and areas that code draws, in the node's space. They stay until <see cref="Clear"/>.</summary>
public sealed class Sketch : Widget
{
    /// <summary>A line's edges fade out over this many units, which keeps them smooth at any angle.</summary>
    private const float Feather = 2.5f;

    private readonly List<Corner> _corners = [];

    internal override bool Paints => _corners.Count > 0;

    public void Clear()
    {
        if (_corners.Count == 0)
            return;
        _corners.Clear();
        Changed();
    }

    public void Line(Vector2 from, Vector2 to, float width, Color color)
    {
        if (from == to)
            return;
        Vector2 along = Vector2.Normalize(to - from),
            across = new(-along.Y, along.X),
            core = across * (MathF.Max(width - Feather, 0) / 2),
            edge = core + across * Feather;
        Color clear = color.WithAlpha(0);
        Area(from + core, to + core, to - core, from - core, color, color);
        Area(from + core, to + core, to + edge, from + edge, color, clear);
        Area(from - core, to - core, to - edge, from - edge, color, clear);
    }

    /// <summary>Four corners in order; the colour runs from the side a-b to the side c-d.</summary>
    public void Area(Vector2 a, Vector2 b, Vector2 c, Vector2 d, Color first, Color second)
    {
        (uint near, uint far) = (first.ToRgba(), second.ToRgba());
        _corners.AddRange(new Corner(a, default, near), new(b, default, near), new(c, default, far), new(d, default, far));
        Changed();
    }

    public override void Paint(Painter painter)
    {
        painter.UseNothing();
        for (int i = 0; i < _corners.Count; i += 4)
            painter.Quad(_corners[i], _corners[i + 1], _corners[i + 2], _corners[i + 3]);
    }
}
