using System.Diagnostics;
using System.Numerics;
using Raylib_cs;

namespace Keel.Desktop;

/// <summary>The window: drives the engine frame by frame, draws the 3D picture and the layers above it.</summary>
public sealed class DesktopWindow : IDisposable
{
    private const int MinimisedFramesPerSecond = 20;

    /// <summary>The monitor sets the pace. The cap lies a little above it, or a frame would be left out now and then.</summary>
    private const float AboveMonitor = 1.05f;

    private readonly Engine _engine;
    private readonly string _title;
    private readonly Renderer _renderer;
    private readonly UiLayer _widgets;
    private readonly WindowInput _input;
    private readonly ScreenSaver _screenSaver = new();
    private readonly List<IWindowLayer> _layers = [];

    /// <summary>Frames a second; 0 draws as fast as it can.</summary>
    private readonly float _pace;

    /// <summary>Without a display or OpenGL 3.3 the program ends here, with one sentence for the player.</summary>
    public DesktopWindow(Engine engine, WindowOptions? options = null)
    {
        _engine = engine;
        options ??= new WindowOptions();
        _title = options.Title;
        WindowLog.Listen();
        // Without the second flag no frame runs while the window is minimised.
        ConfigFlags flags = ConfigFlags.ResizableWindow | ConfigFlags.AlwaysRunWindow;
        if (!options.Visible)
            flags |= ConfigFlags.HiddenWindow;
        Raylib.SetConfigFlags(flags);
        Raylib.InitWindow(options.Width, options.Height, options.Title);
        WindowLog.Stop();
        _renderer = new Renderer(engine.Log);
        engine.Graphics.Device = GlDevice.Describe();
        if (engine.Graphics.Device == GraphicsDevice.Software)
            SystemHeap.KeepLargeBuffers();
        if (engine.Ui.Text is not SkiaTextShaper text)
            engine.Ui.Text = text = new SkiaTextShaper(engine);
        _widgets = new UiLayer(engine, text);
        engine.Graphics.IsDrawn = true;
        engine.Graphics.HasWindow = true;
        _input = new WindowInput(engine);
        engine.Input.Layout = KeyboardLayout.At;
        engine.Ui.Clipboard = new WindowClipboard();
        engine.Pictures = new SkiaPictureReader();
        Raylib.SetWindowMinSize(Math.Min(options.Width, 800), Math.Min(options.Height, 450));
        Raylib.SetExitKey(KeyboardKey.Null);
        int monitor = Raylib.GetCurrentMonitor();
        if (Raylib.GetMonitorWidth(monitor) is > 0 and int width)
            engine.Graphics.MonitorSize = new Vector2(width, Raylib.GetMonitorHeight(monitor));
        if (options.FramesPerSecond > 0)
            _pace = FramePace.For(options.FramesPerSecond, Raylib.GetMonitorRefreshRate(monitor));
        SetPace(isPaused: false);
    }

    public int Width => Raylib.GetRenderWidth();

    public int Height => Raylib.GetRenderHeight();

    /// <summary>Drawn in this order, over the 3D picture and the widgets.</summary>
    public IList<IWindowLayer> Layers => _layers;

    /// <summary>Stands in for the real mouse and keys: for pictures and for games that play themselves.</summary>
    public StandIn? StandIn { get; set; }

    /// <summary>How many draw calls the last frame took, widgets included.</summary>
    public int DrawCalls { get; private set; }

    /// <summary>How long the last frame took without its drawing.</summary>
    public TimeSpan PlayTime { get; private set; }

    /// <summary>Opens a window and plays until the player closes it.</summary>
    public static void Run(Engine engine, WindowOptions? options = null, Action<DesktopWindow>? opened = null)
    {
        options ??= new WindowOptions();
        using var window = new DesktopWindow(engine, options);
        window._renderer.Pace = window._pace;
        using IDisposable sound = window.OpenSound();
        engine.Sound.Voice = new SdlVoiceDevices(engine.Log);
        engine.Browser.Launch = static address =>
            Process.Start(new ProcessStartInfo(address.AbsoluteUri) { UseShellExecute = true })?.Dispose();
        engine.Suspension.Changed.Add(window.SetPace);
        var frame = new WindowFrame(engine, options);
        opened?.Invoke(window);
        while (!Raylib.WindowShouldClose() && !engine.IsQuitting)
        {
            engine.Suspension.Update(Raylib.IsWindowMinimized(), DateTime.UtcNow);
            window.Frame(Raylib.GetFrameTime());
            frame.Update();
        }
        frame.Remember();
        engine.Sound.Output = null;
    }

    /// <summary>Sounds are heard from now on, until the returned object is disposed.</summary>
    public IDisposable OpenSound()
    {
        var speakers = new SdlSpeakers(_title, _engine.Log);
        _engine.Sound.Output = speakers;
        return speakers;
    }

    public void Resize(int width, int height)
    {
        Raylib.SetWindowSize(width, height);
        // Some drivers give the picture its new size only when one is shown.
        Raylib.BeginDrawing();
        Raylib.EndDrawing();
    }

