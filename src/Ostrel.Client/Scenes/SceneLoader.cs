using Keel;

namespace Ostrel.Client.Scenes;

/// <summary>Every change of scene goes through here.</summary>
public static class SceneLoader
{
    /// <summary>The first thing that is seen.</summary>
    public const string Splash = "EmptyScene";

    /// <summary>Where the player logs in.</summary>
    public const string Loading = "LoadingScene";

    /// <summary>Where a new player chooses name and flag.</summary>
    public const string PickUpName = "PickUpNameScene";

    /// <summary>The hub.</summary>
    public const string Main = "MainScene";

    /// <summary>Added behind the hub; it outlasts the scenes that are entered from there.</summary>
    public const string Harbour = "UI_Backgroud";

    /// <summary>The map of the battles against the computer.</summary>
    public const string Campaign = "PVESelectMap";

    /// <summary>The battle screen, which is added to a sea map.</summary>
    public const string Game = "GameScene";

    /// <summary>Shown between the hub and a battle.</summary>
    internal const string Mid = "MidScene";

    /// <summary>The name of the scene that is loaded; added ones don't count.</summary>
    public static string loadedSceneName => Engine.Current.Scenes.Main.Name;

    /// <summary>Logs every scene that is loaded or unloaded.</summary>
    public static void Watch(SceneManager scenes)
    {
        scenes.SceneLoaded.Add(static scene => Log.Default.Info("Scene loaded: " + scene.Name));
        scenes.SceneUnloaded.Add(static scene => Log.Default.Info("Scene unloaded: " + scene.Name));
    }

    /// <summary>Loads a scene when this frame ends, in place of all others or added to them.</summary>
    public static SceneLoad LoadScene(string sceneName, bool added = false)
    {
        Log.Default.InfoFormat("Load scene, name={0}, added={1}", sceneName, added);
        return Engine.Current.Scenes.Load(sceneName, added);
    }

    /// <summary>Loads a scene over several frames; the load has its progress.</summary>
    public static SceneLoad LoadSceneAsync(string sceneName, bool added = false)
    {
        Log.Default.InfoFormat("Async load scene, name={0}, added={1}", sceneName, added);
        return Engine.Current.Scenes.LoadGradually(sceneName, added);
    }
}
