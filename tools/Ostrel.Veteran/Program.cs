/*
 * Starts a local server whose database lies in the first folder, refusing if there is one already,
 * and makes a veteran for each folder given.
 */
using Ostrel.Server;
using Ostrel.Tools;

if (args is not [var home, ..])
{
    Console.Error.WriteLine("usage: tools/veteran FOLDER [FOLDER...]");
    return 2;
}
var settings = new ServerSettings { Database = Path.Combine(home, "server.sqlite3") };
if (File.Exists(settings.Database))
{
    Console.Error.WriteLine($"{home} already holds a saved game.");
    return 1;
}
using IDisposable quiet = Log.OnlyProblems();
using var server = LocalServer.Start(settings);
// The list still includes the first folder, so the one with the database gets a veteran too.
foreach (string folder in args)
{
    Directory.CreateDirectory(folder);
    Veteran.MoveIn(server.World, folder);
    Console.WriteLine($"{folder} holds a veteran.");
}
return 0;
