/*
 * Checks how SystemConfigManager turns its configuration and the clock into first-win bonuses,
 * ship discounts and reset times. The constructor installs a fake clock in Util.Clock and a
 * configuration with two bonus windows, in milliseconds since midnight, and two discount steps, in
 * hours.
 */
using Microsoft.Extensions.Time.Testing;
using Orvanta.Common.proto;

namespace Ostrel.Client.Tests.Data;

public sealed class SystemConfigTests : IDisposable
{
    private const long Hour = 3_600_000;

    /// <summary>
    /// 16:00 UTC is midnight at UTC+8, which is the server's day.
    /// </summary>
    private readonly FakeTimeProvider _time = new(new DateTimeOffset(2026, 5, 31, 16, 0, 0, TimeSpan.Zero));
    private readonly TestEngine _engine = new();
    private readonly SystemConfigManager _config;

    public SystemConfigTests()
    {
        Util.Clock = new ZonedClock(_time);
        _config = new SystemConfigManager
        {
            Config = new SystemConfig
            {
                FirstWinRewards =
                {
                    new BattleFirstWinRewardConfig
                    {
                        Ratio = 2,
                        BeginAt = 0,
                        EndAt = 12 * Hour,
                    },
                    new BattleFirstWinRewardConfig
                    {
                        Ratio = 3,
                        BeginAt = 18 * Hour,
                        EndAt = 24 * Hour,
                    },
                },
                ShipDiscountRates =
                {
                    new ShipDiscountRate { RemainingTime = 24, Ratio = 0.9 },
                    new ShipDiscountRate { RemainingTime = 48, Ratio = 0.8 },
                },
            },
        };
    }

    public void Dispose() => _engine.Dispose();

    /// <summary>The clock begins at midnight of the server's day.</summary>
    [Theory]
    [InlineData(13, 0, 0, 0)]
    [InlineData(18, 0, 0, 18)]
    [InlineData(19, 3, 5 * 3600, 18)]
    public void The_first_win_counts_more_within_its_hours(int hour, double ratio, long secondsLeft, int began)
    {
        // Must be read before the clock moves, as the reset time is counted from it.
        long midnight = _time.GetUtcNow().ToUnixTimeMilliseconds();
        _time.Advance(TimeSpan.FromHours(hour));
        // At 13 no window is open, and the last reset was at 0. At 18 sharp the reset has happened
        // but the bonus has not begun. At 19 the second window has 24 - 19 = 5 hours left.
        Assert.Equal(
            (ratio, secondsLeft, midnight + (began * Hour)),
            (_config.GetFirstWinRewardRatio(), _config.GetFirstWinSurplusTime(), _config.GetBattleBoxResetAt())
        );
    }

    [Theory]
    [InlineData(10, 1, "", 0, "", "")]
    [InlineData(30, 0.9, "90%", 0, "", "10%")]
    [InlineData(50, 0.8, "80%", 48, "90%", "20%")]
    public void Ships_that_stay_longer_are_cheaper(float hours, double ratio, string text, int nextAt, string nextText, string discount)
    {
        // The highest step passed applies: 50 hours is past 48, so 80% holds until 48 hours
        // remain, and 90% follows. At 30 no further step follows, hence 0 and an empty text.
        Assert.Equal((ratio, text, nextAt, nextText), _config.GetShipDiscountRatio(hours));
        Assert.Equal(discount, _config.GetCurrentTimeLimitShipDiscount(hours));
    }

    [Fact]
    public void Before_the_first_login_nothing_is_configured()
    {
        // Without a configuration the price stays whole, switches are off and the reset time is 0.
        _config.Config = null;
        Assert.Equal((1, "", 0, ""), _config.GetShipDiscountRatio(50));
        Assert.False(_config.OpenSailorSystem || _config.LockShipFlag || _config.GetBattleBoxResetAt() != 0);
    }
}
