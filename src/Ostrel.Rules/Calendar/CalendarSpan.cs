using System.Globalization;

namespace Ostrel.Rules.Calendar;

/// <summary>A number of hours, days, weeks or months: 6H, 1D, 2W, 3M. Months have the lengths of the calendar.</summary>
public readonly record struct CalendarSpan(int Count, char Unit)
{
    public static CalendarSpan Parse(string text) =>
        text.Length > 1
        && text[^1] is 'H' or 'D' or 'W' or 'M'
        && int.TryParse(text.AsSpan(0, text.Length - 1), NumberStyles.None, CultureInfo.InvariantCulture, out int count)
        && count > 0
            ? new CalendarSpan(count, text[^1])
            : throw new FormatException($"\"{text}\" is no time span like 6H, 1D, 2W or 3M");

    /// <summary>Where this many spans after a moment end. A month's end stays one: the 31st is followed by the 28th and the 31st.</summary>
    public DateTime After(DateTime begin, long times = 1) =>
        Unit == 'M' ? begin.AddMonths(checked((int)(times * Count))) : begin.AddTicks(times * Ticks);

    /// <summary>How many whole spans have passed since a moment; less than 0 before it.</summary>
    public long Within(DateTime begin, DateTime time)
    {
        if (Unit != 'M')
            return (long)Math.Floor((decimal)(time - begin).Ticks / Ticks);
        int months = (time.Year - begin.Year) * 12 + time.Month - begin.Month;
        long spans = (long)Math.Floor((double)months / Count);
        return After(begin, spans) > time ? spans - 1 : spans;
    }

    public override string ToString() => $"{Count}{Unit}";

    private long Ticks =>
        Count
        * Unit switch
        {
            'H' => TimeSpan.TicksPerHour,
            'D' => TimeSpan.TicksPerDay,
            _ => 7 * TimeSpan.TicksPerDay,
        };
}
