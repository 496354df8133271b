using System.Numerics;

namespace Keel.Desktop.Tests.Render;

/// <summary>Whole pictures, drawn into a window that nobody sees.</summary>
public sealed class PictureTests
{
    /// <summary>One window for all: a process has one at a time.</summary>
    [Fact]
    public void Every_quality_level_draws_sky_sea_and_a_ship()
    {
        var log = new List<string>();
        using var engine = new Engine();
        engine.Log.Write = (level, text) =>
        {
            if (level == LogLevel.Error)
                log.Add(text);
        };
        new Node("camera") { LocalPosition = new Vector3(0, 6, 0), LocalAngles = new Vector3(5, 0, 0) }.Add<Camera>();
        new Node("sky").Add<Sky>(s => (s.Hour, s.Clouds) = (12, 0));
        new Node("sea").Add<Sea>();
        Mesh side = new Mesh
        {
            Positions = [new(-6, -1, 0), new(-6, 5, 0), new(6, 5, 0), new(6, -1, 0)],
            Normals = [-Vector3.UnitZ, -Vector3.UnitZ, -Vector3.UnitZ, -Vector3.UnitZ],
            Triangles = [0, 1, 2, 0, 2, 3],
        }.Changed();
        Node ship = new("ship") { LocalPosition = new Vector3(0, 0, 30) };
        ship.Add<MeshView>(v => (v.Mesh, v.Material) = (side, new Material { Color = new Color(1, 0.1f, 0.1f) }));
        ship.Add<Wake>();
        var smoke = new Node("smoke") { LocalPosition = new Vector3(-15, 2, 30) };
        smoke.Add<Particles>(p => (p.Burst, p.StartColor) = (20, Color.Black));

        using var window = new DesktopWindow(
            engine,
            new WindowOptions
            {
                Width = 320,
                Height = 180,
                Visible = false,
                FramesPerSecond = 0,
            }
        );
        foreach (QualityLevel quality in Enum.GetValues<QualityLevel>())
        {
            engine.Graphics.Quality = quality;
            Texture? picture = null;
            window.Frame(0.05);
            engine.Graphics.ReadScreen(p => picture = p);
            window.Frame(0.05);

            Vector3 sky = At(picture!, 160, 20),
                sea = At(picture!, 60, 170),
                hull = At(picture!, 160, 92);
            Assert.True(sky.Z > sky.X && sky.Length() > sea.Length(), $"{quality}: sky {sky}, sea {sea}");
            Assert.True(sea.Z > sea.X && sea.Length() > 0.05f, $"{quality}: sea {sea}");
            Assert.True(hull.X > hull.Z * 1.5f, $"{quality}: hull {hull}");
        }
        Assert.Empty(log);
    }

    private static Vector3 At(Texture picture, int x, int y)
    {
        ReadOnlySpan<byte> pixel = picture.Pixels.AsSpan((y * picture.Width + x) * 4, 4);
        return new Vector3(pixel[0], pixel[1], pixel[2]) / 255;
    }
}
