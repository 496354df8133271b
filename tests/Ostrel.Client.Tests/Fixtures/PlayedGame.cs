using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;
using Keel;
using Orvanta.Db;
using Ostrel.Client.App;
using Ostrel.Client.Battle;
using Ostrel.Client.Tests.Data;
using Ostrel.Client.Tutorials;
using Ostrel.Server;

namespace Ostrel.Client.Tests;

/// <summary>
/// The whole game without a window, on a machine of its own: it plays over real sockets with the local server, which a test
/// can end and start again. An unexpected error in the log fails the test.
/// </summary>
public sealed partial class PlayedGame : IDisposable
{
    public const string StartButton = "UI Root/ServerSelectionPanel(Clone)/Login/Start",
        NameButton = "UI Root/Panel/Name/Confirm";

    /// <summary>Real seconds; only a test that fails waits so long.</summary>
    private const double Patience = 180;

    /// <summary>What a test that gave up tells of its end.</summary>
    private const int MostTexts = 60,
        MostLines = 20;

    private readonly string _folder = Directory.CreateTempSubdirectory("ostrel-game-").FullName;
    private readonly SharedWorld _world;
    private Scope _scope;
    private Engine _engine;

    public PlayedGame()
        : this(new SharedWorld()) { }

    private PlayedGame(SharedWorld world)
    {
        _world = world;
        world.Games.Add(this);
        Start();
    }

    /// <summary>Reading it makes this the current game, the one that <c>Instance</c> and the like answer for.</summary>
    public Engine Engine
    {
        get
        {
            Enter();
            return _engine;
        }
    }

    public SharedClock Clock => _world.Clock;

    public CaughtLog Logged => _world.Logged;

    public LocalServer? Server => _world.Server;

    /// <summary>This game and the others on its server.</summary>
    public IReadOnlyList<PlayedGame> All => _world.Games;

    private static bool IsAtSchool => Lesson.Current is not null || SceneLoader.loadedSceneName == SceneLoader.PickUpName;

    /// <summary>Starts a game on another machine with the same server and clock, and makes it current. It ends with the first game.</summary>
    public PlayedGame AnotherGame() => new(_world);

    /// <summary>Makes this the current game. Every method of this class does so.</summary>
    public void Enter() => _engine.MakeCurrent();

    /// <summary>Ends the program and starts it again. What the relay had not read by then would be lost, so in a match it waits for that.</summary>
    public void Restart()
    {
        if (Battle is { IsBattleEnd: false } && HWManager.isInChannel)
            AwaitRelay();
        EndProgram();
        Start();
    }

    public void EndServer() => _world.EndServer();

    public void StartServer() => _world.StartServer();

    /// <summary>Plays all games on the server in real time, until the condition holds in this one.</summary>
    public void PlayUntil(Func<bool> condition, [CallerArgumentExpression(nameof(condition))] string what = "")
    {
        double played = Engine.Time.RealNow;
        if (Engine.PlayUntil(Holds, Patience))
            return;
        Assert.Fail(
            $"""
            Gave up in scene {Engine.Scenes.Main.Name} waiting for {what}
            {string.Join('\n', Logged.Unexpected.Take(3))}
            On the screen: {string.Join(" | ", Engine.Scenes.Find(UiRoot.Name)?.Texts().TakeLast(MostTexts) ?? [])}
            In the log: {string.Join('\n', Logged.Lines.TakeLast(MostLines))}
            """
        );

        bool Holds()
        {
            PlayOthers(_engine.Time.RealNow - played);
            played = _engine.Time.RealNow;
            return condition();
        }
    }

    /// <summary>Plays all games on the server frame by frame, as fast as they can. <c>Engine.Play</c> plays only this one.</summary>
    public void Play(double seconds, double frameLength = 1.0 / 60)
    {
        for (double left = seconds; left > 1e-9; left -= frameLength)
        {
            Engine.Play(Math.Min(left, frameLength), frameLength);
            PlayOthers(Math.Min(left, frameLength));
        }
    }

