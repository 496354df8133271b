using Keel;

namespace Ostrel.Client.Scenes;

/// <summary>How a scene that needs more than its own load tells the transition before it when the player may see it.</summary>
public sealed class TransferAsyncOperation
{
    public static TransferAsyncOperation Instance => Scope.Program.Get<TransferAsyncOperation>();

    /// <summary>What the scene still loads; set it when the scene is created, and call <see cref="LoadEnd"/> when all is there.</summary>
    public SceneLoad? Data { get; set; }

    public bool IsLoadingEnd { get; private set; } = true;

    public void LoadBegin() => (IsLoadingEnd, Data) = (false, null);

    public void LoadEnd() => (IsLoadingEnd, Data) = (true, null);
}
