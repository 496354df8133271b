/*
 * Builds a model from each of eight sample plans with one shared ShipModelBuilder and measures the
 * result: size, mounts, fire points, hit zones, triangle counts and the facing of the hull. The
 * theories take their plans from Ships, which wraps Plans, so a plan added there runs through all
 * of them. Hull holds the levels of detail, from the finest at index 0 to the coarsest at index 2.
 * The last test uses a small sheet of its own to check how a mistake in it is reported.
 */
using System.Numerics;
using Keel;
using Ostrel.Client.Models;

namespace Ostrel.Client.Tests.Ships;

public class ShipModelTests
{
    /// <summary>
    /// Built once from the game's own sheets and shared, also with ShipPatternTests, so a test must
    /// not alter it.
    /// </summary>
    internal static readonly ShipModelBuilder Builder = new(ModelSheets.Load(ShipyardTests.Content));

    /// <summary>One of each kind of hull and layout, as the ship table has them.</summary>
    internal static readonly ShipPlan[] Plans =
    [
        new ShipPlan
        {
            // This plan has to stay first and remain a US destroyer: the test of the broken sheet
            // builds Plans[0] from a sheet that describes just that nation and class.
            // ShipPatternTests builds it too.
            Name = "destroyer",
            Class = ShipClass.Destroyer,
            Nation = "US",
            Year = 1942,
            Length = 114.8f,
            Beam = 12.1f,
            Draught = 3.8f,
            Calibre = 127,
            Turrets = "A1 B1 Q1 X1 Y1",
            Tubes = "C5 C5",
            Funnels = 2,
        },
        new ShipPlan
        {
            Name = "old destroyer",
            Class = ShipClass.Destroyer,
            Nation = "JP",
            Year = 1920,
            Length = 102.6f,
            Beam = 9,
            Draught = 2.9f,
            Calibre = 120,
            Turrets = "A1 Q1 R1 Y1",
            Tubes = "C2 C2 C2",
            Funnels = 2,
        },
        new ShipPlan
        {
            Name = "old cruiser",
            Class = ShipClass.Cruiser,
            Nation = "DE",
            Year = 1901,
            Length = 105,
            Beam = 12.2f,
            Draught = 4.8f,
            Calibre = 105,
            Turrets = "A1 A1 P1 P1 P1 S1 S1 S1 Y1 Y1",
            Tubes = "P1 S1",
            Funnels = 2,
        },
        new ShipPlan
        {
            Name = "cruiser",
            Class = ShipClass.Cruiser,
            Nation = "JP",
            Year = 1929,
            Length = 203.8f,
            Beam = 19,
            Draught = 6.3f,
            Calibre = 203,
            Turrets = "A2 B2 C2 X2 Y2",
            Secondary = "4x2 127",
            Tubes = "P4 P4 S4 S4",
            Funnels = 2,
        },
        new ShipPlan
        {
            Name = "dreadnought",
            Class = ShipClass.Battleship,
            Nation = "GB",
            Year = 1906,
            Length = 160.6f,
            Beam = 25,
            Draught = 9,
            Calibre = 305,
            Turrets = "A2 P2 S2 X2 Y2",
            Secondary = "24x1 76",
            Funnels = 2,
        },
        new ShipPlan
        {
            Name = "battleship",
            Class = ShipClass.Battleship,
            Nation = "FR",
            Year = 1940,
            Length = 247.9f,
            Beam = 33,
            Draught = 9.6f,
            Calibre = 380,
            Turrets = "A4 B4",
            Secondary = "3x3 152",
            Funnels = 1,
        },
        new ShipPlan
        {
            Name = "carrier",
            Class = ShipClass.Carrier,
            Nation = "GB",
            Year = 1938,
            Length = 243.8f,
            Beam = 28.9f,
            Draught = 8.7f,
            Secondary = "8x1 114",
            Funnels = 1,
        },
        new ShipPlan
        {
            Name = "submarine",
            Class = ShipClass.Submarine,
            Nation = "DE",
            Year = 1940,
            Length = 67.1f,
            Beam = 6.2f,
            Draught = 4.7f,
            Calibre = 88,
            Turrets = "A1",
            Tubes = "F4 R1",
        },
    ];

    public static TheoryData<ShipPlan> Ships => new(Plans);

