using Keel;
using Orvanta.Common.Net.Service;
using Orvanta.Db;
using Ostrel.Client.App;
using Ostrel.Client.Shop;
using Ostrel.Client.Tests.Data;
using Ostrel.Client.Tutorials;
using Ostrel.Server;

namespace Ostrel.Client.Tests;

/// <summary>
/// The whole game without a window, on a machine of its own: it plays over real sockets with the local server, which a test
/// can end and start again.
/// </summary>
public sealed partial class PlayedGame : IDisposable
{
    public const string StartButton = "UI Root/ServerSelectionPanel(Clone)/Login/Start",
        NameButton = "UI Root/Panel/Name/Confirm";

    /// <summary>Real seconds; only a test that fails waits so long.</summary>
    private const double Patience = 60;

    private readonly string _folder = Directory.CreateTempSubdirectory("ostrel-game-").FullName;
    private readonly ServerSettings _serverSettings;

    public PlayedGame()
    {
        Folders.Config = BuiltTables.Folder;
        Folders.Data = _folder;
        DB.DbConfigs = [BuiltTables.Database with { Path = DB.OSTREL_SQLITE3_PATH }];
        Sql.Client = BuiltTables.Statements;
        Service.CommonService = BuiltTables.Commands;
        _serverSettings = new ServerSettings
        {
            Database = Path.Combine(_folder, "server.sqlite3"),
            Tables = BuiltTables.Folder,
            Time = Clock,
        };
        UseClock(Clock);
        ForgetWaitingWork();
        Server = LocalServer.Start(_serverSettings);
        Engine = Start();
    }

    public Engine Engine { get; private set; }

    public SharedClock Clock { get; } = new();

    public LocalServer? Server { get; private set; }

    /// <summary>Ends the program and starts it again.</summary>
    public void Restart()
    {
        EndProgram();
        Engine = Start();
    }

    public void EndServer()
    {
        Server?.Dispose();
        Server = null;
    }

    public void StartServer() => Server = LocalServer.Start(_serverSettings);

    public void PlayUntil(Func<bool> condition) =>
        Assert.True(Engine.PlayUntil(condition, Patience), $"nothing came in scene {Engine.Scenes.Main.Name}");

    /// <summary>Waits until a button can be seen, and clicks it.</summary>
    public void Click(string path)
    {
        PlayUntil(() => Engine.Scenes.Find(path) is not null && !Engine.Ui.Locks.IsLocked);
        Engine.Scenes.Find(path)!.Need<Button>().Click();
    }

    /// <summary>From the icon to the start button.</summary>
    public ServerSelectionPanel ReachLogin()
    {
        Engine.Play(seconds: 1.1);
        return Started<ServerSelectionPanel>(StartButton);
    }

    /// <summary>Waits until a new player is asked for his name.</summary>
    public NameAndNationPickUpBox ReachNaming() => Started<NameAndNationPickUpBox>(NameButton);

    /// <summary>From the icon past the start button, with consent to the terms.</summary>
    public void PressStart()
    {
        UserGuide consent = ReachLogin().UserGuide;
        consent.Terms.IsOn = consent.Privacy.IsOn = true;
        Click(StartButton);
    }

    /// <summary>From the icon to the hub.</summary>
    public void LogIn()
    {
        PressStart();
        ReachHub();
    }

    /// <summary>On from the start button; a new player takes the name that he is offered.</summary>
    public void ReachHub()
    {
        PlayUntil(() => SceneLoader.loadedSceneName != SceneLoader.Loading);
        if (SceneLoader.loadedSceneName == SceneLoader.PickUpName)
        {
            ReachNaming();
            Click(NameButton);
        }
        PlayUntil(() => SceneLoader.loadedSceneName == SceneLoader.Main && TransferAsyncOperation.Instance.IsLoadingEnd);
        // What is left of the transition waits for nobody, so it need not take real time.
        PlayUntil(() =>
        {
            Engine.Play(seconds: 0.1, frameLength: 0.1);
            return !MidScene.loadedMidScene;
        });
        AwaitServer();
    }

    public void Dispose()
    {
        EndProgram();
        EndServer();
        UseClock(TimeProvider.System);
        GameSettings.Current = new GameSettings();
        ClientConfig.Options = null;
        LoginManager.gameState = "0";
        ShopControl.LeftTagName = ShopControl.FocusGoodId = "";
        Directory.Delete(_folder, recursive: true);
    }

    /// <summary>The screen of a button, once the button shows and the screen has filled itself.</summary>
    private T Started<T>(string button)
        where T : Component
    {
        PlayUntil(() => Engine.Scenes.Find(button) is { ActiveInTree: true });
        Engine.Play(seconds: 0.05);
        return Engine.Scenes.Find(button)!.GetAbove<T>()!;
    }

    private static void UseClock(TimeProvider time)
    {
        Util.Clock = new ServerClock(time);
        SystemConfigManager.Instance = new SystemConfigManager(Util.Clock);
        UserData.Clear();
    }

    private void EndProgram()
    {
        Engine.Dispose();
        ForgetWaitingWork();
    }

    /// <summary>Timers and pushes of one game must not reach the next.</summary>
    private static void ForgetWaitingWork() =>
        (ThreadHelper.Instance, Timeout.Instance) = (new ThreadHelper(), new Timeout(TimeProvider.System));

    private Engine Start()
    {
        var engine = new Engine();
        engine.Preferences = new Preferences(engine.Log, Path.Combine(_folder, "preferences.json"));
        GameSettings.Current = new GameSettings { Gate = Server!.Address };
        Game.Start(engine);
        return engine;
    }
}
