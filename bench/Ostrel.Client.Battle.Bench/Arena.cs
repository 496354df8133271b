/*
 * Sets up a whole game for benches, with built tables, a player database in memory and an engine
 * that is stepped by its caller. The constructor wires the services in order of need, Start loads
 * a battle and waits until the player's ship exists, and then Battle and Skirmish can be used.
 * Errors gathers what the game logs on the way.
 */
using Orvanta.Common.proto;
using Orvanta.Db;
using Ostrel.Client.App;
using Ostrel.Client.Tests;
using Ostrel.Client.Tests.Data;

namespace Ostrel.Client.Battle.Bench;

/// <summary>The game without window and server, with the real battle scene and screen. Each thread needs its own.</summary>
internal sealed class Arena : IDisposable
{
    private readonly Scope _scope = Scope.Begin();
    private readonly IDisposable _logRedirection;

    public Arena()
    {
        // Whenever this engine is made current, its scope is entered with it, so the two stay
        // together.
        Engine.MadeCurrent += _scope.Enter;
        _logRedirection = Log.RedirectTo((type, text) => Note(type == Log.LogType.Error, text));
        // The music is not built.
        Engine.Log.Write = (level, text) => Note(level != LogLevel.Info && !text.Contains("no SoundClip"), text);
        // The player's data lives in memory and ends with the arena, so benches leave no save
        // behind.
        DB.DbConfigs = [BuiltTables.Database, new DbConfig(GameDataManager.PlayerDataDB, ":memory:", Writable: true)];
        Sql.Client = BuiltTables.Statements;
        GameTables.Catalogue = BuiltTables.Catalogue;
        Engine.Assets.Files.AddFolder(ContentFolder.Find()).AddFolder(Path.Combine(BuiltTables.Folder, "sounds"), "sounds/");
        var clock = new EngineClock(Engine);
        // Must stand before the sound manager below, which is handed this object.
        Timeout.Lasting = new Timeout(clock);
        Util.Clock = new ZonedClock(clock);
        LanguageManager.Instance.Load();
        LanguageManager.Instance.SwitchLanguage("English");
        GameSoundManager.Instance = new GameSoundManager(Engine, new SoundScene(), ClientConfig.GetValue, Timeout.Lasting, new Random(1));
        UserData.Instance.Fill(new PlayerAuthResponse { Success = true, PlayerInfo = new PlayerInfo { Id = 1, Name = "Bench" }.ToBytes() });
        new Node("Main thread").Add<MainThread>();
        Engine.Assets.Template("LoadingScreen")!.Spawn();
    }

    public Engine Engine { get; } = new();

    public List<string> Errors { get; } = [];

    /// <summary>
    /// Looked up at each use, so after another Start it gives the battle of the new scene.
    /// </summary>
    public BattleManager Battle => Engine.Singles.Need<BattleManager>();

    public Skirmish Skirmish => Engine.Singles.Need<Skirmish>();

    public void Start(SkirmishSetup setup, int seed)
    {
        // One generator serves both, and it must be in place before Prepare and the loading, which
        // may already draw.
        Engine.Random = Util.Random = new Random(seed);
        setup.Prepare();
        Engine.Scenes.Load(setup.Map);
        SceneLoad screen = Engine.Scenes.Load(SceneLoader.Game, added: true);
        // Loading goes on while the engine plays, so it has to be stepped until the screen is done
        // and the ship is there. Errors go into the message because the cause usually shows up in
        // the log.
        if (!Engine.PlayUntil(() => screen.IsDone && GameShip.playerShip is not null))
            throw new InvalidOperationException($"{setup.Map} did not load: {string.Join('\n', Errors)}");
    }

    public void Dispose()
    {
        // The engine goes first, while its scope and the log redirection still stand, so errors
        // during its shutdown are still noted.
        Engine.Dispose();
        _scope.Dispose();
        _logRedirection.Dispose();
    }

    private void Note(bool isError, string text)
    {
        if (isError)
            Errors.Add(text);
    }
}
