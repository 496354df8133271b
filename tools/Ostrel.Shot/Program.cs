using System.Globalization;
using System.Numerics;
using System.Reflection;
using Keel;
using Keel.Desktop;

// Draws a scene or a template to a PNG: CONTENT NAME FILE [WxH] [at=SECONDS] [hover=NODE] [press=NODE] [scroll=NODE:PART]
if (args.Length < 3)
{
    Console.Error.WriteLine("tools/shot NAME FILE [WIDTHxHEIGHT] [at=SECONDS] [hover=NODE] [press=NODE]");
    return 2;
}
(string content, string name, string file) = (args[0], args[1], args[2]);
int[] size = [.. (args.Skip(3).FirstOrDefault(a => a.Contains('x') && !a.Contains('=')) ?? "1920x1080").Split('x').Select(int.Parse)];
string? Option(string option) => args.FirstOrDefault(a => a.StartsWith(option + "="))?[(option.Length + 1)..];
double seconds = double.Parse(Option("at") ?? "1", CultureInfo.InvariantCulture);

Assembly.Load("Ostrel.Client");
using var engine = new Engine();
engine.Assets.Files.AddFolder(content);
using var window = new DesktopWindow(engine, new WindowOptions { Title = name, Width = size[0], Height = size[1], Visible = false, FramesPerSecond = 0 });

if (engine.Assets.Files.Find($"scenes/{name}", ".tree") != null)
{
    engine.Scenes.Load(name);
}
else if (engine.Assets.Template(name) is { } template)
{
    var root = new Node("UI Root");
    root.Add<Screen>();
    template.Spawn(root);
}
else
{
    Console.Error.WriteLine($"There is no scene and no template '{name}'");
    return 1;
}

for (double played = 0; played < seconds; played += 1 / 30.0) window.Frame(1 / 30.0);
if (Option("hover") is { } hovered) Point(hovered, down: false);
if (Option("press") is { } pressed) Point(pressed, down: true);
Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
window.SavePicture(file, 1 / 30.0);
return 0;

void Point(string path, bool down)
{
    if (engine.Scenes.Find(path)?.Get<Widget>() is not { } widget || engine.Ui.Screens.Count == 0)
    {
        Console.Error.WriteLine($"There is no widget '{path}'");
        return;
    }
    Vector2 at = engine.Ui.Screens[0].ToWindow(widget.RectIn(null).Center);
    window.Pointer = new PointerState(PointerState.Mouse, at, down);
    for (int i = 0; i < 10; i++) window.Frame(1 / 30.0);
}
