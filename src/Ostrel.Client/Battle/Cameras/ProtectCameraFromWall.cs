using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Pushes the camera forward when land is right behind it, and lets it back slowly.</summary>
public sealed class ProtectCameraFromWall : Component
{
    private const float Clearance = 0.2f;

    public Node Eye = null!;
    public float ReturnTime = 2;
    public float SphereCastRadius = 0.5f;
    public float MaxForwardDistance = 5;

    private uint _land;
    private float _offset,
        _velocity;

    internal void Guard(float seconds)
    {
        // Cast from the foremost place backwards: a sphere that starts inside a hill would not find its surface.
        Vector3 forward = Node.Forward,
            foremost = Node.Position + forward * MaxForwardDistance;
        float wanted = Engine.Physics.SphereCast(
            foremost,
            SphereCastRadius,
            -forward,
            out RayHit hit,
            MaxForwardDistance + Clearance,
            _land
        )
            ? MathF.Min(MaxForwardDistance + Clearance - hit.Distance, MaxForwardDistance)
            : 0;
        if (wanted >= _offset)
            (_offset, _velocity) = (wanted, 0);
        else
            _offset = Smoothing.Damp(_offset, wanted, ref _velocity, ReturnTime, seconds);
        Eye.LocalPose = Pose.Identity with { Position = Vector3.UnitZ * _offset };
    }

    protected override void OnCreated() => _land = Engine.Layers.Mask("Terrain", "rock");
}
