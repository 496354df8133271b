using Ostrel.Client.App;
using Ostrel.Server;

namespace Ostrel;

/// <summary>The server that plays with a player who names no other. It starts while the window opens.</summary>
internal sealed class OwnServer : IDisposable
{
    private readonly Task<LocalServer>? _starting;

    /// <param name="other">The address of the server to play on, or none for one of our own.</param>
    public OwnServer(string? other)
    {
        if (other is not null)
        {
            GameSettings.Current = GameSettings.Current with { Gate = other };
            return;
        }
        _starting = Task.Run(static () => LocalServer.Start());
        _starting.ContinueWith(static start => Util.SafeInvoke(() =>
        {
            if (start.IsFaulted) Log.Default.Error(start.Exception.GetBaseException());
            GameSettings.Current = GameSettings.Current with { Gate = start.IsFaulted ? "127.0.0.1" : start.Result.Address };
        }), TaskScheduler.Default);
    }

    public void Dispose()
    {
        if (_starting is { IsCompletedSuccessfully: true }) _starting.Result.Dispose();
    }
}
