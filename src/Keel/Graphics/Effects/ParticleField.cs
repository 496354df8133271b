/*
 * Keeps the live particles packed in the first Count places of one array, allocated by the first
 * Add. Engine.EndFrame removes the dead after drawing.
 */
namespace Keel;

/// <summary>The live particles of all emitters. They are sorted and drawn together, in one call.</summary>
public sealed class ParticleField
{
    private const int Capacity = 16384;

    private Particle[] _particles = [];

    public int Count { get; private set; }

    internal ReadOnlySpan<Particle> Items => _particles.AsSpan(0, Count);

    public void Clear()
    {
        // Lets go of the emitters that the particles refer to.
        Array.Clear(_particles, 0, Count);
        Count = 0;
    }

    internal void Add(in Particle particle)
    {
        if (_particles.Length == 0)
            _particles = new Particle[Capacity];
        // A full field drops the new particle.
        if (Count < Capacity)
            _particles[Count++] = particle;
    }

    internal void RemoveDead(double now)
    {
        // Runs backwards so that the last particle, which fills the gap, has been checked already.
        // This changes their order.
        for (int i = Count - 1; i >= 0; i--)
        {
            if (!_particles[i].IsOver(now))
                continue;
            _particles[i] = _particles[--Count];
            _particles[Count] = default;
        }
    }
}
