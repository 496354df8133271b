namespace Keel;

public enum LogLevel
{
    Info,
    Warn,
    Error,
}

/// <summary>Where the engine reports what went wrong. The program decides where the lines go.</summary>
public sealed class EngineLog
{
    /// <summary>Takes each line; the console until somebody sets it.</summary>
    public Action<LogLevel, string> Write { get; set; } = static (level, text) => Console.Error.WriteLine($"{level}: {text}");

    public void Info(string text) => Write(LogLevel.Info, text);

    public void Warn(string text) => Write(LogLevel.Warn, text);

    public void Error(string text, Exception? cause = null) => Write(LogLevel.Error, cause is null ? text : $"{text}: {cause}");
}
