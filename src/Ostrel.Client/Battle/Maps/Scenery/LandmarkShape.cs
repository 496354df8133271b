/*
 * Models a landmark from simple solids, with details picked at random. Build chooses one drawing
 * method by the landmark's kind; that method adds parts to the shared _shape in metres, and ToMesh
 * scales them to scene units at the end. InScene and OnGround convert between the two measures
 * when a part must follow the land or its shadows. Frames from _shape.At move and turn whatever is
 * added until they are disposed, so their scopes matter.
 */
using System.Numerics;
using Keel;
using Ostrel.Client.Models;

namespace Ostrel.Client.Battle;

/// <summary>Builds one landmark, in metres around its own foot.</summary>
internal sealed class LandmarkShape(Landmark landmark, Relief relief, Climate climate, LandShadows shadows)
{
    /// <summary>The shader paints a window on every such square of a wall.</summary>
    private const float Window = 3;

    /// <summary>How far walls go down into uneven ground.</summary>
    private const float Cellar = 6;

    private static readonly Paint s_white = new(new Color(0.82f, 0.81f, 0.76f), Surface.Bare),
        s_red = new(new Color(0.6f, 0.13f, 0.1f), Surface.Bare),
        s_steel = new(new Color(0.36f, 0.39f, 0.42f), Surface.Bare),
        s_rust = new(new Color(0.36f, 0.2f, 0.13f), Surface.Bare),
        s_yellow = new(new Color(0.72f, 0.52f, 0.14f), Surface.Bare);

    private static readonly Color[] s_plasters =
    [
        new(0.86f, 0.83f, 0.76f),
        new(0.8f, 0.62f, 0.36f),
        new(0.74f, 0.47f, 0.38f),
        new(0.55f, 0.66f, 0.68f),
        new(0.62f, 0.6f, 0.5f),
    ];

    private static readonly Paint[] s_doors =
    [
        new(new Color(0.26f, 0.16f, 0.1f), Surface.Bare),
        new(new Color(0.12f, 0.24f, 0.2f), Surface.Bare),
        new(new Color(0.16f, 0.22f, 0.32f), Surface.Bare),
    ];

    private readonly ShapeBuilder _shape = new(Detail.Near);
    /// <summary>
    /// Seeded by the place, so a landmark looks the same each time it is built. An extra draw, or
    /// one in another order, changes everything that is drawn after it.
    /// </summary>
    private readonly Random _random = new((int)(landmark.Place.Center.X * 31 + landmark.Place.Center.Z));

    /// <summary>Scene units in a metre. Landmarks are larger than life, or nobody would make them out from a ship.</summary>
    private readonly float _scale = ShipScale.UnitsPerMetre * (landmark.Kind == LandmarkKind.Lighthouse ? 2.4f : 1.5f);

    /// <summary>Wrecks lie in the water; all else stands on the ground.</summary>
    public Vector3 Foot { get; } =
        landmark.Place.Center with
        {
            Y = MathF.Max(relief.HeightAt(landmark.Place.Center.X, landmark.Place.Center.Z), 0),
        };

    /// <summary>
    /// The sheet gives the radius in scene units; the drawing methods need metres.
    /// </summary>
    private float Radius => landmark.Place.Radius / _scale;

    public Mesh Build()
    {
        // Any kind not listed is drawn as a wreck.
        Action draw = landmark.Kind switch
        {
            LandmarkKind.Lighthouse => Lighthouse,
            LandmarkKind.Town => Town,
            LandmarkKind.Fort => Fort,
            LandmarkKind.Docks => Docks,
            LandmarkKind.Mast => Mast,
            _ => Wreck,
        };
        draw();
        return _shape.ToMesh(landmark.Kind.ToString(), _scale);
    }

    private void Lighthouse()
    {
        // The rock is given as pairs of radius and height. It starts 14 m below the foot, to reach
        // down into sloping ground, and its flat top ends at 14.5 - 14 = 0.5 m above it.
        _shape.Turned(new(0, -14, 0), [new(9, 0), new(6, 14.5f), new(0, 14.5f)], new Paint(climate.Rock, Surface.Bare), 8);
        _shape.Lighthouse();
    }

