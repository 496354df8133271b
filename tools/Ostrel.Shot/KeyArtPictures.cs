using Keel;
using Keel.Desktop;
using Ostrel.Client.App;
using SkiaSharp;

/// <summary>Plays the scenes of content/scenes/art up to their moment, and keeps what their cameras see in content/art/key.</summary>
internal sealed class KeyArtPictures(Engine engine, DesktopWindow window, string content)
{
    /// <summary>As wide as the widest window; narrower ones show the middle.</summary>
    private const int Width = 3360, Height = 1440;

    private const float Detail = 1;

    /// <param name="only">The name of one scene, or empty for all.</param>
    public void Take(string only)
    {
        engine.Graphics.Quality = QualityLevel.Best;
        string folder = Directory.CreateDirectory(Path.Combine(content, "art", "key")).FullName;
        var picture = new RenderTexture("art", (int)(Width * Detail), (int)(Height * Detail));
        foreach (string file in Directory.GetFiles(Path.Combine(content, "scenes", "art")))
        {
            string name = Path.GetFileNameWithoutExtension(file);
            if (only.Length > 0 && only != name) continue;
            engine.Scenes.Load("art/" + name);
            engine.Play(PosedShip.Moment, frameLength: 1 / 30.0);
            engine.Graphics.MainCamera!.Target = picture;
            window.Frame(0);
            Save(picture, Path.Combine(folder, name + ".webp"));
        }
    }

    private static void Save(RenderTexture picture, string file)
    {
        using var large = new SKBitmap(picture.Width, picture.Height, SKColorType.Rgb888x, SKAlphaType.Opaque);
        DesktopWindow.Read(picture).CopyTo(large.GetPixelSpan());
        using SKBitmap small = large.Resize(large.Info.WithSize(Width, Height), new SKSamplingOptions(SKFilterMode.Linear));
        using SKData data = small.Encode(SKEncodedImageFormat.Webp, 90);
        File.WriteAllBytes(file, data.ToArray());
    }
}
