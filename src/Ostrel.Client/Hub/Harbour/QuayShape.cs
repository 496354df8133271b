/*
 * Adds the whole quay to the ShapeBuilder it is given, piece by piece, and returns nothing. Build
 * lays the ground first, then places cranes, sheds, stores, cargo, workshops, tanks and the jetty
 * at offsets from the quay's edge. The larger pieces open a frame with shape.At, so that their own
 * numbers count from their foot, and leave it when they are done. Rails, crane legs, cargo and
 * sheds are tied together only by these numbers, so moving one means checking the others. x grows
 * towards the water, z from south to north.
 */
using System.Numerics;
using Keel;
using Ostrel.Client.Models;

namespace Ostrel.Client.Hub;

/// <summary>The quay with its cranes, sheds and tanks, in metres.</summary>
public sealed class QuayShape(ShapeBuilder shape)
{
    /// <summary>
    /// LandForm measures in scene units of ten metres, so its borders are scaled once here and the
    /// rest of the class works in metres.
    /// </summary>
    private const float Metres = 10,
        Edge = LandForm.QuayX * Metres,
        Top = LandForm.QuayHeight * Metres;
    private const float South = LandForm.QuaySouth * Metres,
        North = LandForm.QuayNorth * Metres,
        Depth = LandForm.QuayDepth * Metres;

    private static readonly Paint s_stone = Bare(0.46f, 0.45f, 0.42f),
        s_paving = Bare(0.44f, 0.43f, 0.41f);
    private static readonly Paint s_brick = Bare(0.43f, 0.29f, 0.24f),
        s_plaster = Bare(0.6f, 0.56f, 0.49f),
        s_tank = Bare(0.7f, 0.7f, 0.66f);
    private static readonly Paint s_slate = Bare(0.26f, 0.28f, 0.3f),
        s_sheet = Bare(0.44f, 0.49f, 0.5f),
        s_glass = Bare(0.3f, 0.38f, 0.42f);
    private static readonly Paint s_yellow = Bare(0.66f, 0.49f, 0.18f),
        s_gray = Bare(0.32f, 0.37f, 0.4f),
        s_dark = Bare(0.08f, 0.09f, 0.1f);
    private static readonly Paint s_door = Bare(0.18f, 0.23f, 0.25f);
    /// <summary>
    /// Static fields are initialised in the order they are written, so this array has to stay below
    /// s_gray, which it reads.
    /// </summary>
    private static readonly Paint[] s_cargo = [Bare(0.5f, 0.4f, 0.27f), Bare(0.28f, 0.33f, 0.25f), Bare(0.42f, 0.24f, 0.18f), s_gray];

    public void Build()
    {
        Ground();
        // The remainder keeps the sign of z, so a crane at negative z gets -25. As 172 % 3 is 1,
        // the remainder grows by one from crane to crane on the positive side until it wraps,
        // which varies the yaw there.
        for (float z = South + 90; z < North - 60; z += 172)
            PortalCrane(new Vector3(Edge - 16, Top, z), z % 3 > 1 ? 35 : -25);
        HammerheadCrane(new Vector3(Edge - 34, Top, North - 118));
        for (int i = 0; i < 9; i++)
        {
            var at = new Vector3(Edge - 84, Top, South + 80 + i * 126);
            // Places 1, 4 and 7 get warehouses. The sheds therefore pass i / 3 + i, which gives 0,
            // 2, 4, 6, 8, 10 and walls of sheet, plaster, brick and so on in turn; with i alone
            // the remainder 1, brick, would never come up.
            if (i % 3 == 1)
                Warehouse(at, i);
            else
                Shed(at, 40, 92, i / 3 + i);
        }
        Cargo();
        for (int i = 0; i < 5; i++)
            Workshop(new Vector3(Edge - 205, Top, South + 150 + i * 205), 90, 150, i);
        for (int i = 0; i < 7; i++)
        {
            var at = new Vector3(Edge - 72 - i % 2 * 46, Top, North - 44 + i / 2 * 44 - 60 * (i / 4));
            shape.Tube(at, at + new Vector3(0, 15, 0), 18, s_tank, 18);
        }
        Jetty(new Vector3(Edge, 0, South + 330));
    }

    private static Paint Bare(float red, float green, float blue) => new(new Color(red, green, blue), Surface.Bare);

    /// <summary>The town's shader draws windows into walls that have a ship's paint.</summary>
    private static Paint Windowed(Paint wall) => wall with { Surface = Surface.Steel };

