/*
 * Runs a scripted tour of the game and reports the outcome as an exit code. Run sends both logs
 * through one counting Write, builds the window, the Tourist and the recorder, then hands the
 * script to Take, which cuts it into steps and passes each to the other Take, chosen by verb. A
 * step that can't be taken throws a TourException, which ends the tour and counts as an error.
 */
using System.Numerics;
using Keel;
using Keel.Desktop;
using Ostrel.Client.Platform;

namespace Ostrel.Tours;

/// <summary>Plays the game by a list of steps, as a player would. <c>tools/tour</c> lists the steps.</summary>
internal sealed class Tour(Engine engine, Tourist tourist, RecordStep recorder, OwnServer? server)
{
    /// <summary>The failed tries to reach it are logged as errors, and are none of the game's.</summary>
    private volatile bool _isServerAway;

    /// <summary>0 if every step could be taken and nothing was logged as an error.</summary>
    public static int Run(Engine engine, WindowOptions options, string steps, OwnServer? server)
    {
        int errors = 0;
        // Declared before the log handler that reads it. While it is still null, errors count as
        // usual.
        Tour? tour = null;
        engine.Log.Write = (level, text) => Write(level == LogLevel.Error, text);
        using IDisposable log = Log.RedirectTo((type, text) => Write(type == Log.LogType.Error && tour?._isServerAway != true, text));
        using var window = new DesktopWindow(engine, options with { FramesPerSecond = 0 });
        var tourist = new Tourist(engine, window);
        using var recorder = new RecordStep(engine, window, tourist);
        // Finish is reached only when the steps were all taken. Other exceptions, such as the
        // FormatException of a mistyped number, pass on to the caller without a summary.
        try
        {
            tour = new Tour(engine, tourist, recorder, server);
            tour.Take(steps);
            recorder.Finish();
        }
        catch (TourException stop)
        {
            Write(isError: true, stop.Message);
            tourist.TakePicture("failed");
        }
        Console.WriteLine($"The tour ended in {engine.Scenes.Main.Name} after {engine.Time.RealNow:0.0} s, with {errors} errors");
        return errors == 0 ? 0 : 1;

        void Write(bool isError, string text)
        {
            // Log lines may come from other threads, so the count goes up atomically.
            if (isError)
                Interlocked.Increment(ref errors);
            Console.WriteLine(isError ? $"ERROR {text}" : text);
        }
    }

    private void Take(string steps)
    {
        // A step ends at a line break, a semicolon or "//", so none of these can be part of a
        // typed text. "click Menu/Play; wait 2 // rest" gives two steps. Empty ones are dropped,
        // so the verb is never empty.
        foreach (string line in steps.Split('\n'))
        foreach (string step in Parts(line.Split("//")[0], ';'))
        {
            Console.WriteLine($"[{engine.Time.RealNow:0.0}] {step}");
            // Only the first space splits: "reach Shop by Menu, Back" becomes "reach" and "Shop by
            // Menu, Back".
            string[] words = step.Split(' ', 2, StringSplitOptions.TrimEntries);
            Take(words[0], words.ElementAtOrDefault(1) ?? "");
        }
    }

