/*
 * Blends and premultiplies colours packed with red in the lowest byte and alpha in the highest.
 */
namespace Keel.Desktop;

/// <summary>Sums on colours of four bytes, red first.</summary>
internal static class Colors
{
    public static uint Mix(uint a, uint b, float part)
    {
        if (a == b)
            return a;
        uint mixed = 0;
        part = Math.Clamp(part, 0, 1);
        for (int i = 0; i < 32; i += 8)
        {
            float from = a >> i & 0xFF,
                to = b >> i & 0xFF;
            // The added 0.5 rounds to the nearest: halfway from 0 to 255 is 127.5, which becomes
            // 128.
            mixed |= (uint)(from + (to - from) * part + 0.5f) << i;
        }
        return mixed;
    }

    public static uint Premultiply(uint color)
    {
        uint alpha = color >> 24;
        if (alpha == 255)
            return color;
        // Whole-number division rounds down: red 200 at alpha 128 is 25600 / 255, so 100.
        uint red = (color & 0xFF) * alpha / 255,
            green = (color >> 8 & 0xFF) * alpha / 255,
            blue = (color >> 16 & 0xFF) * alpha / 255;
        return red | green << 8 | blue << 16 | alpha << 24;
    }
}