    [Theory, MemberData(nameof(Ships))]
    public void A_ship_fits_its_plan(ShipPlan plan)
    {
        ShipModel model = Builder.Build(plan);

        Bounds hull = model.Hull[0].Bounds;
        // A model is about a tenth of the plan's size: 114.8 of length must give between 10.9 and
        // 13.8.
        Assert.InRange(hull.Size.Z, plan.Length * 0.095f, plan.Length * 0.12f);
        Assert.InRange(model.Hull[2].Bounds.Size.Z, plan.Length * 0.09f, plan.Length * 0.12f);
        // The waterline lies at Y = 0, so the lowest point of the hull, with its sign turned, is
        // the draught. For 3.8 it must fall between 0.342 and 0.437.
        Assert.InRange(-hull.Min.Y, plan.Draught * 0.09f, plan.Draught * 0.115f);
        // Guns are compared by mounts, torpedoes by barrels, because tubes in one mount have a
        // muzzle each. Secondary guns come from another entry of the plan and are left out.
        Assert.Equal(Place.Parse(plan.Turrets).Length, model.Mounts.Count(m => m.Plan is { Kind: MountKind.Gun, Secondary: false }));
        Assert.Equal(
            Place.Parse(plan.Tubes).Sum(t => t.Barrels),
            model.Mounts.Where(m => m.Plan.Kind == MountKind.Torpedo).Sum(m => m.Muzzles.Length)
        );
        // Each fire point is compared with the next, and Z must fall strictly, as the bow has the
        // larger Z. Two points at the same Z would fail.
        Assert.True(model.FirePoints.Zip(model.FirePoints.Skip(1)).All(p => p.First.Z > p.Second.Z), "fires run from the bow to the stern");
        // All three kinds of hit zone must occur on each ship, and no other kind.
        Assert.Equal([0, 1, 2], model.HitZones.Select(z => (int)z.Kind).Distinct().Order());
        Assert.All(model.HitZones, z => Assert.True(z.Size.X > 0 && z.Size.Y > 0 && z.Size.Z > 0, $"{z}"));
    }

    [Theory, MemberData(nameof(Ships))]
    public void Main_guns_stand_clear_of_each_other(ShipPlan plan)
    {
        Mount[] guns = [.. Builder.Build(plan).Mounts.Select(m => m.Plan).Where(m => m is { Gun: not null, Secondary: false })];

        for (int i = 0; i < guns.Length; i++)
        {
            // Starting below i takes each pair once and spares a gun the comparison with itself. A
            // ship with one main gun, or none, has no pairs and passes.
            for (int k = 0; k < i; k++)
            {
                // Height is ignored, so a gun raised above its neighbour must still stand clear of
                // it in plan view.
                float apart = Vector2.Distance(new(guns[i].At.X, guns[i].At.Z), new(guns[k].At.X, guns[k].At.Z));
                Assert.True(
                    apart > guns[i].Gun!.RingRadius + guns[k].Gun!.RingRadius,
                    $"{guns[i].Name} and {guns[k].Name} are {apart} m apart"
                );
            }
        }
    }

    [Theory, MemberData(nameof(Ships))]
    public void Each_level_of_detail_costs_far_less_than_the_one_before(ShipPlan plan)
    {
        // Triangles lists three vertex indices for each triangle, hence the division.
        int[] triangles = [.. Builder.Build(plan).Hull.Select(m => m.Triangles.Length / 3)];

        // The middle level is measured against the finest: 20,000 triangles allow it at most
        // 9,999. The coarsest has a fixed limit of its own, whatever the others cost.
        Assert.True(triangles[0] < 25_000 && triangles[1] < triangles[0] / 2 && triangles[2] < 800, string.Join(", ", triangles));
    }

    [Theory, MemberData(nameof(Ships))]
    public void Faces_look_the_way_their_normals_say(ShipPlan plan)
    {
        Mesh hull = Builder.Build(plan).Hull[0];
        int wrong = 0;
        for (int i = 0; i < hull.Triangles.Length; i += 3)
        {
            (int a, int b, int c) = (hull.Triangles[i], hull.Triangles[i + 1], hull.Triangles[i + 2]);
            // The order of the corners gives the direction of the face. A triangle without area
            // gives a zero vector, whose product below is 0, so it is not counted as wrong.
            var face = Vector3.Cross(hull.Positions[b] - hull.Positions[a], hull.Positions[c] - hull.Positions[a]);
            if (Vector3.Dot(face, hull.Normals[a] + hull.Normals[b] + hull.Normals[c]) < 0)
                wrong++;
        }
        // Fewer than one triangle in 200 may be turned: with 20,000 triangles the limit is 100, so
        // 99 pass. A hull of fewer than 200 triangles would fail even without a fault, since the
        // limit is then 0.
        Assert.True(wrong < hull.Triangles.Length / 3 / 200, $"{wrong} triangles look inwards");
    }

    [Fact]
    public void A_broken_sheet_is_named_with_its_line()
    {
        var sheets = new ModelSheets();
        // The bad value stands on the fifth line of this text. Add has to accept it, because the
        // exception is expected only from the builder's constructor or from Build.
        sheets.Add("nation US\n  paint side=gray\n  destroyer hull=x\nguns plain\nhull x rake=far", "broken.txt");

        FormatException error = Assert.Throws<FormatException>(() => new ShipModelBuilder(sheets).Build(Plans[0]));

        Assert.StartsWith("broken.txt:5: rake=far", error.Message);
    }
}