    /// <summary>Streets run along the yaw; houses thin out towards the rim and keep off steep ground.</summary>
    private void Town()
    {
        const float Plot = 24;
        for (float x = -Radius; x < Radius; x += Plot)
        for (float z = -Radius; z < Radius; z += Plot)
        {
            var place = new Vector2(x + _random.Next(9), z + _random.Next(9));
            // Before noise, crowd is 1.05 at the centre and 0.05 at the rim. Halfway out it is
            // 0.55, which beats a random number up to 0.9 in about 61 of 100 plots.
            float away = place.Length() / Radius,
                crowd = 1.05f - away + GradientNoise.At(place, 110) * 0.4f;
            Vector3 foot = OnGround(place);
            // The rise or fall over 10 m along each axis, added up in metres.
            float slope =
                MathF.Abs(OnGround(place + new Vector2(10, 0)).Y - foot.Y) + MathF.Abs(OnGround(place + new Vector2(0, 10)).Y - foot.Y);
            // The height of 0.6 is in scene units and keeps houses out of the water. A house is
            // sunk by a third of the slope, and only near the centre on gentle ground can it get
            // one or two upper storeys; elsewhere Next(1) gives 0.
            if (away <= 1 && crowd >= _random.NextSingle() * 0.9f && InScene(foot).Y >= 0.6f && slope <= 9)
                House(foot - new Vector3(0, slope / 3, 0), _random.Next(away < 0.5f && slope < 5 ? 3 : 1));
        }
    }

    /// <summary>
    /// Without upper storeys the wall is 6 + 3 * 2 = 12 m high, of which about 6 m are in the
    /// ground. Sizes are whole windows, so that the sides can line up with the shader's squares.
    /// </summary>
    private void House(Vector3 place, int upperStoreys)
    {
        float shade = Shade(place),
            width = Window * (3 + _random.Next(2)),
            length = Window * (4 + _random.Next(3)),
            wall = Cellar + Window * (2 + upperStoreys);
        var plaster = Color.Mix(climate.Walls, s_plasters[_random.Next(s_plasters.Length)], 0.55f * _random.NextSingle());
        Paint walls = new Paint(plaster, Surface.Steel).Shade(shade * (0.8f + 0.25f * _random.NextSingle())),
            roof = new Paint(climate.Roofs, Surface.Bare).Shade(shade * (0.7f + 0.5f * _random.NextSingle()));
        bool isTurned = _random.Next(2) == 0;
        // Houses stand up to 6 degrees askew. Door relies on this angle staying small.
        float yaw = _random.Next(-6, 7) + (isTurned ? 90 : 0);
        // No corner cuts a window.
        var foot = new Vector3(
            Between(place.X, isTurned ? length : width),
            MathF.Round(place.Y / Window) * Window - Cellar,
            Between(place.Z, isTurned ? width : length)
        );
        using ShapeBuilder.Frame _ = _shape.At(foot, yaw);
        _shape.Gabled(width, length, wall, 4, walls, roof);
        Door(foot, yaw, width, s_doors[_random.Next(s_doors.Length)].Shade(shade));
        if (_random.Next(5) == 0)
            _shape.Box(new(width * 0.2f, wall, length * 0.3f), new(1.3f, 5, 1.3f), walls with { Surface = Surface.Bare });
        // About one house in ninety gets a tower; its top starts at 30 m, where the box ends.
        if (_random.Next(90) == 0)
        {
            _shape.Box(new(0, 0, 10), new(7, 30, 7), walls with { Surface = Surface.Bare });
            _shape.Block(new(0, 30, 10), new(8, 8), new(0.4f, 0.4f), 14, 0, roof);
        }

        // Rounds the near edge to a whole window and returns the middle again: for a middle of 10
        // and a size of 9, the edge goes from 5.5 to 6 and the middle to 10.5.
        static float Between(float middle, float size) => MathF.Round((middle - size / 2) / Window) * Window + size / 2;
    }

