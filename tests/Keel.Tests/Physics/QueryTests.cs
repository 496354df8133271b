/*
 * Checks casts, rays and overlaps against colliders whose distances can be worked out by hand.
 * Each test places shapes through the PhysicsScene helpers, asks Physics once, and compares points
 * or distances. Only the last test lets time pass before it asks.
 */
using System.Numerics;

namespace Keel.Tests;

public class QueryTests : PhysicsScene
{
    /// <summary>
    /// The box is 8 by 2 by 2 but turned by 90 degrees, so its near face is at x 9 and its top at y
    /// 1. A radius of 0.5 at height 1.3 passes 0.3 above that edge and touches it sqrt(0.25 - 0.09)
    /// = 0.4 earlier, at 8.6; at 1.6 it clears the edge and misses, written as -1.
    /// </summary>
    [Theory]
    [InlineData("box", 0, 0, 9)]
    [InlineData("box", 0.5f, 0, 8.5f)]
    [InlineData("box", 0.5f, 1.3f, 8.6f)]
    [InlineData("box", 0.5f, 1.6f, -1)]
    [InlineData("sphere", 0, 0.6f, 9.2f)]
    [InlineData("sphere", 0, 1.1f, -1)]
    [InlineData("wall", 0, 1, 10)]
    [InlineData("wall", 0.5f, 2.3f, 9.6f)]
    [InlineData("wall", 0, 2.1f, -1)]
    public void A_cast_stops_where_it_first_touches(string shape, float radius, float height, float expected)
    {
        var node = new Node("Shape") { Position = new Vector3(10, 0, 0), LocalAngles = new Vector3(0, 90, 0) };
        _ = shape switch
        {
            "box" => node.Add<BoxCollider>(box => box.Size = new Vector3(8, 2, 2)),
            "sphere" => node.Add<SphereCollider>(sphere => sphere.Radius = 1),
            _ => (Collider)Wall(x: 10),
        };

        // The direction is 7 long, yet distances are expected in world units, so its length must
        // not scale the result.
        bool isHit = Physics.SphereCast(new Vector3(0, height, 0), radius, Vector3.UnitX * 7, out RayHit hit);

        Assert.Equal(expected, isHit ? hit.Distance : -1, 0.002f);
        // The touching point plus the normal times the radius is the centre of the cast sphere on
        // contact.
        if (isHit)
            Near(new Vector3(expected, height, 0), hit.Point + hit.Normal * radius);
    }

    [Fact]
    public void Rays_list_hits_in_order_and_skip_other_layers_triggers_and_what_they_start_in()
    {
        new Node("Sea").Add<PlaneCollider>();
        // The heights are out of order so that the result can't be sorted by luck. The ray starts
        // inside the box at 10, the one at 4 is a trigger, and the one at 6 is on layer 1, which
        // the mask 1 (bit 0) leaves out. Tops at 8.5 and 2.5 and the plane at 0 remain.
        foreach (int height in new[] { 2, 10, 8, 4, 6 })
        {
            BoxCollider box = Box(new Vector3(0, height, 0), Vector3.One);
            (box.IsTrigger, box.Node.Layer) = (height == 4, height == 6 ? 1 : 0);
        }
        List<RayHit> hits = [];

        Physics.RaycastAll(new Vector3(0, 10, 0), -Vector3.UnitY, hits, layers: 1);

        Assert.Equal([8.5f, 2.5f, 0], hits.Select(hit => hit.Point.Y));
    }

    [Fact]
    public void A_query_only_collider_is_found_at_the_true_pose_of_its_body()
    {
        Body body = Crate(default, velocity: Vector3.UnitX * 50);
        BoxCollider zone = Box(Vector3.UnitY * 3, new Vector3(0.1f), body.Node);
        zone.QueryOnly = true;
        List<Collider> found = [];

        // Ten steps of 0.02 fit into 0.205, so the body stands at 50 * 0.2 = 10 and the remaining
        // 0.005 must not shift the zone.
        Engine.Play(0.205);
        Physics.OverlapSphere(new Vector3(10, 3, 0), 0.1f, found);

        Assert.Equal([zone], found);
        Near(new Vector3(10, 3.05f, 0), zone.ClosestPoint(new Vector3(10, 9, 0)));
    }
}
