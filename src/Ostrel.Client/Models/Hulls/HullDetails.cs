/*
 * Adds the small fittings to a hull's mesh: each method turns stations or distances along the ship
 * into points through HullLines and hands them to the shape builder. Edge gives points at the rim
 * of the deck, At points on it, and Shell a starboard point on the side with its directions, which
 * callers mirror to port. Scatter and Crew claim places in the same DeckSpace, so the one that
 * runs first keeps its places and the other works around them.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Models;

/// <summary>Railings, portholes, anchors and the gear on the open deck, placed by the lines of the hull.</summary>
public sealed class HullDetails(ShapeBuilder shape, HullLines lines, HullPaint paint)
{
    public void Draw(IReadOnlyList<Mount> mounts, DeckSpace space)
    {
        Railings();
        Portholes();
        Drains();
        Forecastle(mounts);
        Scatter(space);
        Crew(space);
    }

    private Vector3 Edge(float station, int side, float inside = 0.15f)
    {
        float deck = lines.Deck(station);
        // Height and deck are the same here, which puts the point at the very top of the side. The
        // inset stops at the centreline, so narrow ends don't cross to the other side.
        Vector3 p = lines.Side(station, deck, deck);
        return p with { X = side * MathF.Max(p.X - inside, 0) };
    }

    public void Railings()
    {
        // One panel for every 10 m, within limits: 200 m gives 20, 90 m still gives 14.
        int steps = Math.Clamp((int)(lines.Length / 10), 14, 28);
        for (int side = -1; side <= 1; side += 2)
        {
            for (int i = 0; i < steps; i++)
            {
                float s0 = -0.99f + 1.97f * i / steps,
                    s1 = -0.99f + 1.97f * (i + 1) / steps;
                // The deck jumps by Form.Step at the break, and a panel across it would slope from
                // one height to the other.
                if (s0 <= lines.Form.Break && s1 > lines.Form.Break)
                    continue;
                WallDetails.Rail(shape, Edge(s0, side), Edge(s1, side), paint.House);
            }
        }
    }

    private void Portholes()
    {
        // Two stations make one length, so this step is 3.2 m on any ship.
        float spacing = 6.4f / lines.Length;
        for (float s = -0.86f; s < 0.88f; s += spacing)
        {
            float deck = lines.Deck(s);
            Row(s, deck - 1.5f);
            // The lower row needs a high side, sits half a step off the upper one, and leaves out
            // the belt amidships.
            if (deck > 5.2f && (!lines.Form.Belt || MathF.Abs(s) > 0.52f))
                Row(s + spacing / 2, deck - 3.9f);
        }

        void Row(float s, float y)
        {
            if (y < 1.5f)
                return;
            (Vector3 at, Vector3 forward, Vector3 outwards) = Shell(s, y);
            WallDetails.Port(shape, at, -forward, outwards, 0.2f, paint.Glass);
            var mirror = new Vector3(-1, 1, 1);
            // Mirroring reverses handedness, so forward is negated on one side only; its cross
            // product with outwards then has the same vertical direction on both.
            WallDetails.Port(shape, at * mirror, forward * mirror, outwards * mirror, 0.2f, paint.Glass);
        }
    }

    /// <summary>What runs off the deck leaves its marks below the drains, some longer than others.</summary>
    /// <param name="height">Of the drains, as a part of the deck's.</param>
    public void Drains(float height = 0.93f)
    {
        float spacing = MathF.Min(11, lines.Length / 14) / lines.Length;
        int number = 0;
        // Gaps cycle through 1.6, 2.1 and 2.6 spacings: at 140 m, where a spacing is 5 m, that is
        // 8, 10.5 and 13 m.
        for (float s = -0.88f; s < 0.84f; s += spacing * (1.6f + number % 3 * 0.5f), number++)
        {
            float deck = lines.Deck(s),
                from = deck * height,
                end = lines.Form.Belt && MathF.Abs(s) < 0.54f ? deck * 0.56f + 0.75f : deck * 0.2f;
            // The remainders run 0, 2, 4, 1, 3, so streaks cover 0.5, 0.74, 0.98, 0.62 and 0.86 of
            // the way to the end, varied but the same on each draw.
            Streak(s, from, from - (from - end) * (0.5f + number * 7 % 5 * 0.12f), MathF.Min(0.26f, deck * 0.05f), 0.5f);
        }
    }

    /// <summary>Rust on both sides: strongest in the middle, lost in the paint at the edges, and it ends in a point.</summary>
    private void Streak(float s, float from, float to, float half, float strength)
    {
        const int Steps = 3;
        const float Proud = 0.06f;
        float z = lines.Side(s, from).Z;
        // Darker than any paint that it runs over.
        (float r, float g, float b, _) = paint.Side.Color;
        Paint rust = paint.Side with { Color = Color.Mix(paint.Side.Color, new Color(r * 0.8f, g * 0.5f, b * 0.3f), strength) };
        // Three columns of four points, stored column by column: index 6 is the middle column, two
        // steps down.
        var points = new Vector3[3 * (Steps + 1)];
        var normals = new Vector3[points.Length];
        for (int side = -1; side <= 1; side += 2)
        {
            var mirror = new Vector3(side, 1, 1);
            for (int i = 0; i < points.Length; i++)
            {
                (int edge, int step) = (i / (Steps + 1) - 1, i % (Steps + 1));
                float down = step / (float)Steps,
                    y = from + (to - from) * down;
                // Stations lean with the stem, but rust runs straight down.
                float below = s + (z - lines.Side(s, y).Z) * 2 / lines.Length;
                (Vector3 at, Vector3 forward, Vector3 outwards) = Shell(below, y);
                // The width shrinks to nothing at the last step, where the columns meet. The
                // factor side reverses the column order to port, which makes up for the mirroring
                // and keeps the triangles facing outwards.
                points[i] = (at + outwards * Proud - forward * (side * edge * half * (1 - down))) * mirror;
                normals[i] = outwards * mirror;
            }
            shape.Skin(points, normals, Steps + 1, [paint.Side, rust, paint.Side]);
        }
    }

    /// <summary>A place on the starboard side, with the ways forward along it and out from it.</summary>
    private (Vector3 At, Vector3 Forward, Vector3 Outwards) Shell(float s, float y)
    {
        Vector3 at = lines.Side(s, y),
            forward = Vector3.Normalize(lines.Side(s + 0.01f, y) - at);
        // Both directions are differences over short steps along and up the side. Up crossed with
        // forward points to starboard; swapping them would turn it inwards.
        return (at, forward, Vector3.Normalize(Vector3.Cross(lines.Side(s, y + 0.1f) - at, forward)));
    }

    private void Forecastle(IReadOnlyList<Mount> mounts)
    {
        // The gear starts ahead of the foremost muzzle, or at 0.2 of the length without guns. At
        // 200 m and no guns, bow is 40 and room 60, so the hawse lies at 77.2 and the capstan at
        // 54.4.
        float bow = mounts.Where(m => m.Gun is not null).Select(m => m.At.Z + m.Gun!.Length).DefaultIfEmpty(lines.Length * 0.2f).Max();
        float room = lines.Length / 2 - bow,
            hawse = bow + room * 0.62f,
            capstan = bow + room * 0.24f;
        float size = 1.4f + lines.Beam * 0.07f;
        for (int side = -1; side <= 1; side += 2)
        {
            float half = lines.DeckHalfAt(hawse);
            DeckGear.AnchorChain(
                shape,
                paint,
                At(side * lines.DeckHalfAt(capstan) * 0.28f, capstan),
                At(side * half * 0.5f, hawse),
                size * 0.75f
            );
            float s = lines.StationAt(hawse) + 0.02f,
                y = lines.Deck(s) * 0.72f;
            (Vector3 place, _, Vector3 outwards) = Shell(s, y);
            DeckGear.Anchor(shape, place with { X = side * place.X }, outwards with { X = side * outwards.X }, size);
            // Streak paints both sides itself, so one call is enough.
            if (side > 0)
                Streak(s, y, y * 0.2f, size * 0.36f, 0.8f);
        }
        DeckGear.Breakwater(shape, paint, At(0, bow + room * 0.14f), lines.DeckHalfAt(bow) * 0.82f, room * 0.16f);
        DeckGear.Hatch(shape, paint, At(0, bow + room * 0.38f), 1.5f, 1.8f);
    }

    /// <summary>Bollards, reels, vents and hatches wherever nothing is in the way.</summary>
    private void Scatter(DeckSpace space)
    {
        int count = (int)(lines.Length / 5);
        for (int i = 0; i < count; i++)
        {
            float z = lines.Length * (0.42f - 0.87f * i / (count - 1f)),
                edge = lines.DeckHalfAt(z);
            if (edge < 1.8f)
                continue;
            for (int side = -1; side <= 1; side += 2)
            {
                Vector3 outer = At(side * (edge - 0.9f), z),
                    inner = At(side * edge * 0.6f, z + 1);
                // Take claims the place when it succeeds, so the remainder is tested first. A
                // place that is refused falls through to the small pipe at the inner point.
                if (i % 5 == 0 && space.Take(outer, 0.9f))
                    DeckGear.Bollards(shape, paint, outer);
                else if (i % 5 == 1 && space.Take(inner, 1.1f))
                    DeckGear.Reel(shape, paint, inner);
                else if (i % 5 == 2 && space.Take(inner, 1))
                    DeckGear.Vent(shape, paint, inner, 1.8f, side * 30);
                else if (i % 5 == 3 && space.Take(outer, 0.9f))
                    shape.Box(outer, new(0.6f, 0.9f, 1.5f), paint.House, paint.House.Shade(1.15f));
                else if (space.Take(inner, 0.8f))
                    shape.Tube(inner, inner + new Vector3(0, 0.55f, 0), 0.28f, paint.House, 8, 0.45f);
            }
            Vector3 middle = At(0, z - 2);
            if (i % 2 == 0 && space.Take(middle, 1.6f))
                DeckGear.Hatch(shape, paint, middle, 1.6f, 2);
        }
    }

    /// <summary>People along the railings, in twos and threes.</summary>
    private void Crew(DeckSpace space)
    {
        // Seeded by the length, so a ship gets the same crew each time it is drawn.
        var random = new Random((int)lines.Length);
        for (int group = 0; group < lines.Length / 14; group++)
        {
            float z = lines.Length * (random.NextSingle() * 0.86f - 0.44f),
                side = group % 2 * 2 - 1;
            // One to three people, 0.9 m apart, which clears the 0.6 m that two radii need.
            for (int left = 1 + random.Next(3); left > 0; left--, z += 0.9f)
            {
                Vector3 at = At(side * (lines.DeckHalfAt(z) - 0.7f - random.NextSingle() * 0.7f), z);
                // Facing and clothes are drawn only for a free place, so blocking another spot
                // changes everyone after it.
                if (space.Take(at, 0.3f))
                    Dressing.Sailor(shape, at, random.Next(360), inWhite: random.Next(3) > 0);
            }
        }
    }

    private Vector3 At(float x, float z) => new(x, lines.DeckAt(z), z);
}
