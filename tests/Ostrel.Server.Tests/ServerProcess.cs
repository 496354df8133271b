using System.Diagnostics;

namespace Ostrel.Server.Tests;

/// <summary>A server in a process of its own. Disposing kills it, without a chance to tidy up.</summary>
public sealed class ServerProcess : IDisposable
{
    private const string Opening = "Ostrel server at ";

    private readonly Process _process;

    public ServerProcess(string database, string tables)
    {
        string[] arguments = [typeof(LocalServer).Assembly.Location, "--database", database, "--tables", tables];
        _process = Process.Start(new ProcessStartInfo("dotnet", arguments) { RedirectStandardOutput = true })!;
        string? line;
        do line = _process.StandardOutput.ReadLine();
        while (line?.StartsWith(Opening) == false);
        Assert.NotNull(line);
        Address = line[Opening.Length..line.IndexOf(". ", StringComparison.Ordinal)];
    }

    public string Address { get; }

    public void Dispose()
    {
        _process.Kill();
        _process.WaitForExit();
        _process.Dispose();
    }
}
