/*
 * Works out the size of a gun mount from calibre, barrels and style, and draws it in two parts
 * that can move apart. House draws what turns, around the middle of the ring, and picks a closed
 * turret, a shield, a bare mount or a casemate by Housing. Cannons draws the barrels around the
 * trunnion, so that a caller can raise them without touching the house. The sizes are set once in
 * the constructor; Muzzle gives the barrels' places to both parts, which keeps the slots in the
 * face in line with them.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Models;

/// <summary>
/// Turret is the value that the sizes below treat as closed; the other three share the proportions
/// of an open mount.
/// </summary>
public enum GunHousing
{
    Turret,

    /// <summary>Behind a shield that is open at the back.</summary>
    Shield,

    /// <summary>Without cover, as on a submarine.</summary>
    Bare,

    /// <summary>In a drum that is let into the side of a deckhouse.</summary>
    Casemate,
}

/// <summary>
/// One gun mount, in metres around the middle of its turning ring: a house that turns and barrels that rise.
/// </summary>
public sealed class GunShape
{
    /// <summary>
    /// In millimetres, like the calibre it is compared with; 200 itself is large enough.
    /// </summary>
    private const float SmallestWithRoofGun = 200;
    private const int RoofGunBarrels = 4;

    private static readonly Paint s_dark = new(new Color(0.05f, 0.05f, 0.055f));

    private readonly GunStyle _style;
    private readonly HullPaint _paint;
    /// <summary>
    /// The calibre in metres. Nearly all sizes here are a multiple of it, and the limits such as
    /// 0.15 compare with it too.
    /// </summary>
    private readonly float _bore;
    private readonly bool _hasRoofGun;

    /// <param name="isRoofFree">No other gun fires over the house, so that a light gun can stand on it.</param>
    public GunShape(GunStyle style, HullPaint paint, float calibre, int barrels, GunHousing? housing = null, bool isRoofFree = false)
    {
        _style = style;
        _paint = paint;
        _bore = calibre / 1000;
        // Needs a free roof, a large calibre and a style version above 1. Closed then leaves out
        // hatches, rail and cupola to make room for it.
        _hasRoofGun = isRoofFree && calibre >= SmallestWithRoofGun && style.Version > 1;
        Calibre = calibre;
        Barrels = barrels;
        // A housing that is passed in wins. Otherwise a single gun up to the style's limit gets a
        // shield, and all others a turret. This has to be settled before the sizes, which depend
        // on it.
        Housing = housing ?? (barrels == 1 && calibre <= style.OpenUpTo ? GunHousing.Shield : GunHousing.Turret);
        bool open = Housing != GunHousing.Turret;
        // A turret of 380 mm with two barrels comes out 14.18 long, 9.87 wide and 3.48 high, with
        // the trunnion 3.12 ahead of the middle.
        Length = 0.5f + _bore * (open ? 24 : 36);
        Width = 0.6f + _bore * (14 + 5.2f * barrels);
        Height = 1.5f + _bore * 5.2f;
        Trunnion = new Vector3(0, Height * 0.52f, Length * (open ? 0.1f : 0.22f));
    }

    public GunHousing Housing { get; }

    /// <summary>In millimetres.</summary>
    public float Calibre { get; }

    public int Barrels { get; }

    public float Length { get; }

    public float Width { get; }

    public float Height { get; }

    /// <summary>The axis that the barrels rise around.</summary>
    public Vector3 Trunnion { get; }

    /// <summary>
    /// Taken from the shorter of the two sides, so that the ring stays under the house: 4.15 for
    /// that same turret.
    /// </summary>
    public float RingRadius => MathF.Min(Width, Length) * 0.42f;

    /// <summary>From the middle of the ring to the muzzles.</summary>
    public float Reach => Trunnion.Z + BarrelLength;

    /// <summary>
    /// Barrels grow with the style's version: version 2 gives 47 calibres, which is 17.86 at 380
    /// mm.
    /// </summary>
    private float BarrelLength => _bore * (39 + 4 * _style.Version);

    /// <summary>Where the shells leave, as seen from the trunnion.</summary>
    public Vector3 Muzzle(int barrel) => new((barrel - (Barrels - 1) / 2f) * Width * (Barrels > 1 ? 0.78f / Barrels : 0), 0, BarrelLength);

    public void House(ShapeBuilder shape)
    {
        // From afar all housings look the same: one block that narrows to 0.85 at the top.
        if (shape.Detail.IsFar)
        {
            var plan = new Vector2(Width, Length);
            shape.Block(Vector3.Zero, plan, plan * 0.85f, Height, -Height * 0.1f, _paint.House);
            return;
        }
        switch (Housing)
        {
            case GunHousing.Turret:
                Closed(shape);
                break;
            case GunHousing.Casemate:
                Casemate(shape);
                break;
            default:
                Open(shape);
                break;
        }
    }

    private void Casemate(ShapeBuilder shape)
    {
        Vector2[] plan = Outline.Circle(Width * 0.62f, shape.Detail.Sides(12));
        shape.Walls(plan, 0, Height, _paint.House, eaves: true);
        shape.Prism(Outline.Grow(plan, 0.12f), Height - 0.05f, Height + 0.08f, _paint.House, _paint.House.Shade(0.85f), underside: true);
        // The slot is a dark quad 0.02 in front of the drum, not a hole. For 152 mm it is 0.43 to
        // each side.
        float half = 0.2f + _bore * 1.5f,
            front = Width * 0.62f + 0.02f;
        if (shape.Detail.IsNear)
            shape.Quad(
                new(half, Height * 0.3f, front),
                new(half, Height * 0.8f, front),
                new(-half, Height * 0.8f, front),
                new(-half, Height * 0.3f, front),
                s_dark
            );
    }

    private void Closed(ShapeBuilder shape)
    {
        Vector2[] plan = Outline.Cut(Width, Length, Width * _style.FrontCut, Width * _style.BackCut);
        int n = plan.Length;
        // The shoulder is the height where the walls end and the sloping edge of the roof begins.
        float shoulder = Height * (1 - _style.RoofCut * 1.6f),
            face = Length * 0.5f - Width * _style.FrontCut - 0.01f;
        Span<Vector3> foot = stackalloc Vector3[n],
            side = stackalloc Vector3[n],
            roof = stackalloc Vector3[n];
        for (int i = 0; i < n; i++)
        {
            Vector2 p = plan[i];
            // 0 at the back and 1 at the face, so the roof falls evenly to the front: a fall of
            // 0.1 on a height of 3.5 takes 0.35 off at the face.
            float front = Math.Clamp((p.Y + Length * 0.5f) / Length, 0, 1);
            float back = p.Y > face ? _style.FaceSlope * Height : 0;
            float fall = _style.RoofFall * Height * front;
            foot[i] = new Vector3(p.X, 0.15f, p.Y);
            // The shoulder takes 0.7 of the face's lean and the roof all of it. Fittings repeats
            // 0.985 and 0.7 to lay its slots on this face, so they must change together.
            side[i] = new Vector3(p.X * 0.97f, shoulder - fall, p.Y * 0.985f - back * 0.7f);
            roof[i] = new Vector3(p.X * (1 - _style.RoofCut * 1.3f), Height - fall, (p.Y - back) * (1 - _style.RoofCut * 0.5f));
        }
        shape.Ring(foot, side, _paint.House, foot: true);
        // Turned around so that the lid below faces down. The walls need the first order, so this
        // can't come before their ring.
        foot.Reverse();
        shape.Lid(foot, _paint.Metal);
        Paint top = _paint.House.Shade(_style.Version > 1 ? 0.5f : 0.97f);
        shape.Ring(side, roof, _style.Version > 1 ? top : _paint.House);
        shape.Lid(roof, top);
        if (_style.Version > 2)
            Sensors.Radome(shape, _paint, new Vector3(0, Height * 0.96f, -Length * 0.36f), 0.35f + _bore * 1.8f);
        if (shape.Detail.IsNear)
            Fittings(shape, shoulder);
        // Small turrets are done here.
        if (_bore < 0.15f)
            return;

        // Rangefinder arms, sighting hoods and a hatch make the size of the house readable.
        float arm = Height * 0.78f - 0.1f,
            reach = Width * (_style.Version > 2 ? 0.72f : 0.57f);
        shape.Tube(new Vector3(-reach, arm, -Length * 0.3f), new Vector3(reach, arm, -Length * 0.3f), 0.14f + _bore, _paint.House, 8);
        for (int s = -1; s <= 1; s += 2)
        {
            shape.Block(
                new Vector3(s * Width * 0.3f, Height * 0.93f, Length * 0.08f),
                new Vector2(0.9f, 1.3f),
                new Vector2(0.7f, 0.9f),
                0.55f,
                0,
                _paint.House
            );
            if (!_hasRoofGun)
                shape.Box(new Vector3(s * Width * 0.2f, Height * 0.97f, -Length * 0.28f), new Vector3(0.9f, 0.2f, 0.9f), _paint.House);
        }
        // The light gun takes the place of the cupola that other large turrets get on the middle
        // line.
        if (_hasRoofGun)
        {
            LightGuns.Multiple(shape, _paint, new Vector3(0, Height, -Length * 0.16f), 0, RoofGunBarrels, MathF.Min(Width * 0.3f, 2.4f));
            return;
        }
        shape.Tube(new Vector3(0, Height * 0.9f, -Length * 0.12f), new Vector3(0, Height + 0.45f, -Length * 0.12f), 0.4f, _paint.House, 8);
    }

    /// <summary>The slots that the barrels rise in, hoods over the sights, ladders and a door at the back.</summary>
    private void Fittings(ShapeBuilder shape, float shoulder)
    {
        float front = Length * 0.5f,
            top = shoulder - _style.RoofFall * Height,
            back = -Length * 0.5f;
        for (int i = 0; i < Barrels; i++)
        {
            float x = Muzzle(i).X,
                half = _bore * 1.15f;
            Vector3 low = OnFace(Height * 0.3f),
                high = OnFace(MathF.Min(Height * 0.82f, top - 0.08f));
            Vector3 left = new(x - half, 0, 0),
                right = new(x + half, 0, 0);
            shape.Quad(low + right, high + right, high + left, low + left, s_dark);
        }
        for (int side = -1; side <= 1; side += 2)
        {
            float wall = Width * 0.49f;
            shape.Box(
                new(side * wall, Height * 0.5f, Length * 0.16f),
                new(0.3f + _bore, 0.3f + _bore, 0.5f + _bore * 2),
                _paint.House.Shade(1.1f)
            );
            // Passing Z as the ladder's side puts its rungs along the wall, 0.14 clear of it.
            WallDetails.Ladder(shape, _paint, new(side * (wall + 0.14f), 0.2f, -Length * 0.14f), Vector3.UnitZ, shoulder - 0.2f);
        }
        float door = MathF.Min(0.4f, Width * 0.12f),
            sill = Height * 0.16f,
            lintel = MathF.Min(sill + 1.5f, shoulder * 0.9f);
        shape.Quad(
            new(-door, sill, back - 0.04f),
            new(-door, lintel, back - 0.04f),
            new(door, lintel, back - 0.04f),
            new(door, sill, back - 0.04f),
            _paint.House.Shade(0.6f)
        );
        // The rail and the light gun want the same part of the roof.
        if (_bore > 0.18f && !_hasRoofGun)
            RoofRail(shape);
        // The calibre is tested in the loop's condition, so smaller turrets get no rafts.
        for (int side = -1; side <= 1 && _bore > 0.18f; side += 2)
            Dressing.Raft(shape, new(side * Width * 0.24f, shoulder * 0.5f, back * 0.985f), -Vector3.UnitX, -Vector3.UnitZ);

        Vector3 OnFace(float y)
        {
            // 0 at the foot of the wall, 1 at the shoulder. Between them the face goes back in a
            // straight line, as the ring in Closed does; the last 0.04 lifts the slot off the
            // plate.
            float part = (y - 0.15f) / (top - 0.15f);
            return new Vector3(0, y, front * (1 - 0.015f * part) - _style.FaceSlope * Height * 0.7f * part + 0.04f);
        }
    }

    /// <summary>Around the rear half of the roof, with vents and the hoods of periscopes inside it.</summary>
    private void RoofRail(ShapeBuilder shape)
    {
        float x = Width * 0.36f,
            back = -Length * 0.42f,
            front = Length * 0.04f;
        // The rail runs along one side, across the back and up the other side, and stays open in
        // front.
        Vector3 a = OnRoof(-x, front),
            b = OnRoof(-x, back),
            c = OnRoof(x, back),
            d = OnRoof(x, front);
        WallDetails.Rail(shape, a, b, _paint.House);
        WallDetails.Rail(shape, b, c, _paint.House);
        WallDetails.Rail(shape, c, d, _paint.House);
        for (int side = -1; side <= 1; side += 2)
        {
            Vector3 vent = OnRoof(side * Width * 0.13f, back * 0.82f),
                hood = OnRoof(side * Width * 0.14f, Length * 0.2f);
            shape.Tube(vent, vent + new Vector3(0, 0.45f, 0), 0.3f, _paint.House, 7, 0.42f);
            shape.Box(hood, new(0.5f, 0.4f, 0.7f), _paint.House.Shade(1.1f));
        }

        // The same fall as in Closed, so rails and vents stand on the sloping roof. In the middle
        // of the house half of it is gone.
        Vector3 OnRoof(float across, float along) => new(across, Height * (1 - _style.RoofFall * (along / Length + 0.5f)), along);
    }

    private void Open(ShapeBuilder shape)
    {
        float w = Width / 2,
            h = Height,
            front = Length * 0.32f,
            back = -Length * 0.16f;
        // The pedestal is a profile turned around the upright axis, given as pairs of radius and
        // height from the foot up.
        shape.Turned(
            Vector3.Zero,
            [new(w * 0.8f, 0), new(w * 0.8f, 0.25f), new(w * 0.45f, 0.35f), new(w * 0.4f, h * 0.45f)],
            _paint.Metal,
            10
        );
        shape.Box(new(0, h * 0.35f, -Length * 0.12f), new(w * 0.7f, h * 0.35f, Length * 0.3f), _paint.Metal);
        // A bare gun has pedestal and cradle but no plates.
        if (Housing == GunHousing.Bare)
            return;
        Paint p = _paint.House;
        // The front plate leans back from its foot to 0.55 of that distance at the top, and side
        // plates and roof meet it along the same edges.
        shape.Sheet(new(w, 0.2f, front), new(w * 0.9f, h, front * 0.55f), new(-w * 0.9f, h, front * 0.55f), new(-w, 0.2f, front), p);
        for (int s = -1; s <= 1; s += 2)
            shape.Sheet(
                new(s * w, 0.2f, front),
                new(s * w * 0.9f, h, front * 0.55f),
                new(s * w * 0.9f, h, back),
                new(s * w, 0.5f, back),
                p
            );
        shape.Sheet(new(-w * 0.9f, h, back), new(-w * 0.9f, h, front * 0.55f), new(w * 0.9f, h, front * 0.55f), new(w * 0.9f, h, back), p);
    }

    /// <summary>All barrels together, around the trunnion.</summary>
    public void Cannons(ShapeBuilder shape)
    {
        Paint steel = _paint.House.Shade(0.92f);
        // How far the face is from the trunnion, at about the height of the barrels. A steep face
        // could bring it below zero, so it ends at 0.
        float face = MathF.Max(Length * 0.5f - Trunnion.Z - _style.FaceSlope * Height * 0.45f, 0);
        for (int i = 0; i < Barrels; i++)
        {
            Vector3 end = Muzzle(i),
                start = end with { Z = 0 };
            float thick = _bore * 1.05f,
                thin = _bore * 0.66f;
            // Thin barrels get a line as well, so that they don't vanish between pixels. At 127 mm
            // it is 0.17 thick, and never thinner than the detail can show.
            if (_bore < 0.16f || shape.Detail.IsFar)
                shape.Line(start, end, MathF.Max(thin * 2, shape.Detail.Thinnest), steel);
            if (shape.Detail.IsFar)
                continue;
            // The thick part covers the first 0.35 of the barrel outside the face. The next tube
            // starts thinner, which leaves a visible step.
            Vector3 sleeve = end with { Z = face + (end.Z - face) * 0.35f };
            shape.Tube(start, sleeve, thick, steel, 10, thick * 0.86f, cap: false);
            shape.Tube(sleeve, end, thick * 0.78f, steel, 10, thin, cap: false);
            // The last 1.2 calibres widen a little towards the muzzle.
            shape.Tube(end with { Z = end.Z - _bore * 1.2f }, end, thin, steel, 10, thin * 1.15f);
            // A black disc 0.01 in front of the end stands for the bore, as the tube isn't hollow.
            if (shape.Detail.IsNear)
                shape.Disc(end with { Z = end.Z + 0.01f }, Vector3.UnitZ, thin * 0.7f, new Paint(Color.Black));
            // Canvas bags need a style that names them, a closed turret and at least 150 mm.
            if (_style.Bags.Length == 0 || Housing != GunHousing.Turret || _bore < 0.15f)
                continue;
            // Any text other than "white" gives the dark canvas.
            var canvas = new Paint(_style.Bags == "white" ? new Color(0.72f, 0.7f, 0.64f) : new Color(0.1f, 0.1f, 0.11f));
            // Starts 0.2 inside the face so that no gap shows, and narrows to just over the
            // barrel's own thickness.
            shape.Tube(end with { Z = face - 0.2f }, end with { Z = face + _bore * 3.2f }, thick * 1.75f, canvas, 10, thick * 1.08f);
        }
    }
}
