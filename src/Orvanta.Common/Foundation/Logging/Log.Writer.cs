using System.Diagnostics;

namespace Orvanta.Common;

public static partial class Log
{
    [ProcessWide("Set by a server that has its own process")]
    private static LogWriter? s_writer;

    /// <summary>A line on its way to the log files.</summary>
    internal readonly record struct LogText(LogType Type, string Text);

    /// <summary>
    /// Sends all further lines through a writer thread to the targets that an XML file of the logging package names.
    /// A change of the file is taken up while the program runs.
    /// </summary>
    public static void Initialize(string configFile)
    {
        UnInitialize();
        s_writer = new LogWriter(Util.FilePath(configFile));
        HWLog.Logger = new Logger4Hawser();
    }

    /// <summary>Waits until the queued lines are written, then goes back to standard output.</summary>
    public static void UnInitialize()
    {
        LogWriter? writer = s_writer;
        s_writer = null;
        writer?.Close();
    }

    private static bool Enqueue(LogType type, string text) => s_writer?.TryWrite(new LogText(type, text)) ?? false;

    /// <summary>Writes the battle networking's lines, the severe ones with the place in the code that they come from.</summary>
    public sealed class Logger4Hawser : IHWLog
    {
        public void Write(string level, string log)
        {
            LogType? type = level switch
            {
                "FATAL" or "ERROR" => LogType.Error,
                "WARN" => LogType.Warn,
                "INFO" => LogType.Info,
                "DEBUG" => LogType.Debug,
                _ => null,
            };
            if (type is null)
                return;
            if (type is LogType.Error or LogType.Warn)
            {
                var caller = new StackFrame(2, needFileInfo: true);
                log += $" [{caller.GetMethod()?.DeclaringType?.FullName}:{caller.GetFileLineNumber()}]";
            }
            Default.Write(type.Value, log);
        }
    }
}
