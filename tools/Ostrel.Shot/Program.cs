/*
 * Runs the engine with a hidden window, brings up what the arguments name, plays it for a while
 * and saves one picture. "ships" and "art" hand over to ShipPictures and KeyArtPicture and end
 * early; other names are tried as a scene, then a template, then an atlas. After that the options
 * act in a fixed order: camera, opened nodes, time, pointer, picture. Exit code 2 means too few
 * arguments, 1 that nothing of that name was found.
 */
using System.Globalization;
using System.Numerics;
using System.Reflection;
using Keel;
using Keel.Desktop;

// Draws a scene, a template or a sheet of an atlas to a PNG: CONTENT NAME FILE [WxH] [lang=zh] [quality=low] [at=SECONDS]
// [on=NODE] [hover=NODE] [press=NODE] [eye=X,Y,Z,PITCH,YAW]
// "ships" takes the pictures of all ships anew, "ships NAME" of one, "art NAME" a piece of key art.
if (args is [_, "ships"])
    args = [.. args, ""];
// "ships" without a name has had an empty one added by now, so it passes this check and stands for
// all ships.
if (args.Length < 3)
{
    Console.Error.WriteLine("tools/shot NAME FILE [WIDTHxHEIGHT] [lang=zh] [quality=low] [at=SECONDS] [on=NODE] [hover=NODE] [press=NODE]");
    return 2;
}
(string content, string name, string file) = (args[0], args[1], args[2]);
// The size is the first argument after the third that has an x but no equals sign, so "on=box" is
// not taken for one. For "art" the third argument is the scene's name, and its folder decides the
// size instead.
int[] size = [.. (args.Skip(3).FirstOrDefault(a => a.Contains('x') && !a.Contains('=')) ?? "1920x1080").Split('x').Select(int.Parse)];
if (name == "art")
    (size[0], size[1]) = KeyArtPicture.SizeOf(file);
string? Option(string option) => args.FirstOrDefault(a => a.StartsWith(option + "="))?[(option.Length + 1)..];
double seconds = double.Parse(Option("at") ?? "1", CultureInfo.InvariantCulture);

Assembly.Load("Ostrel.Client");
using var engine = new Engine();
engine.Assets.Files.AddFolder(content);
using var window = new DesktopWindow(
    engine,
    new WindowOptions
    {
        Title = name,
        Width = size[0],
        Height = size[1],
        Visible = false,
        FramesPerSecond = 0,
    }
);

if (name == "ships")
{
    if (new ShipPictures(engine, window, content).Take(file))
        return 0;
    Console.Error.WriteLine($"There is no ship '{file}' in content/tables/ships.tsv");
    return 1;
}
// This does not reach the ships above, and key art sets its own quality.
engine.Graphics.Quality = Enum.Parse<QualityLevel>(Option("quality") ?? "high", ignoreCase: true);
if (name == "art")
    return new KeyArtPicture(engine, window, content).Take(file) ? 0 : 1;
TextFiles.Load(engine, Option("lang") ?? "en");
if (engine.Assets.Files.Find($"scenes/{name}", ".tree") is not null)
{
    engine.Scenes.Load(name);
}
else if (engine.Assets.Files.Find(name, ".tree") is not null && engine.Assets.Template(name) is { } template)
{
    template.Spawn(NewScreen());
}
else if (engine.Ui.Sprites.Atlas(name) is { } atlas)
{
    AtlasSheet.Show(atlas, NewScreen());
}
else
{
    Console.Error.WriteLine($"There is no scene, template or atlas '{name}'");
    return 1;
}

if (Option("eye") is { } eye)
{
    // Five numbers are needed: "0,5,-10,20,0" puts the camera at (0, 5, -10) with pitch 20 and yaw
    // 0. The invariant culture keeps the point as decimal sign on any machine.
    float[] pose = [.. eye.Split(',').Select(n => float.Parse(n, CultureInfo.InvariantCulture))];
    window.Skim(0);
    new Node("Eye") { Position = new Vector3(pose), LocalAngles = new Vector3(pose[3], pose[4], 0) }.Add<Camera>();
}
if (Option("on") is { } opened)
{
    // The loop runs over a copy of the screens, so that the list may change while nodes are
    // switched on.
    window.Skim(0);
    foreach (Screen screen in engine.Ui.Screens.ToArray())
        if (screen.Node.Descendant(opened) is { } node)
            node.Active = true;
}
// Time passes in whole steps of a thirtieth of a second: at=0.05 plays two, at=0 none.
for (double played = 0; played < seconds; played += 1 / 30.0)
    window.Skim(1 / 30.0);
// The pointer comes after the played time and adds ten steps, a third of a second, for hover and
// again for press. If both are given, press replaces the hovering pointer.
if (Option("hover") is { } hovered)
    Point(hovered, down: false);
if (Option("press") is { } pressed)
    Point(pressed, down: true);
Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
window.SavePicture(file, 1 / 30.0);
return 0;

static Node NewScreen()
{
    var root = new Node("UI Root");
    root.Add<Screen>();
    return root;
}

void Point(string path, bool down)
{
    // An unknown path only prints a message; the picture is still taken.
    if (engine.Scenes.Find(path)?.Get<Widget>() is not { } widget || engine.Ui.Screens.Count == 0)
    {
        Console.Error.WriteLine($"There is no widget '{path}'");
        return;
    }
    Vector2 at = engine.Ui.Screens[0].ToWindow(widget.RectIn(null).Center);
    window.StandIn = new StandIn(at, down);
    for (int i = 0; i < 10; i++)
        window.Skim(1 / 30.0);
}
