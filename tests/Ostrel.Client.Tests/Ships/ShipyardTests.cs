using System.Runtime.CompilerServices;
using Keel;
using Ostrel.Client.Models;

namespace Ostrel.Client.Tests.Ships;

public class ShipyardTests
{
    internal static readonly ContentFiles Content = new ContentFiles().AddFolder(Path.Combine(RepositoryRoot(), "content"));

    [Fact]
    public void Every_ship_of_the_table_can_be_built()
    {
        var yard = new Shipyard(Content);
        string[] names = [.. ShipTable.Read(Content.Find("tables/ships", ".tsv")!.ReadText()).Keys];

        Assert.NotEmpty(names);
        Parallel.ForEach(
            names,
            name =>
            {
                ShipModel model = yard.Model(name)!;
                Assert.True(model.Mounts.All(m => m.Muzzles.Length > 0), $"{name} has a weapon without a muzzle");
                Assert.True(model.Mounts.Any(m => m.Plan.Kind == MountKind.AntiAircraft), $"{name} has no air defence");
                Assert.All(model.Hull, mesh => Assert.All(mesh.Positions, p => Assert.True(float.IsFinite(p.X + p.Y + p.Z), name)));
            }
        );
    }

    [Fact]
    public void A_refit_changes_what_stands_on_the_hull_of_every_nations_classes()
    {
        var yard = new Shipyard(Content);
        IEnumerable<ShipPlan> plans = ShipTable.Read(Content.Find("tables/ships", ".tsv")!.ReadText()).Values;

        Parallel.ForEach(
            plans.DistinctBy(plan => (plan.Nation, plan.Class)),
            plan =>
            {
                ShipModel built = yard.Model(plan.Name)!,
                    refitted = yard.Model(plan.Name, isRefitted: true)!;
                Assert.Equal(built.Box, refitted.Box);
                Assert.False(built.Hull[0].Positions.SequenceEqual(refitted.Hull[0].Positions), $"{plan.Name} looks the same");
            }
        );
    }

    [Fact]
    public void Season_ships_look_like_the_ship_they_are_named_after()
    {
        var yard = new Shipyard(Content);

        Assert.Same(yard.Model("Iowa"), yard.Model("@iowa"));
        Assert.Null(yard.Model("Flying Dutchman"));
    }

    private static string RepositoryRoot([CallerFilePath] string file = "") =>
        Path.GetFullPath(Path.Combine(Path.GetDirectoryName(file)!, "../../.."));
}
