using System.Globalization;
using Keel;
using Ostrel.Client;
using Ostrel.Client.Online;
using Ostrel.Client.Platform;
using Ostrel.Client.Scenes;
using Ostrel.Client.Ui;
using Ostrel.Server;
using Ostrel.Server.Accounts;
using Ostrel.Server.Store;

namespace Ostrel;

/// <summary>The server that plays with a player who names no other. It starts while the window opens.</summary>
internal sealed class OwnServer : IDisposable
{
    private Task<LocalServer> _starting = Start();

    /// <summary>Waits until the server has started.</summary>
    public LocalServer Server => _starting.Result;

    /// <summary>
    /// A routine that tells the game where the server is. If it can't start, the player reads why, and can try again.
    /// </summary>
    public IEnumerable<Wait> Announce()
    {
        yield return Wait.Until(() => _starting.IsCompleted);
        while (_starting.Exception is { } failure)
        {
            // A saved game that can't be opened is no fault of the program: where that came up tells nobody anything.
            Log.Default.Error(failure.GetBaseException() is SaveException save ? save.Message : failure.GetBaseException());
            foreach (Wait wait in Tell(() => Describe(failure.GetBaseException())))
                yield return wait;
            _starting = Start();
            yield return Wait.Until(() => _starting.IsCompleted);
        }
        if (Server.RestoredFrom is { } copied)
        {
            string date = copied.LocalDateTime.ToString("yyyy/MM/dd HH:mm", CultureInfo.InvariantCulture);
            foreach (Wait wait in Tell(() => Localized.Text("own_server_restored", date)))
                yield return wait;
        }
        GameSettings.Current = GameSettings.Current with { Gate = Server.Address, HasOwnServer = true };
        Server.World.Get<AccountOffice>().Adopt(AccountOffice.DeviceDomain, DeviceLogin.GetUUID());
    }

    /// <summary>Starts it again after <see cref="Dispose"/>; the game finds it where it was.</summary>
    public void Restart() => (_starting = Start()).Wait();

    public void Dispose()
    {
        if (_starting.IsCompletedSuccessfully)
            _starting.Result.Dispose();
    }

    /// <summary>Shows a message as soon as there are texts, and waits until the player has read it.</summary>
    private static IEnumerable<Wait> Tell(Func<string> text)
    {
        yield return Wait.Until(static () =>
            SceneLoader.loadedSceneName == SceneLoader.Loading && Engine.Current.Texts.Has("own_server_failed")
        );
        LoadingScreen.Instance.Hide();
        bool isRead = false;
        GameUtil.Alarm(text(), () => isRead = true, noCloseBg: true);
        yield return Wait.Until(() => isRead);
    }

    private static string Describe(Exception failure)
    {
        string file = new ServerSettings().Database;
        return (failure as SaveException)?.Problem switch
        {
            SaveProblem.Damaged => Localized.Text("own_server_damaged", file),
            SaveProblem.InUse => Localized.Text("own_server_in_use"),
            SaveProblem.DiskFull => Localized.Text("own_server_disk_full"),
            SaveProblem.NotWritable => Localized.Text("own_server_not_writable", file),
            _ => Localized.Text("own_server_failed", failure.Message),
        };
    }

    private static Task<LocalServer> Start() => Task.Run(static () => LocalServer.Start());
}
