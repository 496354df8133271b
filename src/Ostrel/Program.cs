using Keel;
using Keel.Desktop;
using Ostrel;
using Ostrel.Client.App;
using Ostrel.Server.Tables;

// Ostrel [--server HOST:PORT] [--data FOLDER] [--trial SECONDS PICTURE]
// A trial plays for some seconds, keeps the last picture, and fails if anything went wrong.
string? Option(string name, int place = 1) => Array.IndexOf(args, "--" + name) is >= 0 and var at && at + place < args.Length ? args[at + place] : null;

Folders.Config = TablesFolder.Find();
Folders.Data = Option("data") ?? Folders.Data;
using var server = new OwnServer(Option("server"));
using var engine = new Engine();
engine.Preferences = new Preferences(engine.Log, Path.Combine(Folders.Data, "preferences.json"));
Game.Start(engine);

var options = new WindowOptions { Title = "Ostrel" };
if (Option("trial") is { } seconds) return Trial.Run(engine, options, double.Parse(seconds), Option("trial", 2) ?? "trial.png");
DesktopWindow.Run(engine, options);
return 0;
