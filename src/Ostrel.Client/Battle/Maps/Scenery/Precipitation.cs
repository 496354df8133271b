using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Keeps the rain or snow of its node's particles in front of the camera.</summary>
public sealed class Precipitation : Component
{
    /// <summary>Through a telescope a near flake would cover the target.</summary>
    private const float NarrowestView = 30;

    /// <summary>How far ahead of the camera it falls, and from how high above it.</summary>
    public float Ahead = 12,
        Above = 5;

    private Particles _particles = null!;

    protected override void OnCreated()
    {
        _particles = Node.Need<Particles>();
        Node.Active = Engine.Graphics.HasWindow;
    }

    protected override void OnLateFrame()
    {
        if (Engine.Graphics.MainCamera is not { FieldOfView: > NarrowestView, Node: { Position.Y: > 0 } eye })
        {
            _particles.Stop();
            _particles.Clear();
            return;
        }
        Node.Position = eye.Position + eye.Forward * Ahead + new System.Numerics.Vector3(0, Above, 0);
        if (!_particles.IsPlaying)
            _particles.Play();
    }
}
