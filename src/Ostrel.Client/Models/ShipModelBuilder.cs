/*
 * Turns a ship plan, in metres, into a finished model in scene units, and makes the meshes of
 * flying planes. Build reads the style, picks a body for the ship's class and hands both to
 * Finish. That draws the body once for each level of detail and derives the mounts, hit zones,
 * fire points and box from the same plan and hull lines. Each mesh comes from a new ShapeBuilder,
 * so no geometry carries over from one to the next.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Models;

/// <summary>Makes a ship model of a plan.</summary>
public sealed class ShipModelBuilder(ModelSheets sheets)
{
    private const float Scale = ShipScale.UnitsPerMetre;

    /// <summary>
    /// Submarines and carriers are settled by class alone; the other classes become freighters when
    /// their style has the key "cargo", or else gun ships.
    /// </summary>
    public ShipModel Build(ShipPlan plan)
    {
        var style = new ShipStyle(sheets, plan);
        return Finish(
            plan,
            style,
            plan.Class switch
            {
                ShipClass.Submarine => new SubmarineBody(plan, style),
                ShipClass.Carrier => new CarrierBody(
                    plan,
                    style,
                    [.. Enum.GetValues<PlaneKind>().Select(kind => Plane(plan.Nation, kind, plan.Fit.Of(kind)))]
                ),
                _ when style.Has("cargo") => new FreighterBody(plan, style),
                _ => GunShip(plan, style),
            }
        );
    }

    /// <summary>A flying plane of a nation, in scene units: near, middle and far.</summary>
    public Mesh[] PlaneMeshes(string nation, PlaneKind kind, int version)
    {
        // Levels are chosen as for something five times as long: a plane of 10 m gets those of a
        // 50 m ship.
        PlaneShape plane = Plane(nation, kind, version);
        return
        [
            .. Detail
                .For(plane.Length * 5)
                .Select(level =>
                {
                    var shape = new ShapeBuilder(level);
                    plane.Draw(shape, load: kind);
                    return shape.ToMesh($"{nation} {kind}", Scale);
                }),
        ];
    }

    private PlaneShape Plane(string nation, PlaneKind kind, int version)
    {
        // The search loosens step by step: a US dive bomber of version 2 tries US-divebomber-2,
        // US-divebomber, then GB-divebomber. A missing version is no error; a kind that GB lacks
        // too throws.
        string name = kind.ToString().ToLowerInvariant();
        ModelText sheet =
            sheets.Find("plane", $"{nation}-{name}-{version}")
            ?? sheets.Find("plane", $"{nation}-{name}")
            ?? sheets.Find("plane", $"GB-{name}")
            ?? throw new FormatException($"No nation has a {name}");
        return new PlaneShape(new PlaneStyle(sheet));
    }

    private static GunShipBody GunShip(ShipPlan plan, ShipStyle style)
    {
        var lines = new HullLines(style.Form, plan.Length, plan.Beam, plan.Draught);
        return new GunShipBody(plan, style, lines, new GunShipLayout(plan, style, lines));
    }

    private static ShipModel Finish(ShipPlan plan, ShipStyle style, IShipBody body)
    {
        HullLines lines = body.Lines;
        Detail[] levels = Detail.For(plan.Length);
        var hull = new Mesh[levels.Length];
        List<Vector3> funnelMouths = [];
        // The body is drawn afresh at each level and the list of funnel mouths is replaced, not
        // added to, so those of the last level are kept.
        for (int i = 0; i < levels.Length; i++)
        {
            var shape = new ShapeBuilder(levels[i]);
            body.Draw(shape);
            funnelMouths = shape.FunnelMouths;
            // This must come before ToMesh, which copies what has been drawn so far. The flak
            // mounts placed below are not among these.
            if (levels[i].IsFar)
                Fix(shape, body.Mounts);
            hull[i] = shape.ToMesh($"{plan.Name} {i}", Scale);
        }
        // Units differ here: the deck is in metres, but the top is measured on a mesh that is
        // already scaled, so Zones must not scale it again.
        float deck = lines.Deck(0),
            top = hull[0].Bounds.Max.Y;
        // The box runs from keel to deck around a waterline at 0: a deck at 6 m and a draught of
        // 10 m give 16 m of height centred at -2 m.
        Vector3 size = new Vector3(plan.Beam, deck + plan.Draught, plan.Length) * Scale;
        var center = new Vector3(0, (deck - plan.Draught) / 2 * Scale, 0);
        return new ShipModel
        {
            Plan = plan,
            Hull = hull,
            Mounts = Mounts([.. body.Mounts, .. FlakMounts.Place(plan, body.FlakPosts)], levels),
            PlanePoints = [.. body.PlanePoints.Select(static point => point with { At = point.At * Scale })],
            DeckPlanes = Draw("Planes", body.DrawPlanes, levels),
            Box = new Bounds(center - size / 2, center + size / 2),
            HitZones = Zones(plan, deck, top, body.FlightDeckHeight),
            FirePoints = Fires(plan, lines, body.FlightDeckHeight),
            FunnelMouths = [.. funnelMouths.Select(static mouth => mouth * Scale)],
            Stem = new Vector3(0, 0, lines.Side(1, 0).Z) * Scale,
            FlagAt = new Vector3(0, lines.Deck(-0.98f), -plan.Length * 0.485f) * Scale,
            Flag = Flag(plan, style),
        };
    }

    private static Mesh Flag(ShipPlan plan, ShipStyle style)
    {
        var shape = new ShapeBuilder(Detail.Near);
        DeckGear.Flag(shape, style.Paint, Vector3.Zero, 4 + plan.Length * 0.016f, style.Flag);
        return shape.ToMesh("Flag", Scale);
    }

    /// <summary>From afar weapons don't turn: they are part of the hull.</summary>
    private static void Fix(ShapeBuilder shape, IReadOnlyList<Mount> mounts)
    {
        foreach (Mount mount in mounts)
        {
            if (mount.Gun is null || mount.Secondary || !shape.Shows(mount.Gun.Length))
                continue;
            using ShapeBuilder.Frame _ = shape.At(mount.At, mount.Yaw);
            // The trunnion's frame opens inside the mount's, so its place counts from the mount
            // and turns with it. Both end with each pass of the loop, the inner first, which
            // restores the transform for the next mount.
            mount.Gun.House(shape);
            using ShapeBuilder.Frame __ = shape.At(mount.Trunnion);
            mount.Gun.Cannons(shape);
        }
    }

    private static ModelMount[] Mounts(IReadOnlyList<Mount> mounts, Detail[] levels)
    {
        // Equal guns share their meshes, and so do torpedo banks with the same number of tubes,
        // drawn from the first one met. Whatever changes a mount's look must be part of its key.
        var guns = new Dictionary<GunShape, (Mesh?[] House, Mesh?[] Cannons)>();
        var tubes = new Dictionary<int, Mesh?[]>();
        return [.. mounts.Select(Make)];

        ModelMount Make(Mount m)
        {
            Mesh?[] house = [null, null],
                cannons = [null, null];
            Vector3[] muzzles = [.. m.Hidden.Select(h => h * Scale)];
            if (m.Gun is { } gun)
            {
                if (!guns.TryGetValue(gun, out (Mesh?[] House, Mesh?[] Cannons) made))
                    guns[gun] = made = (Draw("House", gun.House, levels), Draw("Cannons", gun.Cannons, levels));
                (house, cannons) = made;
                muzzles = [.. Enumerable.Range(0, gun.Barrels).Select(i => gun.Muzzle(i) * Scale)];
            }
            else if (m.Torpedo is { } bank)
            {
                if (!tubes.TryGetValue(bank.Count, out house!))
                    tubes[bank.Count] = house = Draw("Tubes", bank.Draw, levels);
                muzzles = [.. Enumerable.Range(0, bank.Count).Select(i => bank.Muzzle(i) * Scale)];
            }
            return new ModelMount
            {
                Plan = m,
                At = m.At * Scale,
                Trunnion = m.Trunnion * Scale,
                Muzzles = muzzles,
                House = house,
                Cannons = cannons,
            };
        }
    }

    /// <summary>A part that is there near and at middle distance, unless it is empty.</summary>
    private static Mesh?[] Draw(string name, Action<ShapeBuilder> draw, Detail[] levels)
    {
        var meshes = new Mesh?[2];
        for (int i = 0; i < 2; i++)
        {
            var shape = new ShapeBuilder(levels[i]);
            draw(shape);
            meshes[i] = shape.TriangleCount == 0 ? null : shape.ToMesh(name, Scale);
        }
        return meshes;
    }

    /// <summary>The belt amidships, the plain hull before and behind it, and the houses or the hangar above.</summary>
    private static HitZone[] Zones(ShipPlan plan, float deck, float top, float? flightDeck)
    {
        float l = plan.Length * Scale,
            b = plan.Beam * Scale,
            d = plan.Draught * Scale,
            h = deck * Scale;
        // The belt takes the middle half, each end a quarter. An end's centre at (0.5 + 0.25) / 2
        // = 0.375 of the length makes it reach from 0.25 to 0.5, flush with the belt.
        float citadel = l * 0.5f,
            end = (l - citadel) / 2;
        // A missing flight deck stays null when multiplied, which selects the narrower, shorter
        // top zone that ends at 0.7 of the hull's highest point.
        return
        [
            new HitZone(HitZoneKind.ArmorBody, new(0, (h - d) / 2, 0), new(b, h + d, citadel)),
            new HitZone(HitZoneKind.NormalBody, new(0, (h - d) / 2, (citadel + end) / 2), new(b * 0.8f, h + d, end)),
            new HitZone(HitZoneKind.NormalBody, new(0, (h - d) / 2, -(citadel + end) / 2), new(b * 0.8f, h + d, end)),
            flightDeck * Scale is { } roof
                ? new HitZone(HitZoneKind.TopBody, new(0, (h + roof) / 2, 0), new(b, roof - h, l * 0.96f))
                : new HitZone(HitZoneKind.TopBody, new(0, (h + top * 0.7f) / 2, 0), new(b * 0.6f, top * 0.7f - h, l * 0.45f)),
        ];
    }

    private static Vector3[] Fires(ShipPlan plan, HullLines lines, float? flightDeck)
    {
        int count = plan.Length > 150 ? 6 : 4;
        var points = new Vector3[count];
        for (int i = 0; i < count; i++)
        {
            // Six points stand 0.148 of the length apart, from 0.36 before midships to 0.38
            // behind. The float factor comes first, which keeps this from being an integer
            // division.
            float z = plan.Length * (0.36f - 0.74f * i / (count - 1));
            points[i] = new Vector3((i % 2 == 0 ? 1 : -1) * plan.Beam * 0.2f, (flightDeck ?? lines.DeckAt(z)) + 0.5f, z) * Scale;
        }
        return points;
    }
}
