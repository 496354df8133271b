using System.Globalization;

namespace Ostrel.Content.Tables;

/// <summary>A change in percent as people write it: "speed+5" or "hull-3".</summary>
public static class Percent
{
    public static (string Name, double Share) Parse(Source at, string text)
    {
        int sign = text.IndexOfAny(['+', '-']);
        if (sign > 0 && int.TryParse(text[sign..], CultureInfo.InvariantCulture, out int percent))
            return (text[..sign], percent / 100.0);
        throw new ContentException(at, $"\"{text}\" is no change like \"speed+5\"");
    }
}
