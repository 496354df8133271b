using Keel;
using Keel.Desktop;
using Ostrel.Client.App;
using SkiaSharp;

/// <summary>Plays a scene of content/scenes/art up to its moment, and keeps what its camera sees in content/art/key.</summary>
/// <remarks>The picture of a card, such as "modes/ladder", has scene and picture in folders of that name. One scene a run:
/// waves and clouds go by the time since the start, so each picture comes out as it did before.</remarks>
internal sealed class KeyArtPicture(Engine engine, DesktopWindow window, string content)
{
    /// <summary>As wide as the widest window; narrower ones show the middle.</summary>
    private static readonly (int Width, int Height) s_keyArtSize = (3360, 1440);
    private static readonly (int Width, int Height) s_cardSize = (832, 1168);
    private static readonly (int Width, int Height) s_campaignCardSize = (1120, 1168);
    private static readonly (int Width, int Height) s_eventSize = (1640, 640);

    /// <summary>False if there is no such scene.</summary>
    public bool Take(string name)
    {
        engine.Graphics.Quality = QualityLevel.Best;
        bool isCard = name.Contains('/');
        (int width, int height) =
            name.StartsWith("campaigns/") ? s_campaignCardSize
            : name.StartsWith("events/") ? s_eventSize
            : isCard ? s_cardSize
            : s_keyArtSize;
        engine.Scenes.Load(isCard ? name : "art/" + name);
        engine.Play(PosedShip.Moment, frameLength: 1 / 30.0);
        if (engine.Graphics.MainCamera is not { } camera)
            return false;
        camera.Target = new RenderTexture(name, width, height);
        window.Frame(0);

        using var picture = new SKBitmap(width, height, SKColorType.Rgb888x, SKAlphaType.Opaque);
        DesktopWindow.Read(camera.Target).CopyTo(picture.GetPixelSpan());
        using SKData data = picture.Encode(SKEncodedImageFormat.Webp, 88);
        File.WriteAllBytes(Path.Combine(content, "art", isCard ? "" : "key", name + ".webp"), data.ToArray());
        return true;
    }
}