    /// <summary>On the long side that looks downhill, and between two windows.</summary>
    private void Door(Vector3 foot, float yaw, float width, Paint paint)
    {
        // The frame turns only what is added to _shape, so the house's axes are turned here by
        // hand to look up the ground.
        var turn = Matrix4x4.CreateRotationY(yaw * Angles.ToRadians);
        Vector3 aside = Vector3.TransformNormal(Vector3.UnitX, turn),
            along = Vector3.TransformNormal(Vector3.UnitZ, turn);
        // Compares the ground 9 m out on both sides and takes the lower. The extra 0.08 m keeps
        // the door in front of the wall.
        float side = Ground(aside * 9) < Ground(aside * -9) ? 1 : -1,
            x = side * (width / 2 + 0.08f);
        // Window squares follow the landmark's axes, not the house's, so the door is placed along
        // the axis that the wall mostly follows. As the house is at most 6 degrees askew, step is
        // close to 1 or -1 and can be divided by.
        Vector3 middle = foot + aside * x;
        (float from, float step) = MathF.Abs(aside.X) > MathF.Abs(aside.Z) ? (middle.Z, along.Z) : (middle.X, along.X);
        // Slides the door to the nearest border between squares: with from at 10 and step at 1, z
        // is 9 - 10 = -1.
        float z = (MathF.Round(from / Window) * Window - from) / step,
            sill = Ground(aside * x + along * z);
        // The door reaches 1 m below the sill so that no gap shows on uneven ground. Multiplying z
        // by side keeps the corners in the same turn as seen from outside, so the quad faces
        // outwards on either side.
        _shape.Quad(
            new(x, sill - 1, z - 0.6f * side),
            new(x, sill + 2.3f, z - 0.6f * side),
            new(x, sill + 2.3f, z + 0.6f * side),
            new(x, sill - 1, z + 0.6f * side),
            paint
        );

        // Takes an offset from the house's foot and returns the ground's height above that foot.
        float Ground(Vector3 from) => OnGround(new Vector2(foot.X + from.X, foot.Z + from.Z)).Y - foot.Y;
    }

    private void Fort()
    {
        const int Corners = 5;
        Paint stone = new Paint(Color.Mix(climate.Rock, climate.Sand, 0.5f), Surface.Bare).Shade(0.85f * Shade(Vector3.Zero));
        Vector2[] plan = Outline.Circle(Radius * 0.7f, Corners);
        // The walls start 10 m below the lowest corner, so none hangs in the air on a slope.
        float lowest = plan.Min(corner => OnGround(corner).Y) - 10;
        _shape.Prism(plan, lowest, 11, stone, stone.Shade(0.8f));
        foreach (Vector2 corner in plan)
        {
            // Towers start as deep as the walls but end at 19 m above the foot, 8 m over the
            // walls, however deep they begin.
            float height = 19 - lowest;
            _shape.Turned(
                new(corner.X, lowest, corner.Y),
                [new(13, 0), new(9, height - 3), new(11, height - 3), new(11, height), new(0, height)],
                stone,
                8
            );
        }
        _shape.Box(new(0, 11, 0), new(26, 22, 26), stone with { Surface = Surface.Steel }, stone);
        // The pole stands on the keep, whose top is at 11 + 22 = 33 m.
        _shape.Tube(new(0, 33, 0), new(0, 52, 0), 0.6f, s_white, 3);
        _shape.Sheet(new(0, 45, 0), new(0, 52, 0), new(11, 51, 2), new(11, 45, 2), s_red);
    }

    /// <summary>A row of cranes that reach out along the yaw, with sheds and fuel tanks behind them.</summary>
    private void Docks()
    {
        using ShapeBuilder.Frame turned = _shape.At(Vector3.Zero, landmark.Yaw);
        // Each bay takes 96 m. With a radius of 45 m or less the loop does not run and the docks
        // stay empty.
        for (float x = -Radius + 50; x < Radius - 40; x += 96)
        {
            using ShapeBuilder.Frame bay = _shape.At(new Vector3(x, 0, 0));
            Crane(new Vector3(_random.Next(-20, 20), 0, 44), _random.Next(3) == 0 ? s_steel : s_yellow);
            // One bay in three has two tanks instead of a shed.
            if (_random.Next(3) == 0)
            {
                foreach (float beside in (ReadOnlySpan<float>)[-22, 22])
                    _shape.Turned(new(beside, -2, -30), [new(18, 0), new(18, 20), new(17.5f, 20), new(0, 24)], s_white, 10);
                continue;
            }
            using ShapeBuilder.Frame shed = _shape.At(new Vector3(0, -2, -26), 90);
            var bricks = Color.Mix(new Color(0.5f, 0.3f, 0.22f), climate.Walls, _random.NextSingle());
            _shape.Gabled(38, 78, 15 + 3 * _random.Next(3), 8, new Paint(bricks, Surface.Steel), s_steel);
        }
    }

