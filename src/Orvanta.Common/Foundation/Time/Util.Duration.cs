/*
 * Reads a duration text in one pass that cuts it where digits and letters meet, and sums each
 * number times the milliseconds DurationUnitValue gives for its unit.
 */
namespace Orvanta.Common;

public static partial class Util
{
    /// <summary>Milliseconds of a duration text such as "1d12h", "30s" or "500".</summary>
    public static long ParseDuration(string duration)
    {
        ReadOnlySpan<char> text = duration.AsSpan().Trim();
        if (text.IsEmpty)
            return 0;

        long sum = 0,
            number = 0;
        int start = 0;
        // Starting as true makes a text that opens with a letter fail in long.Parse on an empty
        // slice.
        bool inNumber = true;
        for (int i = 0; i < text.Length; i++)
        {
            if (char.IsDigit(text[i]))
            {
                if (!inNumber)
                {
                    // A pair is added only when the next number begins: in "1d12h" the "1" closes
                    // the day, and the hours are left to the return.
                    sum += number * DurationUnitValue(text[start..i]);
                    start = i;
                }
                inNumber = true;
            }
            else if (char.IsLetter(text[i]))
            {
                if (inNumber)
                {
                    number = long.Parse(text[start..i]);
                    start = i;
                }
                inNumber = false;
            }
        }
        // A last number without a unit counts as milliseconds, so "1s500" gives 1500.
        return sum + (inNumber ? long.Parse(text[start..]) : number * DurationUnitValue(text[start..]));
    }

    public static long DurationUnitValue(string? unit) => DurationUnitValue(unit.AsSpan());

    private static long DurationUnitValue(ReadOnlySpan<char> unit)
    {
        Span<char> lower = stackalloc char[2];
        int length = unit.ToLowerInvariant(lower);
        // The length is -1 for units over two characters; unmatched below, they throw.
        ReadOnlySpan<char> known = length < 0 ? unit : lower[..length];
        return known switch
        {
            "" or "ms" => 1,
            "s" => 1000,
            "m" => 60_000,
            "h" => 3_600_000,
            "d" => Constants.DayMilliSeconds,
            _ => throw new ArgumentException("unknown duration unit " + unit.ToString().ToLowerInvariant()),
        };
    }
}
