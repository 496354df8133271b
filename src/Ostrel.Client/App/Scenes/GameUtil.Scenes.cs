using Keel;
using Ostrel.Client.App;

namespace Ostrel.Client;

/// <remarks>This part changes scenes.</remarks>
public static partial class GameUtil
{
    /// <summary>
    /// A routine that goes to the hub or a battle by way of the transition scene. While a transition runs, only its target
    /// changes.
    /// </summary>
    public static IEnumerable<Wait> TranslateLevel(string toLevel)
    {
        MidScene.TransferToLevel = toLevel;
        if (MidScene.loadedMidScene) yield break;
        MidScene.loadedMidScene = true;
        SceneLoad load = SceneLoader.LoadScene(SceneLoader.Mid);
        yield return Wait.For(load);
        if (load.HasFailed) MidScene.loadedMidScene = false;
    }
}
