using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>
/// Poses the model of a ship that sinks: she loses way, lists, and goes down by bow or stern. Her body floods within seconds and
/// is then out of everybody's way; this is only what is seen.
/// </summary>
public sealed class ShipWreck : ShipComponent
{
    /// <summary>From the fatal hit until the last of her is under water.</summary>
    public const float Seconds = 22;

    private const float CoastingSeconds = 2.5f;

    private Pose _start;
    private Vector3 _way;
    private double _sunkAt;
    private float _list,
        _trim;

    protected override void OnLateFrame()
    {
        if (!Ship.isSunk)
        {
            _way = Ship.Body.Velocity with { Y = 0 };
            return;
        }
        float age = (float)(Engine.Time.Now - _sunkAt),
            part = age / Seconds,
            heel = Smoothing.SmoothStep(part * 1.5f),
            plunge = Smoothing.SmoothStep(part * 1.5f - 0.12f);
        // She settles slowly, lifts one end out of the water, and slides under once the other is full. A dived boat just falls.
        float depth =
            Ship.Model.Box.Max.Y * 0.75f * Smoothing.SmoothStep(part * 1.6f)
            + Ship.ShipLength * 0.42f * MathF.Pow(part, _start.Position.Y < -1 ? 1.3f : 3.6f);
        Ship.View.Node.WorldPose = _start with
        {
            Position = _start.Position + _way * (CoastingSeconds * (1 - MathF.Exp(-age / CoastingSeconds))) - Vector3.UnitY * depth,
            Rotation =
                _start.Rotation
                * Quaternion.CreateFromYawPitchRoll(0, _trim * (0.12f * heel + plunge) * Angles.ToRadians, _list * heel * Angles.ToRadians),
        };
    }

    private static float EitherWay(float least, float most) =>
        float.Lerp(least, most, Random.Shared.NextSingle()) * (Random.Shared.Next(2) * 2 - 1);

    private void OnShipSink()
    {
        (_start, _sunkAt) = (Ship.View.Node.WorldPose, Engine.Time.Now);
        (_list, _trim) = (EitherWay(22, 58), EitherWay(26, 42));
        Ship.View.Node.Get<ShipBobble>()?.Enabled = false;
    }
}
