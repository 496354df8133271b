namespace Keel;

/// <summary>How a motion starts and ends.</summary>
public enum Ease
{
    Linear,
    In,
    Out,
    InOut,

    /// <summary>Goes a little too far and comes back.</summary>
    OutBack,

    /// <summary>Takes a short run-up.</summary>
    InBack,

    /// <summary>Falls, and bounces a few times.</summary>
    Bounce,
}

public static class Easing
{
    private const float Overshoot = 1.70158f;

    /// <summary>The part of the way that is done after a part of the time, both 0..1.</summary>
    public static float At(this Ease ease, float t) =>
        ease switch
        {
            Ease.In => t * t * t,
            Ease.Out => 1 - Cube(1 - t),
            Ease.InOut => t < 0.5f ? 4 * t * t * t : 1 - Cube(2 - 2 * t) / 2,
            Ease.OutBack => 1 + (Overshoot + 1) * Cube(t - 1) + Overshoot * (t - 1) * (t - 1),
            Ease.InBack => t * t * ((Overshoot + 1) * t - Overshoot),
            Ease.Bounce => Bounced(t),
            _ => t,
        };

    private static float Cube(float t) => t * t * t;

    private static float Bounced(float t)
    {
        const float n = 7.5625f,
            d = 2.75f;
        if (t < 1 / d)
            return n * t * t;
        if (t < 2 / d)
            return n * (t -= 1.5f / d) * t + 0.75f;
        if (t < 2.5f / d)
            return n * (t -= 2.25f / d) * t + 0.9375f;
        return n * (t -= 2.625f / d) * t + 0.984375f;
    }
}
