using Keel;

namespace Ostrel.Client.Battle;

/// <summary>The rules that all steering controls share.</summary>
public static class Helm
{
    public const int Astern = -1,
        FullAhead = 2;

    private const float DeadBand = 0.25f,
        RudderPerSecond = 1.2f;

    /// <summary>-1, 0 or 1 for one axis of the stick.</summary>
    public static int Direction(float deflection) => MathF.Abs(deflection) > DeadBand ? Math.Sign(deflection) : 0;

    /// <param name="centresFast">Back to amidships at twice the rate.</param>
    public static float EaseRudder(float rudder, int direction, float seconds, bool centresFast) =>
        float.Lerp(rudder, direction, Smoothing.Part(direction == 0 && centresFast ? 2 * RudderPerSecond : RudderPerSecond, seconds));
}

/// <summary>Turns a held control into one gear change per shift time. Letting go loses the progress.</summary>
internal struct GearShift
{
    private float _progress;

    /// <summary>Returns the notches to shift in this frame.</summary>
    public int Hold(int direction, float seconds, float shiftTime)
    {
        _progress = direction == 0 ? 0 : _progress + direction * seconds / MathF.Max(shiftTime, 1e-3f);
        if (MathF.Abs(_progress) <= 1)
            return 0;
        _progress = 0;
        return direction;
    }
}
