namespace Keel;

/// <summary>
/// Notices when the game is set aside: its window is minimised, or the system slept. Another window in front is neither.
/// All live components get <c>OnApplicationPause(bool)</c>.
/// </summary>
public sealed class Suspension
{
    /// <summary>No frame takes that long while the system is awake.</summary>
    private static readonly TimeSpan s_sleep = TimeSpan.FromSeconds(20);

    private readonly Engine _engine;
    private DateTime? _lastFrame;

    internal Suspension(Engine engine) => _engine = engine;

    public bool IsPaused { get; private set; }

    /// <summary>The screen neither dims nor sleeps, however long the player touches nothing, unless the game is set aside.</summary>
    public bool KeepsScreenAwake { get; set; }

    public Signal<bool> Changed { get; } = new();

    /// <summary>The system slept for so long before this frame. Network links may be dead without having closed.</summary>
    public Signal<TimeSpan> Slept { get; } = new();

    /// <summary>The window calls this before each frame.</summary>
    public void Update(bool isMinimised, DateTime utcNow)
    {
        if (utcNow - _lastFrame is { } gap && gap > s_sleep)
        {
            Set(true);
            Slept.Raise(gap);
        }
        _lastFrame = utcNow;
        Set(isMinimised);
    }

    private void Set(bool paused)
    {
        if (IsPaused == paused)
            return;
        IsPaused = paused;
        Changed.Raise(paused);
        _engine.Receivers.Broadcast("OnApplicationPause", paused);
    }
}
