using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <remarks>A submarine changes depth by changing her mass.</remarks>
public sealed partial class ShipPhysics
{
    /// <summary>Within this distance of a depth level the boat hovers.</summary>
    private const float DepthTolerance = 0.2f;

    /// <summary>Mass beyond neutral that makes a flooded boat go down.</summary>
    private const float DivingWeight = 500;

    /// <summary>Heights of the depth levels, the surface first.</summary>
    public Vector4 DepthLevel = new(0, -3, -6, -9);

    /// <summary>The chosen depth level, 0 to 3.</summary>
    public int Depth
    {
        get;
        set => field = Math.Clamp(value, 0, 3);
    }

    public int NearestLevel(float height) => Enumerable.Range(0, 4).MinBy(level => MathF.Abs(DepthLevel[level] - height));

    private void TrimBallast(in Pose hull)
    {
        float step = Engine.Time.StepLength;
        float flow = step * (_floodedMass - _dryMass) / MathF.Max(Ship.storeWaterTime, 1e-6f);
        float above = hull.Position.Y - DepthLevel[Depth];
        Vector3 velocity = _body.Velocity;
        if (MathF.Abs(above) > DepthTolerance)
            _body.Mass = Math.Clamp(_body.Mass + MathF.CopySign(flow, above), _dryMass, MathF.Max(_dryMass, _floodedMass + DivingWeight));
        else if (Depth != 0)
            (_body.Mass, _body.Velocity) = (_floodedMass, velocity with { Y = 0 });
        else if (hull.ToOutside(_box.Center + new Vector3(0, _box.Size.Y / 2, 0)).Y > -0.3f * _box.Size.Y)
            (_body.Mass, _body.Velocity) = (_dryMass, velocity with { Y = velocity.Y * (1 - 4 * step) });
        else
            _body.Mass = _floodedMass;
    }
}
