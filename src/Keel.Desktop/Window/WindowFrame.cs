using System.Numerics;
using Raylib_cs;
using SkiaSharp;

namespace Keel.Desktop;

/// <summary>The window's icon, size and mode: F11 and Alt+Enter switch to full screen, and the next start looks like this one.</summary>
internal sealed class WindowFrame
{
    private const string WidthKey = "WindowWidth",
        HeightKey = "WindowHeight",
        FullScreenKey = "WindowFullScreen",
        MaximisedKey = "WindowMaximised";
    private const int IconSize = 128;
    private const float LargestFirst = 0.85f;

    /// <summary>The height from which texts have room: a small screen gives the first window all it has.</summary>
    private const int Roomy = 720;

    private readonly Engine _engine;
    private (int Width, int Height) _windowed;

    public WindowFrame(Engine engine, WindowOptions options)
    {
        _engine = engine;
        if (engine.Ui.Sprites.Find(options.Icon) is { } icon)
            SetIcon(icon);

        Preferences stored = engine.Preferences;
        int monitor = Raylib.GetCurrentMonitor();
        var screen = new Vector2(Raylib.GetMonitorWidth(monitor), Raylib.GetMonitorHeight(monitor));
        var size = new Vector2(stored.GetInt(WidthKey), stored.GetInt(HeightKey));
        bool isFirst = size.X < Smallest.X || size.Y < Smallest.Y || size.X > screen.X || size.Y >= screen.Y;
        if (isFirst)
            size = FirstSize(options, screen);
        if (screen.X > 0)
        {
            Vector2 corner = Raylib.GetMonitorPosition(monitor) + (screen - size) / 2;
            Raylib.SetWindowSize((int)size.X, (int)size.Y);
            Raylib.SetWindowPosition((int)corner.X, (int)corner.Y);
        }
        _windowed = ((int)size.X, (int)size.Y);
        if (stored.GetInt(FullScreenKey) == 1)
            Raylib.ToggleBorderlessWindowed();
        else if (stored.GetInt(MaximisedKey) == 1 || isFirst && size.Y < Roomy)
            Raylib.MaximizeWindow();
    }

    private static Vector2 Smallest => new(800, 450);

    private static bool IsFullScreen => Raylib.IsWindowState(ConfigFlags.BorderlessWindowMode);

    public void Update()
    {
        InputState input = _engine.Input;
        if (!IsFullScreen && !Raylib.IsWindowMaximized() && !Raylib.IsWindowMinimized() && Raylib.IsWindowResized())
            _windowed = (Raylib.GetScreenWidth(), Raylib.GetScreenHeight());
        if (input.WasPressed(Key.F11) || input.WasPressed(Key.Enter) && (input.IsDown(Key.LeftAlt) || input.IsDown(Key.RightAlt)))
            Raylib.ToggleBorderlessWindowed();
        LetOthersInFront();
    }

    public void Remember()
    {
        Preferences stored = _engine.Preferences;
        stored.Set(WidthKey, _windowed.Width);
        stored.Set(HeightKey, _windowed.Height);
        stored.Set(FullScreenKey, IsFullScreen ? 1 : 0);
        stored.Set(MaximisedKey, Raylib.IsWindowMaximized() ? 1 : 0);
    }

    /// <summary>
    /// Raylib keeps a full screen above all other windows, so Alt+Tab would show nothing. Only Linux needs that, to cover its
    /// panels, and only while the game has the focus.
    /// </summary>
    private static void LetOthersInFront()
    {
        bool stays = IsFullScreen && OperatingSystem.IsLinux() && Raylib.IsWindowFocused();
        if (stays == Raylib.IsWindowState(ConfigFlags.TopmostWindow))
            return;
        if (stays)
            Raylib.SetWindowState(ConfigFlags.TopmostWindow);
        else
            Raylib.ClearWindowState(ConfigFlags.TopmostWindow);
    }

    /// <summary>
    /// A monitor of fine pixels would show the asked size as a stamp; macOS alone scales it. The title and the desktop's bars need room,
    /// too.
    /// </summary>
    private static Vector2 FirstSize(WindowOptions options, Vector2 screen)
    {
        float scale = OperatingSystem.IsMacOS() ? 1 : Raylib.GetWindowScaleDPI().X;
        return Vector2.Min(new Vector2(options.Width, options.Height) * scale, screen * LargestFirst);
    }

    private static unsafe void SetIcon(AtlasSprite sprite)
    {
        using var drawing = Svg.Skia.SKSvg.CreateFromSvg(sprite.Svg);
        if (drawing.Picture is not { CullRect.IsEmpty: false } picture)
            return;
        using var bitmap = new SKBitmap(IconSize, IconSize, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear();
        canvas.Scale(IconSize / picture.CullRect.Width, IconSize / picture.CullRect.Height);
        canvas.DrawPicture(picture);
        Raylib.SetWindowIcon(
            new Image
            {
                Data = (void*)bitmap.GetPixels(),
                Width = IconSize,
                Height = IconSize,
                Mipmaps = 1,
                Format = PixelFormat.UncompressedR8G8B8A8,
            }
        );
    }
}