    private void Take(string verb, string what)
    {
        // Guarded cases must stand before the plain ones of the same verb. Where the guard fails
        // and no plain case follows, as for "reach Shop", the default throws.
        switch (verb)
        {
            // The file's steps run before the next step of the outer script, and may include "do"
            // again. The path starts at the working directory.
            case "do":
                Take(File.ReadAllText(Path.Combine("tests", "tours", what + ".tour")));
                break;
            case "wait":
                tourist.Wait(double.Parse(what));
                break;
            case "see" when what.Split(" by ") is [var goal, var ways]:
                tourist.Reach(goal, Parts(ways, ','), onlySee: true);
                break;
            case "see":
                tourist.See(what);
                break;
            case "miss":
                tourist.Miss(what);
                break;
            case "click":
                tourist.Click(what);
                break;
            case "reach" when what.Split(" by ") is [var goal, var buttons]:
                tourist.Reach(goal, Parts(buttons, ','));
                break;
            case "hover":
                tourist.Point(what, isDown: false);
                break;
            case "hold":
                tourist.Point(what, isDown: true);
                break;
            case "release":
                tourist.Release();
                break;
            case "drag":
                tourist.Drag(Pair(what, ','));
                break;
            case "wheel":
                tourist.TurnWheel(float.Parse(what));
                break;
            case "key":
                tourist.Press(Enum.Parse<Key>(what, ignoreCase: true));
                break;
            case "down" or "up":
                tourist.Hold(Enum.Parse<Key>(what, ignoreCase: true), isDown: verb == "down");
                break;
            case "look":
                tourist.Look(Pair(what, ','));
                break;
            case "type":
                tourist.Type(what);
                break;
            case "size":
                tourist.Resize(Pair(what, 'x'));
                break;
            case "quality":
                AutoQualitySetter.Level = (int)Enum.Parse<QualityLevel>(what, ignoreCase: true);
                break;
            case "watch":
                tourist.Watches = what != "off";
                break;
            case "battle":
                BattleStep.Start(engine, tourist, what);
                break;
            case "mission":
                BattleStep.StartMission(engine, tourist, what);
                break;
            case "lesson":
                LessonStep.Start(what);
                break;
            // Split gives at least one piece, so " until " is optional: without it lines is empty
            // and Learn gets null.
            case "learn" when what.Split(" until ") is [var name, .. var lines]:
                LessonStep.Learn(engine, tourist, name, lines.FirstOrDefault());
                break;
            // Without " by " Parts gets an empty text and returns an empty array, not null.
            case "follow" when what.Split(" by ") is [var name, .. var others]:
                FollowStep.Follow(engine, tourist, name, Parts(others.FirstOrDefault(""), ','));
                break;
            case "graduate":
                NewPlayerStep.Graduate((server ?? throw new TourException("The game has no server of its own")).Server.World);
                break;
            // While Mission.Current is set, "win" wins it and any other word does not. Otherwise
            // the word goes to EndMatch, which needs the game's own server.
            case "match" when Client.Campaigns.Mission.Current is { } mission:
                BattleStep.EndMission(tourist, mission, isWon: what == "win");
                break;
            case "match":
                BattleStep.EndMatch(tourist, server?.Server ?? throw new TourException("The game has no server of its own"), what);
                break;
            case "outage":
                LoseServer(double.Parse(what));
                break;
            case "picture":
                tourist.TakePicture(what);
                break;
            case "record":
                recorder.Record(what);
                break;
            case "unplug":
                recorder.Unplug();
                break;
            case "hear" when what is "music":
                recorder.HearMusic();
                break;
            case "time":
                Console.WriteLine(tourist.Time(what));
                break;
            case "measure":
                Console.WriteLine(tourist.Measure(double.Parse(what)));
                break;
            default:
                throw new TourException($"There is no step '{verb} {what}'");
        }
    }

    private void LoseServer(double seconds)
    {
        const string Indicator = "LoadingScreen/Link";
        if (server is null)
            throw new TourException("Only the game's own server can be ended");
        // What is asked at that moment would fail when the link is back.
        tourist.AwaitCalm();
        // Set before the server goes, so that errors that reach Run through Log are not counted
        // while the link is down. Those of engine.Log still are.
        _isServerAway = true;
        server.Dispose();
        // The pause starts only once the indicator shows, so the outage lasts longer than the
        // given seconds.
        tourist.See(Indicator);
        tourist.Wait(seconds);
        server.Restart();
        // The indicator must vanish and open requests be answered before errors count again.
        // Clearing the flag sooner could count late failures of the broken link.
        tourist.Miss(Indicator);
        tourist.AwaitCalm();
        _isServerAway = false;
    }

    private static string[] Parts(string text, char between) =>
        text.Split(between, StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);

    /// <summary>
    /// "300,-40" gives (300, -40), and the size step passes 'x' for "1280x720". One part or three
    /// throw.
    /// </summary>
    private static Vector2 Pair(string text, char between) =>
        Parts(text, between) is [var x, var y]
            ? new Vector2(float.Parse(x), float.Parse(y))
            : throw new TourException($"'{text}' is not two numbers");
}

/// <summary>A step could not be taken.</summary>
internal sealed class TourException(string message) : Exception(message);
