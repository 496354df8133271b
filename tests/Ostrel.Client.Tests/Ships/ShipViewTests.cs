/*
 * Checks how a ship's view presents one built destroyer: which nodes carry its turrets and fire
 * points, how many triangles it draws at a given distance, and what hiding it takes out of the
 * graphics. The tests share one plan. Each starts an engine first, and only then calls Show, which
 * adds a view to a new node and hands it the model built from that plan.
 */
using System.Numerics;
using Keel;
using Ostrel.Client.Models;

namespace Ostrel.Client.Tests.Ships;

public class ShipViewTests
{
    private static readonly ShipPlan s_destroyer = new()
    {
        Class = ShipClass.Destroyer,
        Nation = "GB",
        Year = 1938,
        Length = 115,
        Beam = 11,
        Draught = 4,
        Calibre = 120,
        Turrets = "A2 B2 X2 Y2",
        Tubes = "C4",
        Funnels = 2,
    };

    [Fact]
    public void Weapons_and_fire_points_are_found_by_name()
    {
        using var host = new TestEngine();
        Engine engine = host.Engine;
        ShipView view = Show();

        Node aft = view.Node.Child("Turret_Y")!;
        Node axis = aft.Child("[BodyAxis]/[CanonAxis]")!;
        Assert.Equal(2, axis.Children.Count(c => c.Name == "[Weapon]"));
        Assert.True(axis.Children[0].Position.Z < aft.Position.Z, "the after guns point aft");
        Assert.Equal(["fire0", "fire1", "fire2", "fire3", "Dummy_flag"], view.Node.Child("Dummy")!.Children.Select(c => c.Name));
    }

    [Fact]
    public void Far_ships_are_one_simple_mesh_until_a_telescope_looks_at_them()
    {
        using var host = new TestEngine();
        Engine engine = host.Engine;
        ShipView view = Show();
        Camera camera = new Node("Camera").Add<Camera>();
        engine.Graphics.ScreenSize = new Vector2(1920, 1080);

        // The frame has to run after the camera is moved, as the view picks its detail there.
        // Three indices make one triangle, and a view without a mesh counts as none.
        int Triangles(float distance, float fieldOfView)
        {
            camera.Node.Position = new Vector3(0, 3, -distance);
            camera.FieldOfView = fieldOfView;
            engine.Frame(0.02);
            return view.Node.AllBelow<MeshView>().Sum(v => (v.Mesh?.Triangles.Length ?? 0) / 3);
        }

        int near = Triangles(20, 60),
            middle = Triangles(90, 60),
            far = Triangles(400, 60);
        Assert.True(near > middle * 2 && middle > far * 2 && far < 800, $"{near}, {middle}, {far}");
        // Narrowing the angle from 60 to 5 degrees magnifies about 13 times, so a ship 400 away
        // looks as large as one 30 away, and the near mesh is due.
        Assert.Equal(near, Triangles(400, 5));
        // With 720 rows instead of 1080 she looks as if she were 45 away.
        engine.Graphics.ScreenSize = new Vector2(1280, 720);
        Assert.Equal(middle, Triangles(400, 5)); // a small picture can't show more
    }

    [Fact]
    public void A_hidden_ship_leaves_neither_meshes_nor_a_wake_but_keeps_her_turrets_active()
    {
        using var engine = new Engine();
        ShipView view = Show();
        view.Node.Add<Wake>();
        // Counted while she is visible, so that the last check can tell whether showing her again
        // restores just as much.
        int shown = engine.Graphics.Drawables.Count;

        view.IsHidden = true;
        Assert.Equal((0, 0), (engine.Graphics.Drawables.Count, engine.Graphics.Wakes.Count));
        Assert.True(view.Node.Child("Turret_A")!.ActiveInTree);

        view.IsHidden = false;
        Assert.Equal((shown, 1), (engine.Graphics.Drawables.Count, engine.Graphics.Wakes.Count));
    }

    private static ShipView Show()
    {
        ShipView view = new Node("Ship").Add<ShipView>();
        view.Show(ShipModelTests.Builder.Build(s_destroyer));
        return view;
    }
}
