using System.Numerics;
using Keel;

namespace Ostrel.Client.Scenes;

/// <summary>What the waiting overlay shows.</summary>
public enum LoadingType
{
    /// <summary>The turning radar.</summary>
    Indicator = 0,

    /// <summary>The last picture of the screen, held still.</summary>
    PauseScreen = 1,

    IndicatorAndPauseScreen = 2,
}

/// <summary>
/// Shows over any scene that the player has to wait, and blocks input meanwhile. A picture that holds still outlasts
/// the requests that are sent behind it.
/// </summary>
[Single]
public sealed class LoadingScreen : Component
{
    private const float DegreesPerSecond = 400;

    public Node Radar = null!;
    public Node Beam = null!;
    public Node InternetConnect = null!;
    public Node ReturnMainScenPanel = null!;
    public Picture ScreenTexture = null!;

    private LastingLock? _waitLock,
        _linkLock;
    private float _angle;
    private bool _isPaused;

    public static LoadingScreen Instance => Engine.Current.Singles.Need<LoadingScreen>();

    public void Show(LoadingType type)
    {
        Hide();
        if (type != LoadingType.Indicator)
            Pause(withRadar: type == LoadingType.IndicatorAndPauseScreen);
        else if (MidScene.HideRadar)
            return;
        else
            ShowRadar();
        _waitLock ??= new LastingLock(this);
    }

    public void ShowRadar()
    {
        Radar.Active = true;
        Radar.RestartTweens();
    }

    /// <summary>Ends the indicator; a picture that is held stays.</summary>
    public void Hide()
    {
        if (!_isPaused)
            End();
    }

    public void HidePauseScreen()
    {
        _isPaused = false;
        ScreenTexture.Node.Active = false;
        ScreenTexture.Texture = null;
        End();
    }

    /// <summary>Shows that the game is reconnecting to the server; the player can't do anything until then.</summary>
    public void NetConnectIndicator(bool show)
    {
        InternetConnect.Active = show;
        _linkLock?.Dispose();
        _linkLock = show ? new LastingLock(this) : null;
    }

    /// <summary>Offers the way back to the hub after something there went wrong.</summary>
    public void ShowWaringPanel()
    {
        if (SceneLoader.loadedSceneName != SceneLoader.Main)
            ReturnMainScenPanel.Active = true;
    }

    protected override void OnCreated() => Node.KeepAcrossScenes();

    protected override void OnStep()
    {
        _angle = (_angle - Engine.Time.StepLength * DegreesPerSecond) % 360;
        if (Radar.Active)
            Beam.LocalAngles = new Vector3(0, 0, _angle);
    }

    private void ReturenMainScene()
    {
        ReturnMainScenPanel.Active = false;
        SceneLoader.LoadScene(SceneLoader.Main);
    }

    private void Pause(bool withRadar)
    {
        _isPaused = true;
        if (withRadar)
            ShowRadar();
        else
            Radar.Active = false;
        Engine.Graphics.ReadScreen(picture =>
        {
            if (!_isPaused)
                return;
            ScreenTexture.Texture = picture;
            ScreenTexture.Node.Active = true;
        });
    }

    private void End()
    {
        _waitLock?.Dispose();
        _waitLock = null;
        Radar.Active = false;
    }
}
