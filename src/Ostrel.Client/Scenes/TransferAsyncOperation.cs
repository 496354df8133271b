using Keel;

namespace Ostrel.Client.Scenes;

/// <summary>Keeps the transition on the screen until a scene that loads more after its start is ready to be seen.</summary>
public sealed class TransferAsyncOperation
{
    public static TransferAsyncOperation Instance => Scope.Program.Get<TransferAsyncOperation>();

    /// <summary>What the scene still loads; set it when the scene is created, and call <see cref="LoadEnd"/> when all is there.</summary>
    public SceneLoad? Data { get; set; }

    public bool IsLoadingEnd { get; private set; } = true;

    public void LoadBegin() => (IsLoadingEnd, Data) = (false, null);

    public void LoadEnd() => (IsLoadingEnd, Data) = (true, null);
}