    private void Ground()
    {
        // The box starts 60 m below sea level and is 60 + Top high, so its upper face lies exactly
        // at Top, where everything else stands.
        shape.Box(new(Edge - Depth / 2, -60, (South + North) / 2), new(Depth, 60 + Top, North - South), s_stone, s_paving);
        shape.Box(new(Edge - 0.6f, Top, (South + North) / 2), new(1.2f, 0.5f, North - South), s_stone.Shade(1.15f));
        for (float z = South + 12; z < North; z += 24)
        {
            // Dark piles stand every 24 m just outside the wall, and the short posts on the edge
            // are shifted by 12 m to stand midway between them.
            shape.Tube(new(Edge + 0.7f, -1.5f, z), new(Edge + 0.7f, Top - 0.4f, z), 0.75f, s_dark, 6);
            shape.Tube(new(Edge - 2.4f, Top, z + 12), new(Edge - 2.4f, Top + 1, z + 12), 0.4f, s_dark, 6, 0.55f);
        }
        // These are the rails of the portal cranes: the cranes stand at Edge - 16 with feet 7 m to
        // either side, hence Edge - 9 and Edge - 23. Change one and the other must follow.
        foreach (float x in (ReadOnlySpan<float>)[Edge - 9, Edge - 23])
            shape.Box(new(x, Top, (South + North) / 2), new(0.3f, 0.12f, North - South - 20), s_dark);
    }

    /// <summary>A crane on four legs with a jib that reaches over the ship.</summary>
    private void PortalCrane(Vector3 at, float yaw)
    {
        // This frame is closed before the next is opened, because the turning part below is placed
        // from at again. Inside this frame its position would be counted twice.
        using (shape.At(at))
        {
            for (int x = -1; x <= 1; x += 2)
            {
                for (int z = -1; z <= 1; z += 2)
                    shape.Tube(new(x * 7, 0, z * 6), new(x * 4.5f, 17, z * 4), 0.7f, s_yellow, 4);
                shape.Box(new(x * 7, 0, 0), new(1.4f, 1.4f, 15), s_yellow.Shade(0.7f));
            }
            // The platform ends at 16.6 + 1.4 = 18 m, which is the height at which the turning
            // part is set on it.
            shape.Box(new(0, 16.6f, 0), new(11, 1.4f, 10), s_yellow);
        }
        using ShapeBuilder.Frame _ = shape.At(at + new Vector3(0, 18, 0), 90 + yaw);
        // From here on the jib is modelled along z. The 90 degrees in the frame lay it across the
        // quay, and yaw swings it from there.
        shape.Tube(Vector3.Zero, new(0, 1.2f, 0), 3, s_gray, 12);
        shape.Box(new(0, 1.2f, -3), new(5.5f, 5, 9), s_yellow);
        shape.Box(new(3.2f, 1.4f, 2.6f), new(2, 2.8f, 2.4f), s_dark);
        shape.Tube(new(0, 6, -2), new(0, 17, -3), 0.5f, s_yellow, 4);
        Truss(new(0, 5, 1), new(0, 27, 31), 1.6f, 0.6f, 9, s_yellow);
        // The stay and the hoisting rope both meet the jib at its tip, (0, 27, 31), and the rope
        // ends in the block at 31. A jib of another length needs all these points changed.
        shape.Line(new(0, 17, -3), new(0, 27, 31), 0.22f, s_dark);
        shape.Line(new(0, 27, 31), new(0, 6, 31), 0.2f, s_dark);
        shape.Box(new(0, 4.6f, 31), new(0.9f, 1.5f, 0.9f), s_dark);
    }

