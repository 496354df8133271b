using System.Collections.Concurrent;
using Keel;

namespace Ostrel.Client.Tests;

/// <summary>Takes what the game and its engine write, on any thread, until it is disposed.</summary>
public sealed class CaughtLog : IDisposable
{
    private readonly IDisposable _redirection;

    public CaughtLog(Engine engine)
    {
        _redirection = Log.RedirectTo((type, text) => Note(type == Log.LogType.Error, text));
        engine.Log.Write = (level, text) => Note(level != LogLevel.Info, text);
    }

    public ConcurrentQueue<string> Lines { get; } = [];

    /// <summary>The game's errors, and the engine's errors and warnings.</summary>
    public ConcurrentQueue<string> Errors { get; } = [];

    public void Dispose() => _redirection.Dispose();

    private void Note(bool isError, string text)
    {
        Lines.Enqueue(text);
        if (isError)
            Errors.Enqueue(text);
    }
}
