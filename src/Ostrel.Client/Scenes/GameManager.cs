using Keel;
using Orvanta.Common.Net;

namespace Ostrel.Client.Scenes;

/// <summary>Enters the game after a login, and changes its scenes. It lives as long as the program.</summary>
[Single]
public sealed partial class GameManager : Component
{
    /// <summary>The ping display of a match also shows the frame rate.</summary>
    public bool ShowFPS;

    /// <summary>The server's time when the program started.</summary>
    public DateTime GameBegainTime { get; private set; }

    /// <summary>The server's day whose tasks are shown.</summary>
    public DateTime TaskRefreshBeginTime { get; set; }

    /// <summary>The ways into the shop ask this first.</summary>
    public bool IsOpenShop => GameSettings.Current.IsOpenShop;

    public string OstRelSqliteKey => GameSettings.Current.OstRelSqliteKey;

    public static GameManager ShareManager() => Engine.Current.Singles.Need<GameManager>();

    /// <summary>Goes to the hub, unless a feature takes the player elsewhere first; what it needs besides comes while the scenes change.</summary>
    public void StartGame()
    {
        foreach (Feature feature in Feature.All)
            feature.OnConnected();
        if (Feature.All.Any(static feature => feature.GoElsewhereFirst()))
            return;
        foreach (Feature feature in Feature.All)
            feature.OnEnteringGame();
        ReturnToPort();
    }

    /// <summary>Fetches the player's fleet, if he has one.</summary>
    public void GetPlayerFleetInfo() =>
        OnlineManager.ServiceConnection.RequestAsync(
            Commands.Player.GetFleet,
            UserData.Instance.Info!.Id,
            player =>
            {
                if (player.Id == 0)
                    UserData.Instance.FleetInfo = null;
                else
                    OnlineManager.InitFleet(player.Id);
            },
            static (code, what) =>
            {
                // It is asked for again whenever the link is back.
                if (!code.IsLost())
                    ShareManager().ErrorCallback(code, what);
            }
        );

    public void ErrorCallback(Error ret, object? error)
    {
        LoadingScreen.Instance.Hide();
        AddStaticMessageBox(error?.ToString() ?? ret.ToString());
    }

    /// <summary>Returns to the hub behind a picture that holds still.</summary>
    public IEnumerable<Wait> AsyncLoadingMainScene()
    {
        LoadingScreen.Instance.Show(LoadingType.PauseScreen);
        yield return Wait.For(SceneLoader.LoadSceneAsync(SceneLoader.Main));
        GetPlayerFleetInfo();
    }

    /// <summary>Changes between the hub and the battles.</summary>
    public void TranslateLevel(string toLevel) => Run(GameUtil.TranslateLevel(toLevel));

    public void ReturnToPort() => TranslateLevel(SceneLoader.Main);

    public void LoadBattleScene(string levelName) => TranslateLevel(levelName);

    protected override void OnCreated()
    {
        Node.KeepAcrossScenes();
        GameBegainTime = TaskRefreshBeginTime = OnlineManager.ServerNow;
    }

    protected override void OnDestroyed()
    {
        Log.Default.Info("Game is quitting, closing all network connections...");
        OnlineManager.Clear();
        DB.ReleaseAllDb();
    }

    /// <summary>The clock may be off after the machine slept.</summary>
    private void OnApplicationPause(bool isPaused)
    {
        if (isPaused || SceneLoader.loadedSceneName is SceneLoader.Splash or SceneLoader.Loading)
            return;
        if (OnlineManager.ServiceConnection is not { IsConnected: true, Connection: var link })
            return;
        InputLock? wait = OnlineManager.ShareManager().IsInMatch ? null : Engine.Ui.Locks.Take(this);
        long sent = Util.Clock.UnixNow;
        OnlineManager.ServiceConnection.RequestAsync(
            Commands.System.Timestamp,
            sent,
            server =>
            {
                wait?.Dispose();
                // After a lost link this answers an old question, and the clock was measured with the new one.
                if (OnlineManager.ServiceConnection.Connection == link)
                    OnlineManager.ShareManager().SetClock(server, sent);
            },
            (_, _) => wait?.Dispose()
        );
    }
}