    /// <summary>The giant that lifts turrets and boilers: every yard of rank had one, and it marks the harbour's skyline.</summary>
    private void HammerheadCrane(Vector3 at)
    {
        using ShapeBuilder.Frame _ = shape.At(at);
        for (int x = -1; x <= 1; x += 2)
        {
            for (int z = -1; z <= 1; z += 2)
            {
                shape.Tube(new(x * 8, 0, z * 8), new(x * 5, 46, z * 5), 0.8f, s_gray, 4);
                for (int i = 0; i < 5; i++)
                {
                    // Five tiers of 9.2 m fill the 46 m of the legs. a and b are the half widths
                    // at the bottom and top of a tier and follow the legs' lean from 8 to 5: in
                    // the last tier 8 - 36.8 * 0.065 = 5.6 and 8 - 46 * 0.065 = 5.0.
                    float low = i * 9.2f,
                        high = low + 9.2f,
                        a = 8 - low * 0.065f,
                        b = 8 - high * 0.065f;
                    shape.Tube(new(x * a, low, -a), new(x * b, high, b), 0.28f, s_gray, 3, cap: false);
                    shape.Tube(new(-a, low, z * a), new(b, high, z * b), 0.28f, s_gray, 3, cap: false);
                    shape.Tube(new(-b, high, z * b), new(b, high, z * b), 0.3f, s_gray, 3, cap: false);
                    shape.Tube(new(x * b, high, -b), new(x * b, high, b), 0.3f, s_gray, 3, cap: false);
                }
            }
        }
        using ShapeBuilder.Frame __ = shape.At(new Vector3(0, 46, 0), 62);
        // The second frame lies within the first, so its 46 m count from the crane's foot and end
        // where the legs do. Both frames stay open until the method returns.
        shape.Tube(Vector3.Zero, new(0, 3, 0), 6, s_gray, 14);
        // The arm is longer in front, 58 m against 34 m behind, and the heavy box at -29 sits on
        // the short end as the counterweight. The rope at 44 has to stay within the long end.
        Truss(new(0, 5, -34), new(0, 5, 58), 7, 6, 18, s_gray);
        shape.Box(new(0, 3, -29), new(9, 7, 12), s_gray.Shade(0.8f));
        shape.Box(new(0, 11, -6), new(6, 5, 9), s_gray);
        shape.Line(new(0, 3, 44), new(0, -18, 44), 0.35f, s_dark);
        shape.Box(new(0, -20, 44), new(1.6f, 2.4f, 1.6f), s_dark);
    }

    /// <summary>A lattice girder between two points, square in section.</summary>
    private void Truss(Vector3 from, Vector3 to, float height, float endHeight, int bays, Paint paint)
    {
        // The section is spanned by the x axis and a vector at right angles to it and to the
        // girder, so from and to should share the same x. A girder along x would give a zero cross
        // product, and normalising that yields NaN.
        Vector3 up = Vector3.Normalize(Vector3.Cross(to - from, Vector3.UnitX)),
            side = Vector3.UnitX;
        // Gives a corner of the section at the fraction t of the way; x and y are -1 or 1. The
        // section tapers evenly: from 1.6 to 0.6 it is 1.1 at the middle, so the corners lie 0.55
        // off the axis each way.
        Vector3 Corner(float t, int x, int y) =>
            Vector3.Lerp(from, to, t) + (side * x * 0.5f + up * (y * 0.5f)) * (height + (endHeight - height) * t);
        for (int x = -1; x <= 1; x += 2)
        {
            for (int y = -1; y <= 1; y += 2)
                shape.Tube(Corner(0, x, y), Corner(1, x, y), 0.09f * height + 0.08f, paint, 3, cap: false);
            // Odd and even bays slope in opposite directions, so each diagonal starts where the
            // last ended and they form one zigzag. Only the two side faces are braced.
            for (int i = 0; i < bays; i++)
                shape.Tube(
                    Corner((float)i / bays, x, i % 2 == 0 ? 1 : -1),
                    Corner((i + 1f) / bays, x, i % 2 == 0 ? -1 : 1),
                    0.045f * height + 0.05f,
                    paint,
                    3,
                    cap: false
                );
        }
    }

    private void Shed(Vector3 at, float width, float length, int index)
    {
        Paint wall =
            index % 3 == 0 ? s_sheet
            : index % 3 == 1 ? s_brick
            : s_plaster;
        using ShapeBuilder.Frame _ = shape.At(at);
        Gable(width, length, 10, 6, wall, index % 2 == 0 ? s_slate : s_sheet.Shade(0.75f));
        for (int i = 0; i < 5; i++)
        {
            // Five doors are centred in equal fifths of the wall: for a length of 92 at -36.8,
            // -18.4, 0, 18.4 and 36.8. They stand 0.1 m before the wall, as in the same plane the
            // two would flicker. The side is the one facing the water.
            float z = length * ((i + 0.5f) / 5 - 0.5f),
                x = width / 2 + 0.1f;
            shape.Quad(new(x, 0, z - 4), new(x, 7, z - 4), new(x, 7, z + 4), new(x, 0, z + 4), s_door);
        }
    }

    /// <summary>Three gabled stores side by side, of several storeys.</summary>
    private void Warehouse(Vector3 at, int index)
    {
        for (int i = -1; i <= 1; i++)
        {
            using ShapeBuilder.Frame _ = shape.At(at with { Y = 3, Z = at.Z + i * 27 }, 90);
            // The frame is turned by 90 degrees, so the 26 m widths lie along the quay, 27 m
            // apart. Heights alternate between 18 and 21 m, and the foot is at 3 m rather than
            // Top, all whole storeys of 3 m, to suit the window shader.
            Gable(26, 40, 18 + (i + index) % 2 * 3, 9, Windowed(index == 4 ? s_plaster : s_brick).Shade(1 + i * 0.07f), s_slate);
        }
    }

