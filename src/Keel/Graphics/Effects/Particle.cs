using System.Numerics;

namespace Keel;

public enum ParticleShape
{
    /// <summary>A billowing ball of smoke or fire.</summary>
    Puff,

    /// <summary>A soft, thin cloud.</summary>
    Mist,

    /// <summary>Water torn into jets and drops.</summary>
    Spray,

    /// <summary>A tongue of fire.</summary>
    Flame,

    /// <summary>A bright core that fades outwards: flashes, and sparks when stretched.</summary>
    Spot,

    /// <summary>Ends at the sea's surface.</summary>
    Bubble,

    /// <summary>A patch of foam. This shape and those after it lie flat on the sea, however high their emitter is.</summary>
    Foam,

    /// <summary>A wave that runs outwards.</summary>
    Ring,

    /// <summary>A soft stain: the light of a flash on the water, or oil.</summary>
    Stain,
}

/// <summary>How one particle started. Lengths and times are those of an effect of scale 1, unless they say otherwise.</summary>
internal struct Particle
{
    public Particles Emitter;
    public int Generation;

    /// <summary>In the world, or from the emitter if it follows that.</summary>
    public Vector3 Start;
    public Vector3 Direction;

    /// <summary>What the wind adds, in units a second.</summary>
    public Vector3 Drift;
    public double Born;

    /// <summary>In seconds of game time.</summary>
    public float Life;

    /// <summary>From -1 on the shady side of its cloud to 1 on the sunny one.</summary>
    public float Sunlit;
    public float Speed,
        Slowness,
        Scale,
        Size,
        Turn,
        Spin;

    /// <summary>0 to 1: when there are too many to draw, the high ones are left out first.</summary>
    public float Rank;

    /// <summary>Which of its shape's pictures it shows.</summary>
    public int Variant;

    public readonly bool IsOver(double now) => now - Born >= Life || Generation != Emitter.Generation;

    public readonly Vector3 PositionAt(float seconds)
    {
        float age = seconds / Slowness,
            drag = Emitter.Drag,
            thrown = drag > 0 ? (1 - MathF.Exp(-drag * age)) / drag : age,
            pulled = drag > 0 ? (age - thrown) / drag : age * age / 2;
        Vector3 position = Start + (Direction * (Speed * thrown) + Emitter.Pull * pulled) * Scale + Drift * seconds;
        return Emitter.Follows ? position + Emitter.Node.Position : position;
    }

    /// <param name="part">The part of its life that is over.</param>
    public readonly float RadiusAt(float part)
    {
        // Grows fast at first, then settles.
        float left = 1 - part,
            grown = (1 - left * left * left) * 0.6f + part * 0.4f;
        return Size * Scale * (1 + (Emitter.Growth - 1) * grown) / 2;
    }

    public readonly Color ColorAt(float part)
    {
        Color color = Emitter.EndColor is { } end ? Color.Mix(Emitter.StartColor, end, part) : Emitter.StartColor;
        Vector2 fade = Emitter.Fade;
        float rising = part < fade.X ? part / fade.X : 1,
            falling = part > fade.Y ? (1 - part) / (1 - fade.Y) : 1;
        return color.WithAlpha(color.A * rising * falling * falling * (3 - 2 * falling));
    }
}
