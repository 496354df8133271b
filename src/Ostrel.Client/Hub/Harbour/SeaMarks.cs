/*
 * Adds the harbour's sea marks and moored craft to the ShapeBuilder it is given. Build places the
 * mole, then the lighthouse on its head, the buoys, and the boats, tugs and barges. Lighthouse and
 * Buoys are public and in scene units, so they are multiplied by Metres before use here, while all
 * other positions are in metres already. Floating things take y = 0 as the waterline and reach a
 * little below it.
 */
using System.Numerics;
using Keel;
using Ostrel.Client.Models;

namespace Ostrel.Client.Hub;

/// <summary>The mole with its lighthouse, the buoys of the fairway and the small craft at their moorings, in metres.</summary>
public sealed class SeaMarks(ShapeBuilder shape)
{
    /// <summary>Foot of the lighthouse, in scene units.</summary>
    public static readonly Vector3 Lighthouse = new(96, 0.5f, -64);

    /// <summary>Height of its lamp over the foot, in scene units.</summary>
    public const float LampHeight = 3.55f;

    private const float Metres = 10;

    private static readonly Paint s_stone = new(new Color(0.46f, 0.45f, 0.43f), Surface.Bare),
        s_white = new(new Color(0.82f, 0.81f, 0.76f), Surface.Bare);
    private static readonly Paint s_red = new(new Color(0.6f, 0.13f, 0.1f), Surface.Bare),
        s_green = new(new Color(0.1f, 0.36f, 0.22f), Surface.Bare);
    private static readonly Paint s_dark = new(new Color(0.1f, 0.11f, 0.12f)),
        s_wood = new(new Color(0.46f, 0.33f, 0.2f), Surface.Planks),
        s_cloth = new(new Color(0.8f, 0.78f, 0.7f));

    /// <summary>Those that mark the fairway, in scene units.</summary>
    public static IEnumerable<(Vector3 At, bool IsRed)> Buoys =>
        Enumerable
            .Range(0, 6)
            .SelectMany(static i =>
                new[] { (new Vector3(36 + i * 21, 0, 19 + i * 2.6f), true), (new Vector3(40 + i * 21, 0, -13 - i * 3), false) }
            );

    public void Build()
    {
        Mole();
        Tower();
        foreach ((Vector3 at, bool isRed) in Buoys)
            Buoy(at * Metres, isRed ? s_red : s_green);
        var random = new Random(9);
        // The fixed seed repeats the same moorings on each run. Boats lie 27 m apart in z,
        // scattered over 120 m in x and turned at random.
        for (int i = 0; i < 9; i++)
            SailingBoat(new Vector3(-250 + random.Next(120), 0, -560 + i * 27), random.Next(360));
        for (int i = 0; i < 5; i++)
            Tug(new Vector3(-296, 0, -505 + i * 42), 0);
        Barge(new Vector3(-302, 0, 330));
        Barge(new Vector3(-302, 0, 405));
    }

    private void Mole()
    {
        // From the southern shore to the lighthouse, in a slow bend.
        ReadOnlySpan<Vector2> way = [new(470, -1330), new(640, -1190), new(790, -1010), new(905, -820), new(960, -640)];
        for (int i = 0; i + 1 < way.Length; i++)
        {
            // A unit vector at right angles to this stretch: from (470, -1330) to (640, -1190) it
            // is (140, -170) made one long. Two equal points in a row would have no direction and
            // give NaN.
            Vector2 a = way[i],
                b = way[i + 1],
                across = Vector2.Normalize(new Vector2(b.Y - a.Y, a.X - b.X));
            Vector3 Point(Vector2 p, float side, float y) => new(p.X + across.X * side, y, p.Y + across.Y * side);
            // The top is 18 m wide at 5 m, and the two slopes below run out to 19 m from the
            // middle at 6 m under water.
            shape.Quad(Point(a, -9, 5), Point(b, -9, 5), Point(b, 9, 5), Point(a, 9, 5), s_stone);
            shape.Quad(Point(a, 9, 5), Point(b, 9, 5), Point(b, 19, -6), Point(a, 19, -6), s_stone.Shade(0.8f));
            shape.Quad(Point(a, -19, -6), Point(b, -19, -6), Point(b, -9, 5), Point(a, -9, 5), s_stone.Shade(0.8f));
        }
        // The round head rises from -6 by 11 to 5 m, level with the mole's top and with the
        // lighthouse's foot, 0.5 * 10. The plate that closes it has to keep the same radius of 22
        // and 14 sides, and the centre has to agree with the last point of the way and with
        // Lighthouse.
        shape.Turned(new(960, -6, -640), [new(34, 0), new(22, 11)], s_stone, 14);
        shape.Plate([.. Outline.Circle(22, 14).Select(p => p + new Vector2(960, -640))], 5, s_stone);
    }

