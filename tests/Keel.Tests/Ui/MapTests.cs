/*
 * Checks where MapView and MapIcon put a ship on a 400 by 400 view of a 2000 by 2000 map. The
 * constructor builds both, and each test moves the ship and compares its place as counted from the
 * view's centre.
 */
using System.Numerics;

namespace Keel.Tests.Ui;

public sealed class MapTests : UiTest
{
    private readonly MapView _map;
    private readonly Node _ship;

    public MapTests()
    {
        _ship = new Node("ship");
        _map = Add<Panel>(Root, "map", 400, 400).Node.Add<MapView>();
        _map.Bounds = new Rect(0, 0, 2000, 2000);
    }

    [Theory]
    [InlineData(1, 1500, 250, 100, -150)]
    [InlineData(2, 1200, 900, 0, 0)]
    [InlineData(2, 1900, 900, 160, 0)]
    public void The_view_follows_its_target_without_leaving_the_map(float zoom, float x, float z, float shownX, float shownY)
    {
        (_map.Zoom, _map.Follows, _ship.Position) = (zoom, _ship, new Vector3(x, 0, z));

        // At zoom 2 one map unit takes 400 / 2000 * 2 = 0.4, and the view's centre stops 500 short
        // of the border, so x 1900 shows at (1900 - 1500) * 0.4 = 160.
        Assert.Equal(0, Vector2.Distance(new Vector2(shownX, shownY), _map.ToMap(_ship.Position)), tolerance: 0.01);
    }

    [Fact]
    public void An_icon_turns_with_its_target_waits_at_the_edge_and_goes_with_it()
    {
        Node node = Add<Widget>(_map.Node, "icon", 20, 20).Node;
        node.Add<MapIcon>(icon => (icon.Target, icon.Turning, icon.StaysAtEdge) = (_ship, node, true));
        (_map.Zoom, _ship.Position, _ship.LocalAngles) = (4, new Vector3(1900, 0, 1000), new Vector3(0, 90, 0));
        Engine.Play(0.1);
        // Half the view less half the icon: 200 - 10 = 190.
        Assert.Equal(new Vector3(190, 0, 0), node.LocalPosition);
        Assert.Equal(1, node.Up.X, tolerance: 0.001);

        _ship.Destroy();
        Engine.Play(0.1);
        Assert.True(node.IsDestroyed);
    }
}
