using System.Text.Json.Nodes;
using Keel;

namespace Ostrel.Client.Scenes;

/// <summary>
/// The transition between the hub and the battles. It loads its target behind a picture, a tip and a percentage, and goes
/// when the target is ready to be seen.
/// </summary>
public sealed class MidScene : Component
{
    /// <summary>No target may keep the player waiting longer once it is loaded.</summary>
    private const double LongestWait = 10;

    /// <summary>Of the whole, per second: the percentage always runs through to 100.</summary>
    private const float FastestProgress = 2.5f;

    /// <summary>The part of the way that a scene's own load is; the rest is what it loads by itself.</summary>
    private const float LoadShare = 0.8f;

    private static readonly ProgramValue<bool> s_hideRadar = new();
    private static readonly ProgramValue<string> s_transferToLevel = new(SceneLoader.Main);
    private static readonly ProgramValue<bool> s_loadedMidScene = new();

    public Picture BgSprite = null!;

    /// <summary>Paths of the pictures of which one is shown; only that one is loaded.</summary>
    public List<string> Pictures = [];
    public Label TipsLabel = null!;
    public ProgressView ProgressBar = null!;

    private LastingLock? _lock;
    private SceneLoad? _load;
    private float _shown;

    /// <summary>The transition loads its target: no other sign of waiting is shown.</summary>
    public static bool HideRadar
    {
        get => s_hideRadar.Value;
        private set => s_hideRadar.Value = value;
    }

    /// <summary>The scene to load. It may be changed until its load begins.</summary>
    public static string TransferToLevel
    {
        get => s_transferToLevel.Value;
        set => s_transferToLevel.Value = value;
    }

    /// <summary>A transition is on the screen, or about to be.</summary>
    public static bool loadedMidScene
    {
        get => s_loadedMidScene.Value;
        internal set => s_loadedMidScene.Value = value;
    }

    private static bool IsReady => TransferAsyncOperation.Instance.IsLoadingEnd;

    private float Progress =>
        IsReady ? 1 : LoadShare * (_load?.Progress ?? 0) + (1 - LoadShare) * (TransferAsyncOperation.Instance.Data?.Progress ?? 0);

    public static string RandomTip() => Engine.Current.Texts[$"匹配提示_{Random.Shared.Next(CountTips()) + 1}"];

    protected override void OnCreated()
    {
        loadedMidScene = HideRadar = true;
        _lock = new LastingLock(this);
        Node.KeepAcrossScenes();
        BgSprite.Texture = Engine.Assets.Get<Texture>(Util.RandomItem(Pictures) ?? "");
        TipsLabel.Text = RandomTip();
    }

    protected override void OnStarted() => Run(Transfer());

    protected override void OnFrame()
    {
        _shown = Math.Min(_shown + Engine.Time.RealDelta * FastestProgress, Math.Max(_shown, Progress));
        ProgressBar.Value = _shown;
    }

    protected override void OnDestroyed()
    {
        _lock?.Dispose();
        loadedMidScene = HideRadar = false;
    }

    private IEnumerable<Wait> Transfer()
    {
        TransferAsyncOperation operation = TransferAsyncOperation.Instance;
        operation.LoadBegin();
        string level = TransferToLevel;
        _load = SceneLoader.LoadSceneAsync(level);
        yield return Wait.For(_load);
        if (_load.HasFailed)
        {
            operation.LoadEnd();
            Node.Destroy();
            ReturnToLogin();
            yield break;
        }
        if (level != SceneLoader.Main)
            yield return Wait.For(SceneLoader.LoadScene(SceneLoader.Game, added: true));

        // A scene that has more to load has said so by now.
        yield return Wait.Frame;
        double limit = Engine.Time.RealNow + LongestWait;
        yield return Wait.Until(() => IsReady || operation.Data is null || Engine.Time.RealNow > limit);
        operation.LoadEnd();
        // What the last scene left behind goes now, while nobody sees the picture stand still for it.
        Engine.Assets.UnloadUnused();
        yield return Wait.Until(() => _shown >= 1);

        HideRadar = false;
        NotificationCenter.DefaultCenter.Announce(HubTopics.SlideIn);
        TweenAlpha fade = Node.Need<TweenAlpha>();
        fade.Finished.Add(Node.Destroy);
        fade.Restart();
    }

    private void ReturnToLogin()
    {
        Engine.Scenes.SceneLoaded.AddOnce(static _ => GameUtil.Alarm("scene_failed", noCloseBg: true));
        ChannelManager.CloseConnection();
    }

    /// <summary>The option lists the tips; their texts are numbered from 1.</summary>
    private static int CountTips() =>
        Json.TryParse(ClientConfig.GetValue("tips_pvp_match")) switch
        {
            JsonObject { Count: > 0 } tips => tips.Count,
            JsonArray { Count: > 0 } tips => tips.Count,
            _ => 1,
        };
}
