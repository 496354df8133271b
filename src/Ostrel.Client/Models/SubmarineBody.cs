/*
 * Builds a submarine from her plan and style. The constructor settles the hull lines, the place of
 * the tower and the list of mounts for guns, tubes and mines; Draw then adds the shapes to a
 * ShapeBuilder and changes none of that, so it can run once for each level of detail. Both measure
 * from the same hull lines, which keeps the mounts in place on the drawn hull. Along the ship z
 * grows towards the bow, y is up, and x = 0 is the middle line.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Models;

/// <summary>A long low hull with saddle tanks, a tower with periscopes, and a gun or two on deck.</summary>
public sealed class SubmarineBody : IShipBody
{
    private readonly ShipPlan _plan;
    private readonly ShipStyle _style;
    private readonly HullPaint _paint;
    private readonly Tower? _tower;
    /// <summary>
    /// Place of the tower along z; guns, tanks, hangar and wires are all set out from it.
    /// </summary>
    private readonly float _towerAt;
    private readonly List<Mount> _mounts = [];

    public SubmarineBody(ShipPlan plan, ShipStyle style)
    {
        (_plan, _style, _paint) = (plan, style, style.Paint);
        Lines = new HullLines(style.Form, plan.Length, plan.Beam, plan.Draught);
        _tower = style.Bridge is null ? null : new Tower(style.Bridge, _paint, plan);
        _towerAt = plan.Length * style.Number("towerAt", 0.02f);
        // Guns reads Lines, _tower and _towerAt, so it must come after they are set.
        Guns();
        Tubes();
        // Near the stern, below the waterline and facing aft; it has no gun shape, only one hidden
        // point at its own origin.
        _mounts.Add(
            new Mount
            {
                Name = "Mines",
                Kind = MountKind.Mine,
                At = new Vector3(0, -plan.Draught * 0.3f, -plan.Length * 0.48f),
                Yaw = 180,
                Hidden = [Vector3.Zero],
            }
        );
    }

    public HullLines Lines { get; }

    public IReadOnlyList<Mount> Mounts => _mounts;

    public IReadOnlyList<Vector3> FlakPosts => [new(0, Lines.DeckAt(_towerAt) + 3.5f, _towerAt - 2)];

    public void Draw(ShapeBuilder shape)
    {
        new HullBuilder(shape, Lines, _paint).Build();
        // The tower starts 0.1 below the deck, so that no gap shows under it, and its floor is as
        // wide as the deck is there.
        _tower?.Draw(
            shape,
            new Vector3(0, Lines.DeckAt(_towerAt) - 0.1f, _towerAt),
            new Tower.Floor(Outline.Rectangle(Lines.DeckHalfAt(_towerAt) * 2, _plan.Length), _paint.Deck)
        );
        if (_style.Has("tanks"))
            SaddleTanks(shape);
        if (_style.Has("hangar"))
            Hangar(shape);
        if (_plan.Fit.Torpedo > 1)
            SonarDomes(shape);
        // What follows is small and drawn only in the near level; whatever must show from afar
        // belongs above this line.
        if (!shape.Detail.IsNear)
            return;
        Vents(shape);
        Wires(shape);
        Rudders(shape);
        var deck = new HullDetails(shape, Lines, _paint);
        deck.Drains(0.73f);
        if (!_style.Has("smooth"))
            deck.Railings();
    }

    private void Guns()
    {
        // Below this calibre she gets no gun mounts, whatever her turrets column says.
        if (_plan.Calibre < 60)
            return;
        foreach (Place place in Place.Parse(_plan.Turrets))
        {
            var gun = new GunShape(_style.Guns, _paint, _plan.Calibre, place.Barrels, GunHousing.Bare);
            // Keeps the gun clear of the tower: half the tower's length, the gun's own length and
            // 2.5 more. Without a tower and with a gun of length 5 that is 4 + 5 + 2.5 = 11.5.
            float reach = (_tower?.Length ?? 8) * 0.5f + gun.Length + 2.5f;
            // Turret A stands before the tower and faces ahead; any other letter stands behind it
            // and faces aft.
            float z = _towerAt + (place.Letter == 'A' ? reach : -reach);
            _mounts.Add(
                new Mount
                {
                    Name = "Turret_" + place.Letter,
                    Kind = MountKind.Gun,
                    At = new Vector3(0, Lines.DeckAt(z), z),
                    Yaw = place.Letter == 'A' ? 0 : 180,
                    Gun = gun,
                }
            );
        }
    }

    /// <summary>Tubes lie inside the hull: only their mouths matter. Each fires and reloads by itself.</summary>
    private void Tubes()
    {
        foreach (Place place in Place.Parse(_plan.Tubes))
        {
            // F means the bow; any other letter puts the tubes at the stern, facing aft.
            bool bow = place.Letter == 'F';
            var first = new Vector3(0, -_plan.Draught * 0.35f, _plan.Length * (bow ? 0.47f : -0.48f));
            // Tubes lie in pairs from the top down: i = 0 and 1 at x -0.7 and 0.7, then i = 2 and
            // 3 the same but 0.8 lower. Names count from 1, as "Tube_F1".
            for (int i = 0; i < place.Barrels; i++)
                _mounts.Add(
                    new Mount
                    {
                        Name = $"Tube_{place.Letter}{i + 1}",
                        Kind = MountKind.Torpedo,
                        At = first + new Vector3(i % 2 == 0 ? -0.7f : 0.7f, -0.8f * (i / 2), 0),
                        Yaw = bow ? 0 : 180,
                        MinYaw = -60,
                        MaxYaw = 60,
                        Hidden = [Vector3.Zero],
                    }
                );
        }
    }

    private void SaddleTanks(ShapeBuilder shape)
    {
        const int Steps = 8,
            Around = 5;
        float length = _plan.Length * 0.52f,
            radius = _plan.Draught * 0.27f;
        for (int side = -1; side <= 1; side += 2)
        {
            // A grid of 6 rows around the tank by 9 points along it, row after row.
            var points = new Vector3[(Steps + 1) * (Around + 1)];
            var normals = new Vector3[points.Length];
            for (int a = 0; a <= Around; a++)
            {
                // Half a turn from straight down to straight up, as the inner half of the tank
                // would be hidden in the hull.
                float angle = (a / (float)Around - 0.5f) * MathF.PI;
                for (int i = 0; i <= Steps; i++)
                {
                    // Almost full for most of the length and closed at both ends: r is 0.94 of the
                    // radius at along = 0.5 and 0 at 1. The Max keeps the root from a negative
                    // number.
                    float along = i / (float)Steps * 2 - 1,
                        r = radius * MathF.Sqrt(MathF.Max(0, 1 - MathF.Pow(MathF.Abs(along), 3.2f)));
                    float z = _towerAt + along * length / 2;
                    Vector3 hull = Lines.Side(Lines.StationAt(z), -_plan.Draught * 0.2f);
                    // The other side is a mirror image, which would turn its faces inside out;
                    // running its rows backwards sets them right.
                    int k = a * (Steps + 1) + (side > 0 ? Steps - i : i);
                    // The centre lies 0.35 of the radius inside the hull, so that the tank follows
                    // the hull's curve without a gap.
                    points[k] = new Vector3(
                        side * (hull.X - radius * 0.35f + MathF.Cos(angle) * r * 0.85f),
                        -_plan.Draught * 0.1f + MathF.Sin(angle) * r,
                        z
                    );
                    normals[k] = Vector3.Normalize(new Vector3(side * MathF.Cos(angle), MathF.Sin(angle), 0));
                }
            }
            // The six paints go with the six rows, from the bottom up; a change of Around needs a
            // change here.
            shape.Skin(points, normals, Steps + 1, [_paint.Bottom, _paint.Bottom, _paint.Bottom, _paint.Boot, _paint.Side, _paint.Side]);
        }
    }

    /// <summary>Later torpedoes are aimed by ear.</summary>
    private void SonarDomes(ShapeBuilder shape)
    {
        // Two domes stand one behind the other on the foredeck. Each tube has no cap because the
        // dome closes it.
        foreach (float part in (ReadOnlySpan<float>)[0.4f, 0.34f])
        {
            float z = _plan.Length * part,
                radius = _plan.Beam * 0.09f,
                deck = Lines.DeckAt(z);
            shape.Tube(new(0, deck - 0.2f, z), new(0, deck + 0.8f, z), radius, _paint.House, 12, cap: false);
            shape.Dome(new(0, deck + 0.8f, z), radius, radius * 0.8f, _paint.House, 12);
        }
    }

    /// <summary>A tube on deck for seaplanes, with a catapult before it.</summary>
    private void Hangar(ShapeBuilder shape)
    {
        // The deck height at the tower serves for the whole hangar, so the tube lies level even
        // where the deck rises. With radius 2 and its axis 1.4 up, it sinks 0.6 below that height.
        float deck = Lines.DeckAt(_towerAt),
            back = _towerAt - 8,
            front = _towerAt + 20;
        shape.Tube(new(1.2f, deck + 1.4f, back), new(1.2f, deck + 1.4f, front), 2, _paint.House, 14);
        shape.Dome(new(1.2f, deck + 1.4f, front), 0.2f, 0.1f, _paint.Metal);
        DeckGear.Catapult(shape, _paint, new(0, deck - 0.4f, front + 15), 0, 25);
    }

    /// <summary>Rows of slots through which the casing floods.</summary>
    private void Vents(ShapeBuilder shape)
    {
        int count = (int)(_plan.Length / 1.2f);
        for (int i = 0; i < count; i++)
        {
            // Runs from -0.82 near the stern to just short of 0.86 near the bow. A length of 100
            // gives 83 slots about 0.02 apart, each 0.011 wide, so gaps remain between them.
            float s = -0.82f + 1.68f * i / count,
                y = Lines.Deck(s) * 0.74f;
            Vector3 a = Lines.Side(s, y),
                b = Lines.Side(s + 1.1f / _plan.Length, y),
                up = Lines.Side(s, y + 0.16f) - a;
            // Lifts the slot 0.03 off the plating, as two faces in one plane would flicker.
            Vector3 proud = Vector3.Normalize(Vector3.Cross(up, b - a)) * 0.03f;
            shape.Quad(a + proud, a + up + proud, b + up + proud, b + proud, _paint.Boot);
            var mirror = new Vector3(-1, 1, 1);
            // The corners go in the opposite order, because mirroring alone would make the slot
            // face inwards.
            shape.Quad((b + proud) * mirror, (b + up + proud) * mirror, (a + up + proud) * mirror, (a + proud) * mirror, _paint.Boot);
        }
    }

    private void Wires(ShapeBuilder shape)
    {
        var rope = new Paint(new Color(0.12f, 0.12f, 0.13f));
        // The wires end just above the tower's deck height plus 3.4, a little before and behind
        // its middle; without a tower a length of 6 is taken.
        float height = Lines.DeckAt(_towerAt) + 3.4f,
            reach = (_tower?.Length ?? 6) * 0.3f;
        for (int end = -1; end <= 1; end += 2)
        {
            Vector3 low = new(0, Lines.Deck(end * 0.93f) + 0.2f, end * _plan.Length * 0.455f);
            shape.Line(low, new Vector3(0, height, _towerAt + end * reach), 0.05f, rope);
        }
    }

    private void Rudders(ShapeBuilder shape)
    {
        // On each side lie two flat plates at half draught, one well forward and one near the
        // stern; they lie level rather than upright.
        for (int side = -1; side <= 1; side += 2)
        {
            shape.Box(new(side * _plan.Beam * 0.42f, -_plan.Draught * 0.5f, _plan.Length * 0.4f), new(2.4f, 0.2f, 1.6f), _paint.Bottom);
            shape.Box(new(side * _plan.Beam * 0.28f, -_plan.Draught * 0.5f, -_plan.Length * 0.455f), new(2.8f, 0.2f, 1.8f), _paint.Bottom);
        }
    }
}
