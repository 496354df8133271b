using System.Numerics;

namespace Keel;

/// <summary>
/// Smoke, fire, spray, sparks: many small pictures that fly out along the node's direction. Each one's way follows from its
/// start alone, so that unseen effects cost next to nothing.
/// </summary>
/// <remarks>The material's shader "smoke" draws round puffs that tear apart.</remarks>
public sealed class Particles : Drawable
{
    private Particle[] _particles = [];
    private int _first,
        _count;
    private Mesh? _mesh;
    private long _builtFor = -1;
    private double _startedAt;
    private float _owed;
    private bool _burstIsDue;

    public Particles() => Material = new Material("smoke") { Transparent = true, CastsShadow = false };

    /// <summary>Begins as soon as it is shown.</summary>
    public bool PlaysAtOnce { get; set; } = true;

    /// <summary>So many a second.</summary>
    public float Rate { get; set; } = 20;

    /// <summary>So many at the start.</summary>
    public int Burst { get; set; }

    /// <summary>Seconds for which new ones come; 0 is until it is stopped.</summary>
    public float Duration { get; set; }

    /// <summary>Seconds from the start to the first one.</summary>
    public float Delay { get; set; }

    /// <summary>The most that live at a time.</summary>
    public int Most { get; set; } = 200;

    /// <summary>Seconds that one lives, from and to.</summary>
    public Vector2 Life { get; set; } = new(1, 2);

    public Vector2 Speed { get; set; } = new(1, 2);

    /// <summary>Degrees by which they leave the node's direction; 180 is all ways.</summary>
    public float Spread { get; set; } = 20;

    /// <summary>They start within this distance of the node.</summary>
    public float StartRadius { get; set; }

    public Vector2 Size { get; set; } = new(1, 1.5f);

    /// <summary>Size at the end in that at the start.</summary>
    public float Growth { get; set; } = 2;

    /// <summary>Turns a second, to either side.</summary>
    public float Spin { get; set; } = 0.1f;

    /// <summary>How fast the air stops them: the part of the speed that is lost in the first moment, a second.</summary>
    public float Drag { get; set; }

    /// <summary>Units a second that are added each second: up for hot smoke, down for spray.</summary>
    public Vector3 Pull { get; set; }

    public Color StartColor { get; set; } = Color.White;

    public Color EndColor { get; set; } = Color.White.WithAlpha(0);

    /// <summary>Light of their own, in times their colour: 0 for smoke, several for fire.</summary>
    public float Glow
    {
        get => Material.Values.GetValueOrDefault("glow").X;
        set => Material.Set("glow", value);
    }

    public bool IsPlaying { get; private set; }

    /// <summary>True while it plays or some of its particles live.</summary>
    public bool IsAlive => IsPlaying || _count > 0;

    internal override bool InWorldSpace => true;

    internal override float Margin => Size.Y * MathF.Max(Growth, 1);

    internal override Mesh? MeshToDraw
    {
        get
        {
            if (_count == 0)
                return null;
            if (_builtFor != Engine.Time.FrameCount)
                Build();
            return _mesh;
        }
    }

    public void Play()
    {
        IsPlaying = true;
        _startedAt = Engine.Time.Now;
        _owed = 0;
        _burstIsDue = Burst > 0;
    }

    /// <summary>No new ones come; those that fly end their way.</summary>
    public void Stop() => IsPlaying = false;

    public void Clear() => _count = 0;

    protected override void OnShown()
    {
        base.OnShown();
        if (PlaysAtOnce)
            Play();
    }

    protected override void OnHidden()
    {
        base.OnHidden();
        Stop();
        Clear();
    }