    private void Crane(Vector3 at, Paint paint)
    {
        using ShapeBuilder.Frame portal = _shape.At(at);
        // The legs start 2 m below the quay and lean inwards, to half their spread at 28 m, where
        // the cabin's frame begins.
        foreach (Vector2 leg in Outline.Rectangle(16, 16))
            _shape.Tube(new(leg.X, -2, leg.Y), new(leg.X / 2, 28, leg.Y / 2), 1.3f, paint, 3, cap: false);
        using ShapeBuilder.Frame top = _shape.At(new Vector3(0, 28, 0), _random.Next(-50, 50));
        // In the turned top frame the jib reaches 40 m out and 22 to 43 m up.
        var tip = new Vector3(0, 22 + _random.Next(22), 40);
        _shape.Box(new(0, 0, -3), new(10, 8, 16), paint);
        _shape.Tube(new(0, 4, 4), tip, 1.8f, paint, 3, endRadius: 0.9f);
        _shape.Tube(new(0, 8, -6), new(0, 24, -4), 1, paint, 3);
        _shape.Tube(new(0, 24, -4), tip, 0.5f, s_steel, 3);
        // The cable changes only in Y, so it hangs straight down from the tip.
        _shape.Tube(tip, tip with { Y = 2 }, 0.4f, s_steel, 3);
    }

    private void Mast()
    {
        _shape.Box(new(12, -10, 0), new(14, 17, 20), s_white, s_steel);
        // Six sections of 16 m run from -10 to 86 m. Each ends with the radius at which the next
        // begins, such as 2.6, so the mast tapers evenly from 3 to 0.6.
        for (int i = 0; i < 6; i++)
            _shape.Tube(
                new(0, i * 16 - 10, 0),
                new(0, i * 16 + 6, 0),
                3 - i * 0.4f,
                i % 2 == 0 ? s_white : s_red,
                4,
                endRadius: 2.6f - i * 0.4f
            );
        _shape.Dome(new(12, 7, 0), 6, 8, s_white, 8);
    }

    /// <summary>A freighter aground by the bow, with a list and her stern under water.</summary>
    private void Wreck()
    {
        using ShapeBuilder.Frame _ = _shape.At(new Vector3(0, -2, 0), Angles.ToRotation(-7, landmark.Yaw, 17));
        // The hull's deck is at 8 m, and the parts below build up from there. The frame tilts them
        // all together, so they are placed as on a level ship.
        _shape.Prism(Outline.Round(15, 100, 22, 8), -12, 8, s_rust, s_rust.Shade(0.7f));
        _shape.Box(new(0, 8, -6), new(12, 6, 22), s_white.Shade(0.7f) with { Surface = Surface.Steel }, s_rust);
        _shape.Box(new(0, 14, 0), new(13, 3, 7), s_white.Shade(0.6f), s_rust);
        _shape.Tube(new(0, 14, -10), new(0, 25, -12), 2.6f, s_rust.Shade(0.6f));
        foreach (float z in (ReadOnlySpan<float>)[-32, 28])
        {
            _shape.Box(new(0, 8, z - 9), new(8, 1.5f, 11), s_rust.Shade(0.45f));
            _shape.Tube(new(0, 8, z), new(0, 30, z), 0.7f, s_rust, 3);
            _shape.Tube(new(0, 11, z), new(5, 20, z - 14), 0.5f, s_rust, 3);
        }
    }

    /// <summary>
    /// From metres around the foot to a place in the scene.
    /// </summary>
    private Vector3 InScene(Vector3 point) => Foot + point * _scale;

    /// <summary>
    /// The result's Y is in metres above the foot, and negative below it. Frames on _shape are not
    /// taken into account, so the place must be given along the landmark's unturned axes.
    /// </summary>
    private Vector3 OnGround(Vector2 place) =>
        new(place.X, (relief.HeightAt(Foot.X + place.X * _scale, Foot.Z + place.Y * _scale) - Foot.Y) / _scale, place.Y);

    /// <summary>The shader of buildings knows nothing of the land's shadows, so they go into the paint.</summary>
    private float Shade(Vector3 point) => float.Lerp(0.85f, 1, shadows.SunAt(InScene(point)));
}
