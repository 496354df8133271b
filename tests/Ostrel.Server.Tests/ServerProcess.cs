using System.Diagnostics;

namespace Ostrel.Server.Tests;

/// <summary>A server in a process of its own. Disposing kills it, without a chance to tidy up.</summary>
public sealed class ServerProcess : IDisposable
{
    private const string Opening = "Ostrel server at ";

    private readonly Process _process;

    public ServerProcess(string database, string tables, params string[] options)
    {
        // Tests that run under nohup ignore a closed terminal, and so would their children.
        string[] start = OperatingSystem.IsLinux() ? ["env", "--default-signal=HUP", "dotnet"] : ["dotnet"];
        string[] arguments = [.. start[1..], typeof(LocalServer).Assembly.Location, "--database", database, "--tables", tables, .. options];
        _process = Process.Start(new ProcessStartInfo(start[0], arguments) { RedirectStandardOutput = true })!;
        string? line;
        while ((line = _process.StandardOutput.ReadLine())?.StartsWith(Opening) == false)
            Warnings.Add(line);
        Assert.NotNull(line);
        Address = line[Opening.Length..line.IndexOf(". ", StringComparison.Ordinal)];
    }

    public string Address { get; }

    /// <summary>What it printed before its address.</summary>
    public List<string> Warnings { get; } = [];

    /// <summary>Closes its terminal, as far as it can tell.</summary>
    public void HangUp() => Process.Start("kill", ["-HUP", $"{_process.Id}"]).WaitForExit();

    public void Dispose()
    {
        _process.Kill();
        _process.WaitForExit();
        _process.Dispose();
    }
}
