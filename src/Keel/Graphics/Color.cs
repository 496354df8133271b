/*
 * Holds a colour as four floats and turns it into packed bytes or reads it from hex text.
 * Multiplying and mixing work part by part and don't clamp; only ToRgba limits the parts to 0..1.
 * The two packed forms run in opposite order: text has red in its highest byte, ToRgba in its
 * lowest.
 */
using System.Globalization;
using System.Numerics;

namespace Keel;

/// <summary>Red, green, blue and alpha, each 0..1.</summary>
public readonly record struct Color(float R, float G, float B, float A = 1)
{
    public static readonly Color White = new(1, 1, 1);
    public static readonly Color Black = new(0, 0, 0);
    public static readonly Color Clear = new(0, 0, 0, 0);

    public Color WithAlpha(float alpha) => this with { A = alpha };

    public static Color operator *(Color a, Color b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);

    /// <summary>
    /// t of 0 gives a and 1 gives b; beyond that range the parts run on past both.
    /// </summary>
    public static Color Mix(Color a, Color b, float t) =>
        new(a.R + (b.R - a.R) * t, a.G + (b.G - a.G) * t, a.B + (b.B - a.B) * t, a.A + (b.A - a.A) * t);

    public Vector4 ToVector() => new(R, G, B, A);

    /// <summary>Red first, one byte each, as textures and vertices hold it.</summary>
    public uint ToRgba() => Byte(R) | Byte(G) << 8 | Byte(B) << 16 | Byte(A) << 24;

    /// <summary>"RRGGBB" or "RRGGBBAA", with or without "#".</summary>
    public static bool TryParse(ReadOnlySpan<char> text, out Color color)
    {
        // What a caller finds in color after a failure.
        color = White;
        if (text.StartsWith("#"))
            text = text[1..];
        if (text.Length is not (6 or 8))
            return false;
        if (!uint.TryParse(text, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out uint value))
            return false;
        // Adds full alpha to the short form: FF8000 becomes FF8000FF.
        if (text.Length == 6)
            value = value << 8 | 0xFF;
        color = new Color((value >> 24) / 255f, (value >> 16 & 0xFF) / 255f, (value >> 8 & 0xFF) / 255f, (value & 0xFF) / 255f);
        return true;
    }

    /// <summary>
    /// Adding a half before the cast rounds to the nearest: 0.5 becomes 128.
    /// </summary>
    private static uint Byte(float value) => (uint)(Math.Clamp(value, 0, 1) * 255 + 0.5f);
}
