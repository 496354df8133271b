using System.Data.Common;
using System.Net;
using System.Net.Sockets;
using System.Runtime.InteropServices;
using Ostrel.Server;

const string Usage =
    "Ostrel.Server [--address IP] [--http PORT] [--services PORT] [--database FILE] [--tables FOLDER] [--notice FILE] [--signing-key FILE]";

string Option(string name, string otherwise) =>
    Array.IndexOf(args, "--" + name) is >= 0 and var at && at + 1 < args.Length ? args[at + 1] : otherwise;
string FileText(string name) => Option(name, "") is { Length: > 0 } file ? File.ReadAllText(file) : "";

LocalServer server;
try
{
    var usual = new ServerSettings();
    server = LocalServer.Start(
        usual with
        {
            Address = IPAddress.Parse(Option("address", usual.Address.ToString())),
            HttpPort = ushort.Parse(Option("http", "0")),
            ServicePort = ushort.Parse(Option("services", "0")),
            Database = Option("database", usual.Database),
            Tables = Option("tables", usual.Tables),
            Notice = FileText("notice"),
            SigningKey = FileText("signing-key"),
        }
    );
}
catch (Exception failure) when (failure is FormatException or OverflowException or IOException or SocketException or DbException)
{
    Console.Error.WriteLine($"The server can't start: {failure.Message}\n{Usage}");
    return 1;
}

using (server)
{
    var ended = new ManualResetEventSlim();
    using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
    using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);
    Console.WriteLine($"Ostrel server at {server.Address}. Control-C ends it.");
    ended.Wait();

    void End(PosixSignalContext signal)
    {
        signal.Cancel = true;
        ended.Set();
    }
}
return 0;
