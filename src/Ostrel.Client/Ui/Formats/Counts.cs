using System.Globalization;
using Keel;

namespace Ostrel.Client.Ui;

/// <summary>How many of something there are, also where there is little room.</summary>
public static class Counts
{
    /// <summary>Writes all digits, or the rounded number where they don't fit.</summary>
    public static void ShowCount(this Label label, long count) =>
        (label.Text, label.ShortText) = (GameUtil.ConvertToString(count), Round(count));

    /// <summary>In thousands or millions, cut to two or three digits: 12.5K.</summary>
    public static string Round(long number) =>
        number switch
        {
            >= 1_000_000 => Cut(number / 1_000_000m, "M"),
            >= 1000 => Cut(number / 1000m, "K"),
            _ => number.ToString(CultureInfo.InvariantCulture),
        };

    private static string Cut(decimal number, string unit) =>
        string.Create(CultureInfo.InvariantCulture, $"{decimal.Round(number, number < 100 ? 1 : 0, MidpointRounding.ToZero):0.#}{unit}");
}
