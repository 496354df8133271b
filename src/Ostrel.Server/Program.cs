using System.Net;
using Ostrel.Server;

// Ostrel.Server [--address IP] [--http PORT] [--services PORT] [--database FILE] [--tables FOLDER] [--notice FILE] [--signing-key FILE]
string Option(string name, string otherwise) =>
    Array.IndexOf(args, "--" + name) is >= 0 and var at && at + 1 < args.Length ? args[at + 1] : otherwise;
string FileText(string name) => Option(name, "") is { Length: > 0 } file ? File.ReadAllText(file) : "";

var settings = new ServerSettings();
settings = settings with
{
    Address = IPAddress.Parse(Option("address", settings.Address.ToString())),
    HttpPort = int.Parse(Option("http", "0")),
    ServicePort = int.Parse(Option("services", "0")),
    Database = Option("database", settings.Database),
    Tables = Option("tables", settings.Tables),
    Notice = FileText("notice"),
    SigningKey = FileText("signing-key"),
};
using LocalServer server = LocalServer.Start(settings);
Console.WriteLine($"Ostrel server at {server.Address}. Control-C ends it.");
var ended = new ManualResetEventSlim();
Console.CancelKeyPress += (_, press) =>
{
    press.Cancel = true;
    ended.Set();
};
ended.Wait();
