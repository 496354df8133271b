using Ostrel.Server;
using Ostrel.Tools;

if (args is not [var folder])
{
    Console.Error.WriteLine("usage: tools/veteran FOLDER");
    return 2;
}
var settings = new ServerSettings { Database = Path.Combine(folder, "server.sqlite3") };
if (File.Exists(settings.Database))
{
    Console.Error.WriteLine($"{folder} already holds a saved game.");
    return 1;
}
using IDisposable quiet = Log.OnlyProblems();
using LocalServer server = LocalServer.Start(settings);
Veteran.MoveIn(server.World, folder);
Console.WriteLine($"{folder} holds a veteran.");
return 0;
