/*
 * Checks that a camera's conversions between world and screen undo each other, and which camera
 * the engine takes as its main one. The engine is created before any node and disposed after each
 * test.
 */
using System.Numerics;

namespace Keel.Tests.Graphics;

public sealed class CameraTests : IDisposable
{
    private readonly Engine _engine = new();

    public void Dispose() => _engine.Dispose();

    [Theory]
    [InlineData(0)]
    [InlineData(12)]
    public void Points_go_to_the_screen_and_back(float orthographicSize)
    {
        Camera camera = new Node("eye") { LocalPosition = new Vector3(5, 8, -20), LocalAngles = new Vector3(15, 30, 5) }.Add<Camera>(c =>
            c.OrthographicSize = orthographicSize
        );
        Vector3 ahead = camera.Node.Position + camera.Node.Forward * 10,
            right = ahead + camera.Node.Right * 2 + camera.Node.Up;
        // A point 10 straight ahead lands in the middle of the screen, with its distance ahead as
        // Z.
        Assert.True(Vector3.Distance(new Vector3(640, 360, 10), camera.WorldToScreen(ahead)) < 0.01f);

        Vector3 screen = camera.WorldToScreen(right);
        // Two to the right and one up raise both X and Y, so screen Y grows upwards.
        Assert.True(screen.X > 641 && screen.Y > 361);
        Assert.True(Vector3.Distance(right, camera.ScreenToWorld(screen)) < 0.01f);
        (Vector3 from, Vector3 direction) = camera.ScreenRay(new Vector2(screen.X, screen.Y));
        // The cross product vanishes only if the point lies on the ray's line.
        Assert.True(Vector3.Cross(right - from, direction).Length() < 0.01f);
        Assert.True(camera.WorldToViewport(camera.Node.Position - camera.Node.Forward).Z < 0);
    }

    [Fact]
    public void The_main_camera_is_the_last_drawn_that_is_shown()
    {
        Assert.Null(_engine.Graphics.MainCamera);
        Camera first = new Node("a").Add<Camera>(c => c.Order = 2),
            second = new Node("b").Add<Camera>(c => c.Order = 1);
        // Order decides, not age: 2 is drawn after 1, although it was added first.
        Assert.Same(first, _engine.Graphics.MainCamera);
        first.Node.Active = false;
        Assert.Same(second, _engine.Graphics.MainCamera);
    }
}
