using Keel;
using Keel.Desktop;
using Ostrel;
using Ostrel.Client.App;

// Ostrel [--trial SECONDS PICTURE]: a trial plays for some seconds, keeps the last picture, and fails if anything went wrong.
using var engine = new Engine();
string playerFiles = Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), "Ostrel");
engine.Preferences = new Preferences(engine.Log, Path.Combine(playerFiles, "preferences.json"));
Game.Start(engine);

var options = new WindowOptions { Title = "Ostrel" };
if (args is ["--trial", var seconds, var picture]) return Trial.Run(engine, options, double.Parse(seconds), picture);
DesktopWindow.Run(engine, options);
return 0;
