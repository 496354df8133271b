namespace Ostrel.Client.Scenes;

/// <summary>What concerns the change from one scene to another.</summary>
public static class SceneTopics
{
    public const string CloseBattleLoading = "DestroyBattleLoadingNotify";
}
