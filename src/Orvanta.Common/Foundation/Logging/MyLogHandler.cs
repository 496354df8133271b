namespace Orvanta.Common;

/// <summary>Takes the engine's own log lines and writes them to standard output with the time.</summary>
public sealed class MyLogHandler(TimeProvider time)
{
    public void LogFormat(string format, params object?[] args) => Write(string.Format(format, args));

    public void LogException(Exception exception) => Write(exception.ToString());

    private void Write(string text) => Console.Out.WriteLine($"{time.GetLocalNow().DateTime} >> {text}");
}
