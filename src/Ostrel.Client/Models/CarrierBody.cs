/*
 * Builds the shape of an aircraft carrier from a plan of its measures and a style. The constructor
 * fixes the deck height, width, outline, overhang and gun mounts once, and the drawing methods
 * only read them. Positions are in the ship's own frame, where x runs to starboard, y upwards and
 * z towards the bow. Draw goes from the hull up through hangar, deck, island and smoke, then adds
 * markings and gun platforms unless the view is far, and the smallest parts only when it is near.
 * DrawPlanes is a separate call that sets parked planes on the same deck.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Models;

/// <summary>A hangar on a hull, a flight deck over it, and the island at its edge.</summary>
public sealed class CarrierBody : IShipBody
{
    /// <summary>
    /// The deck's top lies at _deckY and its underside this much lower, which is where the hangar
    /// walls and the pillars must end to meet it.
    /// </summary>
    private const float Thickness = 0.7f;

    /// <summary>An angled deck runs aside by so many metres for each metre ahead.</summary>
    private const float Angle = 0.13f;

    private readonly ShipPlan _plan;
    private readonly ShipStyle _style;
    private readonly HullPaint _paint;
    private readonly PlaneShape[] _planes;
    private readonly Tower? _island;
    /// <summary>
    /// Outline of the main deck seen from above; the Y of each point is the ship's z, not a height.
    /// The overhang of an angled deck is not part of it.
    /// </summary>
    private readonly Vector2[] _deck;
    private readonly float _deckY,
        _width,
        _islandAt,
        _overhang;
    private readonly List<Mount> _mounts = [];

    /// <summary>
    /// The order matters: FlightDeck reads _plan, _style and _width, and Guns also needs _paint and
    /// _deckY, so both come after those are set.
    /// </summary>
    public CarrierBody(ShipPlan plan, ShipStyle style, PlaneShape[] planes)
    {
        _plan = plan;
        _style = style;
        _paint = style.Paint;
        _planes = planes;
        Lines = new HullLines(style.Form, plan.Length, plan.Beam, plan.Draught);
        // A ship 250 long and 30 in beam gets 4.2 + 9 + 3 = 16.2.
        _deckY = plan.Beam * 0.14f + 9 + plan.Length * 0.012f;
        _width = plan.Beam * style.Number("deckWidth", 1.08f);
        _islandAt = plan.Length * style.Number("islandAt", 0.06f);
        _island = style.Bridge is null ? null : new Tower(style.Bridge, _paint, plan);
        _deck = FlightDeck();
        // Zero stands for a straight deck; Draw, Markings and Galleries test for it rather than
        // asking the style again.
        _overhang = style.Has("angled") ? plan.Beam * 0.22f : 0;
        Guns();
    }

    public HullLines Lines { get; }

    public IReadOnlyList<Mount> Mounts => _mounts;

    /// <summary>
    /// Even i goes to port and odd i to starboard. As 5 and 12 share no factor, i * 5 % 12 takes
    /// each value from 0 to 11 once, so the posts are spread from -0.3 to 0.25 of the length
    /// without two at the same z: i = 0, 1, 2, 3 give -0.3, -0.05, 0.2, -0.15. The list is built
    /// anew at each read.
    /// </summary>
    public IReadOnlyList<Vector3> FlakPosts =>
        [
            .. Enumerable
                .Range(0, 12)
                .Select(i => new Vector3((i % 2 * 2 - 1) * (_width / 2 + 1.9f), _deckY, _plan.Length * (i * 5 % 12 * 0.05f - 0.3f))),
        ];

    public float? FlightDeckHeight => _deckY;

    /// <summary>
    /// The number behind the kind sets the place: 0 is amidships and each step up is 8% of the
    /// length further aft. A new or renumbered PlaneKind therefore moves points.
    /// </summary>
    public IEnumerable<PlanePoint> PlanePoints =>
        Enum.GetValues<PlaneKind>()
            .Select(kind => new PlanePoint(kind, new Vector3(0, _deckY + 1.75f, _plan.Length * ((int)kind * -0.08f))));

    /// <summary>
    /// Set in from the starboard edge by 0.4 of the island's width. Draw and Smoke read it only
    /// after they have found an island.
    /// </summary>
    private float IslandX => _width / 2 - (_island?.Width ?? 0) * 0.4f;

    public void Draw(ShapeBuilder shape)
    {
        new HullBuilder(shape, Lines, _paint).Build();
        Hangar(shape);
        shape.Prism(_deck, _deckY - Thickness, _deckY, _paint.House, _paint.Deck, underside: true);
        if (_overhang > 0)
            AngledDeck(shape);
        // The island is drawn in its own frame, so the deck outline handed to it is shifted by the
        // same x and z to stay where it is on the ship.
        if (_island is not null)
            _island.Draw(
                shape,
                new Vector3(IslandX, _deckY, _islandAt),
                new Tower.Floor([.. _deck.Select(p => p - new Vector2(IslandX, _islandAt))], _paint.Deck)
            );
        Smoke(shape);
        if (shape.Detail.IsFar)
            return;
        Markings(shape);
        Sponsons(shape);
        if (!shape.Detail.IsNear)
            return;
        Pillars(shape);
        Wires(shape);
        Galleries(shape);
        new HullDetails(shape, Lines, _paint).Draw([], new DeckSpace());
    }

    /// <summary>
    /// Eight corners, from the port bow across to starboard, aft and back. With a length of 250 and
    /// the default style the deck runs from z = -121.25 to 122.5 and has its full width between
    /// -91.25 and 82.5; ahead of that it narrows to 0.72 and astern to 0.84.
    /// </summary>
    private Vector2[] FlightDeck()
    {
        float l = _plan.Length,
            w = _width / 2,
            bow = l * _style.Number("deckBow", 0.49f),
            stern = -l * 0.485f;
        float narrow = _style.Number("deckNarrow", 0.72f);
        return
        [
            new(-w * narrow, bow),
            new(w * narrow, bow),
            new(w, bow - l * 0.16f),
            new(w, stern + l * 0.12f),
            new(w * 0.84f, stern),
            new(-w * 0.84f, stern),
            new(-w, stern + l * 0.12f),
            new(-w, bow - l * 0.16f),
        ];
    }

    /// <summary>The part that hangs over on the port side, carried by struts. Planes land across the ship towards it.</summary>
    private void AngledDeck(ShapeBuilder shape)
    {
        float l = _plan.Length,
            inner = -_width / 2 + 0.2f,
            outer = -_width / 2 - _overhang;
        // The inner edge reaches 0.2 into the main deck so that no slit opens between them. It
        // runs from -0.2 to 0.24 of the length, where the main deck must have its full width; a
        // deckBow below 0.4 would taper away from it.
        Vector2[] plan = [new(outer, l * 0.17f), new(inner, l * 0.24f), new(inner, -l * 0.2f), new(outer, l * 0.04f)];
        shape.Prism(plan, _deckY - Thickness, _deckY, _paint.House, _paint.Deck, underside: true);
        for (int i = 0; i < 4; i++)
        {
            // The struts stand at 0.05, 0.085, 0.12 and 0.155 of the length, inside the outer
            // edge, which runs from 0.04 to 0.17.
            float z = l * (0.05f + 0.035f * i);
            shape.Tube(new(outer + 1, _deckY - Thickness, z), new(-_plan.Beam * 0.42f, _deckY - 6.5f, z), 0.3f, _paint.House, 6);
        }
    }

    private void Hangar(ShapeBuilder shape)
    {
        // From and to are ship positions, while half and shoulder count from the middle of the
        // hangar, where the frame below is set. At a length of 250 the default hangar runs from
        // -102.5 to 82.5, so half is 92.5 and shoulder 42.5.
        float from = -_plan.Length * 0.41f,
            to = _plan.Length * _style.Number("hangarBow", 0.33f),
            width = _plan.Beam * 0.86f,
            half = (to - from) / 2,
            bow = MathF.Min(Lines.DeckHalfAt(to) * 0.9f, width * 0.36f),
            shoulder = half - _plan.Length * 0.2f;
        using ShapeBuilder.Frame _ = shape.At(new Vector3(0, 0, (from + to) / 2));
        // It narrows towards the bow with the hull below it.
        Vector2[] plan =
        [
            new(-bow, half),
            new(bow, half),
            new(width / 2, shoulder),
            new(width / 2, -half),
            new(-width / 2, -half),
            new(-width / 2, shoulder),
        ];
        // Lines takes ship positions, hence the middle in place of 0. The walls start half a metre
        // below the deck there, and one height serves the whole hangar.
        float foot = Lines.DeckAt((from + to) / 2) - 0.5f;
        shape.Prism(plan, foot, _deckY - Thickness, _paint.House);
        if (shape.Detail.IsFar)
            return;

        // Openings with roller doors, which also show how high the hangar is.
        int bays = (int)((to - from) / 13);
        Paint dark = _paint.House.Shade(0.42f) with { Surface = Surface.Plain };
        for (int i = 0; i < bays; i++)
        {
            float z0 = (from - to) / 2 + (to - from) * (i + 0.42f) / (bays + 0.4f),
                z1 = z0 + 8.2f,
                x = width / 2 + 0.05f;
            // Ahead of the shoulder the wall bends inwards and a flat door would stand off it. In
            // the hangar of 185 above there are 14 bays; bay 9 ends near 36.7 and fits, bay 10
            // ends near 49.6 and does not. Without "open" only bays 1, 4 and 7 of these get a
            // door.
            if (z1 > shoulder || (!_style.Has("open") && i % 3 != 1))
                continue;
            shape.Quad(new(x, foot + 1.2f, z0), new(x, _deckY - 2.2f, z0), new(x, _deckY - 2.2f, z1), new(x, foot + 1.2f, z1), dark);
            shape.Quad(new(-x, foot + 1.2f, z1), new(-x, _deckY - 2.2f, z1), new(-x, _deckY - 2.2f, z0), new(-x, foot + 1.2f, z0), dark);
        }
        WallDetails.Storey(shape, _paint, plan, _ => _deckY - 3.1f, foot, _deckY - Thickness, spacing: 3.6f);
    }

    /// <summary>The smoke leaves through the island, or through bent pipes at the side.</summary>
    private void Smoke(ShapeBuilder shape)
    {
        // Tested before the island, because side pipes need none: _islandAt is set even for a ship
        // without one.
        if (_style.Text("smoke") == "side")
        {
            for (int i = 0; i < _plan.Funnels; i++)
            {
                // The first pipe is 14 behind the island's place and each further one 11 more. Its
                // three pieces overlap, so the bend shows no gap.
                float z = _islandAt - 14 - i * 11,
                    x = _width / 2 + 1.2f,
                    y = _deckY - 2;
                shape.Tube(new(x - 3, y, z), new(x + 2.4f, y - 0.4f, z), 2.1f, _paint.House, 12);
                shape.Tube(new(x + 1.6f, y, z), new(x + 3.6f, y - 4.4f, z - 0.8f), 2.1f, _paint.House, 12);
                shape.Tube(new(x + 3.4f, y - 4, z - 0.7f), new(x + 3.8f, y - 4.9f, z - 0.9f), 2.2f, _paint.Boot, 12);
            }
            return;
        }
        if (_island is null)
            return;
        float height = _plan.Beam * _style.Funnel.Height * 0.62f;
        // No more than two funnels go on the island, at 0.18 and 0.52 of its length aft of its
        // origin, whatever the plan says.
        int count = Math.Min(_plan.Funnels, 2);
        for (int i = 0; i < count; i++)
        {
            float z = _islandAt - _island.Length * (0.18f + 0.34f * i);
            Funnels.Draw(shape, _paint, _style.Funnel, new Vector3(IslandX, _deckY, z), height, _island.Width * 0.62f);
        }
    }

    private void Markings(ShapeBuilder shape)
    {
        float y = _deckY + 0.05f,
            l = _plan.Length;
        var white = new Paint(new Color(0.72f, 0.72f, 0.68f));
        if (_overhang > 0)
            Runway();
        else
        {
            // Each dash takes 0.034 of the length out of a step of about 0.058, so the line ends
            // near 0.446, short of the default bow at 0.49.
            for (int i = 0; i < 16; i++)
                Stripe(0, -l * 0.46f + l * 0.93f * i / 16, 0.45f, l * 0.034f, white);
            for (int side = -1; side <= 1; side += 2)
                Stripe(side * _width * 0.36f, -l * 0.35f, 0.35f, l * 0.66f, white);
        }
        // Seven bars across the stern, white at both ends, with the last colour of the flag's last
        // row between them. That row must hold at least one colour.
        for (int i = 0; i < 7; i++)
            Stripe((i - 3) * _width * 0.11f, -l * 0.478f, _width * 0.05f, l * 0.03f, i % 2 == 0 ? white : new Paint(_style.Flag[^1][^1]));
        Paint lift = _paint.SteelDeck.Shade(1.25f);
        float size = MathF.Min(_width * 0.46f, 14);
        foreach (float at in (ReadOnlySpan<float>)[0.26f, -0.02f, -0.3f])
        {
            shape.Quad(Corner(-1, -1), Corner(-1, 1), Corner(1, 1), Corner(1, -1), lift);
            Vector3 Corner(int x, int z) => new(x * size / 2, y - 0.02f, l * at + z * size / 2);
        }

        // Between its edges, from the stern to where the overhang ends.
        void Runway()
        {
            // Middle is the centre line's x at the stern end, worked back from the far end, where
            // the port edge must lie 1 inside the overhang. With length 250, beam 30 and width
            // 32.4 it is 6.45; over 150 ahead the line shifts 19.5 to port, which puts that edge
            // at -21.8 against an outer edge at -22.8.
            float from = -l * 0.44f,
                to = l * 0.16f,
                half = _width * 0.27f,
                middle = -_width / 2 - _overhang + half + 1 + Angle * (to - from);
            foreach (float x in (ReadOnlySpan<float>)[-half, half])
                Slanted(middle + x, from, to, 0.5f);
            for (int i = 0; i < 10; i++)
                Slanted(middle, from + (to - from) * i / 10, from + (to - from) * (i + 0.6f) / 10, 0.5f);

            // X is where the line would cross z = from, so dashes further ahead share one slant.
            // Width counts to each side of the line, unlike in Stripe, where it is the whole
            // width.
            void Slanted(float x, float z0, float z1, float width)
            {
                float x0 = x - Angle * (z0 - from),
                    x1 = x - Angle * (z1 - from);
                shape.Quad(new(x0 - width, y, z0), new(x1 - width, y, z1), new(x1 + width, y, z1), new(x0 + width, y, z0), white);
            }
        }

        void Stripe(float x, float z, float width, float length, Paint paint) =>
            shape.Quad(
                new(x - width / 2, y, z),
                new(x - width / 2, y, z + length),
                new(x + width / 2, y, z + length),
                new(x + width / 2, y, z),
                paint
            );
    }

    private void Wires(ShapeBuilder shape)
    {
        for (int i = 0; i < 9; i++)
        {
            // From 0.43 of the length aft of the middle, forward to 0.262.
            float z = -_plan.Length * (0.43f - 0.021f * i);
            shape.Line(new(-_width * 0.4f, _deckY + 0.12f, z), new(_width * 0.4f, _deckY + 0.12f, z), 0.09f, _paint.Metal);
        }
    }

    /// <summary>Where the hangar ends, pillars carry the deck.</summary>
    private void Pillars(ShapeBuilder shape)
    {
        float bow = _plan.Length * 0.4f;
        if (_style.Has("closedBow"))
            return;
        // Two pairs stand ahead of the hangar and one behind it. The places are fixed, so a
        // hangarBow above 0.4 would swallow the first pair. The smaller of the two limits for x
        // keeps the feet on the hull and the heads under the deck.
        foreach (float z in (ReadOnlySpan<float>)[bow, bow + _plan.Length * 0.045f, -_plan.Length * 0.455f])
        {
            float x = MathF.Min(Lines.DeckHalfAt(z) * 0.82f, _width * 0.33f);
            for (int side = -1; side <= 1; side += 2)
            {
                shape.Tube(new(side * x, Lines.DeckAt(z), z), new(side * x, _deckY - Thickness, z), 0.35f, _paint.House, 7, cap: false);
                shape.Line(new(side * x, Lines.DeckAt(z), z), new(0, _deckY - Thickness, z), 0.3f, _paint.House);
            }
        }
    }

    private void Guns()
    {
        var battery = Battery.Parse(_plan.Secondary);
        if (battery.Mounts == 0)
            return;
        var gun = new GunShape(_style.SecondaryGuns, _paint, battery.Calibre, battery.Barrels);
        // Mounts come in pairs, one on each side: 8 gives 4 a side, 5 gives 2, and a single one
        // still gives a pair.
        int each = Math.Max(battery.Mounts / 2, 1);
        for (int i = 0; i < each; i++)
        {
            // The forward group takes the odd one. With 3 a side, two stand at 0.3 and 0.255 of
            // the length and one at -0.28.
            bool fore = i < (each + 1) / 2;
            float z = _plan.Length * (fore ? 0.3f - i * 0.045f : -0.28f - (i - (each + 1) / 2) * 0.045f);
            for (int side = -1; side <= 1; side += 2)
            {
                // An aft mount faces astern, which swaps its outboard side: to port aft it gets
                // the same -10 to 150 as to starboard forward.
                bool right = side > 0 == fore;
                _mounts.Add(
                    new Mount
                    {
                        Name = $"Secondary{_mounts.Count + 1}",
                        Kind = MountKind.Gun,
                        Secondary = true,
                        Gun = gun,
                        Yaw = fore ? 0 : 180,
                        At = new Vector3(side * (_width / 2 + gun.Width * 0.32f), _deckY - gun.Height * 0.95f, z),
                        MinYaw = right ? -10 : -150,
                        MaxYaw = right ? 150 : 10,
                    }
                );
            }
        }
    }

    /// <summary>Platforms that carry the guns beside the flight deck.</summary>
    private void Sponsons(ShapeBuilder shape)
    {
        foreach (Mount mount in _mounts)
        {
            if (mount.Gun is null)
                continue;
            using ShapeBuilder.Frame _ = shape.At(mount.At);
            Vector2[] plan = Outline.Circle(mount.Gun.Length * 0.72f, shape.Detail.Sides(12));
            shape.Prism(plan, -0.5f, 0, _paint.House, _paint.SteelDeck, underside: true);
            // Towards the hull from either side, so the cone below the platform leans back against
            // the ship.
            float inwards = -MathF.Sign(mount.At.X) * mount.Gun.Length * 0.6f;
            shape.Tube(new(0, -0.5f, 0), new(inwards, -5.5f, 0), mount.Gun.Length * 0.5f, _paint.House, 8, 0.4f);
        }
    }

    /// <summary>Walkways just below the flight deck, full of light guns.</summary>
    private void Galleries(ShapeBuilder shape)
    {
        float y = _deckY - 1.5f,
            edge = _width / 2;
        // 1941 gives 5 and years before 1936 give 2; from 1946 on it stays at 8. Each step of
        // Fit.Body above 1 adds two more a side.
        int guns = Math.Clamp((_plan.EquipmentYear - 1930) / 2, 2, 8) + 2 * (_plan.Fit.Body - 1);
        for (int side = -1; side <= 1; side += 2)
        {
            float from = -_plan.Length * 0.33f,
                to = _plan.Length * 0.3f;
            shape.Box(new(side * (edge + 0.7f), y - 0.2f, (from + to) / 2), new(1.5f, 0.2f, to - from), _paint.House, _paint.SteelDeck);
            WallDetails.Rail(shape, new(side * (edge + 1.4f), y, from), new(side * (edge + 1.4f), y, to), _paint.House);
            for (int i = 0; i < guns; i++)
            {
                var at = new Vector3(side * (edge + 1.9f), y, from + (to - from) * (i + 0.5f) / guns);
                // The same span as the inner edge in AngledDeck; guns there would stick up through
                // the overhang. The next test leaves room around the heavier guns.
                bool isUnderDeck = side < 0 && _overhang > 0 && at.Z > -_plan.Length * 0.2f && at.Z < _plan.Length * 0.24f;
                if (isUnderDeck || _mounts.Any(m => MathF.Abs(m.At.Z - at.Z) < 6))
                    continue;
                LightGuns.Multiple(shape, _paint, at, side * 90, _plan.EquipmentYear > 1940 ? 4 : 2, 2);
            }
        }
    }

    public void DrawPlanes(ShapeBuilder shape)
    {
        // A fixed seed gives the same ship the same slightly uneven rows at each drawing. One
        // number is drawn per plane, so a further draw in the loop would turn the later planes.
        var random = new Random(_plan.Name.Length);
        // A length of 250 gives 4 rows, thus 8 planes; below 55 there are none. From one row on,
        // _planes must not be empty, since the remainder by its length would throw.
        int rows = (int)(_plan.Length / 55),
            row = 0;
        for (; row < rows; row++)
        {
            for (int column = -1; column <= 1; column += 2)
            {
                // The starboard plane stands 5 further ahead than its neighbour, so their wings
                // are staggered. The turn is at most 0.06 radians either way, and the pitch of
                // -0.16 lifts the end towards the bow by about 9 degrees.
                float x = column * _width * 0.21f,
                    z = -_plan.Length * 0.43f + row * 12.5f + (column > 0 ? 5 : 0);
                using ShapeBuilder.Frame _ = shape.At(
                    new Vector3(x, _deckY + 1.75f, z),
                    Quaternion.CreateFromYawPitchRoll(random.NextSingle() * 0.12f - 0.06f, -0.16f, 0)
                );
                _planes[row % _planes.Length].Draw(shape, propeller: shape.Detail.IsNear);
            }
        }
    }
}
