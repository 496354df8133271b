using System.Numerics;
using Keel;
using Keel.Desktop;
using Ostrel.Client.Models;
using SkiaSharp;

/// <summary>Takes the picture of every ship for cards and lists, as she lies in the water, and writes the atlas that names them.</summary>
internal sealed class ShipPictures(Engine engine, DesktopWindow window, string content)
{
    private const int Width = 512,
        Height = 220,
        Detail = 2;

    /// <summary>Ships of this length fill their picture; smaller ones stay a little smaller.</summary>
    private const float LongestShip = 9.2f;

    private readonly RenderTexture _picture = new("ship", Width * Detail, Height * Detail);

    /// <param name="only">The key name of one ship; empty takes all anew, which changes every file by a little.</param>
    /// <returns>False when there is no such ship.</returns>
    public bool Take(string only)
    {
        string[] ships = [.. ShipTable.Read(engine.Assets.Files.Find("tables/ships", ".tsv")!.ReadText()).Keys];
        if (only.Length > 0 && !ships.Contains(only))
            return false;
        string folder = Path.Combine(content, "art", "ships");
        Directory.CreateDirectory(folder);
        Camera camera = new Node("Camera").Add<Camera>(c =>
        {
            c.Target = _picture;
            c.Backdrop = Backdrop.Color;
            c.Background = Color.Clear;
            c.Near = 0.1f;
            c.Far = 200;
        });
        camera.Node.LocalAngles = new Vector3(13, -141, 0);
        AddWater();
        foreach (string ship in ships)
            if (only.Length == 0 || ship == only)
                Take(ship, camera, Path.Combine(folder, ship + ".webp"));
        File.WriteAllText(
            Path.Combine(content, "art", "ui", "ShipIcon.atlas"),
            $$"""
            // Ships in the water, by key name. tools/shot ships takes them anew, tools/shot ships NAME only one.
            {ship} ships/{ship} shape={{Width}},{{Height}} ship="{{string.Join('|', ships)}}"

            """
        );
        return true;
    }

    /// <summary>Black without alpha: it hides the hull below the waterline and leaves nothing of itself.</summary>
    private static void AddWater()
    {
        var water = new Mesh
        {
            Positions = [new(-99, 0, -99), new(-99, 0, 99), new(99, 0, 99), new(99, 0, -99)],
            Triangles = [0, 1, 2, 0, 2, 3],
        };
        new Node("Water").Add<MeshView>(v =>
            (v.Mesh, v.Material) = (water.Changed(), new Material { Color = Color.Clear, CastsShadow = false })
        );
    }

    private void Take(string ship, Camera camera, string file)
    {
        Node node = new("Ship");
        ShipView view = node.Add<ShipView>(s => (s.Ship, s.IsAlwaysNear) = (ship, true));
        Frame(camera, view.Model!);
        window.Frame(1 / 30.0);
        window.Frame(1 / 30.0);
        Save(DesktopWindow.Read(_picture), file);
        node.DestroyNow();
    }

    /// <summary>Moves the camera so that the part above the water fills the picture.</summary>
    private static void Frame(Camera camera, ShipModel model)
    {
        Bounds box = model.Box;
        Vector3 min = new(float.MaxValue),
            max = new(float.MinValue);
        var back = Quaternion.Conjugate(camera.Node.Rotation);
        for (int corner = 0; corner < 8; corner++)
        {
            var p = new Vector3(
                (corner & 1) == 0 ? box.Min.X : box.Max.X,
                (corner & 2) == 0 ? 0 : box.Max.Y,
                (corner & 4) == 0 ? box.Min.Z : box.Max.Z
            );
            p = Vector3.Transform(p, back);
            (min, max) = (Vector3.Min(min, p), Vector3.Max(max, p));
        }
        float part = 0.7f + 0.25f * Math.Min(1, box.Size.Z / 3 / LongestShip);
        float half = Math.Max((max.X - min.X) / 2 * Height / Width, (max.Y - min.Y) / 2) / part;
        // The box ends at the deckhouses, the picture above the masts.
        float top = model.Hull[0].Positions.Max(p => Vector3.Transform(p, back).Y);
        half = Math.Max(half, (top - min.Y) / 1.9f);
        camera.OrthographicSize = half;
        // All ships lie on the same line of their pictures.
        var middle = new Vector3((min.X + max.X) / 2, min.Y + half * 0.94f, 0);
        camera.Node.LocalPosition = Vector3.Transform(middle with { Z = -60 }, camera.Node.Rotation);
    }

    private static void Save(byte[] pixels, string file)
    {
        using var large = new SKBitmap(Width * Detail, Height * Detail, SKColorType.Rgba8888, SKAlphaType.Premul);
        // Cards are dark, so ships are a little brighter there; and light that lies on nothing would show as a haze.
        for (int i = 0; i < pixels.Length; i += 4)
        for (int c = 0; c < 3; c++)
            pixels[i + c] = (byte)Math.Min(pixels[i + c] * 1.2f, pixels[i + 3]);
        pixels.CopyTo(large.GetPixelSpan());
        using SKBitmap small = large.Resize(
            new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Premul),
            new SKSamplingOptions(SKCubicResampler.Mitchell)
        );
        using SKData data = small.Encode(SKEncodedImageFormat.Webp, 84);
        File.WriteAllBytes(file, data.ToArray());
    }
}
