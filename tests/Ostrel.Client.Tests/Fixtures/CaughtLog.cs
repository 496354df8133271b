using System.Collections.Concurrent;
using Keel;

namespace Ostrel.Client.Tests;

/// <summary>
/// Collects what the game and its engine log, on any thread. Disposing it fails the test if the game logged an error, or the
/// engine an error or a warning, that the test did not expect.
/// </summary>
public sealed class CaughtLog : IDisposable
{
    private readonly IDisposable _redirection;

    /// <summary>The tests build the sound effects, but not the music.</summary>
    private readonly List<string> _expected =
    [
        .. Directory
            .GetFiles(Path.Combine(ContentFolder.Find(), "sounds"), "*.score")
            .Select(score => $"no SoundClip '{Path.GetFileNameWithoutExtension(score)}'"),
    ];

    public CaughtLog() => _redirection = Log.RedirectTo((type, text) => Note(type == Log.LogType.Error, text));

    public ConcurrentQueue<string> Lines { get; } = [];

    /// <summary>Expected or not.</summary>
    public ConcurrentQueue<string> Errors { get; } = [];

    public IEnumerable<string> Unexpected => Errors.Where(error => !_expected.Exists(error.Contains)).Distinct();

    public void Watch(Engine engine) => engine.Log.Write = (level, text) => Note(level != LogLevel.Info, text);

    /// <summary>Errors that contain one of these texts do not fail the test.</summary>
    public void Expect(params string[] parts) => _expected.AddRange(parts);

    /// <summary>For a test that takes the server or the network away.</summary>
    public void ExpectLostLink() =>
        Expect(
            "reconnect servie",
            "Connection refused",
            "connect failed",
            "Request failed",
            "TryLogin service",
            "get server list failed",
            "login failed",
            "HttpRequestException",
            "An error occurred while sending the request",
            Constants.RequestTimeout
        );

    public void Dispose()
    {
        _redirection.Dispose();
        if (Unexpected.Any())
            Assert.Fail($"Unexpected errors were logged:\n{string.Join('\n', Unexpected.Take(10))}");
    }

    private void Note(bool isError, string text)
    {
        Lines.Enqueue(text);
        if (isError)
            Errors.Enqueue(text);
    }
}
