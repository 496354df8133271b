using System.Data.Common;
using Keel;
using Ostrel.Client;
using Ostrel.Client.Platform;
using Ostrel.Client.Scenes;
using Ostrel.Client.Ui;
using Ostrel.Server;

namespace Ostrel;

/// <summary>The server that plays with a player who names no other. It starts while the window opens.</summary>
internal sealed class OwnServer : IDisposable
{
    private const string Failed = "own_server_failed",
        Damaged = "own_server_damaged";

    private Task<LocalServer> _starting = Start();

    /// <summary>Waits until the server has started.</summary>
    public LocalServer Server => _starting.Result;

    /// <summary>A routine that tells the game where the server is. If it can't start, the player is asked to try again.</summary>
    public IEnumerable<Wait> Announce()
    {
        yield return Wait.Until(() => _starting.IsCompleted);
        while (_starting.Exception is { } failure)
        {
            Log.Default.Error(failure.GetBaseException());
            yield return Wait.Until(static () => SceneLoader.loadedSceneName == SceneLoader.Loading && Engine.Current.Texts.Has(Failed));
            Task failed = _starting;
            LoadingScreen.Instance.Hide();
            string text = failure.GetBaseException() is DbException ? Localized.Text(Damaged, new ServerSettings().Database) : Failed;
            GameUtil.Alarm(text, () => _starting = Start(), noCloseBg: true);
            yield return Wait.Until(() => _starting != failed && _starting.IsCompleted);
        }
        GameSettings.Current = GameSettings.Current with { Gate = _starting.Result.Address, HasOwnServer = true };
    }

    /// <summary>Starts it again after <see cref="Dispose"/>; the game finds it where it was.</summary>
    public void Restart() => (_starting = Start()).Wait();

    public void Dispose()
    {
        if (_starting.IsCompletedSuccessfully)
            _starting.Result.Dispose();
    }

    private static Task<LocalServer> Start() => Task.Run(static () => LocalServer.Start());
}
