using System.Collections.Concurrent;

namespace Orvanta.Common;

/// <summary>
/// Named loggers with four levels. Lines go at once to standard output, or, on a server that has called
/// Initialize, through a writer thread to its log files.
/// </summary>
public static partial class Log
{
    public const string DefaultLoggerName = "DEF ";

    private static readonly ConcurrentDictionary<string, MyLogger> Loggers = new();
    private static readonly AsyncLocal<Action<LogType, string>?> Redirection = new();

    public enum LogType
    {
        Debug,
        Warn,
        Info,
        Error,
    }

    /// <summary>The logger that the shared library writes its diagnostics to.</summary>
    public static MyLogger Default { get; } = GetLogger(DefaultLoggerName);

    /// <summary>The platform's own console log.</summary>
    public static MyLogger Console { get; } = GetLogger("console");

    public static MyLogger GetLogger(string name) => Loggers.GetOrAdd(name, static _ => new MyLogger());

    /// <summary>
    /// Hands every line that this flow of control and the work it starts write to <paramref name="sink"/> instead,
    /// until the result is disposed: a second party in the process keeps its own log.
    /// </summary>
    public static IDisposable RedirectTo(Action<LogType, string> sink)
    {
        var outer = Redirection.Value;
        Redirection.Value = sink;
        return new Restore(outer);
    }

    internal static void Write(LogType type, string text)
    {
        if (Redirection.Value is { } sink)
            sink(type, text);
        else if (!Enqueue(type, text))
            System.Console.Out.WriteLine(text);
    }

    private sealed class Restore(Action<LogType, string>? outer) : IDisposable
    {
        public void Dispose() => Redirection.Value = outer;
    }
}
