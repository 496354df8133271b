namespace Keel;

/// <summary>Moves values towards a goal that may change at any time, without a jerk and alike at every frame rate.</summary>
public static class Smoothing
{
    /// <summary>A spring that comes to rest without swinging over.</summary>
    /// <param name="velocity">Kept by the caller from frame to frame.</param>
    /// <param name="time">Roughly how many seconds it lags behind the goal.</param>
    public static float Damp(float value, float goal, ref float velocity, float time, float delta)
    {
        float pull = 2 / MathF.Max(time, 1e-4f);
        float rest = MathF.Exp(-pull * delta);
        float away = value - goal;
        float drift = (velocity + pull * away) * delta;
        velocity = (velocity - pull * drift) * rest;
        return goal + (away + drift) * rest;
    }

    /// <summary>From 0 to 1 as <paramref name="part"/> does, but with a gentle start and end. It stays there outside of 0..1.</summary>
    public static float SmoothStep(float part)
    {
        part = Math.Clamp(part, 0, 1);
        return part * part * (3 - 2 * part);
    }

    /// <summary>The part of the way to go in a frame so that each second leaves the same part of it.</summary>
    public static float Part(float perSecond, float delta) => 1 - MathF.Exp(-perSecond * delta);
}
