/*
 * Checks that returning a node twice stores it once, so two later takes can't share it, and that a
 * pool leaves engine.Pools, where it is listed by node name, when its node is destroyed.
 */
namespace Keel.Tests;

public class NodePoolTests
{
    [Fact]
    public void A_node_returned_twice_is_handed_out_once_and_the_pool_ends_with_its_node()
    {
        using var engine = new Engine();
        new Node("Shots").Add<NodePool>().Add("Shot", parent => new Node("Shot", parent));
        NodePool pool = engine.Pools["Shots"];
        Node first = pool.Take("Shot")!;

        pool.Return(first);
        pool.Return(first);

        Assert.Same(first, pool.Take("Shot"));
        Assert.NotSame(first, pool.Take("Shot"));
        pool.Node.DestroyNow();
        Assert.Empty(engine.Pools);
    }
}
