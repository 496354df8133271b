/*
 * Adds a gabled house and a lighthouse to a ShapeBuilder as extension methods that keep no state.
 * Both only place walls, faces and solids; the builder's solids decide for themselves what is too
 * small to draw.
 */
using Keel;

namespace Ostrel.Client.Models;

/// <summary>Buildings that the harbour and the sea maps share. They stand on the origin of the current frame.</summary>
public static class BuildingShapes
{
    private static readonly Paint s_white = new(new Color(0.82f, 0.81f, 0.76f), Surface.Bare),
        s_red = new(new Color(0.6f, 0.13f, 0.1f), Surface.Bare),
        s_dark = new(new Color(0.1f, 0.11f, 0.12f));

    /// <summary>A house whose ridge runs along z.</summary>
    public static void Gabled(this ShapeBuilder shape, float width, float length, float wall, float roof, Paint walls, Paint tiles)
    {
        float x = width / 2,
            z = length / 2,
            eaves = x + 0.6f,
            ridge = wall + roof;
        // Keeps the colour of the walls but not their surface.
        Paint gables = walls with { Surface = Surface.Bare };
        shape.Wall(new(x, 0, z), new(x, wall, z), new(-x, wall, z), new(-x, 0, z), walls);
        shape.Wall(new(-x, 0, -z), new(-x, wall, -z), new(x, wall, -z), new(x, 0, -z), walls);
        shape.Wall(new(-x, 0, z), new(-x, wall, z), new(-x, wall, -z), new(-x, 0, -z), walls);
        shape.Wall(new(x, 0, -z), new(x, wall, -z), new(x, wall, z), new(x, 0, z), walls);
        // The roof hangs over by 0.6 and starts 0.3 below the wall's top. It clears that top only
        // if roof is at least a quarter of width: for a width of 8, at least 2.
        shape.Quad(new(-eaves, wall - 0.3f, -z), new(-eaves, wall - 0.3f, z), new(0, ridge, z), new(0, ridge, -z), tiles);
        shape.Quad(new(0, ridge, -z), new(0, ridge, z), new(eaves, wall - 0.3f, z), new(eaves, wall - 0.3f, -z), tiles);
        shape.Triangle(new(x, wall, z), new(0, ridge, z), new(-x, wall, z), gables);
        shape.Triangle(new(-x, wall, -z), new(0, ridge, -z), new(x, wall, -z), gables);
    }

    public static void Lighthouse(this ShapeBuilder shape)
    {
        for (int i = 0; i < 5; i++)
        {
            // Each band's upper radius is the next one's lower radius, so the shaft tapers without
            // steps from 4.4 to 2.8 at 30 m.
            float low = i * 6,
                r0 = 4.4f - i * 0.32f,
                r1 = r0 - 0.32f;
            shape.Turned(new(0, low, 0), [new(r0, 0), new(r1, 6)], i % 2 == 0 ? s_white : s_red, 16);
        }
        // The gallery stands out 1.5 m beyond the shaft, so its underside can be seen from below.
        shape.Prism(Outline.Circle(4.3f, 16), 30, 30.7f, s_dark, s_dark, underside: true);
        shape.Tube(new(0, 30.7f, 0), new(0, 33, 0), 2, s_white, 12);
        shape.Turned(new(0, 33, 0), [new(1.9f, 0), new(1.9f, 3.4f)], new Paint(new Color(0.7f, 0.78f, 0.78f)), 12);
        shape.Dome(new(0, 36.4f, 0), 2.3f, 2, s_red, 12);
        shape.Box(new(9, 0, 3), new(9, 5, 12), s_white, s_red);
    }
}
