/*
 * Samples the link and the frame counter every half second of a PVP match, and rewrites the label
 * only when a value differs from the last one shown.
 */
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Shows the round trip to the battle server during a match, and the frame rate where the game manager asks for it.</summary>
public sealed class PingLabel : Component
{
    private const double Period = 0.5;

    private Label _label = null!;
    private (int Ping, int Fps, bool IsUp) _shown = (-1, 0, false);
    private (long Frames, double At) _counted;

    protected override void OnStarted()
    {
        _label = Node.Need<Label>();
        if (BattleManager.Mode == BattleManager.BattleMode.PVP)
            Schedule(Refresh, after: Period, every: Period);
    }

    private void Refresh()
    {
        EngineTime time = Engine.Time;
        // Frames since the last sample over the real time passed: 30 frames in 0.5 seconds give
        // 60.
        int fps = GameManager.ShareManager().ShowFPS ? (int)((time.FrameCount - _counted.Frames) / (time.RealNow - _counted.At)) : 0;
        _counted = (time.FrameCount, time.RealNow);
        (int ping, bool isUp) = (HWManager.ping, HWManager.isConnected);
        // A lost link shows at any ping, a working one only above the configured minimum.
        _label.Enabled =
            BattleManager.Current is { IsBattleEnd: false, GamePrepareFinished: true }
            && (!isUp || ping > SwitchManager.Instance.ShowMinPing);
        if (_shown == (ping, fps, isUp))
            return;
        _shown = (ping, fps, isUp);
        _label.Text = (isUp ? $"Ping: {Math.Max(ping, 1)}" : Engine.Texts["NetworkBad"]) + (fps > 0 ? $"     FPS: {fps}" : "");
        // A ping of 60 is still green, 61 to 200 is yellow, and 201 or a lost link is red.
        _label.Color =
            !isUp || ping > 200 ? new Color(1, 0, 0)
            : ping > 60 ? new Color(1, 0.922f, 0.016f)
            : new Color(0, 1, 0);
    }
}
