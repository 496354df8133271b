using Keel;
using Orvanta.Common.Battle;

namespace Ostrel.Client.Battle;

/// <summary>How a full squadron's torpedoes are spread: released in a row, and running apart.</summary>
/// <param name="Angle">Between the outermost two, in degrees.</param>
/// <param name="Width">Of the row.</param>
public readonly record struct TorpedoFan(int Planes, float Angle, float Width)
{
    private const float AnglePerPlane = 3;

    public static TorpedoFan Of(PlaneData data)
    {
        float angle = AnglePerPlane * data.TeamPlanes,
            dropDistance = GameUtil.GetGameLengthByWorldLength((float)data.TorpedoDropDistance);
        return new TorpedoFan(data.TeamPlanes, angle, MathF.Tan(angle / 2 * Angles.ToRadians) * dropDistance * 0.4f * 4);
    }

    /// <summary>A plane's place, from -0.5 on the left to 0.5 on the right. A single plane drops straight along the run.</summary>
    public float Slot(int plane) => Planes > 1 ? plane / (Planes - 1f) - 0.5f : 0;
}
