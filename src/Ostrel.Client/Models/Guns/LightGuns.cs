using System.Numerics;
using Keel;

namespace Ostrel.Client.Models;

/// <summary>The many small anti-aircraft guns: part of the ship's own mesh, since nobody sees them turn.</summary>
public static class LightGuns
{
    /// <summary>One gun on a post, behind a small shield, with its gunner.</summary>
    public static void Single(ShapeBuilder shape, HullPaint paint, Vector3 at, float yaw)
    {
        using ShapeBuilder.Frame _ = shape.At(at, yaw);
        shape.Tube(Vector3.Zero, new(0, 1.15f, 0), 0.34f, paint.House.Shade(0.8f), 6, 0.13f, cap: false);
        shape.Line(new(0, 1.3f, -0.5f), new(0, 1.5f, 0.45f), 0.2f, paint.Metal);
        shape.Line(new(0, 1.5f, 0.4f), new(0, 1.82f, 1.9f), 0.09f, paint.Metal);
        for (int side = -1; side <= 1; side += 2)
            shape.Sheet(
                new(side * 0.09f, 0.95f, 0.32f),
                new(side * 0.09f, 1.85f, 0.22f),
                new(side * 0.62f, 1.75f, 0.02f),
                new(side * 0.62f, 0.95f, 0.1f),
                paint.House
            );
        if (shape.Detail.IsNear)
            Dressing.Sailor(shape, new(0, 0, -0.75f), 0, inWhite: false);
    }

    /// <summary>Two, three or four barrels side by side, in a tub of plates.</summary>
    public static void Multiple(ShapeBuilder shape, HullPaint paint, Vector3 at, float yaw, int barrels, float tub = 2.3f)
    {
        using ShapeBuilder.Frame _ = shape.At(at, yaw);
        if (tub > 0)
            Tub(shape, paint, tub);
        Paint steel = paint.House.Shade(0.82f);
        float half = 0.3f + 0.17f * barrels;
        shape.Box(new(0, 0.1f, -0.1f), new(half * 2, 1.25f, 1.2f), steel, paint.Metal);
        for (int i = 0; i < barrels; i++)
        {
            float x = (i - (barrels - 1) / 2f) * (barrels > 2 ? 0.4f : 0.55f);
            Vector3 breech = new(x, 1.35f, -0.4f),
                sleeve = new(x, 1.7f, 0.95f),
                muzzle = new(x, 2.12f, 2.6f);
            shape.Line(breech, shape.Detail.IsNear ? sleeve : muzzle, 0.19f, paint.Metal);
            if (!shape.Detail.IsNear)
                continue;
            shape.Line(sleeve, muzzle, 0.11f, paint.Metal);
        }
        if (!shape.Detail.IsNear)
            return;
        for (int side = -1; side <= 1; side += 2)
        {
            // Cheeks, and half a shield with room for the barrels.
            float cheek = side * (half + 0.1f);
            shape.Sheet(new(cheek, 0.3f, -0.6f), new(cheek, 1.55f, -0.6f), new(cheek, 1.55f, 0.6f), new(cheek, 0.3f, 0.6f), paint.House);
            shape.Sheet(
                new(side * half * 0.9f, 0.5f, 0.85f),
                new(side * half * 0.9f, 1.75f, 0.6f),
                new(side * (half + 0.65f), 1.6f, 0.45f),
                new(side * (half + 0.65f), 0.5f, 0.65f),
                paint.House.Shade(1.1f)
            );
            if (side < 0 || barrels < 4)
                Dressing.Gunner(shape, new(side * (half + 0.45f), 0.1f, -0.25f));
        }
    }

    /// <summary>A round wall of plates with shells in racks on its inside.</summary>
    public static void Tub(ShapeBuilder shape, HullPaint paint, float radius)
    {
        const float Height = 1.05f;
        Vector2[] plan = Outline.Circle(radius, shape.Detail.Sides(8));
        if (!shape.Shows(radius * 2))
            return;
        shape.Plate(plan, 0.06f, paint.SteelDeck.Shade(0.8f));
        shape.Walls(plan, -0.25f, Height, paint.House);
        Vector2[] inside = Outline.Scale(plan, 0.95f, 0.95f);
        Vector3[] rim = Outline.Raise(inside, Height);
        Array.Reverse(inside);
        shape.Walls(inside, 0.06f, Height, paint.House.Shade(0.7f));
        shape.Ring(Outline.Raise(plan, Height), rim, paint.House.Shade(1.25f));
        for (int i = 0; i < 3 && shape.Detail.IsNear; i++)
        {
            float turn = 125 + i * 55;
            (float sin, float cos) = MathF.SinCos(turn * Angles.ToRadians);
            using ShapeBuilder.Frame _ = shape.At(new Vector3(sin, 0, cos) * (radius * 0.95f - 0.3f), turn);
            // Only what the wall doesn't hide.
            Vector3 left = new(-0.5f, 0.85f, 0),
                right = new(0.5f, 0.85f, 0),
                deep = new(0, 0, 0.26f);
            shape.Quad(left with { Y = 0.35f }, left, right, right with { Y = 0.35f }, paint.Metal);
            shape.Quad(left, left + deep, right + deep, right, paint.House);
        }
    }
}
