/*
 * Checks how values are filled into a web address and how an activity's page opens the browser and
 * reports its end.
 */
using Keel;

namespace Ostrel.Client.Tests.Platform;

public sealed class WebPageTests
{
    /// <summary>
    /// The value's own {1} is escaped and not filled in again. Placeholders without a matching
    /// value, such as {2}, and odd ones such as {0:D} stay as they are.
    /// </summary>
    [Theory]
    [InlineData("https://a.example/?n={0}&s={1}", "https://a.example/?n=A%26B%3D%7B1%7D&s=7")]
    [InlineData("https://a.example/{x}{}{2}{6}{0:D}", "https://a.example/{x}{}{2}{6}{0:D}")]
    public void Values_cannot_change_the_address_around_them(string address, string filled) =>
        Assert.Equal(filled, WebAddress.Fill(address, "A&B={1}", 7));

    [Fact]
    public void An_activity_leads_to_the_browser_when_asked_and_tells_its_end()
    {
        using var game = new PlayedGame();
        game.LogIn();
        List<string> opened = [];
        List<int> closed = [];
        game.Engine.Browser.Launch = address => opened.Add(address.AbsoluteUri);

        var view = WebActivityController.Show(1, closed.Add);
        view.OpenByURL("file:///bin/sh");
        Assert.False(view.Page.BrowserButton.Active);
        // A second Show reuses the open view and takes over the new id, while the first callback
        // stays: closing reports 2 to it.
        Assert.Same(view, WebActivityController.Show(2, null));
        view.OpenByURL("https://a.example/{0}/{3}");
        Assert.Empty(opened);
        view.Page.BrowserButton.Need<Button>().Click();
        Assert.Equal([$"https://a.example/{OnlineManager.ShareManager().PlayerId}/122"], opened);

        object? before = UserData.Instance.Info;
        view.Node.Descendant("Close")!.Need<Button>().Click();
        Assert.Equal([2], closed);
        Assert.False(view.Exists());
        game.PlayUntil(() => UserData.Instance.Info != before);
    }
}
