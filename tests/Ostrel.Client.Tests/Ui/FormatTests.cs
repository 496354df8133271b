/*
 * Pins down how times, numbers and texts are written for the player, mostly by GameUtil. The
 * constructor puts short English patterns in place of the real texts, so the expected strings
 * depend on the formatting code and not on the wording of the game. The Korean test swaps in its
 * own set of texts in the same way, and the test of the first language needs none.
 */
using Keel;

namespace Ostrel.Client.Tests.Ui;

public sealed class FormatTests : IDisposable
{
    /// <summary>
    /// Milliseconds, as constants because attribute arguments must be constant.
    /// </summary>
    private const long Second = 1000,
        Minute = 60 * Second,
        Hour = 60 * Minute,
        Day = 24 * Hour;

    private readonly TestScreen _screen = new();

    /// <summary>
    /// The blank that ends some patterns is part of the result: one hour and two minutes come out
    /// as "1 hours 2 minutes ", with the blank kept.
    /// </summary>
    public FormatTests() =>
        _screen.Engine.Texts.Replace(
            "English",
            new Dictionary<string, string>
            {
                ["LocalizeString192"] = "{0}d",
                ["LocalizeString193"] = "{0}d{1}h",
                ["LocalizeString194"] = "{0}h",
                ["LocalizeString195"] = "{0}h{1}m{2}s",
                ["LocalizeString196"] = "{0}m",
                ["LocalizeString197"] = "{0}m{1}s",
                ["LocalizeString198"] = "{0}s",
                ["daysLab"] = "{0} days ",
                ["hourLab1"] = "{0} hours ",
                ["minuteLab1"] = "{0} minutes ",
                ["miaoLab"] = "{0} seconds",
                ["time_days"] = "{0}D",
                ["time_hours"] = "{0}H",
                ["time_minutes"] = "{0}M",
                ["time_seconds"] = "{0}S",
            }
        );

    public void Dispose() => _screen.Dispose();

    /// <summary>
    /// The last number is how long the shown text stays true. With 2 days, 3 hours and 10 minutes
    /// left, "2d3h" holds until the 10 minutes have run out, while the short "2d" holds for 3 hours
    /// and 10 minutes. Where seconds are shown it is 1000. An end that has passed gives "0",
    /// without a unit, and still 1000.
    /// </summary>
    [Theory]
    [InlineData(-1, false, "0", 1000)]
    [InlineData(0, false, "0s", 1000)]
    [InlineData(2 * Day + 3 * Hour + 10 * Minute, false, "2d3h", 10 * Minute)]
    [InlineData(2 * Day + 3 * Hour + 10 * Minute, true, "2d", 3 * Hour + 10 * Minute)]
    [InlineData(3 * Hour + 10 * Minute + Second, false, "3h10m1s", 1000)]
    [InlineData(3 * Hour + 10 * Minute, true, "3h", 10 * Minute)]
    [InlineData(5 * Minute + 7 * Second, false, "5m7s", 1000)]
    [InlineData(5 * Minute + 7 * Second, true, "5m", 7000)]
    public void A_count_down_tells_what_is_left_and_when_that_changes(long left, bool isShort, string text, long next)
    {
        long end = OnlineManager.ServerNowTimestamp + left;
        Assert.Equal(text, GameUtil.CountDownTimeFormatString(end, isShort));
        Assert.Equal(next, GameUtil.NextRefreshCountDownTime(end, isShort));
    }

    /// <summary>
    /// The units form keeps the two largest units, so 1:02:03 loses its seconds. The single unit
    /// form leaves 90 seconds as "90S" but turns 120 into "2M", and drops what is left over from an
    /// hour or a day.
    /// </summary>
    [Theory]
    [InlineData(45 * Second, "0:00:45", "45 seconds", "45S")]
    [InlineData(90 * Second, "0:01:30", "1 minutes 30 seconds", "90S")]
    [InlineData(2 * Minute, "0:02:00", "2 minutes 0 seconds", "2M")]
    [InlineData(Hour + 2 * Minute + 3 * Second, "1:02:03", "1 hours 2 minutes ", "1H")]
    [InlineData(25 * Hour + Minute + Second, "1 days 1:01:01", "1 days 1 hours ", "1D")]
    public void Durations_are_written_as_clocks_units_or_the_largest_unit(long time, string clock, string units, string largest) =>
        Assert.Equal(
            (clock, units, largest),
            (GameUtil.MillisecondTimeFormatString(time), GameUtil.TimeFormatString(time), GameUtil.TimeFormatStringCn(time))
        );

