/*
 * Builds the harbour in a bare TestEngine, without a port or a player, and checks two things: that
 * its meshes leave the camera room around the ship, and that its lights follow IsNight in both
 * directions.
 */
using System.Numerics;
using Keel;
using Ostrel.Client.Hub;

namespace Ostrel.Client.Tests.Hub;

public class HarbourSceneryTests
{
    [Fact]
    public void The_camera_has_room_all_around_the_ship()
    {
        using var host = new TestEngine();
        Engine engine = host.Engine;
        HarbourScenery harbour = new Node("Harbour").Add<HarbourScenery>();

        // Takes the vertices above y = 0 and measures their level distance from the origin, so (3,
        // 9, 4) is 5 units away. Min throws when there are none, so an empty harbour can't pass.
        float nearest = harbour
            .Node.AllBelow<MeshView>(withInactive: false)
            .SelectMany(v => v.Mesh!.Positions.Select(v.Node.WorldPose.ToOutside))
            .Where(p => p.Y > 0)
            .Min(p => new Vector2(p.X, p.Z).Length());

        Assert.True(nearest > 22, $"something stands {nearest} units from the ship");
    }

    [Fact]
    public void Lamps_burn_only_by_night()
    {
        using var host = new TestEngine();
        Engine engine = host.Engine;
        HarbourScenery harbour = new Node("Harbour").Add<HarbourScenery>();
        Assert.Empty(engine.Graphics.Lights.Items.ToArray());

        harbour.IsNight = true;
        Assert.NotEmpty(engine.Graphics.Lights.Items.ToArray());

        harbour.IsNight = false;
        Assert.Empty(engine.Graphics.Lights.Items.ToArray());
    }
}
