/*
 * Puts together the hull, houses, gun rings, funnels, towers and deck gear of a gun ship from a
 * finished layout; it picks no places for guns or houses itself. Draw works in steps of detail:
 * the large parts come at any range, boats, planes and depth charges from middle range on, and the
 * number, fittings and roof gear only when near. Several parts ask for the floor at a place, so
 * that they stand on a roof or on the deck as the layout has it. Guns themselves are not drawn
 * here, only listed in Mounts with their rings below.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Models;

/// <summary>Draws all of a gun ship that doesn't move, at the detail of the builder it is given.</summary>
public sealed class GunShipBody(ShipPlan plan, ShipStyle style, HullLines lines, GunShipLayout layout) : IShipBody
{
    private readonly HullPaint _paint = style.Paint;

    public HullLines Lines => lines;

    public IReadOnlyList<Mount> Mounts => layout.Mounts;

    /// <summary>
    /// Without light guns there are four posts, a quarter of the beam to each side of bridge and
    /// after tower, changing sides from one to the next.
    /// </summary>
    public IReadOnlyList<Vector3> FlakPosts =>
        layout.LightGuns.Count > 0
            ? [.. layout.LightGuns.Select(static gun => gun.At + Vector3.UnitY * 2)]
            : [OnHouse(layout.BridgeAt, 1), OnHouse(layout.AfterAt, -1), OnHouse(layout.BridgeAt, -1), OnHouse(layout.AfterAt, 1)];

    public void Draw(ShapeBuilder shape)
    {
        new HullBuilder(shape, lines, _paint).Build();
        foreach (House house in layout.Houses)
            DrawHouse(shape, house);
        foreach (House house in layout.UpperHouses)
            DrawHouse(shape, house);
        Barbettes(shape);
        DrawFunnels(shape);
        Towers(shape);
        LightBattery(shape);
        if (shape.Detail.IsFar)
            return;
        Boats(shape);
        Planes(shape);
        if (plan.Class == ShipClass.Destroyer)
            DepthCharges(shape);
        if (!shape.Detail.IsNear)
            return;
        if (plan.Class == ShipClass.Destroyer)
            new HullNumber(shape, lines).Draw(plan.Name);
        // One space goes through HullDetails and then every house's roof gear, so whatever an
        // earlier step takes up in it is known to the later ones.
        var space = new DeckSpace(layout.Space);
        new HullDetails(shape, lines, _paint).Draw(layout.Mounts, space);
        foreach (House house in layout.Houses.Concat(layout.UpperHouses))
            RoofGear.Draw(shape, _paint, house, space);
    }

    /// <summary>
    /// A point 2 above the floor at z, a quarter of the beam out; side is 1 or -1.
    /// </summary>
    private Vector3 OnHouse(float z, int side) => new(side * lines.Beam * 0.25f, layout.FloorAt(z) + 2, z);

    private void DrawHouse(ShapeBuilder shape, House house)
    {
        using ShapeBuilder.Frame _ = shape.At(new Vector3(0, 0, house.Middle));
        int sides = shape.Detail.Pick(8, 4, 2);
        // How far the rounding reaches in from the ends. A house 10 wide and 12 long gets 3.6, a
        // long one half its width.
        float bulge = MathF.Min(house.Width * 0.5f, house.Length * 0.3f);
        Vector2[] plan = Outline.Round(house.Width, house.Length, bulge, bulge, sides, Outline.PlatedRoundness);
        shape.Walls(plan, house.Foot, house.Top, _paint.House, eaves: true);
        shape.Plate(plan, house.Top, _paint.SteelDeck);
        bool isUpper = layout.UpperHouses.Contains(house);
        // Plan points lie around the house's middle, and FloorBeside wants them along the ship, so
        // Middle is added back.
        float? floor(Vector2 p) => FloorBeside(p + new Vector2(0, house.Middle), isUpper);
        shape.ShadeFloor(plan, floor, isUpper ? _paint.SteelDeck : _paint.Deck);
        // A roof that stands out a little draws a line of shade along the wall.
        if (shape.Detail.IsNear)
            shape.Prism(
                Outline.Grow(plan, 0.35f),
                house.Top - 0.16f,
                house.Top + 0.02f,
                _paint.House.Shade(1.2f),
                _paint.SteelDeck,
                underside: true
            );
        // Uses the same floor as the shading, so doors and lockers appear where there is a deck or
        // roof to stand on and drop out at the ship's side.
        WallDetails.Storey(shape, _paint, plan, floor, house.Foot, house.Top);
        WallDetails.RailAround(shape, plan, house.Top, _paint.House);
    }

    /// <summary>Height of the deck, or of the roof below an upper house, where there is any.</summary>
    private float? FloorBeside(Vector2 point, bool onHouse)
    {
        // Takes a point in ship coordinates, Y along her. The deck counts up to 0.9 from its edge:
        // with a half width of 8 that is 7.1. Storey asks 0.7 out from the wall, so a wall needs
        // about 1.6 of deck beside it to have doors.
        if (!onHouse)
            return MathF.Abs(point.X) < lines.DeckHalfAt(point.Y) - 0.9f ? lines.DeckAt(point.Y) : null;
        foreach (House house in layout.Houses)
            if (point.Y > house.From && point.Y < house.To && MathF.Abs(point.X) < house.Width / 2)
                return house.Top + 0.02f;
        return null;
    }

    /// <summary>Guns that stand higher than the floor below them need something to stand on.</summary>
    private void Barbettes(ShapeBuilder shape)
    {
        foreach (Mount mount in layout.Mounts)
        {
            if (mount.Gun is null)
                continue;
            float deck = lines.DeckAt(mount.At.Z),
                radius = mount.Gun.RingRadius * (mount.Secondary ? 0.9f : 1.04f);
            // Rings too small to be seen at this detail are left out before any points are made.
            if (!shape.Shows(radius * 2))
                continue;
            using ShapeBuilder.Frame _ = shape.At(mount.At with { Y = 0 });
            Vector2[] ring = Outline.Circle(radius, shape.Detail.Sides(mount.Secondary ? 12 : 18));
            // More than 1.5 above the deck means that the mount stands on a house, and its shade
            // then falls on that roof and not on the deck.
            bool onHouse = mount.At.Y > deck + 1.5f;
            var middle = new Vector2(mount.At.X, mount.At.Z);
            shape.ShadeFloor(
                ring,
                p => FloorBeside(p + middle, onHouse),
                onHouse ? _paint.SteelDeck : _paint.Deck,
                mount.Gun.Width * 0.16f
            );
            // The gun house is its lid.
            shape.Walls(ring, deck - 0.3f, mount.At.Y > deck + 0.5f ? mount.At.Y + 0.12f : deck + 0.15f, _paint.House);
        }
    }

    private void DrawFunnels(ShapeBuilder shape)
    {
        foreach (float z in layout.Funnels)
        {
            float foot = layout.FloorAt(z) - 0.2f,
                top = lines.DeckAt(0) + style.Funnel.Height * (5 + 0.85f * lines.Beam);
            // A funnel that starts high up still gets a height of 5, and then stands above the
            // common top.
            Funnels.Draw(shape, _paint, style.Funnel, new Vector3(0, foot, z), MathF.Max(top - foot, 5), layout.FunnelWidth);
        }
    }

    private void Towers(ShapeBuilder shape)
    {
        // Both towers are drawn at any detail; the points they give back matter only for the wires
        // below.
        Vector3 fore = Stand(shape, layout.Bridge, layout.BridgeAt),
            aft = Stand(shape, layout.After, layout.AfterAt);
        if (!shape.Detail.IsNear)
            return;
        var wire = new Paint(new Color(0.3f, 0.31f, 0.33f));
        for (int side = -1; side <= 1; side += 2)
        {
            var apart = new Vector3(side * lines.Beam * 0.05f, 0, 0);
            shape.Line(fore + apart, aft + apart, 0.04f, wire);
            // The second stretch goes down to 1 above the deck, almost at the stern.
            shape.Line(aft + apart, new Vector3(0, lines.Deck(-1) + 1, -lines.Length * 0.49f), 0.04f, wire);
        }
    }

    /// <summary>
    /// Gives the point where the wires are made fast. Without a tower nothing is drawn and the
    /// wires get a point 6 above the floor, so that they still have two ends.
    /// </summary>
    private Vector3 Stand(ShapeBuilder shape, Tower? tower, float z) =>
        tower?.Draw(shape, new Vector3(0, layout.FloorAt(z) - 0.05f, z), GroundAt(z)) ?? new Vector3(0, layout.FloorAt(z) + 6, z);

    /// <summary>The house below a tower, as seen from the tower's foot.</summary>
    private Tower.Floor GroundAt(float z)
    {
        // Upper houses are searched first, because a lower house may cover the same z and the
        // tower stands on the topmost roof.
        foreach (House house in layout.UpperHouses.Concat(layout.Houses))
            if (z >= house.From && z <= house.To)
                return new Tower.Floor(
                    [.. Outline.Rectangle(house.Width, house.Length).Select(p => p + new Vector2(0, house.Middle - z))],
                    _paint.SteelDeck
                );
        return new Tower.Floor(Outline.Rectangle(lines.DeckHalfAt(z) * 2, lines.Length), _paint.Deck);
    }

    private void LightBattery(ShapeBuilder shape)
    {
        if (shape.Detail.IsFar)
            return;
        foreach (LightGun gun in layout.LightGuns)
        {
            // The stand reaches from the gun down to the floor and widens upwards, from 0.6 to 0.8
            // of the tub.
            if (gun.Stand > 0)
                shape.Tube(gun.At with { Y = gun.At.Y - gun.Stand }, gun.At, gun.Tub * 0.6f, _paint.House, 10, gun.Tub * 0.8f, cap: false);
            if (gun.Barrels == 1)
                LightGuns.Single(shape, _paint, gun.At, gun.Yaw);
            else
                LightGuns.Multiple(shape, _paint, gun.At, gun.Yaw, gun.Barrels, gun.Tub);
        }
    }

    private void Boats(ShapeBuilder shape)
    {
        foreach (Vector3 place in layout.Boats)
        {
            for (int side = -1; side <= 1; side += 2)
            {
                // The layout gives one place for a pair, and its X is mirrored for the other side.
                Vector3 at = place with { X = side * place.X };
                if (plan.Class == ShipClass.Destroyer)
                {
                    DeckGear.BoatInDavits(shape, _paint, at, 6.5f, side);
                    continue;
                }
                DeckGear.BoatInCradle(shape, _paint, at, 9 + lines.Beam * 0.1f, cabin: true);
                // The second, smaller boat lies beside the first, 2.6 along X and 1 further aft.
                DeckGear.BoatInCradle(shape, _paint, at + new Vector3(side * 2.6f, 0, -1), 8, cabin: false);
            }
        }
    }

    private void Planes(ShapeBuilder shape)
    {
        // Both years count as having planes.
        if (plan.Year < 1927 || plan.Year > 1949)
            return;
        // A place in the layout goes before the style, so the stern catapults come only where the
        // layout has none.
        if (layout.PlanesAt is { } z)
        {
            float floor = layout.FloorAt(z);
            // Follows the beam up to 19: a beam of 20 gives 17, one of 25 gives 19.
            DeckGear.Catapult(shape, _paint, new Vector3(0, floor, z), 90, MathF.Min(lines.Beam * 0.85f, 19));
            // The test for a crane sits in the loop's condition, so without one the loop doesn't
            // run.
            for (int side = -1; side <= 1 && layout.CraneAt is { } crane; side += 2)
                DeckGear.Crane(shape, _paint, crane with { X = side * crane.X }, 11, side * 150);
        }
        else if (style.Text("planes") == "stern")
        {
            float aft = -lines.Length * 0.445f;
            for (int side = -1; side <= 1; side += 2)
                DeckGear.Catapult(
                    shape,
                    _paint,
                    new Vector3(side * lines.DeckHalfAt(aft) * 0.68f, lines.DeckAt(aft), aft + 2),
                    180 - side * 12,
                    17
                );
            DeckGear.Crane(shape, _paint, new Vector3(0, lines.Deck(-1), -lines.Length * 0.485f), 10, 20);
        }
    }

    /// <summary>
    /// Called for destroyers alone. One rack on each side of the middle line, right at the stern.
    /// </summary>
    private void DepthCharges(ShapeBuilder shape)
    {
        float z = -lines.Length * 0.492f;
        for (int side = -1; side <= 1; side += 2)
            DeckGear.DepthChargeRack(shape, _paint, new Vector3(side * lines.Beam * 0.17f, lines.Deck(-1), z), 7);
    }
}
