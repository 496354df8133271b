/*
 * Checks paths over a flat area with box obstacles, first on NavMesh alone and then through an
 * agent that follows one. A mesh is built from the area's size, the obstacle outlines and a
 * clearance to keep from them. FindPath fills a list the caller owns, so that repeated searches
 * can reuse it.
 */
using System.Numerics;

namespace Keel.Tests.Navigation;

public class NavigationTests
{
    private static readonly Vector2 s_size = new(400, 400);

    /// <summary>A wall across the area with a gap of 24 at x = 200 and one of 60 at its east end.</summary>
    private static readonly Vector2[][] s_wall = [Box(-10, 190, 188, 210), Box(212, 190, 340, 210)];

    [Theory]
    [InlineData(8, 200, 200)]
    [InlineData(16, 380, 400)]
    public void A_path_takes_the_shortest_gap_that_is_wide_enough(float clearance, float shortest, float longest)
    {
        var path = new List<Vector3>();

        Assert.True(new NavMesh(s_size, s_wall, clearance).FindPath(new(200, 0, 100), new(200, 0, 300), path));

        Assert.InRange(path.Zip(path.Skip(1), Vector3.Distance).Sum(), shortest, longest);
    }

    [Fact]
    public void A_goal_in_a_closed_pocket_moves_to_the_open_water()
    {
        Vector2[][] ring = [Box(100, 100, 200, 110), Box(100, 190, 200, 200), Box(100, 100, 110, 200), Box(190, 100, 200, 200)];
        var mesh = new NavMesh(s_size, ring, 8);
        var pocket = new Vector3(170, 0, 150);

        // The point is clear of the walls but shut in by them, and that alone rules it out.
        Assert.False(mesh.Contains(pocket));
        // Open water starts at 200 + 8 = 208, which is 38 away and beyond the limit of 30. The
        // result is false, yet the nearest point is still given.
        Assert.False(mesh.TryNearest(pocket, within: 30, out Vector3 nearest));
        Assert.True(mesh.Contains(nearest));
        Assert.InRange(nearest.X, 208, 210);
    }

    [Fact]
    public void Paths_between_any_points_keep_their_clearance_and_allocate_nothing()
    {
        var random = new Random(5);
        Vector3 Anywhere() => new(random.Next(-20, 420), 0, random.Next(-20, 420));
        Vector3[] rocks = [.. Enumerable.Range(0, 40).Select(_ => Anywhere())];
        var mesh = new NavMesh(s_size, rocks.Select(r => Box(r.X - 10, r.Z - 10, r.X + 10, r.Z + 10)), 8);
        var path = new List<Vector3>(64);
        // A first search before measuring, so that buffers made on first use do not count.
        mesh.FindPath(Anywhere(), Anywhere(), path);

        for (int i = 0; i < 300; i++)
        {
            (Vector3 start, Vector3 end) = (Anywhere(), Anywhere());
            Assert.Equal(0, Allocations.Least(runs: 5, () => Assert.True(mesh.FindPath(start, end, path))));
            foreach ((Vector3 from, Vector3 to) in path.Zip(path.Skip(1)))
                for (float part = 0; part <= 1; part += 0.05f)
                {
                    var point = Vector3.Lerp(from, to, part);
                    // Distance from the point to the nearest rock's box, 0 inside it. The limit is
                    // 7.5 rather than 8 to allow for rounding.
                    Assert.True(rocks.Min(r => Vector3.Max(Vector3.Abs(point - r) - new Vector3(10), Vector3.Zero).Length()) > 7.5f);
                }
        }
    }

    [Fact]
    public void Following_an_agent_leads_around_the_wall_to_a_destination_that_changed()
    {
        using var engine = new Engine();
        var mesh = new NavMesh(s_size, s_wall, 16);
        new Node("Map").Add<NavSurface>().MeshFor = _ => mesh;
        NavAgent agent = new Node("Ship") { Position = new Vector3(60, 0, 100) }.Add<NavAgent>();
        Assert.Equal(Vector3.Zero, agent.DesiredVelocity);
        var goal = new Vector3(60, 0, 300);

        for (int step = 0; step < 900; step++)
        {
            // The first 20 steps lead elsewhere, so the agent must drop a path it already follows.
            agent.Destination = step < 20 ? new Vector3(20, 0, 20) : goal;
            agent.Node.Position += agent.DesiredVelocity;
            // The wall's strip may only be crossed at the east end; the gap of 24 is too narrow
            // for clearance 16.
            Assert.False(agent.Node.Position is { X: < 345, Z: > 185 and < 215 });
        }

        Assert.True(Vector3.Distance(goal, agent.Node.Position) < 1);
    }

    private static Vector2[] Box(float west, float south, float east, float north) =>
        [new(west, south), new(east, south), new(east, north), new(west, north)];
}