    /// <summary>Waits until a button can be seen, and clicks it.</summary>
    public void Click(string path)
    {
        PlayUntil(() => Engine.Scenes.Find(path) is { ActiveInTree: true } && !Engine.Ui.Locks.IsLocked, $"a click on {path}");
        Engine.Scenes.Find(path)!.Need<Button>().Click();
    }

    /// <summary>From the icon to the start button.</summary>
    public ServerSelectionPanel ReachLogin()
    {
        Engine.Play(seconds: 1.1);
        return Started<ServerSelectionPanel>(StartButton);
    }

    /// <summary>On from the start button: a new player leaves his first lessons, and is asked for his name.</summary>
    public NameAndNationPickUpBox ReachNaming()
    {
        PlayUntil(() => IsAtSchool);
        if (Lesson.Current is not null)
        {
            // A film may open the lesson, and keeps the menu shut.
            PlayUntil(() =>
            {
                if (Find<Cinema>() is { IsPlaying: true } film)
                    film.OnBtnJump();
                Find<LessonScreen>()?.OpenMenu();
                return Find<LessonMenu>() is not null;
            });
            Press<LessonMenu>("Skip");
        }
        return Started<NameAndNationPickUpBox>(NameButton);
    }

    /// <summary>From the icon past the start button, with consent to the terms.</summary>
    public void PressStart()
    {
        UserGuide consent = ReachLogin().UserGuide;
        consent.Terms.IsOn = consent.Privacy.IsOn = true;
        Click(StartButton);
    }

    /// <summary>From the icon to the hub, past the lessons and guides of a new player.</summary>
    public void LogIn()
    {
        if (Server is not null)
            Graduate();
        PressStart();
        ReachHub();
    }

    /// <summary>On from the start button; a new player leaves his first lessons, and takes the name that he is offered.</summary>
    public void ReachHub()
    {
        PlayUntil(() => IsAtSchool || SceneLoader.loadedSceneName == SceneLoader.Main);
        if (IsAtSchool)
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
        if (!_world.Games.Contains(this))
            return;
        while (_world.Games[0] == this && _world.Games.Count > 1)
            _world.Games[^1].Dispose();
        EndProgram();
        Directory.Delete(_folder, recursive: true);
        _world.Games.Remove(this);
        if (_world.Games is [var first, ..])
            first.Enter();
        else
            _world.Dispose();
    }

    /// <summary>The screen of a button, once the button shows and the screen has filled itself.</summary>
    private T Started<T>(string button)
        where T : Component
    {
        PlayUntil(() => Engine.Scenes.Find(button) is { ActiveInTree: true }, button);
        Engine.Play(seconds: 0.05);
        return Engine.Scenes.Find(button)!.GetAbove<T>()!;
    }

    private void PlayOthers(double seconds)
    {
        foreach (PlayedGame other in _world.Games)
            if (other != this)
                other._engine.Play(seconds, frameLength: seconds);
        Enter();
    }

    private void EndProgram()
    {
        _engine.Dispose();
        _scope.Dispose();
    }

    [MemberNotNull(nameof(_scope), nameof(_engine))]
    private void Start()
    {
        _scope = Scope.Begin();
        Folders.Config = BuiltTables.Folder;
        Folders.Data = _folder;
        DB.DbConfigs =
        [
            BuiltTables.Database with
            {
                Path = DB.OSTREL_SQLITE3_PATH,
            },
            new DbConfig(GameDataManager.PlayerDataDB, Path.Combine(_folder, "playerData.sqlite3"), Writable: true),
        ];
        Sql.Client = BuiltTables.Statements;
        Service.CommonService = BuiltTables.Commands;
        Util.Clock = new ZonedClock(Clock);
        GameSettings.Current = new GameSettings { Gate = Server!.Address };
        // Other players draw other names.
        Util.Random = new Random(_world.Games.IndexOf(this));
        _engine = new Engine { Random = Util.Random };
        _engine.Assets.MayCollect = false;
        Logged.Watch(_engine);
        _engine.Preferences = new Preferences(_engine.Log, Path.Combine(_folder, "preferences.json"));
        Game.Start(_engine);
    }
}
