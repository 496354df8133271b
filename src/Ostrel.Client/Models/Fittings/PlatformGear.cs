/*
 * Sets out gear along the edge of a platform, one piece at each 1.5 m. The public Draw walks a
 * path inside the edge, takes the next entry from a fixed list, and asks the DeckSpace for room.
 * Where there is room it opens a frame that faces outwards and calls the private Draw, which
 * builds the piece around the origin.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Models;

/// <summary>Lookouts and their instruments along the wall of an open bridge, and lockers, vents and rafts along a railing.</summary>
public static class PlatformGear
{
    private enum Item
    {
        None,
        Lookout,
        Glasses,
        Lamp,
        Locker,
        Vent,
        Raft,
        Chest,
    }

    /// <summary>
    /// Read in a circle by Draw. Each None leaves a gap, so the order here sets the rhythm along
    /// the wall.
    /// </summary>
    private static readonly Item[] s_bridge =
    [
        Item.Lookout,
        Item.Glasses,
        Item.None,
        Item.Locker,
        Item.Lookout,
        Item.Lamp,
        Item.None,
        Item.Glasses,
        Item.Chest,
    ];

    private static readonly Item[] s_roof =
    [
        Item.Locker,
        Item.None,
        Item.Vent,
        Item.Chest,
        Item.None,
        Item.Raft,
        Item.Lookout,
        Item.None,
        Item.Locker,
        Item.Lamp,
    ];

    /// <param name="edge">The plan of the platform.</param>
    /// <param name="space">What is taken of it.</param>
    public static void Draw(ShapeBuilder shape, HullPaint paint, ReadOnlySpan<Vector2> edge, float y, bool isBridge, DeckSpace space)
    {
        const float Step = 1.5f;
        Item[] items = isBridge ? s_bridge : s_roof;
        Vector2[] path = Outline.Grow(edge, -0.85f);
        float passed = 0;
        // Starts platforms at different places in the list. The mask gives 0 to 3 for negative
        // values too: 2.5 gives 1 and -2.5 gives 3. The edge needs at least one point.
        int number = (int)(edge[0].Y * 10) & 3;
        for (int i = 0; i < path.Length; i++)
        {
            Vector2 p = path[i],
                q = path[(i + 1) % path.Length],
                outwards = Outline.Outwards(p, q);
            float length = Vector2.Distance(p, q);
            // Steps carry on round corners: a side of 4 m has spots at 1.5 and 3, leaves 1 in
            // passed, and the next side starts at 0.5. A side without length has no spots, so at /
            // length does not divide by zero.
            for (float at = Step - passed; at < length; at += Step)
            {
                var place = Vector2.Lerp(p, q, at / length);
                Item item = items[number++ % items.Length];
                // The list has moved on already, so a refused piece is dropped and not tried at
                // the next spot. None is tested first and takes no space.
                if (item == Item.None || !space.Take(new Vector3(place.X, 0, place.Y), 0.55f))
                    continue;
                using ShapeBuilder.Frame _ = shape.At(
                    new Vector3(place.X, y, place.Y),
                    MathF.Atan2(outwards.X, outwards.Y) * Angles.ToDegrees
                );
                // By now number is one past the index of the item; it serves here to vary the
                // lookouts.
                Draw(shape, paint, item, number);
            }
            passed = (passed + length) % Step;
        }
    }

    private static void Draw(ShapeBuilder shape, HullPaint paint, Item item, int number)
    {
        Paint bright = paint.House.Shade(1.15f);
        switch (item)
        {
            case Item.Lookout:
                // Turns the lookout between -45 and 44 degrees from straight outwards: number 2
                // gives 35, number 3 gives -15 and white clothes.
                Dressing.Sailor(shape, Vector3.Zero, number * 40 % 90 - 45, inWhite: number % 3 == 0);
                break;
            case Item.Glasses:
                shape.Tube(Vector3.Zero, new(0, 1.25f, 0), 0.09f, paint.House, 5, cap: false);
                shape.Box(new(0, 1.2f, 0), new(0.5f, 0.26f, 0.62f), paint.Metal);
                break;
            case Item.Lamp:
                shape.Tube(Vector3.Zero, new(0, 1.2f, 0), 0.08f, paint.House, 5, cap: false);
                shape.Tube(new(0, 1.4f, -0.2f), new(0, 1.4f, 0.25f), 0.27f, paint.House, 8);
                shape.Disc(new(0, 1.4f, 0.27f), Vector3.UnitZ, 0.22f, paint.Glass with { Color = new(0.7f, 0.74f, 0.74f) });
                break;
            case Item.Locker:
                shape.Box(new(0, 0, 0.2f), new(1.3f, 0.9f, 0.6f), paint.House, bright);
                break;
            case Item.Vent:
                shape.Tube(Vector3.Zero, new(0, 0.75f, 0), 0.2f, paint.House, 7, cap: false);
                shape.Tube(new(0, 0.7f, 0), new(0, 0.95f, 0), 0.42f, paint.House, 8, 0.3f);
                break;
            case Item.Raft:
                DeckGear.Rafts(shape, Vector3.Zero, 2, 90);
                break;
            case Item.Chest:
                shape.Box(new(0, 0, 0.1f), new(0.8f, 0.6f, 0.8f), paint.House.Shade(0.85f), bright);
                break;
        }
    }
}
