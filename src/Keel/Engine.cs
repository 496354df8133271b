using System.Diagnostics;

namespace Keel;

/// <summary>
/// One running game: its scenes, clocks and services. The window drives it frame by frame; a test does the same by hand,
/// without a window and as fast as it likes.
/// </summary>
public sealed class Engine : IDisposable
{
    [ThreadStatic]
    private static Engine? t_current;

    public Engine()
    {
        t_current = this;
        Scheduler = new Scheduler(this);
        Routines = new Routines(this);
        TimedCalls = new TimedCalls(this);
        Receivers = new Receivers(this);
        Scenes = new SceneManager(this);
        Assets = new Assets(this);
        Assets.AddReader(".png", ReadPicture);
        Assets.AddReader(".jpg", ReadPicture);
        Assets.AddReader(".webp", ReadPicture);
        Layers = new Layers(Assets);
        Physics = new PhysicsWorld(this);
        Ui = new Ui(this);
        Input = new InputState(Ui);
        Preferences = new Preferences(Log);
        Browser = new Browser(Log);
        Sound = new SoundPlayer(this);
        Suspension = new Suspension(this);
        Texts.Changed.Add(() => Receivers.Broadcast("OnLanguageChanged"));
    }

    /// <summary>The engine of this thread. Game objects belong to one thread; all others hand their work to it.</summary>
    public static Engine Current =>
        t_current ?? throw new InvalidOperationException("This thread runs no engine: hand the work to the main thread");

    public EngineLog Log { get; } = new();

    public EngineTime Time { get; init; } = new();

    /// <summary>
    /// Draws for the game's rules. Effects and cameras use <see cref="Random.Shared"/>, so that they change no outcome.
    /// </summary>
    public Random Random { get; set; } = new();

    public SceneManager Scenes { get; }

    public Assets Assets { get; }

    public GraphicsWorld Graphics { get; } = new();

    /// <summary>Makes textures of picture files; a host that draws brings one that sees the pixels.</summary>
    public PictureReader Pictures { get; set; } = new();

    public Layers Layers { get; }

    public PhysicsWorld Physics { get; }

    /// <summary>The live pools of nodes, by name.</summary>
    public Dictionary<string, NodePool> Pools { get; } = [];

    public Receivers Receivers { get; }

    public Singles Singles { get; } = new();

    /// <summary>What all widgets share.</summary>
    public Ui Ui { get; }

    public InputState Input { get; }

    /// <summary>Kept in memory until the program gives them a file.</summary>
    public Preferences Preferences { get; set; }

    /// <summary>The texts of the current language.</summary>
    public Texts Texts { get; } = new();

    public Browser Browser { get; }

    public SoundPlayer Sound { get; }

    public Suspension Suspension { get; }

    /// <summary>The game has asked to end; its host closes the window after this frame.</summary>
    public bool IsQuitting { get; private set; }

    public void Quit() => IsQuitting = true;

    /// <summary>Raised by <see cref="MakeCurrent"/>, so that the game can switch its own ambient state along.</summary>
    public event Action? MadeCurrent;

    /// <summary>Makes this the engine of the calling thread. Every frame does so: engines can take turns on one thread.</summary>
    public void MakeCurrent()
    {
        t_current = this;
        MadeCurrent?.Invoke();
    }

    internal Scheduler Scheduler { get; }

    internal Routines Routines { get; }

    internal TimedCalls TimedCalls { get; }

    /// <summary>Plays one frame of the given real length, all but the drawing.</summary>
    public void Frame(double realSeconds)
    {
        MakeCurrent();
        Time.BeginFrame(realSeconds);
        while (Time.TakeStep())
        {
            Physics.BeginStep();
            Scheduler.Step();
            Physics.Simulate(Time.StepLength);
            Routines.Advance(Wait.Kind.Step);
        }
        Physics.EndSteps(Time.StepFraction);
        Scheduler.Frame();
        TimedCalls.Run();
        Routines.Advance(Wait.Kind.Frame);
        Scheduler.LateFrame();
        Sound.Update(Time.RealDelta);
        Ui.DrawList.Fade(Time.RealDelta);
        Ui.Arrange();
    }

    /// <summary>Closes the frame after it was drawn: what was destroyed goes now.</summary>
    public void EndFrame()
    {
        Graphics.EndFrame();
        Graphics.Particles.RemoveDead(Time.Now);
        Scheduler.FrameEnd();
        Routines.Advance(Wait.Kind.FrameEnd);
        Scheduler.BuryDead();
        Scenes.GoOnLoading();
    }

    /// <summary>Plays whole frames without drawing for some seconds.</summary>
    public void Play(double seconds, double frameLength = 1.0 / 60)
    {
        for (double left = seconds; left > 1e-9; left -= frameLength)
        {
            Frame(Math.Min(left, frameLength));
            EndFrame();
        }
    }

    /// <summary>
    /// Plays frames as time passes, until something holds that other threads have a part in, like an answer of the server.
    /// False if it takes longer than that. A busy machine slows the game down; it makes no frame longer.
    /// </summary>
    public bool PlayUntil(Func<bool> condition, double seconds = 10)
    {
        var clock = Stopwatch.StartNew();
        var pause = new SpinWait();
        for (double last = 0; !condition(); )
        {
            double now = clock.Elapsed.TotalSeconds;
            if (now > seconds)
                return false;
            Frame(Math.Min(now - last, 1.0 / 60));
            EndFrame();
            last = now;
            pause.SpinOnce();
        }
        return true;
    }

    public void Dispose()
    {
        MakeCurrent();
        Scenes.Close();
        Physics.Close();
        t_current = null;
    }

    private Texture ReadPicture(ContentFile file) => Pictures.Read(file.Key, file.ReadBytes());
}
