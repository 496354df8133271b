using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>
/// Takes the camera from the player for a film between letterbox bars. However the film ends, camera, displays and helm come back in
/// one place.
/// </summary>
public sealed class Cinema : Component
{
    private const float JumpFade = 0.7f,
        DarkSeconds = 0.5f,
        BarSeconds = 0.5f,
        CircleHeight = 0.3f;

    public Widget AnimationTop = null!,
        AnimationBottom = null!,
        Black = null!;

    /// <summary>Takes the clicks, and holds the skip button.</summary>
    public Node Stage = null!;

    public float BarHeight = 190;

    private Routine? _film;
    private Action? _ended;
    private GameShip? _held;
    private Pose _rest;
    private float _bars;

    public bool IsPlaying => _ended is not null;

    public Node Eye => Rig.FreeCamera.Eye.Node;

    private GameCameraController Rig => Engine.Singles.Need<GameCameraController>();

    private ScriptOverlay Overlay => Node.GetAbove<ScriptOverlay>()!;

    /// <summary>A film that still runs is skipped first.</summary>
    /// <param name="ended">Runs once, after the last step or a skip.</param>
    public void Play(IEnumerable<Wait> steps, Action ended)
    {
        while (IsPlaying)
            OnBtnJump();
        (_ended, _rest, Stage.Active) = (ended, Eye.LocalPose, true);
        Overlay.HideDisplays(this);
        _held = GameShip.playerShip;
        _held?.HoldMove(this);
        _film = Run(Show(steps));
    }

    public void OnBtnJump()
    {
        Action? ended = _ended;
        Stop();
        ended?.Invoke();
    }

    /// <summary>Ends the film without telling its owner.</summary>
    public void Stop()
    {
        if (!IsPlaying)
            return;
        _film?.Stop();
        _film = null;
        _ended = null;
        Stage.Active = false;
        Black.Alpha = 0;
        Eye.LocalPose = _rest;
        Rig.SetEnable(!Rig.IsCarrierView);
        Overlay.ShowDisplays(this);
        _held?.HoldMove(this, isHeld: false);
        NotificationCenter.DefaultCenter.Announce(SSControlPanel.CameraMovieEnd);
    }

    /// <summary>Fades to black, moves the camera, and fades back in.</summary>
    /// <param name="rotation">Null keeps the camera's.</param>
    public IEnumerable<Wait> MoveCameraToTargetPoint(Vector3 position, Quaternion? rotation, float fadeSeconds = JumpFade) =>
        Cut(() => (Eye.Position, Eye.Rotation) = (position, rotation ?? Eye.Rotation), fadeSeconds);

    /// <summary>Cuts to a ship, and flies around her.</summary>
    /// <param name="from">Degrees clockwise from the ship's bow.</param>
    /// <param name="lengths">The distance, in lengths of the ship.</param>
    public IEnumerable<Wait> Circle(GameShip ship, float from, float to, float lengths, float seconds)
    {
        return MoveCameraToTargetPoint(PlaceAt(0), ViewAt(0)).Concat(Over(seconds, Fly));

        void Fly(float part) => (Eye.Position, Eye.Rotation) = (PlaceAt(part), ViewAt(part));

        Vector3 PlaceAt(float part)
        {
            var away = Vector3.Transform(ship.Node.Forward with { Y = 0 }, Angles.ToRotation(0, float.Lerp(from, to, part)));
            return ship.Node.Position + (away + Vector3.UnitY * CircleHeight) * (lengths * ship.ShipLength);
        }

        Quaternion ViewAt(float part) => Angles.LookAlong(ship.Node.Position + Vector3.UnitY - PlaceAt(part));
    }

    /// <summary>Calls back in every frame with the part of the time that has passed, last with 1.</summary>
    public IEnumerable<Wait> Over(float seconds, Action<float> apply)
    {
        for (float passed = 0; passed < seconds; passed += Engine.Time.Delta)
        {
            apply(passed / seconds);
            yield return Wait.Frame;
        }
        apply(1);
    }

    protected override void OnFrame()
    {
        float bars = Math.Clamp(_bars + (IsPlaying ? 1 : -1) * Engine.Time.RealDelta / BarSeconds, 0, 1);
        if (bars == _bars)
            return;
        _bars = bars;
        AnimationTop.Height = AnimationBottom.Height = BarHeight * bars * (2 - bars);
        AnimationTop.Node.Active = AnimationBottom.Node.Active = bars > 0;
    }

    private IEnumerable<Wait> Show(IEnumerable<Wait> steps)
    {
        bool isInTelescope = Rig.CurState == GameCameraController.StateType.sniper;
        NotificationCenter.DefaultCenter.Announce(SniperTopics.Close);
        yield return Wait.Seconds(isInTelescope ? 2.5 : 1);
        Rig.SetEnable(false);
        foreach (Wait wait in steps.Concat(Cut(ReturnToRig, JumpFade)))
            yield return wait;
        OnBtnJump();
    }

    /// <summary>In the dark, so that the rig has caught up with the ship when the picture is back.</summary>
    private void ReturnToRig()
    {
        Eye.LocalPose = _rest;
        Rig.SetEnable(!Rig.IsCarrierView);
    }

    private IEnumerable<Wait> Cut(Action inTheDark, float fadeSeconds)
    {
        foreach (Wait wait in Over(fadeSeconds, part => Black.Alpha = part))
            yield return wait;
        inTheDark();
        yield return Wait.Seconds(DarkSeconds);
        foreach (Wait wait in Over(fadeSeconds, part => Black.Alpha = 1 - part))
            yield return wait;
    }
}
