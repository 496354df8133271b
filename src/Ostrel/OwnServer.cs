using Ostrel.Client.App;
using Ostrel.Server;

namespace Ostrel;

/// <summary>The server that plays with a player who names no other. It starts while the window opens.</summary>
internal sealed class OwnServer : IDisposable
{
    private readonly Task<LocalServer> _starting = Task.Run(static () => LocalServer.Start());

    public OwnServer()
    {
        _starting.ContinueWith(static start => Util.SafeInvoke(() =>
        {
            if (start.IsFaulted) Log.Default.Error(start.Exception.GetBaseException());
            GameSettings.Current = GameSettings.Current with { Gate = start.IsFaulted ? "127.0.0.1" : start.Result.Address };
        }), TaskScheduler.Default);
    }

    public void Dispose()
    {
        if (_starting.IsCompletedSuccessfully) _starting.Result.Dispose();
    }
}
