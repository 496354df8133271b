/*
 * Pins the time helpers: a clock that shows the server's zone whatever zone the device is set to,
 * the reading of duration texts into milliseconds, and day arithmetic with a movable start of day.
 * The clock gets a fake time provider and the Util methods get fixed values, so the expected
 * results are constants.
 */
using Microsoft.Extensions.Time.Testing;

namespace Orvanta.Common.Tests.Foundation;

public class TimeTests
{
    /// <summary>
    /// 11:33:41.123 in UTC; the server's zone is eight hours ahead, hence the 19:33:41.123 expected
    /// below.
    /// </summary>
    private const long Instant = 1_489_059_221_123;

    [Theory]
    [InlineData(8, 0)]
    [InlineData(0, 0)]
    [InlineData(5, 30)]
    [InlineData(-3, -30)]
    public void ServerTimeIsTheSameOnEveryDevice(int hours, int minutes)
    {
        var device = new FakeTimeProvider(DateTimeOffset.FromUnixTimeMilliseconds(Instant));
        device.SetLocalTimeZone(TimeZoneInfo.CreateCustomTimeZone("device", new TimeSpan(hours, minutes, 0), null, null));
        var clock = new ZonedClock(device);

        Assert.Equal(new DateTime(2017, 3, 9, 19, 33, 41, 123), clock.Now);
        Assert.Equal(Instant, clock.UnixTimestamp(clock.Now));
        Assert.Equal(Instant, clock.UnixTimestamp(device.GetUtcNow().UtcDateTime));
        Assert.Equal(Instant, clock.UnixTimestamp(clock.FromUnixTimestamp(Instant)));
    }

    [Theory]
    [InlineData("", 0)]
    [InlineData("  ", 0)]
    [InlineData("90", 90)]
    [InlineData("-5s", -5000)]
    [InlineData("1 d", 86_400_000)]
    [InlineData("1d2h30m", 95_400_000)]
    [InlineData("2H", 7_200_000)]
    [InlineData("3s20ms", 3020)]
    public void ReadsDurations(string text, long milliseconds) => Assert.Equal(milliseconds, Util.ParseDuration(text));

    /// <summary>
    /// A unit runs up to the next digit, so the blank in "1d 12h" becomes part of it, and it is
    /// reported in lower case.
    /// </summary>
    [Theory]
    [InlineData("5x", "unknown duration unit x")]
    [InlineData("1d 12h", "unknown duration unit d ")]
    [InlineData("2Weeks", "unknown duration unit weeks")]
    public void NamesAnUnknownDurationUnit(string text, string message) =>
        Assert.Equal(message, Assert.Throws<ArgumentException>(() => Util.ParseDuration(text)).Message);

    [Theory]
    [InlineData("1.5h")]
    [InlineData("h5")]
    public void RejectsAMalformedDuration(string text) => Assert.Throws<FormatException>(() => Util.ParseDuration(text));

    [Fact]
    public void TheDayMayBeginAfterMidnight()
    {
        const long fiveHours = 18_000_000;
        var evening = new DateTime(2024, 3, 4, 23, 59, 59);
        var night = new DateTime(2024, 3, 5, 4, 59, 0);
        var morning = new DateTime(2024, 3, 5, 5, 0, 0);

        Assert.False(Util.IsSameDay(evening, night));
        // With five hours taken off, 23:59:59 becomes 18:59:59 and 04:59 becomes 23:59 of the same
        // day, while 05:00 becomes midnight of the next.
        Assert.True(Util.IsSameDayWithOffset(evening, night, fiveHours));
        Assert.False(Util.IsSameDayWithOffset(night, morning, fiveHours));
        Assert.False(Util.IsSameDayWithOffset(default, default, fiveHours));
        // Days of 60 seconds: 04:59:00 starts one, so 59 seconds later is still inside it and 60
        // is not.
        Assert.True(Util.IsSameDay(night, night.AddSeconds(59), testDaySeconds: 60));
        Assert.False(Util.IsSameDay(night, night.AddSeconds(60), testDaySeconds: 60));
        Assert.Equal(new DateTime(2024, 3, 6, 9, 30, 0), Util.GetNewTime(night, 1, 9, 30, 0));
    }

    [Fact]
    public void CountsDaysFromMidnightInTheServersZone()
    {
        // 57,600,000 ms are 16 hours; with the eight hours of the zone that makes 24, the start of
        // day 1.
        Assert.Equal(0, Util.GetUnixDayLocally(57_599_999));
        Assert.Equal(1, Util.GetUnixDayLocally(57_600_000));
    }
}
