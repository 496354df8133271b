/*
 * Checks the values that items and rebates derive from loosely formed data, mostly JSON attributes
 * and dates kept as text. The expected results show the rule for bad input: missing, mistyped or
 * unreadable parts lead to a fallback value and not to an exception. Where a result depends on the
 * present, the tests pass in a fixed clock or an explicit time, so they give the same result on
 * any day.
 */
using Microsoft.Extensions.Time.Testing;
using Orvanta.Common.proto;

namespace Orvanta.Common.Tests.Proto;

public class AttributesTests
{
    /// <summary>
    /// The time of day matters: 09:00 tells "now" apart from a midnight in the expected dates
    /// below.
    /// </summary>
    private static readonly DateTime s_now = new(2021, 5, 3, 9, 0, 0);
    private static readonly TimeProvider s_time = new FakeTimeProvider(new DateTimeOffset(s_now, TimeSpan.Zero));

    /// <summary>
    /// A number of 0 counts as missing and gives way to the serial number, where 6 leads to 2, 4 to
    /// 4 and 8 to 0. An id written as 3.0 is not taken as a whole number and reads as 0, and
    /// another type of item has neither value.
    /// </summary>
    [Theory]
    [InlineData("""{"type":"season_pass","number":3,"id":3}""", 3, 3)]
    [InlineData("""{"type":"season_pass","number":0,"serial_number":6,"id":3.0}""", 2, 0)]
    [InlineData("""{"type":"season_pass","serial_number":8}""", 0, 0)]
    [InlineData("""{"type":"season_pass","serial_number":4}""", 4, 0)]
    [InlineData("""{"type":"week_card","number":3,"id":3}""", 0, 0)]
    public void A_season_pass_tells_its_number(string text, int number, long id)
    {
        var attributes = new Attributes(text, s_time);
        Assert.Equal((number, id), (attributes.SeasonPassNumber, attributes.SeasonPassId));
    }

    /// <summary>
    /// The end is the start plus the valid days: May 1 and 30 days give May 31. An unreadable start
    /// gives the smallest date, and too many days stop at the largest instead of overflowing.
    /// Without a number of days, with another type or without a JSON object, the end is the present
    /// of the clock.
    /// </summary>
    [Theory]
    [InlineData("""{"type":"week_card","time":"2021-05-01 00:00:00","valid_days":30}""", "2021-05-31")]
    [InlineData("""{"type":"season_pass","time":"soon","valid_days":7}""", "0001-01-01")]
    [InlineData("""{"type":"season_pass","time":"2021-05-01","valid_days":9000000000000}""", "9999-12-31T23:59:59.9999999")]
    [InlineData("""{"type":"season_pass","time":"2021-05-01"}""", "2021-05-03T09:00:00")]
    [InlineData("""{"type":"gift","time":"2021-05-01","valid_days":7}""", "2021-05-03T09:00:00")]
    [InlineData("""{"type":"gift","type":"season_pass"}""", "2021-05-03T09:00:00")]
    [InlineData("[1]", "2021-05-03T09:00:00")]
    [InlineData("{not json", "2021-05-03T09:00:00")]
    [InlineData(null, "2021-05-03T09:00:00")]
    public void A_rental_ends_after_its_days(string? text, string end) =>
        Assert.Equal(DateTime.Parse(end), new Attributes(text, s_time).LeaseExpirationTime);

    [Fact]
    public void Tasks_of_a_pass_are_its_whole_numbers()
    {
        var attributes = new Attributes(
            """{"type":"season_pass","tasks":{"day_tasks":[5,"x",6],"week_tasks":[2.5],"season_tasks":[5]}}""",
            s_time
        );
        // Day, week and season tasks follow in this order and duplicates stay. The text "x" is
        // dropped, but the number 2.5 becomes 0.
        Assert.Equal([5, 6, 0, 5], attributes.SeasonPass_AllTasks);
        Assert.Empty(new Attributes("", s_time).SeasonPass_AllTasks);
    }

    /// <summary>
    /// Windows lie at whole periods from the start, cut toward zero. At 09:00 on May 3, 47 hours
    /// have passed, so one whole day puts the beginning at 10:00 on May 2. Before the start, 12
    /// hours count as no day and 36 hours as one.
    /// </summary>
    [Theory]
    [InlineData("2021-05-03 09:00", "2021-05-02 10:00", "2021-05-01 10:00")]
    [InlineData("2021-04-30 22:00", "2021-05-01 10:00", "2021-05-01 10:00")] // within a day before the start
    [InlineData("2021-04-29 22:00", "2021-04-30 10:00", "2021-05-01 10:00")]
    public void Task_windows_begin_at_the_hour_of_the_pass(string now, string day, string week)
    {
        var item = new PlayerItem { Attributes = """{"type":"season_pass","time":"2021-05-01 10:00"}""" };
        item.GetDayTaskTimes(DateTime.Parse(now), out DateTime begin, out DateTime end);
        Assert.Equal((DateTime.Parse(day), DateTime.Parse(day).AddDays(1)), (begin, end));
        item.GetWeekTaskTimes(DateTime.Parse(now), out begin, out end);
        Assert.Equal((DateTime.Parse(week), DateTime.Parse(week).AddDays(7)), (begin, end));
    }

    [Fact]
    public void A_recharge_rebate_counts_on_its_day()
    {
        var rebate = new RechargeRebate
        {
            Time = s_time,
            status = RechargeRebateStatus.Lock,
            draw_rebate = 5,
            draw_time = "2021-05-02 23:59:59",
            lock_rebate = 7,
            lock_time = "2021-05-03 00:00:00",
            recharge_diamond = 100,
            recharge_time = "today",
        };
        // The clock stands on May 3: the draw is one second too old, the lock falls on the day's
        // first moment, and "today" is no date.
        Assert.Equal((0, 7, 0), (rebate.DrawRebate, rebate.LockRebate, rebate.RechargeDiamond));
        Assert.Equal(RechargeRebateStatus.Init, rebate.Status);
    }

    [Fact]
    public void Components_in_use_are_found_and_replaced_by_their_type()
    {
        var components = new PlayerShipComponents();
        components.SetInuseComponent(2, 20);
        // The second call for type 2 must replace the first entry, not add another; type 3 was
        // never set and reads as 0.
        components.SetInuseComponent(2, 21);
        Assert.Equal(21, components.GetInuseComponent(2));
        Assert.Equal(0, components.GetInuseComponent(3));
        Assert.Single(components.InuseComponents);
    }
}
