using System.Numerics;

namespace Keel;

/// <summary>
/// Emits smoke, fire, spray or sparks along its node's direction. A particle's path follows from its start alone, so nothing is
/// simulated: the particles wait in the <see cref="ParticleField"/> until a camera asks where they are.
/// </summary>
/// <remarks>The node's scale along y scales the whole effect. A larger effect also runs more slowly, as large things do.</remarks>
public sealed class Particles : Component
{
    private const float GoldenRatio = 0.618034f;

    private double _startedAt,
        _aliveUntil;
    private Vector3? _lastPosition;
    private float _owed;
    private int _emitted;
    private bool _burstIsDue;

    public ParticleShape Shape { get; set; }

    /// <summary>Begins as soon as it is shown.</summary>
    public bool PlaysAtOnce { get; set; } = true;

    /// <summary>So many a second.</summary>
    public float Rate { get; set; }

    /// <summary>So many at the start.</summary>
    public int Burst { get; set; }

    /// <summary>Seconds for which new ones come; 0 is until it is stopped.</summary>
    public float Duration { get; set; }

    /// <summary>Seconds from the start to the first one.</summary>
    public float Delay { get; set; }

    /// <summary>Seconds that one lives, from and to.</summary>
    public Vector2 Life { get; set; } = new(1, 2);

    public Vector2 Speed { get; set; }

    /// <summary>Degrees by which they leave the node's direction at most; 180 is all ways.</summary>
    public float Spread { get; set; } = 20;

    /// <summary>Degrees by which they leave it at least: makes a crown or a ring.</summary>
    public float Hollow { get; set; }

    /// <summary>They start within this distance of the node.</summary>
    public float StartRadius { get; set; }

    /// <summary>They start within a box of this size around the node.</summary>
    public Vector3 StartBox { get; set; }

    public Vector2 Size { get; set; } = new(1, 1.5f);

    /// <summary>Size at the end relative to that at the start.</summary>
    public float Growth { get; set; } = 2;

    /// <summary>Above 0 they point the way they were thrown, and are so many times longer than wide.</summary>
    public float Stretch { get; set; }

    /// <summary>Turns a second, to either side.</summary>
    public float Spin { get; set; } = 0.05f;

    /// <summary>How fast the air stops them: the speed falls to a third within 1 / drag seconds.</summary>
    public float Drag { get; set; }

    /// <summary>Units a second that are added each second: up for hot smoke, down for spray.</summary>
    public Vector3 Pull { get; set; }

    /// <summary>How much of the sea's wind carries them along, 0 to 1.</summary>
    public float Windage { get; set; }

    /// <summary>They move with the node in place of staying behind it.</summary>
    public bool Follows { get; set; }

    /// <summary>Those that fly live on when the node is switched off or destroyed.</summary>
    public bool Lingers { get; set; }

    public Color StartColor { get; set; } = Color.White;

    /// <summary>The colour at the end of a life; null keeps the first.</summary>
    public Color? EndColor { get; set; }

    /// <summary>The parts of a life at which fading in is over and fading out begins.</summary>
    public Vector2 Fade { get; set; } = new(0, 0.4f);

    /// <summary>Above 0 they are not lit but add light of their own, so many times their colour.</summary>
    public float Glow { get; set; }

    /// <summary>The part of its life for which a particle burns, cooling from white through orange to its own colour.</summary>
    public float Burns { get; set; }

    public bool IsPlaying { get; private set; }

    /// <summary>True while it plays or some of its particles may live.</summary>
    public bool IsAlive => IsPlaying || Engine.Time.Now < _aliveUntil;

    /// <summary>Particles of an earlier generation were cleared.</summary>
    internal int Generation { get; private set; }

    public void Play()
    {
        IsPlaying = true;
        _startedAt = Engine.Time.Now;
        _owed = _emitted = 0;
        _lastPosition = null;
        _burstIsDue = Burst > 0;
    }

    /// <summary>No new ones come; those that fly end their way.</summary>
    public void Stop() => IsPlaying = false;

    public void Clear()
    {
        Generation++;
        _aliveUntil = 0;
    }

