using System.Threading.Channels;
using NLog;
using NLog.Config;

namespace Orvanta.Common;

/// <summary>Hands queued log lines to the logging package on a thread of its own, so that no caller waits for a disk.</summary>
internal sealed class LogWriter
{
    private readonly LogFactory _factory = new();
    private readonly Channel<Log.LogText> _lines = Channel.CreateUnbounded<Log.LogText>(new() { SingleReader = true });
    private readonly Thread _thread;

    public LogWriter(string configFile)
    {
        _factory.Configuration = new XmlLoggingConfiguration(configFile, _factory) { AutoReload = true };
        _thread = new Thread(Run) { Name = "log writer", IsBackground = true };
        _thread.Start();
    }

    /// <returns>False once the writer is closing: the line is the caller's again.</returns>
    public bool TryWrite(Log.LogText line) => _lines.Writer.TryWrite(line);

    /// <summary>Ends the thread when it has written every line taken so far.</summary>
    public void Close()
    {
        _lines.Writer.Complete();
        _thread.Join();
        _factory.Shutdown();
    }

    private void Run()
    {
        Logger logger = _factory.GetLogger(Log.DefaultLoggerName);
        while (_lines.Reader.WaitToReadAsync().AsTask().GetAwaiter().GetResult())
        while (_lines.Reader.TryRead(out Log.LogText line))
            Write(logger, line);
    }

    private static void Write(Logger logger, Log.LogText line)
    {
        try
        {
            logger.Log(LevelOf(line.Type), line.Text);
        }
        catch (Exception error)
        {
            Console.Out.WriteLine(error);
        }
    }

    private static LogLevel LevelOf(Log.LogType type) =>
        type switch
        {
            Log.LogType.Warn => LogLevel.Warn,
            Log.LogType.Info => LogLevel.Info,
            Log.LogType.Error => LogLevel.Error,
            _ => LogLevel.Debug,
        };
}
