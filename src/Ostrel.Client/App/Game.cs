/*
 * Sets the game up on a given engine, in an order that later steps rely on: content files are
 * added first, since the lasting nodes spawn templates from the engine's assets, and the splash
 * scene is loaded last, when sound, map charts, scenery and the scene watcher are in place.
 */
using Keel;
using Ostrel.Client.Battle;
using Ostrel.Client.Hub;

namespace Ostrel.Client.App;

/// <summary>The game without its window: tests start it just as the program does.</summary>
public static class Game
{
    public static void Start(Engine engine)
    {
        // The scope is read once, here: whenever this engine is made current, the scope that was
        // current during Start is entered again.
        engine.MadeCurrent += Scope.Current.Enter;
        AddContent(engine.Assets.Files);
        AddLastingNodes(engine);
        GameSoundManager.Instance = new GameSoundManager(
            engine,
            Scope.Program.Get<SoundScene>(),
            ClientConfig.GetValue,
            Timeout.Lasting,
            Random.Shared
        );
        engine.Ui.ClickSound = "Click";
        MapChart.Register(engine);
        HarbourScenery.Prepare();
        SceneLoader.Watch(engine.Scenes);
        engine.Scenes.Load(SceneLoader.Splash);
    }

    private static void AddContent(ContentFiles files)
    {
        files.AddFolder(ContentFolder.Find(), isWanted: GameContent.IsOpened);
        string sounds = Path.Combine(Folders.Config, "sounds");
        // This folder is optional, and its files are added under the prefix "sounds/", without the
        // filter used above.
        if (Directory.Exists(sounds))
            files.AddFolder(sounds, "sounds/");
    }

    /// <summary>What lives as long as the game. Later ones use earlier ones.</summary>
    private static void AddLastingNodes(Engine engine)
    {
        new Node("Main thread").Add<MainThread>();
        engine.Assets.Template("LoadingScreen")!.Spawn();
        engine.Assets.Template("KeyboardFrame")!.Spawn();
        new Node("Game manager").Add<GameManager>();
        new Node("Quality").Add<AutoQualitySetter>().Node.KeepAcrossScenes();
        new Node("Session").Add<SessionHandlers>();
        Feature.StartAll();
        new Node("Player").Add<ServicePushHandlers>();
    }
}
