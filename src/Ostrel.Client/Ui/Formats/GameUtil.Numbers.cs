using System.Globalization;

namespace Ostrel.Client;

/// <remarks>Formats numbers.</remarks>
public static partial class GameUtil
{
    private static readonly string[] s_romanNumerals = ["I", "II", "III", "IV", "V", "VI", "VII", "VIII", "IX", "X"];

    /// <summary>I to X; any other level is written as I.</summary>
    public static string GetRomanNumeralByLevel(int level) => s_romanNumerals[level is >= 1 and <= 10 ? level - 1 : 0];

    /// <summary>The word for 0 to 9; a space for any other number.</summary>
    public static string NumToChar(long num) =>
        num switch
        {
            0 => Localized.Text("LocalizeString210"),
            >= 1 and <= 9 => Localized.Text($"LocalizeString{200 + num}"),
            _ => " ",
        };

    /// <summary>Above ten million in thousands: 12345.7K.</summary>
    public static string FormateNumber(long number) =>
        number > 10_000_000 ? string.Create(CultureInfo.InvariantCulture, $"{number / 1000.0:0.0}K") : Plain(number);

    /// <summary>With its digits in groups; from a hundred million on in millions.</summary>
    public static string ConvertToString(long number) =>
        number switch
        {
            >= 100_000_000 => string.Create(CultureInfo.InvariantCulture, $"{number / 1_000_000:0,00}M"),
            >= 1000 => string.Create(CultureInfo.InvariantCulture, $"{number:0,00}"),
            _ => Plain(number),
        };

    /// <summary>In four digits; what is larger counts as 9999.</summary>
    public static string TranslateNum(int num) => Math.Min(num, 9999).ToString("0000", CultureInfo.InvariantCulture);

    private static string Plain(long number) => number.ToString(CultureInfo.InvariantCulture);
}
