using Keel;

namespace Ostrel.Client.Battle;

/// <summary>What the colours of the weapon displays mean.</summary>
internal static class MarkColors
{
    /// <summary>Loaded and on target.</summary>
    public static readonly Color Ready = new(0.16f, 1, 0.68f);

    /// <summary>Turning or loading.</summary>
    public static readonly Color Busy = new(1, 0.65f, 0);

    /// <summary>Where tubes can be trained.</summary>
    public static readonly Color Sector = new(1, 0.86f, 0.35f, 0.75f);

    public static readonly Color OutOfSector = new(1, 0.25f, 0.2f, 0.9f);

    /// <summary>Where torpedoes would meet the locked ship.</summary>
    public static readonly Color Lead = new(1, 1, 1, 0.6f);
}
