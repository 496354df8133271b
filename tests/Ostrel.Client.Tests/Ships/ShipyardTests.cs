/*
 * Builds the ships of the shipped table through the yard and checks the models themselves, with no
 * engine running. One test takes the whole table at three versions of the components and looks for
 * missing weapons, broken corners and too many triangles. Another compares pairs of fits that
 * differ in one component, and the last looks ships up by other names. The first two spread their
 * ships over several threads, so they also need a yard that can be asked from many threads at
 * once.
 */
using System.Numerics;
using Keel;
using Ostrel.Client.Models;

namespace Ostrel.Client.Tests.Ships;

public class ShipyardTests
{
    /// <summary>
    /// Found and listed once for the whole test run, and read by the yard of each test here.
    /// </summary>
    internal static readonly ContentFiles Content = new ContentFiles().AddFolder(ContentFolder.Find());

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void Every_ship_of_the_table_can_be_built_with_each_version_of_her_components_and_is_cheap_enough_to_draw(int version)
    {
        var yard = new Shipyard(Content);
        string[] names = [.. ShipTable.Read(Content.Find("tables/ships", ".tsv")!.ReadText()).Keys];

        Assert.NotEmpty(names);
        Parallel.ForEach(
            names,
            name =>
            {
                ShipModel model = yard.Model(name, ShipFit.Of(version))!;
                Assert.True(model.Mounts.All(m => m.Muzzles.Length > 0), $"{name} has a weapon without a muzzle");
                Assert.True(model.Mounts.Any(m => m.Plan.Kind == MountKind.AntiAircraft), $"{name} has no air defence");
                // The first hull mesh is the one that is held to the limit, whereas the check for
                // broken corners goes through all of them.
                int triangles = model.Hull[0].Triangles.Length / 3;
                Assert.True(triangles < 26_500, $"{name} takes {triangles} triangles");
                // One sum tests three numbers: if a coordinate is infinite or not a number, so is
                // the sum.
                Assert.All(model.Hull, mesh => Assert.All(mesh.Positions, p => Assert.True(float.IsFinite(p.X + p.Y + p.Z), name)));
            }
        );
    }

    [Fact]
    public void Each_component_and_some_skins_change_the_look_of_every_nations_classes_and_leave_the_hull_as_large()
    {
        var yard = new Shipyard(Content);
        IEnumerable<ShipPlan> plans = ShipTable.Read(Content.Find("tables/ships", ".tsv")!.ReadText()).Values;

        // One ship stands for each pair of nation and class, which keeps the number of models
        // down.
        Parallel.ForEach(
            plans.DistinctBy(plan => (plan.Nation, plan.Class)),
            plan =>
            {
                bool isSubmarine = plan.Class == ShipClass.Submarine;
                Compare("hull 2", ShipFit.New, ShipFit.New with { Body = 2 });
                // Each version is compared with the one before it, not with the first, so version
                // 3 can't pass by merely differing from 1.
                Compare("hull 3", ShipFit.New with { Body = 2 }, ShipFit.New with { Body = 3 });
                if (plan.Turrets.Length > 0 && !isSubmarine)
                {
                    Compare("guns 2", ShipFit.New, ShipFit.New with { Gun = 2 });
                    Compare("guns 3", ShipFit.New with { Gun = 2 }, ShipFit.New with { Gun = 3 });
                }
                if (plan.Tubes.Length > 0)
                    Compare("tubes 2", ShipFit.New, ShipFit.New with { Torpedo = 2 });
                if (plan.Class == ShipClass.Carrier)
                {
                    Compare("dive bombers 2", ShipFit.New, ShipFit.New with { DiveBomber = 2 });
                    Compare("torpedo bombers 2", ShipFit.New, ShipFit.New with { TorpedoBomber = 2 });
                }
                // The fit is the same on both sides. Only the flag for the skin's works differs.
                Compare("skin", ShipFit.New, ShipFit.New, hasSkinWorks: true);

                // The box has to stay equal while at least one corner or colour changes. A refit
                // that does nothing fails the second check, and one that makes the hull larger
                // fails the first.
                void Compare(string what, ShipFit before, ShipFit after, bool hasSkinWorks = false)
                {
                    ShipModel old = yard.Model(plan.Name, before)!,
                        refitted = yard.Model(plan.Name, after, hasSkinWorks)!;
                    Assert.Equal(old.Box, refitted.Box);
                    Assert.False(Looks(old).SequenceEqual(Looks(refitted)), $"{what} of {plan.Name} looks the same");
                }
            }
        );

        // Puts the corners and colours of the first mesh of each mount's house, of the first hull
        // and of the first deck plane in a fixed order, so that two models can be compared as
        // sequences. A missing mesh adds nothing.
        static IEnumerable<(Vector3 Corner, uint Color)> Looks(ShipModel model) =>
            model
                .Mounts.SelectMany(mount => mount.House.Take(1))
                .Append(model.Hull[0])
                .Append(model.DeckPlanes[0])
                .SelectMany(mesh => mesh?.Positions.Zip(mesh.Colors) ?? []);
    }

    [Fact]
    public void Season_ships_look_like_the_ship_they_are_named_after()
    {
        var yard = new Shipyard(Content);

        // Asks for the very same object, so the yard has to keep what it built and find it
        // whatever the prefix and the case of the letters.
        Assert.Same(yard.Model("Iowa"), yard.Model("@iowa"));
        Assert.Null(yard.Model("Flying Dutchman"));
    }
}