    /// <summary>Plays and draws one frame of the given length.</summary>
    public void Frame(double seconds)
    {
        Play(seconds);
        if (Raylib.IsWindowMinimized())
        {
            Raylib.BeginDrawing();
        }
        else
        {
            Draw();
            HandOverPictures();
        }
        Raylib.EndDrawing();
        EndFrame();
    }

    /// <summary>Plays one frame that nobody looks at: it is drawn only if the game itself waits for a picture.</summary>
    public void Skim(double seconds)
    {
        Play(seconds);
        if (_engine.Graphics.PicturesWanted.Count > 0)
        {
            Draw();
            HandOverPictures();
        }
        else
        {
            _renderer.Draw(_engine.Graphics, _engine.Time.RealNow, _engine.Time.RealDelta, intoWindow: false);
        }
        Raylib.PollInputEvents();
        EndFrame();
    }

    /// <summary>Plays and draws one frame and keeps the picture as a PNG.</summary>
    public void SavePicture(string file, double seconds = 0)
    {
        Play(seconds);
        Draw();
        HandOverPictures();
        Rlgl.DrawRenderBatchActive();
        Image picture = ReadWindow();
        Save(picture, file);
        Raylib.UnloadImage(picture);
        Raylib.EndDrawing();
        EndFrame();
    }

    /// <summary>Writes a picture that code has made as a PNG.</summary>
    public static unsafe void SavePicture(string file, Texture picture)
    {
        fixed (byte* pixels = picture.Pixels)
            Save(Picture(pixels, picture.Width, picture.Height), file);
    }

    /// <summary>What a camera drew into its picture last: four bytes a pixel, red first, rows from the top.</summary>
    public static byte[] Read(RenderTexture picture) => PictureTargets.Read(picture);

    public void Dispose()
    {
        _widgets.Dispose();
        _renderer.Dispose();
        Raylib.CloseWindow();
    }

    private void SetPace(bool isPaused)
    {
        Raylib.SetTargetFPS(isPaused ? MinimisedFramesPerSecond : (int)MathF.Ceiling(_pace * AboveMonitor));
        // Some desktops show a minimised window one frame a second, and a match goes on behind it.
        if (isPaused)
            Raylib.ClearWindowState(ConfigFlags.VSyncHint);
        else if (_pace > 0)
            Raylib.SetWindowState(ConfigFlags.VSyncHint);
    }

    /// <summary>Raylib's own way multiplies the size by the monitor's scale, and reads past the window.</summary>
    private unsafe Image ReadWindow() => Picture(Rlgl.ReadScreenPixels(Width, Height), Width, Height);

    private static unsafe Image Picture(void* pixels, int width, int height) =>
        new()
        {
            Data = pixels,
            Width = width,
            Height = height,
            Mipmaps = 1,
            Format = PixelFormat.UncompressedR8G8B8A8,
        };

    private static void Save(Image picture, string file)
    {
        if (!Raylib.ExportImage(picture, file))
            throw new IOException($"{file} could not be written");
    }

    private void Play(double seconds)
    {
        // A minimised window has no size on some systems; the game then keeps the last.
        if (Width > 0 && Height > 0)
            _engine.Graphics.ScreenSize = _engine.Ui.WindowSize = new Vector2(Width, Height);
        if (_engine.Suspension is { KeepsScreenAwake: true, IsPaused: false })
            _screenSaver.HoldOff(_engine.Time.RealNow);
        long start = Stopwatch.GetTimestamp();
        _input.Update(StandIn);
        _engine.Frame(seconds);
        PlayTime = Stopwatch.GetElapsedTime(start);
    }

    private void EndFrame()
    {
        long start = Stopwatch.GetTimestamp();
        _engine.EndFrame();
        PlayTime += Stopwatch.GetElapsedTime(start);
    }

    private unsafe void HandOverPictures()
    {
        if (_engine.Graphics.PicturesWanted.Count == 0)
            return;
        Rlgl.DrawRenderBatchActive();
        Image screen = ReadWindow();
        var pixels = new ReadOnlySpan<byte>(screen.Data, screen.Width * screen.Height * 4);
        while (_engine.Graphics.PicturesWanted.TryDequeue(out Action<Texture>? done))
            done(new Texture("screen", screen.Width, screen.Height).SetPixels(pixels.ToArray()));
        Raylib.UnloadImage(screen);
    }

    private void Draw()
    {
        Gl.DrawCalls = 0;
        Raylib.BeginDrawing();
        Raylib.ClearBackground(new Raylib_cs.Color(8, 14, 22, 255));
        _renderer.Draw(_engine.Graphics, _engine.Time.RealNow, _engine.Time.RealDelta);
        _widgets.Draw(Width, Height);
        foreach (IWindowLayer layer in _layers)
            layer.Draw(Width, Height);
        DrawCalls = Gl.DrawCalls;
    }
}
