/*
 * Reads the options, fills the global folders and settings, and then runs the game in a window or
 * as a tour. The order matters, since each stage reads what the earlier ones stored. Without a
 * server address, from the option or the settings file, an OwnServer starts in the background
 * while the engine is set up, and its Announce routine stores the address in GameSettings.Current
 * once it is known.
 */
using System.Runtime;
using System.Text.Json;
using Keel;
using Keel.Desktop;
using Ostrel;
using Ostrel.Client.App;
using Ostrel.Client.Platform;
using Ostrel.Client.Scenes;
using Ostrel.Server.Tables;
using Ostrel.Tours;

var commandLine = new CommandLine(
    "Ostrel",
    new("server", "HOST:PORT", "play on a friend's server instead of the game's own"),
    new("data", "FOLDER", "where the saved game and the preferences are kept"),
    new("settings", "FILE", "use this file instead of the settings.json beside the program"),
    new("tour", "STEPS", "play by itself, and fail if anything goes wrong: see tools/tour"),
    new("verbose", "", "log every request, not only warnings and errors")
);
if (commandLine.Read(args, Console.Out, Console.Error) is { } exitCode)
    return exitCode;
BuildVersion.Log("Ostrel");
using IDisposable? quiet = commandLine.Has("verbose") ? null : Log.OnlyProblems();

// Comes before the profile and the preferences, which both take their paths from this folder.
Folders.Data = commandLine["data"] ?? Folders.Data;

// Each start notes the code that it needed, and the next has it compiled on another core before it is called.
if (Folders.ProblemOf(Folders.Data, room: 0) == FolderProblem.None)
{
    ProfileOptimization.SetProfileRoot(Folders.Data);
    ProfileOptimization.StartProfile("start.profile");
}

Folders.Config = TablesFolder.Find();
string settingsFile = commandLine["settings"] ?? Path.Combine(AppContext.BaseDirectory, "settings.json");
try
{
    var settings = GameSettings.Read(settingsFile);
    // The option wins over the file. If Gate is still empty after this, the game starts its own
    // server below.
    GameSettings.Current = settings with { Gate = commandLine["server"] ?? settings.Gate };
    GameConstants.Channel = settings.ServerTag;
}
catch (JsonException mistake)
{
    Console.Error.WriteLine($"{settingsFile}: {mistake.Message}");
    return 1;
}

using OwnServer? server = GameSettings.Current.Gate.Length == 0 ? new OwnServer() : null;
// Declared after the server, so it is disposed first: usings end in reverse order.
using var engine = new Engine();
// The new writer calls this saved one; calling engine.Log.Write from inside itself would never
// end.
Action<LogLevel, string> print = engine.Log.Write;
engine.Log.Write = (level, text) =>
{
    if (level != LogLevel.Info || commandLine.Has("verbose"))
        print(level, text);
};
engine.Preferences = new Preferences(engine.Log, Path.Combine(Folders.Data, "preferences.json"));
engine.Texts.SystemLocale = SystemLocale.Read();
Game.Start(engine);
if (server is not null)
    GameManager.ShareManager().Run(server.Announce());

var options = new WindowOptions { Title = "Ostrel", Icon = "LogoEmblem" };
if (commandLine["tour"] is { } steps)
    return Tour.Run(engine, options, steps, server);
DesktopWindow.Run(engine, options);
return 0;
