/*
 * Feeds reward texts in several notations to the parsers of GameUtil and compares the items read.
 * Tell writes each item as key name and value, and adds its duration after an @ only if that is
 * above zero.
 */
using Ostrel.Client.Tests.Data;

namespace Ostrel.Client.Tests.Hub;

public sealed class RewardTextTests : IDisposable
{
    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    /// <summary>
    /// Items may be given by name or by number, 12 being diamond. A part without "=" is skipped,
    /// but an unknown name ends an "&amp;" list, so the diamonds after it are lost; in a JSON array
    /// only the unknown entry drops out. Durations become milliseconds: 7 days are 7 * 86,400,000 =
    /// 604,800,000.
    /// </summary>
    [Theory]
    [InlineData("gold=100&diamond=5", "gold*100 diamond*5")]
    [InlineData("gold=100&oops&12=5", "gold*100 diamond*5")]
    [InlineData("gold=100&nosuchitem=5&diamond=5", "gold*100")]
    [InlineData("""{"item":"gold","count":"123456789012","duration":"7d"}""", "gold*123456789012@604800000")]
    [InlineData("""[{"item":"nosuchitem","count":"1","duration":""},{"item":"12","count":"5","duration":""}]""", "diamond*5")]
    [InlineData("7", "")]
    public void Named_rewards_are_read_in_all_their_forms(string text, string items)
    {
        _game.Logged.Expect("invaild reward item");
        Assert.Equal(items, Tell(GameUtil.ParseToPlayerItems(text)));
    }

    [Fact]
    public void Numbered_rewards_keep_all_their_digits()
    {
        // The entry [12,5] lacks a duration and is left out.
        Assert.Equal("gold*123456789@86400000", Tell(GameUtil.ParserAwardOption("""[[11,123456789,"1d"],[12,5]]""")));
        // Here a missing value does not drop the item, which is kept with 0.
        Assert.Equal("gold*123456789 diamond*0", Tell(GameUtil.ParseItems("""[{"itemid":11,"value":123456789},{"itemid":12}]""")));
        Assert.Equal("gold*3", Tell([GameUtil.ParserShowAwardOption("""[11,3,""]""")!]));
        Assert.Null(GameUtil.ParserShowAwardOption(""));
    }

    private static string Tell(IEnumerable<Orvanta.Common.proto.PlayerItem> items) =>
        string.Join(
            ' ',
            items.Select(item =>
                $"{BuiltTables.Catalogue.Items[item.Id].KeyName}*{item.Value}{(item.Duration > 0 ? $"@{item.Duration}" : "")}"
            )
        );
}