    private void Tower()
    {
        using ShapeBuilder.Frame _ = shape.At(Lighthouse * Metres);
        shape.Lighthouse();
    }

    private void Buoy(Vector3 at, Paint color)
    {
        using ShapeBuilder.Frame _ = shape.At(at);
        // Points are radius and height over a base 1 m under water, so the tip stands 6 m above
        // it.
        shape.Turned(new(0, -1, 0), [new(1.8f, 0), new(1.8f, 2.2f), new(0.5f, 2.6f), new(0.3f, 6.5f), new(0.05f, 7)], color, 9);
    }

    private void SailingBoat(Vector3 at, float yaw)
    {
        using ShapeBuilder.Frame _ = shape.At(at, yaw);
        Hull(9, 2.8f, 1.1f, s_white, s_wood);
        shape.Tube(new(0, 1, 0.8f), new(0, 13, 0.6f), 0.12f, s_wood, 4);
        shape.Tube(new(0, 2.2f, 0.6f), new(0, 2.4f, -3.6f), 0.22f, s_cloth, 5);
    }

    public void Tug(Vector3 at, float yaw)
    {
        using ShapeBuilder.Frame _ = shape.At(at, yaw);
        Hull(26, 7, 2.6f, s_dark, s_wood);
        // The deck lies at 2.55 m, and the deckhouse starts at 2.4 so that no gap shows. Its top,
        // 5.2 m, carries the wheelhouse.
        shape.Box(new(0, 2.4f, 2), new(4.4f, 2.8f, 10), s_white);
        shape.Box(new(0, 5.2f, 5), new(3.6f, 2.4f, 3.4f), s_white, s_red);
        shape.Tube(new(0, 5, -0.5f), new(0, 10.5f, -1), 1, s_red, 10);
        shape.Tube(new(0, 7, 4), new(0, 15, 3.6f), 0.12f, s_wood, 4);
    }

    private void Barge(Vector3 at)
    {
        using ShapeBuilder.Frame _ = shape.At(at);
        shape.Box(new(0, -1, 0), new(10, 3.2f, 52), s_dark with { Surface = Surface.Bare }, s_wood);
        for (int i = 0; i < 4; i++)
            shape.Box(new(0, 2.2f, i * 11 - 16), new(7, 2.2f, 8), new Paint(new Color(0.34f, 0.3f, 0.25f), Surface.Bare));
    }

    private void Hull(float length, float beam, float side, Paint planks, Paint deck)
    {
        // Seen from above, with the bow at +z and a flat stern. Both the walls and the deck are
        // made from it, so they keep fitting.
        Vector2[] plan =
        [
            new(0, length / 2),
            new(beam * 0.36f, length * 0.28f),
            new(beam / 2, 0),
            new(beam * 0.42f, -length / 2),
            new(-beam * 0.42f, -length / 2),
            new(-beam / 2, 0),
            new(-beam * 0.36f, length * 0.28f),
        ];
        // The walls start 0.8 m under water, narrower than the plan, and flare outwards: 0.9 *
        // 1.08 = 0.972 of the beam at the rim, just outside the deck's 0.97. The deck lies 0.05 m
        // below the rim.
        shape.Walls(Outline.Scale(plan, 0.9f, 0.94f), -0.8f, side, planks, 1.08f);
        shape.Plate(plan, side - 0.05f, deck, 0.97f);
    }
}
