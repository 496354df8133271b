/*
 * Draws the small dressings of a ship into a ShapeBuilder, from flat sheets, quads and thin tubes.
 * Hoist, Lifebuoy and Raft take points and directions in the caller's coordinates, while Sailor
 * and Gunner open a frame at the feet and leave the trunk and head to UpperBody, which draws
 * around that frame's origin. The paints are shared and made once. No state is kept between calls.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Models;

/// <summary>What brings colour to a grey ship, and shows how large she is: signal flags, lifebuoys, rafts and people.</summary>
public static class Dressing
{
    private static readonly Paint s_white = new(new Color(0.86f, 0.86f, 0.82f)),
        s_orange = new(new Color(0.85f, 0.3f, 0.1f));
    private static readonly Paint s_navy = new(new Color(0.1f, 0.14f, 0.26f)),
        s_face = new(new Color(0.72f, 0.54f, 0.42f));
    private static readonly Paint s_cork = new(new Color(0.42f, 0.44f, 0.44f)),
        s_slats = new(new Color(0.3f, 0.31f, 0.31f));

    /// <summary>
    /// Must stay below s_white: static fields are set in the order they are written, and this array
    /// takes the value that s_white has at that moment.
    /// </summary>
    private static readonly Paint[] s_cloth =
    [
        new(new Color(0.72f, 0.12f, 0.1f)),
        s_white,
        new(new Color(0.1f, 0.22f, 0.58f)),
        new(new Color(0.88f, 0.7f, 0.12f)),
    ];

    /// <summary>Signal flags of two colours each, down a halyard from its top.</summary>
    public static void Hoist(ShapeBuilder shape, Vector3 top, Vector3 foot, int seed)
    {
        const float Size = 0.95f;
        Vector3 down = Vector3.Normalize(foot - top) * Size;
        // The limit is a fraction, so the count rounds up: 6 m of halyard gives 2.31 and thus
        // three flags. With top and foot at one point it is 0, and the direction, which has no
        // length to normalize then, goes unused.
        for (int i = 0; i < Math.Min(4, Vector3.Distance(top, foot) / 2.6f); i++)
        {
            Vector3 at = top + down * (0.6f + i * 1.25f),
                fly = new(i % 2 * 0.3f - 0.15f, -0.08f, -Size * 0.62f);
            // The second colour lies 1 to 3 places after the first in a list of four, so the two
            // halves differ: seed 5 gives 1 and 2, then 0 and 2. A negative seed would give a
            // negative index.
            int first = (seed + i * 3) % s_cloth.Length,
                second = (first + 1 + i % 3) % s_cloth.Length;
            shape.Sheet(at + down, at, at + fly, at + down + fly, s_cloth[first]);
            at += fly;
            // The outer half swings back the other way, which puts a crease in the cloth.
            fly.X = -fly.X;
            shape.Sheet(at + down, at, at + fly, at + down + fly, s_cloth[second]);
        }
    }

    /// <summary>Hangs on a wall; <paramref name="along"/> points left as seen from outside.</summary>
    public static void Lifebuoy(ShapeBuilder shape, Vector3 at, Vector3 along, Vector3 outwards) =>
        Loop(shape, at + outwards * 0.1f, along * 0.36f, Vector3.UnitY * 0.36f, s_orange, s_white);

    /// <summary>The same for an oval raft with a floor of slats.</summary>
    public static void Raft(ShapeBuilder shape, Vector3 at, Vector3 along, Vector3 outwards)
    {
        const int Parts = 8;
        const float Hole = 0.68f;
        Vector3 left = along * 1.05f,
            up = Vector3.UnitY * 0.55f,
            deep = outwards * 0.34f;
        for (int i = 0; i < Parts; i++)
        {
            Vector3 from = Out(i),
                to = Out(i + 1);
            shape.Quad(at + from, at + to, at + to + deep, at + from + deep, s_cork.Shade(0.75f));
            shape.Quad(at + deep + from * Hole, at + deep + from, at + deep + to, at + deep + to * Hole, s_cork);
            shape.Triangle(at + deep / 2, at + deep / 2 + from * Hole, at + deep / 2 + to * Hole, s_slats);
        }

        // The half step puts flat sides, not corners, at the top, bottom and ends. Out(8) comes
        // round to Out(0) and closes the oval.
        Vector3 Out(int part) => left * MathF.Cos(MathF.Tau * (part + 0.5f) / Parts) + up * MathF.Sin(MathF.Tau * (part + 0.5f) / Parts);
    }

    public static void Sailor(ShapeBuilder shape, Vector3 foot, float yaw, bool inWhite)
    {
        using ShapeBuilder.Frame _ = shape.At(foot, yaw);
        shape.Tube(Vector3.Zero, new(0, 0.85f, 0), 0.13f, s_navy, 4, 0.18f, cap: false);
        UpperBody(shape, inWhite ? s_white : s_navy);
    }

    /// <summary>A man behind a wall or a shield, which hides his legs.</summary>
    public static void Gunner(ShapeBuilder shape, Vector3 foot)
    {
        using ShapeBuilder.Frame _ = shape.At(foot);
        UpperBody(shape, s_navy);
    }

    /// <summary>
    /// Needs a frame with the feet at its origin. The trunk starts at 0.82, just below the top of a
    /// sailor's legs at 0.85, so no gap shows.
    /// </summary>
    private static void UpperBody(ShapeBuilder shape, Paint cloth)
    {
        shape.Tube(new(0, 0.82f, 0), new(0, 1.48f, 0), 0.19f, cloth, 4, 0.24f);
        shape.Tube(new(0, 1.46f, 0), new(0, 1.74f, 0), 0.1f, s_face, 4, 0.15f, cap: false);
        shape.Disc(new(0, 1.74f, 0), Vector3.UnitY, 0.16f, cloth, 4);
    }

    private static void Loop(ShapeBuilder shape, Vector3 middle, Vector3 left, Vector3 up, Paint odd, Paint even)
    {
        const int Parts = 8;
        const float Hole = 0.6f;
        for (int i = 0; i < Parts; i++)
        {
            Vector3 from = Out(i),
                to = Out(i + 1);
            shape.Quad(middle + from * Hole, middle + from, middle + to, middle + to * Hole, i % 2 == 0 ? even : odd);
        }

        Vector3 Out(int part) => left * MathF.Cos(MathF.Tau * (part + 0.5f) / Parts) + up * MathF.Sin(MathF.Tau * (part + 0.5f) / Parts);
    }
}
