/*
 * Sets up one engine, its texts and the clocks and timeouts that shared statics hold, so that game
 * time passes only as a test calls Play.
 */
using Keel;

namespace Ostrel.Client.Tests;

/// <summary>An empty screen with the game's templates and texts, and a clock that frames move.</summary>
public sealed class TestScreen : IDisposable
{
    private readonly TestEngine _host = new();

    public TestScreen()
    {
        Engine.Assets.Files.AddFolder(ContentFolder.Find());
        Engine.Texts.Replace(
            "English",
            new Dictionary<string, string>
            {
                ["Confirm"] = "Confirm",
                ["Cancel"] = "Cancel",
                ["full"] = "The hold is full.",
            }
        );
        var clock = new EngineClock(Engine);
        Timeout.Lasting = new Timeout(clock);
        Util.Clock = new ZonedClock(clock);
        Root = new Node("UI Root");
        Root.Add<Screen>();
    }

    public Engine Engine => _host.Engine;

    public CaughtLog Logged => _host.Logged;

    public Node Root { get; }

    public void Play(double seconds)
    {
        // Time moves in whole steps of 0.05 s, so Play(0.12) takes three steps and plays 0.15 s,
        // while zero plays nothing. Due timeouts are checked here after each step.
        for (double played = 0; played < seconds; played += 0.05)
        {
            Engine.Play(0.05);
            Timeout.Lasting.Check();
            Timeout.Instance.Check();
        }
    }

    public void Dispose() => _host.Dispose();
}
