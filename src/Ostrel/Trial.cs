/*
 * Plays the game for a given time, handing each frame the real time since the one before, then
 * saves a picture and turns the counted errors into an exit code.
 */
using System.Diagnostics;
using Keel;
using Keel.Desktop;

namespace Ostrel;

/// <summary>Plays the game without a player: for the tests.</summary>
internal static class Trial
{
    /// <summary>0 if nothing was logged as an error.</summary>
    public static int Run(Engine engine, WindowOptions options, double seconds, string picture)
    {
        int errors = 0;
        // The earlier writer is kept and still called, so counting swallows no message.
        Action<LogLevel, string> write = engine.Log.Write;
        engine.Log.Write = (level, text) =>
        {
            if (level == LogLevel.Error) errors++;
            write(level, text);
        };
        using var window = new DesktopWindow(engine, options);
        var clock = Stopwatch.StartNew();
        int frames = 0;
        for (double last = 0; last < seconds; frames++)
        {
            double now = clock.Elapsed.TotalSeconds;
            window.Frame(now - last);
            last = now;
        }
        window.SavePicture(picture);
        Console.WriteLine($"Played {engine.Scenes.Main.Name} for {frames} frames in {seconds:0.#} s, {errors} errors");
        // A main scene without a name fails the run too, even with no errors.
        return errors == 0 && engine.Scenes.Main.Name.Length > 0 ? 0 : 1;
    }
}
