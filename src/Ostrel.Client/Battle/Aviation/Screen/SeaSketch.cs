using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Draws shapes of the world on a <see cref="Sketch"/> that fills the screen. Use it in the late frame.</summary>
internal static class SeaSketch
{
    /// <summary>The height of everything that is marked on the sea.</summary>
    public const float Surface = 0.4f;

    private const float NearestDepth = 1,
        DegreesPerSegment = 6;

    public static void Stroke(this Sketch sketch, Vector3 from, Vector3 to, float width, Color color)
    {
        (HudPoint a, HudPoint b) = (HudPoint.Of(from), HudPoint.Of(to));
        if (a.Depth < NearestDepth)
            (a, b, from, to) = (b, a, to, from);
        if (a.Depth < NearestDepth)
            return;
        if (b.Depth < NearestDepth)
            b = HudPoint.Of(Vector3.Lerp(from, to, (a.Depth - NearestDepth) / (a.Depth - b.Depth)));
        sketch.Line(a.Position, b.Position, width, color);
    }

    /// <summary>The dashes are counted from the end, where they stand still.</summary>
    public static void Dashes(this Sketch sketch, Vector3 from, Vector3 to, float dash, float width, Color color)
    {
        float length = Vector3.Distance(from, to);
        for (float at = 0; at < length; at += dash * 2)
            sketch.Stroke(Vector3.Lerp(to, from, at / length), Vector3.Lerp(to, from, MathF.Min((at + dash) / length, 1)), width, color);
    }

    /// <summary>Clockwise from a bearing; by default a whole circle.</summary>
    public static void Arc(this Sketch sketch, Vector3 centre, float radius, float width, Color color, float from = 0, float degrees = 360)
    {
        int segments = (int)MathF.Ceiling(degrees / DegreesPerSegment);
        Vector3 At(int i) => centre + PlaneSteering.Rotate(Vector3.UnitZ * radius, from + degrees * i / segments);
        for (int i = 0; i < segments; i++)
            sketch.Stroke(At(i), At(i + 1), width, color);
    }

    /// <inheritdoc cref="Sketch.Area"/>
    public static void Patch(this Sketch sketch, Vector3 a, Vector3 b, Vector3 c, Vector3 d, Color first, Color second)
    {
        (HudPoint p, HudPoint q, HudPoint r, HudPoint s) = (HudPoint.Of(a), HudPoint.Of(b), HudPoint.Of(c), HudPoint.Of(d));
        if (p.IsInFront && q.IsInFront && r.IsInFront && s.IsInFront)
            sketch.Area(p.Position, q.Position, r.Position, s.Position, first, second);
    }
}
