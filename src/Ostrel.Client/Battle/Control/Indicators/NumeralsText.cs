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

    /// <summary>Shows a number with its unit in the player's language, without allocating.</summary>
    /// <param name="unit">A text that begins with the place of the number, such as "{0} km".</param>
    public static void ShowNumber(this Numerals numerals, float value, string format, [NameOf("text")] string unit)
    {
        Span<char> text = stackalloc char[16];
        value.TryFormat(text, out int length, format, CultureInfo.InvariantCulture);
        ReadOnlySpan<char> rest = Localized.Text(unit).AsSpan("{0}".Length);
        rest.CopyTo(text[length..]);
        numerals.Show(text[..(length + rest.Length)]);
    }

    /// <summary>Shows a distance on the map, given in scene units.</summary>
    public static void ShowDistance(this Numerals numerals, float distance) =>
        numerals.ShowNumber(GameUtil.GetWorldLengthByGameLength(distance), "0.0", "sniper_km");

    /// <summary>Shows the seconds that are left, rounded up, and nothing once they are over.</summary>
    public static void ShowRestTime(this Numerals numerals, float seconds)
    {
        if (seconds > 0)
            numerals.ShowNumber(MathF.Ceiling(seconds), "0");
        else
            numerals.Show("");
    }
}