    [Fact]
    public void Numbers_are_written_short()
    {
        // Ten million is still written out; one more switches to thousands with one decimal,
        // rounded: 12,345.678 becomes 12345.7K.
        Assert.Equal(
            ["10000000", "10000.0K", "12345.7K"],
            new long[] { 10_000_000, 10_000_001, 12_345_678 }.Select(GameUtil.FormateNumber)
        );
        // Millions are cut, not rounded: 1,234,567,890 would round to 1,235M.
        Assert.Equal(
            ["999", "1,000", "99,999,999", "1,234M"],
            new long[] { 999, 1000, 99_999_999, 1_234_567_890 }.Select(GameUtil.ConvertToString)
        );
        // These are cut too: 12,560 gives 12.5K. At 170,999 the decimal is left out.
        Assert.Equal(["999", "1K", "12.5K", "170K", "2.3M"], new long[] { 999, 1000, 12_560, 170_999, 2_345_678 }.Select(Counts.Round));
        // Padded to four digits and held at 9999.
        Assert.Equal(["0007", "0123", "9999"], new[] { 7, 123, 12345 }.Select(GameUtil.TranslateNum));
        // Levels on either side of the range, 0 and 11, fall back to I.
        Assert.Equal(["I", "IV", "X", "I"], new[] { 0, 4, 10, 11 }.Select(GameUtil.GetRomanNumeralByLevel));
    }

    /// <summary>
    /// A Chinese character takes 3 bytes in UTF-8, so 7 bytes hold two of them. The ship takes 4,
    /// which makes 6 with "ab", and is left out whole instead of being split. The three dots come
    /// on top of the limit.
    /// </summary>
    [Theory]
    [InlineData("舰队公告", 12, "舰队公告", "舰队公告")]
    [InlineData("舰队公告", 7, "舰队", "舰队...")]
    [InlineData("ab🚢", 5, "ab", "ab...")]
    public void Texts_are_cut_between_letters(string text, int bytes, string limited, string shortened) =>
        Assert.Equal((limited, shortened), (GameUtil.GetLimitedLengthStringInBytes(text, bytes), GameUtil.GetSubString(text, bytes)));

    [Fact]
    public void Typed_texts_are_measured_and_searched_for_emoji()
    {
        // Eight is neither the 5 characters nor the 9 bytes of UTF-8.
        Assert.Equal(8, GameUtil.GetStringLength("海ab海?"));
        Assert.False(GameUtil.ContainsEmoji("海风\t1\n"));
        Assert.True(GameUtil.ContainsEmoji("ship🚢"));
        // A control character counts as emoji, except for the tab and line break accepted above.
        Assert.True(GameUtil.ContainsEmoji("bell\a"));
    }

    /// <summary>
    /// The particle depends on whether the last sound is a consonant. 1,000 is read "cheon" and
    /// takes 을, 2 is read "i" and takes 를. Quotes and colour marks are passed over to reach the
    /// letter before them. 서울 ends in a consonant, but after ㄹ the form is 로, not 으로.
    /// </summary>
    [Theory]
    [InlineData("{0}을(를) 내고", "골드 1,000", "골드 1,000을 내고")]
    [InlineData("{0}을(를) 내고", "카드 2", "카드 2를 내고")]
    [InlineData("{0}이(가) 나갔습니다.", "Nelson", "Nelson이 나갔습니다.")]
    [InlineData("\"{0}\"은(는)", "[FFB547]후드[-]", "\"[FFB547]후드[-]\"는")]
    [InlineData("{0}와(과) 비교", "주포", "주포와 비교")]
    [InlineData("{0}(으)로", "함장", "함장으로")]
    [InlineData("{0}(으)로", "서울", "서울로")]
    public void Korean_particles_follow_the_sound_before_them(string pattern, string value, string text)
    {
        _screen.Engine.Texts.Replace("Korean", new Dictionary<string, string> { ["line"] = pattern }, "ko");
        Assert.Equal(text, Localized.Text("line", value));
    }

    /// <summary>
    /// Encoding and modifier after the locale don't matter. An unsupported language gives English,
    /// but a missing locale gives Chinese.
    /// </summary>
    [Theory]
    [InlineData("zh_HK.UTF-8", "Traditional Chinese")]
    [InlineData("zh_CN", "Chinese")]
    [InlineData("ko_KR.UTF-8", "Korean")]
    [InlineData("de_DE@euro", "English")]
    [InlineData("C.UTF-8", "English")]
    [InlineData(null, "Chinese")]
    public void The_first_language_follows_the_system(string? locale, string language) =>
        Assert.Equal(language, Client.Ui.LanguageManager.LanguageOf(locale));
}