    protected override void OnLateFrame()
    {
        double now = Engine.Time.Now;
        while (_count > 0 && now - At(0).Born >= At(0).Life)
            (_first, _count) = ((_first + 1) % _particles.Length, _count - 1);
        if (!IsPlaying)
            return;
        double played = now - _startedAt - Delay;
        if (played < 0)
            return;
        if (_burstIsDue)
        {
            _burstIsDue = false;
            for (int i = 0; i < Burst; i++)
                Spawn(now);
        }
        if (Duration > 0 && played > Duration)
        {
            IsPlaying = false;
            return;
        }
        float passed = Engine.Time.Delta;
        _owed = MathF.Min(_owed + Rate * passed, Most);
        for (; _owed >= 1; _owed--)
            Spawn(now - passed * (_owed - 1) / MathF.Max(Rate * passed, 1));
        if (Rate <= 0 && Duration <= 0)
            IsPlaying = false;
    }

    private ref Particle At(int index) => ref _particles[(_first + index) % _particles.Length];

    private void Spawn(double born)
    {
        if (_particles.Length != Most)
        {
            _particles = new Particle[Math.Max(Most, 1)];
            _first = _count = 0;
        }
        if (_count == _particles.Length)
            (_first, _count) = ((_first + 1) % _particles.Length, _count - 1);
        Random random = Random.Shared;
        float tilt = MathF.Sqrt(random.NextSingle()) * Spread * Angles.ToRadians,
            turn = random.NextSingle() * MathF.Tau;
        var way = new Vector3(MathF.Sin(tilt) * MathF.Cos(turn), MathF.Sin(tilt) * MathF.Sin(turn), MathF.Cos(tilt));
        Vector3 aside = StartRadius <= 0 ? Vector3.Zero : Ball(random) * StartRadius;
        Pose pose = Node.WorldPose;
        At(_count++) = new Particle
        {
            Start = pose.Position + Vector3.Transform(aside, pose.Rotation),
            Velocity = Vector3.Transform(way, pose.Rotation) * Between(Speed),
            Born = born,
            Life = MathF.Max(Between(Life), 0.01f),
            Size = Between(Size) * pose.Scale.X,
            Turn = random.NextSingle() * MathF.Tau,
            Spin = (random.NextSingle() * 2 - 1) * Spin * MathF.Tau,
            Seed = random.Next(1, 64),
        };

        float Between(Vector2 range) => range.X + (range.Y - range.X) * random.NextSingle();
    }

    private static Vector3 Ball(Random random)
    {
        Vector3 v;
        do v = new Vector3(random.NextSingle(), random.NextSingle(), random.NextSingle()) * 2 - Vector3.One;
        while (v.LengthSquared() > 1);
        return v;
    }

    private void Build()
    {
        _builtFor = Engine.Time.FrameCount;
        _mesh ??= new Mesh { Name = "Particles" };
        if (_mesh.Positions.Length != Most * 4)
            Quads.Resize(_mesh, Most);
        for (int i = 0; i < _count; i++)
        {
            ref Particle p = ref At(i);
            float age = (float)(Engine.Time.Now - p.Born),
                part = Math.Clamp(age / p.Life, 0, 0.999f);
            // With drag the way ends somewhere; without, it goes on for ever.
            float way = Drag > 0 ? (1 - MathF.Exp(-Drag * age)) / Drag : age;
            float pulled = Drag > 0 ? (age - way) / Drag : age * age / 2;
            Vector3 place = p.Start + p.Velocity * way + Pull * pulled;
            float size = p.Size * (1 + (Growth - 1) * MathF.Sqrt(part)) / 2;
            (float sin, float cos) = MathF.SinCos(p.Turn + p.Spin * age);
            Quads.Set(_mesh, i, place, new Vector2(cos, sin) * size, p.Seed + part, Color.Mix(StartColor, EndColor, part).ToRgba());
        }
        _mesh.Used = _count * 6;
        _mesh.Changed(_count * 4);
    }

    private struct Particle
    {
        public Vector3 Start,
            Velocity;
        public double Born;
        public float Life,
            Size,
            Turn,
            Spin;
        public int Seed;
    }
}
