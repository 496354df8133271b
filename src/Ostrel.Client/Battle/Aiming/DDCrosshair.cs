using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>
/// A circle of dots that widens while a ship changes speed or course, and sweeps from red through yellow to green as her guns reload.
/// The battle screen shows <see cref="GunCrosshair"/> instead, since a shell's spread does not depend on the ship's motion.
/// </summary>
public sealed class DDCrosshair : Component
{
    private const int DotCount = 36;
    private const float LeastScale = 0.5f,
        GreatestScale = 4,
        LeastRadius = 8,
        GreatestRadius = 112,
        FollowPerSecond = 13;

    /// <summary>The height of the rest position above the middle, as a part of the screen's height.</summary>
    public float PositonOffset = 0.1f;
    public float AimTargetUpOffset;
    public Node? Target;
    public GameShip? Ship;

    private readonly List<Sprite> _dots = [];
    private float _scale = LeastScale;
    private Vector3 _lastVelocity;
    private Routine? _sweep;

    public float GetScaleFactor() => _scale;

    public void ZoomInWhenGunFire() => _scale = 0.7f * GreatestScale;

    /// <summary>Ignored while a sweep runs.</summary>
    public void ShowGunCD(float seconds) => _sweep ??= Run(Sweep(seconds));

    public void ClearGunCD()
    {
        _sweep?.Stop();
        _sweep = null;
        Paint("ally");
    }

    protected override void OnCreated()
    {
        for (int i = 0; i < DotCount; i++)
            _dots.Add(new Node("Dot", Node).Add<Sprite>(static dot => (dot.Name, dot.Size) = ("CrosshairDot", new Vector2(12))));
    }

    protected override void OnShown() => ClearGunCD();

    protected override void OnLateFrame()
    {
        float seconds = Engine.Time.Delta;
        if (Ship.Exists() && Ship.maxAcceleration > 0)
        {
            float growth = 2 * Vector3.Distance(Ship.Body.Velocity, _lastVelocity) / Ship.maxAcceleration;
            _scale = Math.Clamp(_scale + growth - seconds, Math.Clamp(Ship.maxGunAccuracy, LeastScale, GreatestScale), GreatestScale);
            _lastVelocity = Ship.Body.Velocity;
        }
        float radius = float.Lerp(LeastRadius, GreatestRadius, (_scale - LeastScale) / (GreatestScale - LeastScale));
        for (int i = 0; i < DotCount; i++)
        {
            (float sin, float cos) = MathF.SinCos(MathF.Tau * i / DotCount);
            _dots[i].Node.LocalPosition = new Vector3(cos, sin, 0) * -radius;
        }
        Vector2 wanted = Target.Exists()
            ? HudPoint.Of(Target.Position + Vector3.UnitY * AimTargetUpOffset).Position
            : Vector2.UnitY * (PositonOffset * Screen.DefaultHeight);
        Node.Position = Vector3.Lerp(Node.Position, new Vector3(wanted, 0), Smoothing.Part(FollowPerSecond, seconds));
    }

    private IEnumerable<Wait> Sweep(float seconds)
    {
        Paint("enemy");
        double start = Engine.Time.Now;
        for (int done = 1; done <= DotCount; done++)
        {
            _dots[^done].Color = Engine.Assets.Style.Color("accent");
            while (Engine.Time.Now < start + seconds * done / DotCount)
                yield return Wait.Frame;
        }
        ClearGunCD();
    }

    private void Paint(string color)
    {
        foreach (Sprite dot in _dots)
            dot.Color = Engine.Assets.Style.Color(color);
    }
}
