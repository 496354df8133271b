using System.Numerics;

namespace Keel;

/// <summary>A particle as one picture shows it.</summary>
internal struct SeenParticle
{
    /// <summary>Its place in the field.</summary>
    public int Index;
    public Vector3 Position;
    public float Radius,
        Age;
    public Color Color;

    /// <summary>The part of the picture that it covers.</summary>
    public float Coverage;
}

/// <summary>
/// Chooses the particles that a picture shows, from far to near. What they cost is the pixels they cover, so each is limited in
/// size, and all together to a budget: over it, large particles are thinned out and the rest made denser. That takes a
/// moment, or smoke would part at every salvo before it: so each camera keeps a selection of its own.
/// </summary>
internal sealed class ParticleSelection
{
    /// <summary>Radii in half heights of the picture: a particle fades out between them, as the camera flies into it.</summary>
    private const float LargeRadius = 0.7f,
        LargestRadius = 1.5f;

    /// <summary>A particle that is being thinned out fades over this range of ranks, so that none pops.</summary>
    private const float RankFade = 0.15f;

    /// <summary>How fast particles are thinned out and come back: two thirds of the way take one over so many seconds.</summary>
    private const float Thinning = 10,
        Return = 2;

    /// <summary>Meanwhile they may cover so many times the budget.</summary>
    private const float MostOverBudget = 1.6f;

    private SeenParticle[] _seen = new SeenParticle[4096];
    private float[] _keys = new float[4096];
    private int _count;
    private float _pressure;
    private double _chosenAt = double.MinValue;

    /// <param name="projection">The camera's own, for the scale of the picture.</param>
    /// <param name="budget">How many times over the particles may cover the picture.</param>
    public ReadOnlySpan<SeenParticle> Choose(
        ParticleField field,
        double now,
        in Matrix4x4 viewProjection,
        in Matrix4x4 projection,
        float pixelsHigh,
        uint layers,
        float budget
    )
    {
        _count = 0;
        var zoom = new Vector2(projection.M11, projection.M22);
        ReadOnlySpan<Particle> particles = field.Items;
        for (int i = 0; i < particles.Length; i++)
            if (particles[i].Born <= now && !particles[i].IsOver(now) && (layers >> particles[i].Emitter.Node.Layer & 1) != 0)
                Consider(particles[i], i, (float)(now - particles[i].Born), viewProjection, zoom, 2 / pixelsHigh);
        if (PressureAt(now, budget) is > 0.01f and float pressure)
            ThinOut(particles, pressure);
        _keys.AsSpan(0, _count).Sort(_seen.AsSpan(0, _count));
        return _seen.AsSpan(0, _count);
    }

    private void Consider(in Particle particle, int index, float age, in Matrix4x4 viewProjection, Vector2 zoom, float pixel)
    {
        ParticleShape shape = particle.Emitter.Shape;
        bool isFlat = shape >= ParticleShape.Foam;
        Vector3 position = particle.PositionAt(age);
        if (isFlat)
            position.Y = 0;
        else if (shape == ParticleShape.Bubble && position.Y > 0)
            return;
        var clip = Vector4.Transform(position, viewProjection);
        if (clip.W < 0.2f)
            return;
        float part = age / particle.Life,
            radius = particle.RadiusAt(part),
            stretch = MathF.Max(particle.Emitter.Stretch, 1);
        Vector2 middle = Vector2.Abs(clip.AsVector2()) / clip.W,
            reach = zoom * (radius / clip.W);
        if (middle.X - reach.X * stretch > 1 || middle.Y - reach.Y * stretch > 1 || reach.Y * stretch < pixel * 0.15f)
            return;

        Color color = particle.ColorAt(part);
        float alpha = color.A * Math.Clamp((LargestRadius - reach.Y) / (LargestRadius - LargeRadius), 0, 1);
        if (reach.Y < pixel)
        {
            // Less than a pixel would flicker.
            alpha *= reach.Y / pixel;
            radius *= pixel / reach.Y;
        }
        if (alpha < 0.004f)
            return;
        if (_count == _seen.Length)
        {
            Array.Resize(ref _seen, _count * 2);
            Array.Resize(ref _keys, _count * 2);
        }
        // What lies on the water is behind all that rises from it.
        _keys[_count] = isFlat ? -1e6f - age * 100 : -clip.W;
        _seen[_count++] = new SeenParticle
        {
            Index = index,
            Position = position,
            Radius = radius,
            Age = age,
            Color = color.WithAlpha(alpha),
            Coverage = MathF.Min(reach.X * reach.Y * (isFlat ? 0.3f : stretch), 1),
        };
    }

    /// <summary>The chance that a particle is kept.</summary>
    private static float Kept(float coverage, float pressure) => 1 / (1 + pressure * coverage);

    private float CoverageAt(float pressure)
    {
        float sum = 0;
        foreach (ref readonly SeenParticle seen in _seen.AsSpan(0, _count))
            sum += seen.Coverage * Kept(seen.Coverage, pressure);
        return sum;
    }

    private float PressureAt(double now, float budget)
    {
        float passed = (float)(now - _chosenAt),
            wanted = PressureFor(budget),
            pace = wanted > _pressure ? Thinning : Return;
        _chosenAt = now;
        // A picture that was not drawn for a while shows another view.
        _pressure = passed > 0.5f ? wanted : float.Lerp(wanted, _pressure, MathF.Exp(-pace * passed));
        if (_pressure < wanted)
            _pressure = MathF.Max(_pressure, PressureFor(budget * MostOverBudget));
        return _pressure;
    }

    private float PressureFor(float budget)
    {
        if (CoverageAt(0) <= budget)
            return 0;
        float low = -3,
            high = 13;
        for (int i = 0; i < 9; i++)
        {
            float middle = (low + high) / 2;
            if (CoverageAt(float.Exp2(middle)) > budget)
                low = middle;
            else
                high = middle;
        }
        return float.Exp2(high);
    }

    private void ThinOut(ReadOnlySpan<Particle> particles, float pressure)
    {
        int kept = 0;
        for (int i = 0; i < _count; i++)
        {
            SeenParticle seen = _seen[i];
            float chance = Kept(seen.Coverage, pressure),
                shown = MathF.Min((chance - particles[seen.Index].Rank) / (RankFade * chance) + chance, 1);
            if (shown <= 0)
                continue;
            seen.Color = seen.Color.WithAlpha(shown * (1 - MathF.Pow(1 - MathF.Min(seen.Color.A, 1), MathF.Min(1 / chance, 4))));
            _keys[kept] = _keys[i];
            _seen[kept++] = seen;
        }
        _count = kept;
    }
}
