using System.Runtime.CompilerServices;

namespace Orvanta.Common;

/// <summary>Takes the log lines of the battle networking.</summary>
public interface IHWLog
{
    /// <param name="level">"FATAL", "ERROR", "WARN", "INFO" or "DEBUG".</param>
    void Write(string level, string log);
}

/// <summary>The battle networking writes its log here; a server sets a <see cref="Logger"/> of its own.</summary>
public static class HWLog
{
    [ProcessWide("Set by a server that has its own process")]
    public static IHWLog? Logger { get; set; }

    /// <remarks>Not inlined: the sink looks up the stack for the place that a line comes from.</remarks>
    [MethodImpl(MethodImplOptions.NoInlining)]
    public static void Write(string level, string text)
    {
        if (Logger is { } logger)
            logger.Write(level, text);
        else
            Log.Console.Info($"[{level}] {text}");
    }
}
