/*
 * Starts the server from its command line and keeps the process alive until a signal ends it. If
 * reading the options yields an exit code, the program stops there. Otherwise local functions turn
 * the option texts into settings, and the log and the server are started, where an expected
 * failure gives exit code 1. From then on the main thread only waits; the signal handler wakes it,
 * it announces the end, and the server is disposed before the log.
 */
using System.Net;
using System.Runtime.InteropServices;
using Ostrel.Server;

var options = new CommandLine(
    "Ostrel.Server",
    new("address", "IP", "where to listen: 127.0.0.1 (the default) for this machine alone, 0.0.0.0 for its networks"),
    new("http", "PORT", "the port that players name; by default that of the last run, or a free one"),
    new("services", "PORT", "the port of the game's calls, likewise"),
    new("relay", "PORT", "the port of battles, likewise"),
    new("database", "FILE", "all accounts and what they own"),
    new("tables", "FOLDER", "the game's built tables"),
    new("notice", "FILE", "shown before the login: title, date, then the text"),
    new("signing-key", "FILE", "a private key in PEM that signs the list of updates"),
    new("play-money", "on|off", "whether the shop's real-money goods are free; by default only on 127.0.0.1"),
    new("computer-captains", "on|off", "whether the game's own captains join, marked as such; by default they do"),
    new("verbose", "", "log connections too, not only warnings and errors")
);
if (options.Read(args, Console.Out, Console.Error) is { } exitCode)
    return exitCode;

// An option that isn't given yields an empty text, while a file that can't be read throws, which
// the catch below reports.
string FileText(string name) => options[name] is { } file ? File.ReadAllText(file) : "";
// Without the option the port is 0, which leaves the choice to the server. 65535 still parses;
// 65536 doesn't fit and throws.
ushort Port(string name) =>
    ushort.TryParse(options[name] ?? "0", out ushort port) ? port : throw new FormatException($"--{name} is a number up to 65535");
IPAddress Address(IPAddress usual) =>
    options["address"] is not { } text ? usual
    : IPAddress.TryParse(text, out IPAddress? address) ? address
    : throw new FormatException("--address is an IP address");
// Null means that the option wasn't given, so the callers keep the default of the settings.
bool? Choice(string name) =>
    options[name] switch
    {
        null => null,
        "on" => true,
        "off" => false,
        _ => throw new FormatException($"--{name} is on or off"),
    };

ServerSettings settings;
LocalServer server;
// Declared outside the try, so that the catch can dispose a log that was opened before the server
// failed to start.
ServerLog? log = null;
try
{
    var usual = new ServerSettings();
    settings = usual with
    {
        Address = Address(usual.Address),
        HttpPort = Port("http"),
        ServicePort = Port("services"),
        RelayPort = Port("relay"),
        Database = options["database"] ?? usual.Database,
        Tables = options["tables"] ?? usual.Tables,
        Notice = FileText("notice"),
        SigningKey = FileText("signing-key"),
    };
    if (Choice("play-money") is { } playMoney)
        settings = settings with { PlayMoney = playMoney };
    if (Choice("computer-captains") is { } captains)
        settings = settings with { HasComputerCaptains = captains };
    log = new ServerLog(settings.Database, isVerbose: options.Has("verbose"));
    server = LocalServer.Start(settings);
}
catch (Exception failure) when (failure is FormatException or IOException or UnauthorizedAccessException)
{
    // Without a log this goes to the console alone.
    Log.Default.Error($"The server can't start: {failure.Message}");
    log?.Dispose();
    return 1;
}

using (log)
using (server)
{
    var ended = new ManualResetEventSlim();
    // The registrations last until the end of this block, so the handler stays in force during the
    // wait and AnnounceEnd.
    using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
    using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);
    // The terminal was closed.
    using var hangUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, End);
    if (!settings.IsLocal)
        Console.WriteLine(
            "Other machines can reach this server, and its traffic is not encrypted: use it only on a network that you trust."
        );
    Console.WriteLine($"Ostrel server at {server.Address}. Control-C ends it.");
    ended.Wait();
    server.AnnounceEnd();

    void End(PosixSignalContext signal)
    {
        // Without this the signal's default action would end the process before the main thread
        // could announce the end and dispose the server.
        signal.Cancel = true;
        ended.Set();
    }
}
return 0;
