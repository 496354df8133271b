namespace Keel.Studio.Instruments;

/// <summary>How loud a held note is: it swells, stays, and dies away when it is let go.</summary>
internal readonly struct Swell(double attack, double held, double release)
{
    public float At(double seconds)
    {
        double level = seconds < attack ? Smooth(seconds / attack) : 1;
        if (seconds > held)
            level *= Smooth(1 - (seconds - held) / release);
        return (float)level;
    }

    private static double Smooth(double part) => part <= 0 ? 0 : part * part * (3 - 2 * part);
}
