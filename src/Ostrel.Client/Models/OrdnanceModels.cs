/*
 * Builds the meshes of the torpedo, bomb, depth charge, mine and gun shell out of ShapeBuilder
 * solids. The first four are static properties, set once and shared by all callers; Shell goes
 * through ShapeBuilder.Draw anew at each call and keeps nothing. Body turns a profile of radius
 * and z into a chain of tubes, and the torpedo, the bomb and the shell are built on it.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Models;

/// <summary>
/// What ships and planes throw at each other, in scene units, nose towards +z. Shells are drawn thicker than they are: nobody
/// could follow them otherwise.
/// </summary>
public static class OrdnanceModels
{
    /// <summary>
    /// Static initializers run in the order they stand in, so the paints must stay above the meshes
    /// that are drawn with them.
    /// </summary>
    private static readonly Paint s_steel = new(new Color(0.4f, 0.42f, 0.44f), Surface.Bare),
        s_brass = new(new Color(0.62f, 0.45f, 0.2f), Surface.Bare);
    private static readonly Paint s_dark = new(new Color(0.12f, 0.13f, 0.13f)),
        s_red = new(new Color(0.5f, 0.14f, 0.1f));

    [ProcessWide("Never changed once built")]
    public static Mesh Torpedo { get; } =
        ShapeBuilder.Draw(
            "Torpedo",
            shape =>
            {
                Body(shape, [new(0.05f, 3.6f), new(0.2f, 3.45f), new(0.27f, 3.1f), new(0.27f, -2.6f), new(0.1f, -3.4f)], s_steel);
                // At 0.275 against the body's 0.27 the band lies 5 mm outside the steel, so the
                // two surfaces don't compete for the same depth.
                shape.Tube(new(0, 0, 2), new(0, 0, 3.1f), 0.275f, s_red, 10, cap: false);
                for (int i = 0; i < 2; i++)
                {
                    Vector3 wide = i == 0 ? Vector3.UnitX * 0.42f : Vector3.UnitY * 0.42f;
                    shape.Sheet(
                        new Vector3(0, 0, -3.3f) - wide,
                        new Vector3(0, 0, -2.7f) - wide,
                        new Vector3(0, 0, -2.7f) + wide,
                        new Vector3(0, 0, -3.3f) + wide,
                        s_dark
                    );
                }
            }
        );

    [ProcessWide("Never changed once built")]
    public static Mesh Bomb { get; } =
        ShapeBuilder.Draw(
            "Bomb",
            shape =>
            {
                Body(shape, [new(0.02f, 1), new(0.2f, 0.75f), new(0.28f, 0.3f), new(0.24f, -0.3f), new(0.06f, -1)], s_dark);
                shape.Box(new(0, -0.25f, -0.9f), new(0.05f, 0.5f, 0.4f), s_steel);
                shape.Box(new(0, -0.03f, -0.9f), new(0.5f, 0.05f, 0.4f), s_steel);
            }
        );

    [ProcessWide("Never changed once built")]
    public static Mesh DepthCharge { get; } =
        ShapeBuilder.Draw(
            "Depth charge",
            shape =>
            {
                // Tube closes only the end it runs to, so the drum is drawn once in each direction
                // to get both lids.
                shape.Tube(new(-0.45f, 0, 0), new(0.45f, 0, 0), 0.32f, s_dark, 12);
                shape.Tube(new(0.45f, 0, 0), new(-0.45f, 0, 0), 0.32f, s_dark, 12);
            }
        );

    [ProcessWide("Never changed once built")]
    public static Mesh Mine { get; } =
        ShapeBuilder.Draw(
            "Mine",
            shape =>
            {
                shape.Dome(Vector3.Zero, 0.55f, 0.55f, s_dark, 14);
                shape.Turned(Vector3.Zero, [new(0.05f, -0.55f), new(0.39f, -0.39f), new(0.55f, 0)], s_dark, 14);
                for (int i = 0; i < 7; i++)
                {
                    (float sin, float cos) = MathF.SinCos(MathF.Tau * i / 6);
                    // Six horns stand 60 degrees apart, the seventh points straight up. They start
                    // at 0.52, inside the 0.55 hull, so no gap shows at their feet.
                    Vector3 way = i == 6 ? Vector3.UnitY : Vector3.Normalize(new Vector3(cos, 0.55f, sin));
                    shape.Tube(way * 0.52f, way * 0.72f, 0.05f, s_red, 6);
                }
            }
        );

    /// <summary>A shell of a calibre in millimetres.</summary>
    public static Mesh Shell(float calibre)
    {
        // 127 mm gives 0.127 * 0.9 + 0.08 = 0.194, about three times the true radius of 0.0635.
        float r = calibre / 1000 * 0.9f + 0.08f;
        return ShapeBuilder.Draw(
            "Shell",
            shape =>
                Body(
                    shape,
                    [new(0.02f, r * 4.6f), new(r * 0.55f, r * 3.3f), new(r, r * 1.4f), new(r, -r * 2.2f), new(r * 0.8f, -r * 2.6f)],
                    s_brass
                )
        );
    }

    /// <summary>A body of revolution along z: pairs of radius and place, from the nose back.</summary>
    private static void Body(ShapeBuilder shape, ReadOnlySpan<Vector2> profile, Paint paint)
    {
        // Each tube runs forward, so its cap faces +z; only the nose needs one, the others would
        // lie inside the body.
        for (int i = 0; i + 1 < profile.Length; i++)
            shape.Tube(new(0, 0, profile[i + 1].Y), new(0, 0, profile[i].Y), profile[i + 1].X, paint, 10, profile[i].X, cap: i == 0);
        Vector2 tail = profile[^1];
        // This tube is 1 cm long and runs backwards: its cap closes the tail.
        shape.Tube(new(0, 0, tail.Y + 0.01f), new(0, 0, tail.Y), tail.X, paint, 10);
    }
}
