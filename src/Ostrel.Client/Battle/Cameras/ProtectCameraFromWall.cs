using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Pushes the camera forward when land is in its way, and lets it back slowly.</summary>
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

    /// <param name="room">How far the camera stands behind the ship: it is never pushed past her.</param>
    internal void Guard(float room, float seconds)
    {
        // Cast from the foremost place backwards: a sphere that starts inside a hill would not find its surface.
        float most = MathF.Min(room, MaxForwardDistance);
        Vector3 forward = Node.Forward;
        float wanted = Engine.Physics.SphereCast(
            Node.Position + forward * most,
            SphereCastRadius,
            -forward,
            out RayHit hit,
            most + Clearance,
            _land
        )
            ? MathF.Min(most + Clearance - hit.Distance, most)
            : 0;
        if (wanted >= _offset)
            (_offset, _velocity) = (wanted, 0);
        else
            _offset = MathF.Min(Smoothing.Damp(_offset, wanted, ref _velocity, ReturnTime, seconds), most);
        Eye.LocalPose = Pose.Identity with { Position = Vector3.UnitZ * _offset };
    }

    protected override void OnCreated() => _land = Engine.Layers.Mask("Terrain", "rock");
}