    /// <summary>Stacks of crates and bales between the cranes and the sheds.</summary>
    private void Cargo()
    {
        // The fixed seed gives the same stacks on each run, but one more or one fewer draw changes
        // all that follow.
        var random = new Random(2);
        for (float z = South + 20; z < North - 20; z += 7 + random.Next(16))
        {
            var size = new Vector3(3 + random.Next(4), 2 + random.Next(4), 4 + random.Next(9));
            // Centres lie 28 to 53 m from the edge and stacks are at most 6 m wide, so they keep
            // between the inner rail at 23 m and the sheds, which begin at 64 m.
            shape.Box(new(Edge - 28 - random.Next(26), Top, z), size, s_cargo[random.Next(s_cargo.Length)]);
        }
    }

    /// <summary>A long hall under a saw-tooth roof.</summary>
    private void Workshop(Vector3 at, float width, float length, int index)
    {
        using ShapeBuilder.Frame _ = shape.At(at);
        shape.Box(Vector3.Zero, new(width, 15, length), Windowed(index % 2 == 0 ? s_brick : s_plaster), s_slate);
        const int Teeth = 6;
        float step = length / Teeth,
            x = width / 2;
        for (int i = 0; i < Teeth; i++)
        {
            // Each tooth rises from 15 to 21 m over one step, 25 m for a hall of 150, and then
            // drops straight down in glass. The triangles close its two ends.
            float z = i * step - length / 2;
            shape.Quad(new(-x, 15, z), new(-x, 21, z + step), new(x, 21, z + step), new(x, 15, z), s_slate);
            shape.Quad(new(x, 15, z + step), new(x, 21, z + step), new(-x, 21, z + step), new(-x, 15, z + step), s_glass);
            shape.Triangle(new(x, 15, z), new(x, 21, z + step), new(x, 15, z + step), s_brick);
            shape.Triangle(new(-x, 15, z + step), new(-x, 21, z + step), new(-x, 15, z), s_brick);
        }
        // Even halls are the brick ones, so the brick chimney matches its walls.
        if (index % 2 == 0)
            shape.Tube(new(-width * 0.3f, 0, -length * 0.4f), new(-width * 0.3f, 52, -length * 0.4f), 3, s_brick, 10, 1.8f);
    }

    private void Gable(float width, float length, float wall, float roof, Paint walls, Paint tiles)
    {
        // The roof juts out by 1.2 m, and its eaves hang 0.4 m below the wall's top so that the
        // slope still passes close to the wall's upper edge instead of floating over it.
        float x = width / 2,
            z = length / 2,
            over = 1.2f;
        shape.Box(Vector3.Zero, new(width, wall, length), walls);
        shape.Quad(
            new(-x - over, wall - 0.4f, -z - over),
            new(-x - over, wall - 0.4f, z + over),
            new(0, wall + roof, z + over),
            new(0, wall + roof, -z - over),
            tiles
        );
        shape.Quad(
            new(0, wall + roof, -z - over),
            new(0, wall + roof, z + over),
            new(x + over, wall - 0.4f, z + over),
            new(x + over, wall - 0.4f, -z - over),
            tiles
        );
        shape.Triangle(new(x, wall, z), new(0, wall + roof, z), new(-x, wall, z), walls);
        shape.Triangle(new(-x, wall, -z), new(0, wall + roof, -z), new(x, wall, -z), walls);
    }

    /// <summary>A pier on piles for small craft.</summary>
    private void Jetty(Vector3 root)
    {
        var planks = new Paint(new Color(0.4f, 0.32f, 0.23f), Surface.Planks);
        using ShapeBuilder.Frame _ = shape.At(root);
        // The root is at sea level, not at Top. The deck runs from the quay's edge 72 m out,
        // between 2.2 and 2.8 m, and the piles stick out above it to 3.6 m.
        shape.Box(new(36, 2.2f, 0), new(72, 0.6f, 6), planks);
        for (int i = 0; i < 8; i++)
        for (int side = -1; side <= 1; side += 2)
            shape.Tube(new(4 + i * 9, -8, side * 2.7f), new(4 + i * 9, 3.6f, side * 2.7f), 0.35f, planks.Shade(0.6f), 5);
    }
}
