/*
 * Draws real frames into a hidden window of 320 by 180 pixels and judges them by the colours of
 * single pixels. One test builds a scene and takes three looks at it through the same engine and
 * window: at each quality level, with a tilted horizon, and at a wall far from the origin. The
 * order matters, since each look changes the camera, sky or nodes that the one before has left.
 * Draw yields a texture, and At turns one of its pixels into a vector to compare.
 */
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
        // Errors from all the pictures gather here and are judged once at the end, so a drawing
        // error fails the test even when the sampled pixels look right.
        engine.Log.Write = (level, text) =>
        {
            if (level == LogLevel.Error)
                log.Add(text);
        };
        var camera = new Node("camera") { LocalPosition = new Vector3(0, 6, 0), LocalAngles = new Vector3(5, 0, 0) };
        camera.Add<Camera>();
        Sky sky = new Node("sky").Add<Sky>(s => (s.Hour, s.Clouds) = (12, 0));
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
            Texture picture = Draw();
            // Rows count from the top: 20 lies in the sky, 170 in the sea near the lower edge, and
            // 92 on the red ship in the middle.
            Vector3 zenith = At(picture, 160, 20),
                sea = At(picture, 60, 170),
                hull = At(picture, 160, 92);
            Assert.True(zenith.Z > zenith.X && zenith.Length() > sea.Length(), $"{quality}: sky {zenith}, sea {sea}");
            Assert.True(sea.Z > sea.X && sea.Length() > 0.05f, $"{quality}: sea {sea}");
            Assert.True(hull.X > hull.Z * 1.5f, $"{quality}: hull {hull}");
        }

        // A slanting horizon before the dark side of the sky: no pixel along it may take its light from the bright side.
        ship.Active = smoke.Active = false;
        camera.LocalAngles = new Vector3(0, 0, 3);
        (sky.Hour, sky.North) = (6.8f, 90);
        Texture horizon = Draw();
        for (int x = 0; x < horizon.Width; x++)
        {
            // The camera's roll of 3 degrees tilts the horizon about the middle row, 90: it is
            // expected at row 82 for x = 0 and at row 98 for x = 319.
            int rim = 90 + (int)((x - 160) * MathF.Tan(3 * MathF.PI / 180));
            float above = At(horizon, x, rim - 6).Length(),
                brightest = Enumerable.Range(rim - 3, 6).Max(y => At(horizon, x, y).Length());
            Assert.True(brightest < above + 0.035f, $"Column {x}: {brightest} below a sky of {above}");
        }

        // Far from the origin the sun must light a wall evenly, also where its triangles meet.
        var far = new Vector3(1000, 0, 1000);
        camera.LocalPosition = far + new Vector3(0, 3, 0);
        (camera.LocalAngles, engine.Graphics.Quality) = (default, QualityLevel.Medium);
        (sky.Hour, sky.North) = (9, 90);
        new Node("wall") { LocalPosition = far + new Vector3(0, 0, 12), LocalAngles = new Vector3(0, 55, 0) }.Add<MeshView>(v =>
            (v.Mesh, v.Material) = (Wall(), new Material())
        );
        Texture wall = Draw();
        // Index i walks a square of 60 by 60 pixels row by row, so i = 61 is the pixel (131, 51).
        // The square contains the picture's centre, where the wall's triangles share their hub.
        float[] lights = [.. Enumerable.Range(0, 60 * 60).Select(i => At(wall, 130 + i % 60, 50 + i / 60).Length())];
        Assert.True(lights.Max() - lights.Min() < 0.05f, $"The wall is between {lights.Min()} and {lights.Max()} bright");
        Assert.Empty(log);

        // ReadScreen hands its picture to a callback, so a second frame has to run before the
        // variable is filled.
        Texture Draw()
        {
            Texture? picture = null;
            window.Frame(0.05);
            engine.Graphics.ReadScreen(p => picture = p);
            window.Frame(0.05);
            return picture!;
        }
    }

    /// <summary>A disc of many triangles.</summary>
    private static Mesh Wall()
    {
        const int Blades = 24;
        Vector3[] rim =
        [
            .. Enumerable
                .Range(0, Blades)
                .Select(i => MathF.SinCos(MathF.Tau * i / Blades))
                .Select(p => new Vector3(p.Sin * 8, 3 + p.Cos * 8, 0)),
        ];
        // Vertex 0 is the hub and 1 to 24 are the rim. The modulo closes the disc: blade 23 gets
        // the corners 0, 24 and 1.
        return new Mesh
        {
            Positions = [new(0, 3, 0), .. rim],
            Normals = [.. Enumerable.Repeat(-Vector3.UnitZ, Blades + 1)],
            Triangles = [.. Enumerable.Range(0, Blades).SelectMany(i => new[] { 0, 1 + i, 1 + (i + 1) % Blades })],
        }.Changed();
    }

    private static Vector3 At(Texture picture, int x, int y)
    {
        // A pixel takes four bytes: (160, 20) in a picture 320 wide starts at byte 26240. The
        // fourth byte is left out, and each channel ends up between 0 and 1.
        ReadOnlySpan<byte> pixel = picture.Pixels.AsSpan((y * picture.Width + x) * 4, 4);
        return new Vector3(pixel[0], pixel[1], pixel[2]) / 255;
    }
}
