namespace Keel.Desktop;

/// <summary>How many frames a second the game should show.</summary>
internal static class FramePace
{
    /// <summary>
    /// About as many as asked for, and if possible so many that the monitor shows each of them equally long: otherwise motion judders.
    /// </summary>
    /// <param name="refreshRate">The monitor's; 0 if it isn't known.</param>
    public static float For(int asked, int refreshRate)
    {
        if (refreshRate < asked)
            return refreshRate > 0 ? refreshRate : asked;
        float even = refreshRate / MathF.Round(refreshRate / (float)asked);
        return even >= asked * 0.8f && even <= asked * 1.25f ? even : asked;
    }
}
