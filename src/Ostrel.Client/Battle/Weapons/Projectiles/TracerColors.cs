using Keel;

namespace Ostrel.Client.Battle;

/// <summary>The tint of a shell's tracer: special paints have their own, and a damage boost shows over all of them.</summary>
internal static class TracerColors
{
    /// <param name="paint">The material number of the ship's paint; null if the ship is unknown.</param>
    public static (Color Head, Color Tail) Of(int? paint, bool isBoosted) =>
        isBoosted
            ? (Rgba(0xFF2C08, 130), Rgba(0xF40C07, 210))
            : paint switch
            {
                null or 2 => Both(0x00C6D8),
                3 => Both(0xE30020, 130),
                4 => Both(0x232CC0),
                5 => Both(0xF14F45),
                6 => Both(0x25AD0E),
                7 => Both(0xF5E84D),
                8 => (Rgba(0xFF558A), Rgba(0xB99145)),
                9 => Both(0x990099),
                10 => Both(0xFF3399),
                11 => Both(0xFF6633),
                _ => (Rgba(0x696969, 130), Rgba(0xFF9B22)),
            };

    private static (Color, Color) Both(int rgb, int alpha = 255) => (Rgba(rgb, alpha), Rgba(rgb, alpha));

    private static Color Rgba(int rgb, int alpha = 255) =>
        new((rgb >> 16) / 255f, (rgb >> 8 & 255) / 255f, (rgb & 255) / 255f, alpha / 255f);
}
