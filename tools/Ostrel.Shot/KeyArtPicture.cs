using Keel;
using Keel.Desktop;
using Ostrel.Client.App;
using SkiaSharp;

/// <summary>Plays a scene up to its moment, and keeps what the window shows then.</summary>
/// <remarks>The scene "Sunset" lies in content/scenes/art and its picture in content/art/key; that of "modes/ladder" and other cards has
/// scene and picture in folders of that name. One scene a run: waves and clouds go by the time since the start, so each picture comes out
/// as it did before.</remarks>
internal sealed class KeyArtPicture(Engine engine, DesktopWindow window, string content)
{
    /// <summary>Key art is as wide as the widest window; narrower ones show the middle.</summary>
    public static (int Width, int Height) SizeOf(string name) =>
        name.Split('/')[0] switch
        {
            "banners" => (1240, 460),
            "campaigns" => (1120, 1168),
            "events" => (1640, 640),
            "modes" => (832, 1168),
            "shopfront" => (1200, 800),
            _ => (3360, 1440),
        };

    /// <summary>False if there is no such scene.</summary>
    public bool Take(string name)
    {
        engine.Graphics.Quality = QualityLevel.Best;
        bool isCard = name.Contains('/');
        engine.Scenes.Load(isCard ? name : "art/" + name);
        engine.Play(PosedShip.Moment, frameLength: 1 / 30.0);
        if (engine.Graphics.MainCamera is null)
            return false;
        string taken = Path.Combine(Path.GetTempPath(), $"{Guid.NewGuid()}.png");
        window.SavePicture(taken);
        using var picture = SKBitmap.Decode(taken);
        File.Delete(taken);
        using SKData data = picture.Encode(SKEncodedImageFormat.Webp, 88);
        File.WriteAllBytes(Path.Combine(content, "art", isCard ? "" : "key", name + ".webp"), data.ToArray());
        return true;
    }
}
