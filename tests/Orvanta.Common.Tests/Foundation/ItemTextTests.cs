/*
 * Checks how Util reads items and number lists from JSON text, and what ships are worth when
 * exchanged, with or without days of lending.
 */
using Orvanta.Common.proto;

namespace Orvanta.Common.Tests.Foundation;

public class ItemTextTests
{
    private const long Day = Constants.DayMilliSeconds;

    [Fact]
    public void ReadsItemLists()
    {
        List<PlayerItem> items = Util.DeserializeItems("""[[1,20000001],[9,5000,"3d"]]""");

        // An entry without a third element has duration 0; "3d" becomes three days in
        // milliseconds.
        Assert.Equal([(1, 20_000_001, 0), (9, 5000, 3 * Day)], items.Select(i => (i.Id, i.Value, i.Duration)));
        Assert.Empty(Util.DeserializeItems(""));
        Assert.Empty(Util.DeserializeItems("{}"));
        Assert.Throws<FormatException>(() => Util.DeserializeItems("""[{"item":"gold","count":"500"}]"""));
        Assert.Equal(3_600_000, Util.ParsePlayerItem("""[1,2,"1h"]""")!.Duration);
        // Two elements are enough inside a list, but not for a single item.
        Assert.Null(Util.ParsePlayerItem("[1,2]"));
    }

    [Theory]
    [InlineData("[1,2,2]", "ParseIntegerJsonList Faild. content:[1,2,2] number:2 Duplicate Error")]
    [InlineData("""[1,"s"]""", """ParseIntegerJsonList Faild. content:[1,"s"] one:"s" Is Not Number""")]
    public void RejectsWrongNumberLists(string text, string message)
    {
        // A fraction becomes 0 and is not cut to 2, whereas a duplicate or a text throws.
        Assert.Equal([1, 0], Util.ParseIntegerJsonList("[1,2.5]"));
        Assert.Equal(message, Assert.Throws<FormatException>(() => Util.ParseIntegerJsonList(text)).Message);
    }

    /// <summary>
    /// The full price is 2000 * 0.5 = 1000. One, three and seven days leave 10, 15 and 20 percent
    /// of it; 8 days, like 0, leave it whole.
    /// </summary>
    [Theory]
    [InlineData(0, 1000)]
    [InlineData(1, 100)]
    [InlineData(3, 150)]
    [InlineData(7, 200)]
    [InlineData(8, 1000)]
    public void ALentShipSellsForLess(int days, long gold) =>
        Assert.Equal(gold, Util.ShipExchangeToGold(new PlayerItem { Id = 12, Value = 2000 }, 0.5, days * Day).Value);

    /// <summary>
    /// Currency 12 gives 1000 * 75 = 75,000, and 30 percent of that for 30 days. Currency 11 has
    /// another rate, and its result is a whole number.
    /// </summary>
    [Theory]
    [InlineData(12, 0, 75_000)]
    [InlineData(12, 30, 22_500)]
    [InlineData(11, 0, 7)]
    public void ShipsExchangeForBattleExperience(long currency, int days, long experience)
    {
        PlayerItem item = Util.ShipExchangeToBtlExp(new PlayerItem { Id = currency, Value = 1000 }, 75, days * Day);
        Assert.Equal((9, experience), (item.Id, item.Value));
    }
}
