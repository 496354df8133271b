namespace Ostrel.Server;

/// <summary>
/// The log of a server that has a process of its own. It also goes to a small file beside the database, so that a crash leaves
/// something to send; log.xml says how.
/// </summary>
internal sealed class ServerLog : IDisposable
{
    /// <summary>Names the file to log.xml.</summary>
    private const string FileVariable = "OSTREL_SERVER_LOG";

    private readonly IDisposable? _quiet;

    /// <param name="isVerbose">Connections are logged too, not only warnings and errors.</param>
    public ServerLog(string database, bool isVerbose)
    {
        Environment.SetEnvironmentVariable(FileVariable, Path.ChangeExtension(Path.GetFullPath(database), ".log"));
        Log.Initialize(Path.Combine(AppContext.BaseDirectory, "log.xml"));
        AppDomain.CurrentDomain.UnhandledException += static (_, crash) =>
        {
            Log.Default.Error(crash.ExceptionObject);
            Log.UnInitialize();
        };
        BuildVersion.Log("Ostrel server");
        _quiet = isVerbose ? null : Log.OnlyProblems();
    }

    public void Dispose()
    {
        _quiet?.Dispose();
        Log.UnInitialize();
    }
}
