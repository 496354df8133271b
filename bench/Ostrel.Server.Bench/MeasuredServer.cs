using System.Diagnostics;
using System.Xml.Linq;
using Orvanta.Common.Net.Service;
using Ostrel.Server.Tables;

namespace Ostrel.Server.Bench;

/// <summary>A stand-alone server on loopback, in a process and a temporary folder of its own.</summary>
internal sealed class MeasuredServer : IDisposable
{
    private const string Opening = "Ostrel server at ";

    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("ostrel-load-");
    private readonly Process _process;
    private long _logged;

    public MeasuredServer()
    {
        string[] arguments = [typeof(LocalServer).Assembly.Location, "--database", Path.Combine(_folder.FullName, "db"), "--verbose"];
        var start = new ProcessStartInfo("dotnet", arguments) { RedirectStandardOutput = true };
        // With a heap of 128 MB, memory that a client can make it hold shows as a failure, not as a lazy collector.
        start.Environment["DOTNET_GCHeapHardLimit"] = "8000000";
        _process = Process.Start(start)!;
        var address = new TaskCompletionSource<string>();
        _process.OutputDataReceived += (_, line) =>
        {
            Interlocked.Add(ref _logged, line.Data?.Length ?? 0);
            if (line.Data is null)
                address.TrySetException(new IOException("the server did not start"));
            else if (line.Data.StartsWith(Opening))
                address.SetResult(line.Data[Opening.Length..line.Data.IndexOf(". ", StringComparison.Ordinal)]);
        };
        _process.BeginOutputReadLine();
        Http = new HttpClient { BaseAddress = new Uri($"http://{address.Task.Result}/") };
    }

    public HttpClient Http { get; }

    public ServiceFile Commands { get; } = new("commands", XElement.Load(Path.Combine(TablesFolder.Find(), "common-service.xml")));

    public TimeSpan ProcessorTime => Current.TotalProcessorTime;

    public string Footprint =>
        $"memory {Current.WorkingSet64 >> 20} MB, files {_folder.GetFiles().Sum(file => file.Length) >> 20} MB, log {_logged >> 10} KB";

    private Process Current
    {
        get
        {
            _process.Refresh();
            return _process;
        }
    }

    public void Dispose()
    {
        Http.Dispose();
        _process.Kill();
        _process.WaitForExit();
        _folder.Delete(recursive: true);
    }
}
