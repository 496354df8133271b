/*
 * Draws a plane from the measures and colours of its PlaneStyle into a ShapeBuilder that the
 * caller hands over. Draw is the way in: it gives up if a thing of the plane's length is too small
 * to show, then draws fuselage, wings and tail, and stops there at the far level; cabin, gear,
 * propeller and load follow only nearer by. Wings and tailplane are all made by Panel, which takes
 * measures for the +x side and mirrors them. The object holds just the style and the paints made
 * from it, so the same one can draw again for another level or load.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Models;

/// <summary>Draws a plane, in metres, nose towards +z, the middle of its wing at the origin.</summary>
public sealed class PlaneShape(PlaneStyle style)
{
    private static readonly Paint s_dark = new(new Color(0.1f, 0.1f, 0.11f));
    private static readonly Paint s_glass = new(new Color(0.3f, 0.42f, 0.48f));

    private readonly Paint _above = new(style.Above),
        _below = new(style.Below);

    public float Length => style.Length;

    private float NoseAt => style.Length * 0.34f;

    public void Draw(ShapeBuilder shape, bool propeller = true, PlaneKind load = PlaneKind.Fighter)
    {
        if (!shape.Shows(style.Length))
            return;
        Fuselage(shape);
        Wing(shape, -style.Nose * 0.28f);
        if (style.Biplane)
            UpperWing(shape);
        Tail(shape);
        if (shape.Detail.IsFar)
            return;
        Cabin(shape);
        Gear(shape);
        if (propeller)
            Propeller(shape);
        Load(shape, load);
    }

    private void Fuselage(ShapeBuilder shape)
    {
        int sides = shape.Detail.IsNear ? 10 : 6;
        float r = style.Nose / 2,
            tail = NoseAt - style.Length;
        // Each ring holds its z, radius and lift in X, Y and Z, from nose to tail. A length of 9
        // puts the nose at 3.06 and the tail at -5.94, so the rings stand at 3.06, 2.81, 1.46, 0,
        // -2.67 and -5.94. A length under about 4.7 would put the third ring behind the fourth and
        // fold the skin over.
        ReadOnlySpan<Vector3> rings =
        [
            new(NoseAt, r * 0.72f, 0),
            new(NoseAt - 0.25f, r * 0.97f, 0),
            new(NoseAt - 1.6f, r, 0),
            new(0, r, 0.08f),
            new(tail * 0.45f, r * 0.72f, 0.12f),
            new(tail, r * 0.16f, 0.22f),
        ];
        var points = new Vector3[(sides + 1) * rings.Length];
        var normals = new Vector3[points.Length];
        var colors = new Paint[rings.Length];
        for (int ring = 0; ring < rings.Length; ring++)
        {
            (float z, float radius, float lift) = (rings[ring].X, rings[ring].Y, rings[ring].Z);
            // One point more than there are sides: the last repeats the first, so that the skin
            // closes around the seam.
            for (int i = 0; i <= sides; i++)
            {
                (float sin, float cos) = MathF.SinCos(-MathF.Tau * i / sides);
                points[ring * (sides + 1) + i] = new Vector3(cos * radius, sin * radius * 1.12f + lift, z);
                normals[ring * (sides + 1) + i] = Vector3.Normalize(new Vector3(cos, sin, 0.05f));
            }
            colors[ring] = _above;
        }
        shape.Skin(points, normals, sides + 1, colors);
        Span<Vector3> nose = stackalloc Vector3[sides];
        // The rings run round the other way than a face towards +z needs, so the nose is read
        // backwards. The repeated seam point at index sides is left out.
        for (int i = 0; i < sides; i++)
            nose[i] = points[sides - 1 - i];
        shape.Lid(nose, s_dark);
    }

    private void Wing(ShapeBuilder shape, float y)
    {
        // A knee above 0 also serves as the sign of a gulled wing. With a span of 12 it lies 0.3 *
        // 6 = 1.8 m out.
        float half = style.Span / 2,
            chord = style.Chord,
            knee = style.Gull != 0 ? half * 0.3f : 0;
        for (int side = -1; side <= 1; side += 2)
        {
            if (knee > 0)
            {
                // The two panels must agree in place and chord at the knee, or the wing would gape
                // there.
                Panel(shape, side, new(0, y, 0.2f), new(knee, y - style.Gull, 0.2f), chord, chord * 0.95f);
                Panel(
                    shape,
                    side,
                    new(knee, y - style.Gull, 0.2f),
                    new(half, y - style.Gull + style.Dihedral, 0.05f),
                    chord * 0.95f,
                    chord * style.Taper
                );
            }
            else
            {
                // The break at 93 % lies on the straight line from root to tip, since the dihedral
                // is scaled by the same 0.93. Only the chord bends there: with a chord of 2.4 and
                // a taper of 0.5 it goes from 2.4 to 1.32, then falls to 0.66 over the last 7 %,
                // which rounds off the tip.
                Panel(
                    shape,
                    side,
                    new(0, y, 0.2f),
                    new(half * 0.93f, y + style.Dihedral * 0.93f, 0.05f),
                    chord,
                    chord * (style.Taper + 0.05f)
                );
                Panel(
                    shape,
                    side,
                    new(half * 0.93f, y + style.Dihedral * 0.93f, 0.05f),
                    new(half, y + style.Dihedral, 0),
                    chord * (style.Taper + 0.05f),
                    chord * style.Taper * 0.55f
                );
            }
            // A biplane carries its marks on the upper wing, where UpperWing puts them.
            if (!style.Biplane)
                Roundel(shape, side, new(knee, y - style.Gull, 0.1f), new(half, y - style.Gull + style.Dihedral, 0));
        }
    }

    /// <summary>A piece of wing between two ribs, thick in the middle and sharp at its edges.</summary>
    private void Panel(ShapeBuilder shape, int side, Vector3 root, Vector3 tip, float rootChord, float tipChord)
    {
        // Vectors are passed by value, so mirroring them here doesn't touch the caller's.
        root.X *= side;
        tip.X *= side;
        // The section has four corners, all in proportion to the chord. With a chord of 2.4 the
        // front edge lies 0.96 ahead of the rib point, the rear edge 1.44 behind it, the ridge
        // 0.132 above and the keel 0.096 below.
        Vector3 Fore(Vector3 p, float c) => p + new Vector3(0, 0, c * 0.4f);
        Vector3 Aft(Vector3 p, float c) => p - new Vector3(0, 0, c * 0.6f);
        Vector3 Top(Vector3 p, float c) => p + new Vector3(0, c * 0.055f, c * 0.1f);
        Vector3 Low(Vector3 p, float c) => p + new Vector3(0, -c * 0.04f, c * 0.1f);
        Strip(Aft(root, rootChord), Aft(tip, tipChord), Top(tip, tipChord), Top(root, rootChord), _above);
        Strip(Top(root, rootChord), Top(tip, tipChord), Fore(tip, tipChord), Fore(root, rootChord), _above);
        Strip(Fore(root, rootChord), Fore(tip, tipChord), Low(tip, tipChord), Low(root, rootChord), _below);
        Strip(Low(root, rootChord), Low(tip, tipChord), Aft(tip, tipChord), Aft(root, rootChord), _below);

        // From the root out and then forward: to the right that is against the clock, to the left with it.
        void Strip(Vector3 a, Vector3 b, Vector3 c, Vector3 d, Paint paint)
        {
            // Mirroring turns the corner order round, so one side has to be reversed for its faces
            // to look outwards.
            if (side > 0)
                shape.Quad(d, c, b, a, paint);
            else
                shape.Quad(a, b, c, d, paint);
        }
    }

    /// <summary>Lies on the wing between a root and a tip.</summary>
    private void Roundel(ShapeBuilder shape, int side, Vector3 root, Vector3 tip)
    {
        if (!shape.Detail.IsNear)
            return;
        float radius = style.Chord * 0.26f;
        Span<Vector3> ring = stackalloc Vector3[12];
        for (int part = 0; part < 2; part++)
        {
            for (int i = 0; i < ring.Length; i++)
            {
                (float sin, float cos) = MathF.SinCos(MathF.Tau * i / ring.Length);
                // The middle lies 0.66 of the way out. The factor side comes in here and again
                // when the point is stored, so it cancels for the sine: the ring runs round the
                // same way on both wings, and Lid faces up on both.
                float x = root.X + (tip.X - root.X) * 0.66f + side * sin * radius,
                    along = (x - root.X) / (tip.X - root.X);
                // Height follows the slope of the wing. 0.058 of the chord clears the ridge, which
                // is at most 0.055 high, and the inner disc lies another 2 cm up so that it isn't
                // lost in the outer one.
                float y = root.Y + (tip.Y - root.Y) * along + style.Chord * 0.058f + part * 0.02f;
                ring[i] = new Vector3(side * x, y, cos * radius);
            }
            shape.Lid(ring, new Paint(part == 0 ? style.Mark : style.Center));
            radius *= 0.55f;
        }
    }

    private void UpperWing(ShapeBuilder shape)
    {
        float y = style.Nose * 0.5f + 1.3f,
            half = style.Span / 2;
        for (int side = -1; side <= 1; side += 2)
        {
            Panel(shape, side, new(0, y, 0.5f), new(half, y + style.Dihedral * 0.6f, 0.5f), style.Chord, style.Chord * 0.9f);
            Roundel(shape, side, new(0, y, 0.5f), new(half, y + style.Dihedral * 0.6f, 0.5f));
            for (int i = 1; i <= 2; i++)
            {
                // Struts stand at 38 % and 76 % of the half span: 2.28 and 4.56 m for a span of
                // 12.
                float x = side * half * 0.38f * i;
                shape.Line(new(x, -style.Nose * 0.2f, 0.5f), new(x, y, 0.7f), 0.09f, s_dark);
                shape.Line(new(x, -style.Nose * 0.2f, -0.6f), new(x, y, -0.4f), 0.09f, s_dark);
            }
        }
    }

    private void Tail(ShapeBuilder shape)
    {
        float z = NoseAt - style.Length + style.Chord * 0.5f,
            chord = style.Chord * 0.55f;
        for (int side = -1; side <= 1; side += 2)
            Panel(shape, side, new(0, 0.25f, z), new(style.Span * 0.17f, 0.3f, z - 0.1f), chord, chord * 0.6f);
        float height = style.Nose * 1.15f;
        Vector3 a = new(0.05f, 0.2f, z + chord * 0.5f),
            b = new(0.02f, height, z - chord * 0.15f),
            c = new(0.02f, height * 0.95f, z - chord * 0.7f),
            d = new(0.05f, 0.1f, z - chord * 0.75f);
        // The fin's other side is the same four corners with x negated. They are passed in the
        // opposite order, as mirroring alone would make that face look inwards.
        var mirror = new Vector3(-1, 1, 1);
        shape.Quad(d, c, b, a, _above);
        shape.Quad(a * mirror, b * mirror, c * mirror, d * mirror, _above);
    }

    private void Cabin(ShapeBuilder shape)
    {
        // The glass begins 1.9 m behind the nose whatever its length. Its foot is sunk 0.1 m below
        // half the nose's thickness, so that it stands in the fuselage without a gap.
        float y = style.Nose * 0.5f,
            length = style.Canopy,
            z = NoseAt - 1.9f - length / 2;
        shape.Block(new(0, y - 0.1f, z), new(0.8f, length), new(0.5f, length * 0.72f), 0.62f, -0.05f, s_glass);
    }

    private void Gear(ShapeBuilder shape)
    {
        if (!style.FixedGear)
            return;
        for (int side = -1; side <= 1; side += 2)
        {
            // 0.14 of the span is 0.28 of the half span, just inside the knee at 0.3, so on a
            // gulled wing the legs hang close to its lowest point.
            float x = side * style.Span * 0.14f,
                y = -style.Nose * 0.28f - style.Gull;
            shape.Tube(new(x, y, 0.6f), new(x, y - 1.2f, 0.7f), 0.14f, _above, 5);
            shape.Tube(new(x - 0.12f, y - 1.3f, 0.7f), new(x + 0.12f, y - 1.3f, 0.7f), 0.4f, s_dark, 8);
        }
    }

    private void Propeller(ShapeBuilder shape)
    {
        shape.Tube(new(0, 0, NoseAt), new(0, 0, NoseAt + 0.5f), 0.24f, s_dark, 6, 0.05f);
        for (int i = 0; i < 3; i++)
        {
            (float sin, float cos) = MathF.SinCos(MathF.Tau * i / 3 + 0.5f);
            var tip = new Vector3(cos * 1.5f, sin * 1.5f, NoseAt + 0.25f);
            // Lies at right angles to the blade. The forward part of 0.6 sets the blade about 31
            // degrees out of the propeller's disc.
            Vector3 wide = new Vector3(-sin, cos, 0.6f) * 0.13f,
                hub = new(0, 0, NoseAt + 0.25f);
            shape.Sheet(hub - wide, tip - wide, tip + wide, hub + wide, s_dark);
        }
    }

    private void Load(ShapeBuilder shape, PlaneKind kind)
    {
        // With a nose of 1.2 this is -0.95, so a torpedo of radius 0.23 reaches up to -0.72 and
        // stays just clear of the belly at about -0.67. A fighter gets no load.
        float y = -style.Nose * 0.5f - 0.35f;
        if (kind == PlaneKind.TorpedoBomber)
            shape.Tube(new(0, y, -2.4f), new(0, y, 2.4f), 0.23f, new Paint(new Color(0.35f, 0.37f, 0.38f)), 7);
        else if (kind == PlaneKind.DiveBomber)
            shape.Tube(new(0, y, -0.7f), new(0, y, 0.8f), 0.24f, s_dark, 7, 0.05f);
    }
}