    /// <summary>
    /// Emits one whole run, as if the world's origin stood at a pose. One emitter, which need not be shown, so serves any number of
    /// explosions at a time.
    /// </summary>
    public void Emit(in Pose origin)
    {
        if (!Engine.Graphics.IsDrawn)
            return;
        Pose pose = Node.WorldPose.Within(origin);
        float slowness = Slowness(pose);
        double start = Engine.Time.Now + Delay * slowness;
        _emitted = 0;
        for (int i = 0; i < Burst; i++)
            Spawn(pose, start);
        for (int i = 0; i < Rate * Duration; i++)
            Spawn(pose, start + i / Rate * slowness);
    }

    protected override void OnShown()
    {
        if (PlaysAtOnce)
            Play();
    }

    protected override void OnHidden()
    {
        Stop();
        if (!Lingers)
            Clear();
    }

    protected override void OnLateFrame()
    {
        if (!IsPlaying)
            return;
        Pose pose = Node.WorldPose;
        Vector3 before = _lastPosition ?? pose.Position;
        _lastPosition = pose.Position;
        double now = Engine.Time.Now,
            played = now - _startedAt - Delay;
        if (played < 0)
            return;
        if (_burstIsDue)
        {
            _burstIsDue = false;
            for (int i = 0; i < Burst; i++)
                Spawn(pose, now);
        }
        if (Duration > 0 ? played > Duration : Rate <= 0)
        {
            IsPlaying = false;
            return;
        }
        float delta = Engine.Time.Delta;
        for (_owed += Rate * delta; _owed >= 1; _owed--)
        {
            // Each starts where the node was at its moment, or a trail would come in clumps at a low frame rate.
            float ago = (_owed - 1) / Rate;
            Spawn(
                Follows || ago <= 0 ? pose : pose with { Position = Vector3.Lerp(pose.Position, before, MathF.Min(ago / delta, 1)) },
                now - ago
            );
        }
    }

    private static float Slowness(in Pose pose) => MathF.Cbrt(pose.Scale.Y);

    private static float Between(Vector2 range) => float.Lerp(range.X, range.Y, Random.Shared.NextSingle());

    private static Vector3 InCube() =>
        new Vector3(Random.Shared.NextSingle(), Random.Shared.NextSingle(), Random.Shared.NextSingle()) * 2 - Vector3.One;

    private static Vector3 InBall()
    {
        Vector3 v;
        do v = InCube();
        while (v.LengthSquared() > 1);
        return v;
    }

    private void Spawn(in Pose pose, double born)
    {
        float slowness = Slowness(pose);
        _aliveUntil = Math.Max(_aliveUntil, born + Life.Y * slowness);
        GraphicsWorld world = Engine.Graphics;
        if (!world.IsDrawn)
            return;
        float cos = Between(new Vector2(MathF.Cos(Hollow * Angles.ToRadians), MathF.Cos(Spread * Angles.ToRadians))),
            sin = MathF.Sqrt(MathF.Max(1 - cos * cos, 0));
        (float y, float x) = MathF.SinCos(Random.Shared.NextSingle() * MathF.Tau);
        Vector3 start = pose.ToOutside(InBall() * StartRadius + InCube() * StartBox / 2);
        world.Particles.Add(
            new Particle
            {
                Emitter = this,
                Generation = Generation,
                Start = Follows ? start - Node.Position : start,
                Direction = Vector3.Transform(new Vector3(x * sin, y * sin, cos), pose.Rotation),
                Speed = Between(Speed),
                Sunlit = Vector3.Dot(Vector3.Transform(new Vector3(x, y, 0), pose.Rotation), world.Sky?.Light.Source ?? Vector3.Zero),
                Drift = (world.Sea?.Breeze ?? Vector3.Zero) * Windage,
                Born = born,
                Life = MathF.Max(Between(Life), 0.01f) * slowness,
                Slowness = slowness,
                Scale = pose.Scale.Y,
                Size = Between(Size),
                Turn = Random.Shared.NextSingle() * MathF.Tau,
                Spin = Between(new Vector2(-Spin, Spin)) * MathF.Tau,
                // Spread evenly, and the first of a run is the last to be left out.
                Rank = _emitted++ * GoldenRatio % 1,
                Variant = Random.Shared.Next(4),
            }
        );
    }
}
