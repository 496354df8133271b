using System.Globalization;

namespace Ostrel.Rules.Calendar;

/// <summary>
/// Periods that follow one another for ever, such as seasons, races and events: "2026-01-01 every 1M", or with pauses between them
/// "2026-01-02 18:00 every 1W for 2D". All times are on one wall clock, so that a period begins at the same hour whatever is done to
/// the clock in between.
/// </summary>
/// <param name="First">When the first period begins.</param>
/// <param name="Every">From one begin to the next.</param>
/// <param name="Length">None when each period lasts until the next.</param>
public sealed record Recurrence(DateTime First, CalendarSpan Every, CalendarSpan? Length = null)
{
    /// <summary>A period by its number.</summary>
    public Period this[long number]
    {
        get
        {
            DateTime begin = Every.After(First, number - 1),
                next = Every.After(First, number),
                end = Length?.After(begin) ?? next;
            return new Period(number, begin, end < next ? end : next);
        }
    }

    /// <exception cref="FormatException">The text has another form.</exception>
    public static Recurrence Parse(string text)
    {
        string[] parts = text.Split([" every ", " for "], StringSplitOptions.None);
        if (parts.Length is not (2 or 3) || !DateTime.TryParse(parts[0], CultureInfo.InvariantCulture, out DateTime first))
            throw new FormatException($"\"{text}\" is no recurrence like \"2026-01-01 every 1M\" or \"2026-01-02 every 1W for 2D\"");
        return new Recurrence(first, CalendarSpan.Parse(parts[1]), parts.Length == 3 ? CalendarSpan.Parse(parts[2]) : null);
    }

    /// <summary>The last period that has begun; it is over when there is a pause. Before the first one the numbers are below 1.</summary>
    public Period At(DateTime time) => this[Every.Within(First, time) + 1];
}

/// <param name="Number">Counts from 1.</param>
/// <param name="End">The first moment after it.</param>
public readonly record struct Period(long Number, DateTime Begin, DateTime End)
{
    public bool Contains(DateTime time) => Begin <= time && time < End;
}
