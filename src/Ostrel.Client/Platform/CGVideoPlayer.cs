using Keel;

namespace Ostrel.Client.Platform;

/// <summary>The opening picture over the whole window, without music, until it has run through or is touched.</summary>
public sealed class CGVideoPlayer : Component
{
    private Action? _callback;

    /// <param name="callback">Runs afterwards, also when there was nothing to show.</param>
    public static void Play(Action? callback)
    {
        if (UiRoot.Open<CGVideoPlayer>("CGVideoPlayer") is { } player)
        {
            player._callback = callback;
            return;
        }
        Log.Default.Warn("the opening picture can't be shown here");
        callback?.Invoke();
    }

    protected override void OnShown() => GameSoundManager.Instance.PauseBGM(true);

    protected override void OnHidden() => GameSoundManager.Instance.PauseBGM(false);

    private void End()
    {
        Node.Destroy();
        _callback?.Invoke();
    }
}
