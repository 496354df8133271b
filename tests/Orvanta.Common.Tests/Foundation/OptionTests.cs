namespace Orvanta.Common.Tests.Foundation;

public class OptionTests
{
    [Fact]
    public void SwitchesNotNamedAreOpen()
    {
        var switches = new SwitchManager(
            """{"Switch":[["ShowVip","off"],["Rangking","On"]],"ShowMinPing":99.9,"MaxTeamRankDiff":-2.5}""");

        Assert.False(switches.IsSwitchOpen(SystemSwitchKey.ShowVip));
        Assert.True(switches.IsSwitchOpen(SystemSwitchKey.Rangking));
        Assert.True(switches.IsSwitchOpen(SystemSwitchKey.ShopMall));
        Assert.Equal((99, -2), (switches.ShowMinPing, switches.MaxTeamRankDiff));
    }

    [Fact]
    public void AMisspelledSwitchEndsTheReadingWithALogLine()
    {
        var log = new List<string>();
        SwitchManager switches;
        using (Log.RedirectTo((_, line) => log.Add(line)))
            switches = new SwitchManager("""{"Switch":[["ShowVip","OFF"],["Shopmall","OFF"],["BuyingNotice","OFF"]],"ShowMinPing":5}""");

        Assert.Single(log);
        Assert.False(switches.IsSwitchOpen(SystemSwitchKey.ShowVip));
        Assert.True(switches.IsSwitchOpen(SystemSwitchKey.BuyingNotice));
        Assert.Equal((0, 10), (switches.ShowMinPing, switches.MaxTeamRankDiff));
    }

    [Theory]
    [InlineData(720, 720)]
    [InlineData(1440, 720)]
    [InlineData(1080, 768)]
    [InlineData(1600, 768)]
    [InlineData(780, 780)]
    [InlineData(781, 768)]
    [InlineData(629, 768)]
    public void LayoutHeightLiesBetween630And780(int pixels, int height) =>
        Assert.Equal(height, GameConstants.GetPhysicalScreenHeight(pixels));
}
