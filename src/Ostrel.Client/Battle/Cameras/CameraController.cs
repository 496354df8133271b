using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>
/// Lets a camera circle the node that carries this. Swipes turn the view, and walls push it closer. It can swing behind the
/// node, turn to a point, shake, and rise until it looks straight down.
/// </summary>
public sealed class CameraController : Component
{
    private const float StartPitch = 12,
        TopPitch = 90,
        TopDistance = 100,
        RiseSeconds = 0.4f,
        LookPerSecond = 4,
        ShakeSeconds = 0.2f;

    private float _yaw,
        _pitch,
        _swingVelocity,
        _risen,
        _riseVelocity;
    private bool _isSwiping,
        _isAutoRotate,
        _isGodPerspective,
        _isShaking;
    private Vector3? _lookedAt;

    /// <summary>What is moved; the main camera if nothing is named.</summary>
    public Node? target;

    /// <summary>The view is on a point so far above the node.</summary>
    public float targetHeight = 1.7f;

    public float distance = 12,
        minDistance = 0.6f,
        maxDistance = 20,
        offsetFromWall = 0.1f;

    /// <summary>Degrees by which a swipe over half the screen turns the view.</summary>
    public float xSpeed = 180,
        ySpeed = 180;

    public float yMinLimit = -80,
        yMaxLimit = 80;

    /// <summary>One bit for each layer that blocks the view.</summary>
    public uint collisionLayers = uint.MaxValue;

    /// <summary>The view swings behind the node while <see cref="SetAutoRotate"/> is on.</summary>
    public bool autoRotateToRear;

    /// <summary>Seconds by which that swing lags, and the most degrees that it turns in a second.</summary>
    public float angularSmoothLag = 0.2f,
        angularMaxSpeed = 60;

    /// <summary>The last move of the swipe, in halves of the screen.</summary>
    public Vector2 InputValue { get; private set; }

    private Gestures Gestures => Engine.Input.Gestures;

    private float OwnYaw => Angles.FromRotation(Node.Rotation).Y;

    /// <summary>A swipe switches it off.</summary>
    public void SetAutoRotate(bool isOn) => _isAutoRotate = isOn;

    public void SetIsGodPerspective(bool isOn) => _isGodPerspective = isOn;

    /// <summary>Turns the view the short way towards a point.</summary>
    public void LookatPoint(Vector3 position) => _lookedAt = position;

    public void ShakeCamera()
    {
        _isShaking = true;
        Unschedule(RestShakeCameraFlag);
        Schedule(RestShakeCameraFlag, after: ShakeSeconds);
    }

    public void RestShakeCameraFlag() => _isShaking = false;

    protected override void OnStarted() => (_yaw, _pitch) = (OwnYaw, Angles.FromRotation(Node.Rotation).X);

    protected override void OnShown()
    {
        Gestures.SwipeStarted.Add(HandleOn_SwipeStart);
        Gestures.Swiped.Add(HandleOn_Swipe);
        Gestures.SwipeEnded.Add(HandleOn_SwipeEnd);
    }

    protected override void OnHidden()
    {
        Gestures.SwipeStarted.Remove(HandleOn_SwipeStart);
        Gestures.Swiped.Remove(HandleOn_Swipe);
        Gestures.SwipeEnded.Remove(HandleOn_SwipeEnd);
    }

    protected override void OnLateFrame()
    {
        if (!target.Exists())
        {
            if (Engine.Graphics.MainCamera is not { } camera)
                return;
            (target, _yaw, _pitch) = (camera.Node, OwnYaw, StartPitch);
        }
        float passed = Engine.Time.Delta;
        _risen = Smoothing.Damp(_risen, _isGodPerspective ? 1 : 0, ref _riseVelocity, RiseSeconds, passed);
        if (autoRotateToRear && _isAutoRotate)
            RotateBehindTarget(passed);
        if (_lookedAt is { } point)
            TurnTo(point, passed);
        Place(target);
    }

    private void RotateBehindTarget(float passed)
    {
        float way = Angles.Difference(_yaw, OwnYaw),
            most = angularMaxSpeed * passed;
        _yaw += MathF.Abs(way) < 1 ? way : Math.Clamp(Smoothing.Damp(0, way, ref _swingVelocity, angularSmoothLag, passed), -most, most);
    }

    private void TurnTo(Vector3 point, float passed)
    {
        float way = Angles.Difference(_yaw, Angles.YawOf(point - Node.Position));
        _yaw += way * Smoothing.Part(LookPerSecond, passed);
        if (MathF.Abs(way) <= 0.01f)
            _lookedAt = null;
    }

    private void Place(Node camera)
    {
        _pitch = Math.Clamp(_pitch, yMinLimit, yMaxLimit);
        camera.Rotation = Angles.ToRotation(float.Lerp(_pitch, TopPitch, _risen), _yaw);
        Vector3 pivot = Node.Position + Vector3.UnitY * targetHeight,
            back = -camera.Forward;
        float wanted = float.Lerp(MathF.Min(distance, maxDistance), TopDistance, _risen);
        float free = Engine.Graphics.LineOfSight(pivot, pivot + back * wanted, collisionLayers) - offsetFromWall ?? wanted;
        camera.Position = pivot + back * MathF.Max(free, minDistance);
        if (_isShaking)
            camera.Position += new Vector3(Jolt(), 0, Jolt());

        static float Jolt() => (Random.Shared.NextSingle() * 2 - 1) / 3;
    }

    /// <summary>The left quarter of the screen belongs to the thumb that steers.</summary>
    private void HandleOn_SwipeStart(Swipe swipe) => _isSwiping = swipe.Start.X > Engine.Ui.WindowSize.X / 4;

    private void HandleOn_Swipe(Swipe swipe)
    {
        if (!_isSwiping)
            return;
        (InputValue, _isAutoRotate) = (swipe.Delta / (Engine.Ui.WindowSize / 2), false);
        _yaw += InputValue.X * xSpeed;
        _pitch -= InputValue.Y * ySpeed;
    }

    private void HandleOn_SwipeEnd(Swipe swipe) => (_isSwiping, InputValue) = (false, Vector2.Zero);
}
