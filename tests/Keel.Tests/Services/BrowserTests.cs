/*
 * Checks which addresses Browser.Open passes on: http and https in either case, but no other
 * scheme, path, bare host or empty text. Launch is replaced by a counter, so no real browser
 * starts.
 */
namespace Keel.Tests.Services;

public sealed class BrowserTests
{
    [Theory]
    [InlineData("https://example.com/a?b=c", true)]
    [InlineData("HTTP://example.com", true)]
    [InlineData("file:///etc/passwd", false)]
    [InlineData("javascript:alert(1)", false)]
    [InlineData("/usr/bin/thing", false)]
    [InlineData("example.com", false)]
    [InlineData("", false)]
    public void Only_web_addresses_reach_the_system(string address, bool opens)
    {
        using var engine = new Engine();
        engine.Log.Write = (_, _) => { };
        int launched = 0;
        engine.Browser.Launch = _ => launched++;
        Assert.Equal(opens, engine.Browser.Open(address));
        Assert.Equal(opens ? 1 : 0, launched);
    }
}
