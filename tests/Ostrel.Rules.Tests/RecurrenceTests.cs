/*
 * Checks the parser and the arithmetic of repeating periods, written as a start, "every" with a
 * step and optionally "for" with a length. The first theory goes from a time to its period and
 * then back from the period's number to the same period. The second feeds the parser text that it
 * must refuse.
 */
using Ostrel.Rules.Calendar;

namespace Ostrel.Rules.Tests;

public sealed class RecurrenceTests
{
    /// <summary>
    /// Period 1 begins at the written start, and earlier ones count down through 0 to negatives. A
    /// begin belongs to its period and an end does not. Months are counted from the written start,
    /// not from a shortened predecessor, so 29 February is followed by 31 March.
    /// </summary>
    [Theory]
    [InlineData("2026-01-01 every 1M", "2026-01-01 00:00", 1, "2026-01-01 00:00", "2026-02-01 00:00")]
    [InlineData("2026-01-01 every 1M", "2026-01-31 23:59", 1, "2026-01-01 00:00", "2026-02-01 00:00")]
    [InlineData("2026-01-01 05:00 every 1M", "2027-01-01 04:59", 12, "2026-12-01 05:00", "2027-01-01 05:00")]
    [InlineData("2026-01-01 every 3M", "2042-12-25 12:00", 68, "2042-10-01 00:00", "2043-01-01 00:00")]
    [InlineData("2026-01-31 every 1M", "2028-02-28 23:00", 25, "2028-01-31 00:00", "2028-02-29 00:00")] // a month's last day stays one
    [InlineData("2026-01-31 every 1M", "2028-03-30 12:00", 26, "2028-02-29 00:00", "2028-03-31 00:00")]
    [InlineData("2026-01-05 every 2W", "2026-03-30 00:00", 7, "2026-03-30 00:00", "2026-04-13 00:00")] // over a change of the clock
    [InlineData("2026-01-05 every 2W", "2026-10-25 23:59", 21, "2026-10-12 00:00", "2026-10-26 00:00")]
    [InlineData("2026-01-02 18:00 every 1W for 2D", "2026-01-11 18:00", 2, "2026-01-09 18:00", "2026-01-11 18:00")] // a pause
    [InlineData("2026-01-31 every 1M for 1M", "2026-03-01 00:00", 2, "2026-02-28 00:00", "2026-03-28 00:00")]
    [InlineData("2026-01-01 every 1D for 2W", "2026-01-03 12:00", 3, "2026-01-03 00:00", "2026-01-04 00:00")] // never two at once
    [InlineData("2026-01-01 every 1M", "2025-12-31 23:59", 0, "2025-12-01 00:00", "2026-01-01 00:00")]
    [InlineData("2026-01-01 every 6H", "2025-12-31 17:59", -1, "2025-12-31 12:00", "2025-12-31 18:00")]
    public void Periods_follow_one_another_for_ever(string written, string time, long number, string begin, string end)
    {
        var recurrence = Recurrence.Parse(written);
        Period period = recurrence.At(DateTime.Parse(time));
        Assert.Equal(new Period(number, DateTime.Parse(begin), DateTime.Parse(end)), period);
        Assert.Equal(period, recurrence[number]);
    }

    /// <summary>
    /// Covers a missing start, an impossible date, a zero step, a lower-case unit, a dangling "for"
    /// and parts out of order.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("every 1M")]
    [InlineData("2026-02-30 every 1M")]
    [InlineData("2026-01-01 every 0M")]
    [InlineData("2026-01-01 every 1m")]
    [InlineData("2026-01-01 every 1M for")]
    [InlineData("2026-01-01 for 1M every 1D for 1D")]
    public void Nonsense_is_no_recurrence(string written) => Assert.Throws<FormatException>(() => Recurrence.Parse(written));
}
