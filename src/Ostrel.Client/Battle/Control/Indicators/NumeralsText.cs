using System.Globalization;
using Keel;

namespace Ostrel.Client.Battle;

internal static class NumeralsText
{
    /// <summary>Shows a number in a custom format, without allocating.</summary>
    public static void ShowNumber(this Numerals numerals, float value, string format)
    {
        Span<char> text = stackalloc char[16];
        value.TryFormat(text, out int length, format, CultureInfo.InvariantCulture);
        numerals.Show(text[..length]);
    }

    /// <summary>Shows the seconds that are left, rounded up, and nothing once they are over.</summary>
    public static void ShowRestTime(this Numerals numerals, float seconds)
    {
        if (seconds > 0)
            numerals.ShowNumber(MathF.Ceiling(seconds), "0");
        else
            numerals.Show("");
    }
}
