using System.Collections.Concurrent;

namespace Orvanta.Common;

/// <summary>
/// Named loggers with four levels. Lines go at once to standard output, or, on a server that has called
/// Initialize, through a writer thread to its log files.
/// </summary>
public static partial class Log
{
    public const string DefaultLoggerName = "DEF ";

    [ProcessWide("Loggers hold only their names")]
    private static readonly ConcurrentDictionary<string, MyLogger> s_loggers = new();
    private static readonly AsyncLocal<Action<LogType, string>?> s_redirection = new();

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

    public static MyLogger GetLogger(string name) => s_loggers.GetOrAdd(name, static _ => new MyLogger());

    /// <summary>
    /// Hands every line that this flow of control and the work it starts write to <paramref name="sink"/> instead,
    /// until the result is disposed: a second party in the process keeps its own log.
    /// </summary>
    public static IDisposable RedirectTo(Action<LogType, string> sink)
    {
        Action<LogType, string>? outer = s_redirection.Value;
        s_redirection.Value = sink;
        return new Restore(outer);
    }

    /// <summary>
    /// Passes every line of this flow of control, and of the work it starts, through <paramref name="filter"/> on its way to
    /// where it went before, until the result is disposed. The filter returns the text to write, or null to drop the line.
    /// </summary>
    public static IDisposable Filter(Func<LogType, string, string?> filter)
    {
        Action<LogType, string>? outer = s_redirection.Value;
        return RedirectTo(
            (type, text) =>
            {
                if (filter(type, text) is { } passed)
                    Write(outer, type, passed);
            }
        );
    }

    /// <summary>A <see cref="Filter"/> that lets only warnings and errors through.</summary>
    public static IDisposable OnlyProblems() => Filter((type, text) => type is LogType.Warn or LogType.Error ? text : null);

    internal static void Write(LogType type, string text) => Write(s_redirection.Value, type, text);

    private static void Write(Action<LogType, string>? sink, LogType type, string text)
    {
        if (sink is not null)
            sink(type, text);
        else if (!Enqueue(type, text))
            System.Console.Out.WriteLine(text);
    }

    private sealed class Restore(Action<LogType, string>? outer) : IDisposable
    {
        public void Dispose() => s_redirection.Value = outer;
    }
}
