/*
 * Turns what callers pass at each level into text and hands it to Log.Write, which chooses between
 * a redirection's sink, the writer thread and standard output. The logger holds no state, not even
 * its name, so that name does not show in a line.
 */
using System.Diagnostics.CodeAnalysis;

namespace Orvanta.Common;

public sealed class MyLogger
{
    internal MyLogger() { }

    public void Debug(object? message) => Write(Log.LogType.Debug, message);

    public void Info(object? message) => Write(Log.LogType.Info, message);

    public void Warn(object? message) => Write(Log.LogType.Warn, message);

    public void Error(object? message) => Write(Log.LogType.Error, message);

    /// <summary>
    /// The format goes through string.Format, so literal braces must be doubled; Debug takes text
    /// as it is.
    /// </summary>
    public void DebugFormat([StringSyntax(StringSyntaxAttribute.CompositeFormat)] string format, params object?[] args) =>
        Write(Log.LogType.Debug, string.Format(format, args));

    public void InfoFormat([StringSyntax(StringSyntaxAttribute.CompositeFormat)] string format, params object?[] args) =>
        Write(Log.LogType.Info, string.Format(format, args));

    public void WarnFormat([StringSyntax(StringSyntaxAttribute.CompositeFormat)] string format, params object?[] args) =>
        Write(Log.LogType.Warn, string.Format(format, args));

    public void ErrorFormat([StringSyntax(StringSyntaxAttribute.CompositeFormat)] string format, params object?[] args) =>
        Write(Log.LogType.Error, string.Format(format, args));

    /// <summary>
    /// A null message is written as an empty text.
    /// </summary>
    public void Write(Log.LogType type, object? message) => Log.Write(type, message?.ToString() ?? "");
}
