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

// Ostrel [--server HOST:PORT] [--data FOLDER] [--settings FILE] [--tour STEPS]
// A tour plays by itself, and fails if anything went wrong: see tools/tour.
string? Option(string name) => Array.IndexOf(args, "--" + name) is >= 0 and var at && at + 1 < args.Length ? args[at + 1] : null;

Folders.Data = Option("data") ?? Folders.Data;

// Each start notes the code that it needed, and the next has it compiled on another core before it is called.
ProfileOptimization.SetProfileRoot(Directory.CreateDirectory(Folders.Data).FullName);
ProfileOptimization.StartProfile("start.profile");

Folders.Config = TablesFolder.Find();
string settingsFile = Option("settings") ?? Path.Combine(AppContext.BaseDirectory, "settings.json");
try
{
    GameSettings settings = GameSettings.Read(settingsFile);
    GameSettings.Current = settings with { Gate = Option("server") ?? settings.Gate };
    GameConstants.Channel = settings.ServerTag;
}
catch (JsonException mistake)
{
    Console.Error.WriteLine($"{settingsFile}: {mistake.Message}");
    return 1;
}

using OwnServer? server = GameSettings.Current.Gate.Length == 0 ? new OwnServer() : null;
using var engine = new Engine();
engine.Preferences = new Preferences(engine.Log, Path.Combine(Folders.Data, "preferences.json"));
engine.Texts.SystemLocale = SystemLocale.Read();
Game.Start(engine);
if (server is not null)
    GameManager.ShareManager().Run(server.Announce());

var options = new WindowOptions { Title = "Ostrel" };
if (Option("tour") is { } steps)
    return Tour.Run(engine, options, steps, server);
DesktopWindow.Run(engine, options);
return 0;
