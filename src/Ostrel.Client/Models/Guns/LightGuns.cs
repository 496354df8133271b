using System.Numerics;

namespace Ostrel.Client.Models;

/// <summary>The many small anti-aircraft guns: part of the ship's own mesh, since nobody sees them turn.</summary>
public static class LightGuns
{
    /// <summary>One gun on a post, behind a small shield.</summary>
    public static void Single(ShapeBuilder shape, HullPaint paint, Vector3 at, float yaw)
    {
        using ShapeBuilder.Frame _ = shape.At(at, yaw);
        shape.Tube(Vector3.Zero, new(0, 1.1f, 0), 0.2f, paint.Metal, 6, 0.12f, cap: false);
        shape.Line(new(0, 1.25f, -0.4f), new(0, 1.75f, 1.7f), 0.11f, paint.Metal);
        shape.Sheet(new(0.5f, 0.9f, 0.25f), new(0.45f, 1.8f, 0.1f), new(-0.45f, 1.8f, 0.1f), new(-0.5f, 0.9f, 0.25f), paint.House);
    }

    /// <summary>Two, three or four barrels side by side, in a tub of plates.</summary>
    public static void Multiple(ShapeBuilder shape, HullPaint paint, Vector3 at, float yaw, int barrels, float tub = 2.3f)
    {
        using ShapeBuilder.Frame _ = shape.At(at, yaw);
        if (tub > 0)
            Tub(shape, paint, tub);
        shape.Box(new(0, 0.1f, 0), new(1.9f, 1.2f, 1.5f), paint.Metal);
        shape.Box(new(0, 0.7f, -0.1f), new(1 + 0.3f * barrels, 0.7f, 1.1f), paint.House.Shade(0.9f));
        for (int i = 0; i < barrels; i++)
        {
            float x = (i - (barrels - 1) / 2f) * (barrels > 2 ? 0.42f : 0.6f);
            shape.Line(new(x, 1.3f, 0.2f), new(x, 2.15f, 2.7f), 0.14f, paint.Metal);
        }
    }

    public static void Tub(ShapeBuilder shape, HullPaint paint, float radius)
    {
        Vector2[] plan = Outline.Circle(radius, shape.Detail.Sides(14));
        if (!shape.Shows(radius * 2))
            return;
        shape.Plate(plan, 0.06f, paint.SteelDeck);
        shape.Walls(plan, -0.25f, 1.05f, paint.House);
        Array.Reverse(plan);
        shape.Walls(Outline.Scale(plan, 0.96f, 0.96f), 0.06f, 1.05f, paint.House.Shade(0.85f));
    }
}
