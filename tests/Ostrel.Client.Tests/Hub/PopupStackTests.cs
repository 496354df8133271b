/*
 * Stacks popups on a test screen and reads from each panel's Alpha which one is seen. Close
 * destroys the popup's node and plays a moment, in which the one below can appear.
 */
using Keel;

namespace Ostrel.Client.Tests.Hub;

public sealed class PopupStackTests : IDisposable
{
    private readonly TestScreen _screen = new();

    public void Dispose() => _screen.Dispose();

    [Fact]
    public void Only_the_newest_is_seen_and_those_below_wait_for_a_player_who_follows_a_link()
    {
        // Set while nothing is open, this holds nothing back: closing the third still shows the
        // second.
        PopupPanelView.SetShowNext(false);
        (Panel first, Panel second, Panel third) = (Open(), Open(), Open());
        Assert.Equal([0, 0, 1], new[] { first.Alpha, second.Alpha, third.Alpha });

        Close(third);
        Assert.Equal([0, 1], new[] { first.Alpha, second.Alpha });

        // Now closing the second leaves the first hidden. Popups opened later follow one another
        // again, but the first waits until CheckList is called.
        PopupPanelView.SetShowNext(false);
        Close(second);
        Assert.Equal(0, first.Alpha);
        Panel asked = Open();
        Close(Open());
        Assert.Equal([0, 1], new[] { first.Alpha, asked.Alpha });
        Close(asked);
        Assert.Equal(0, first.Alpha);
        PopupPanelView.CheckList();
        Assert.Equal(1, first.Alpha);
    }

    private Panel Open()
    {
        var popup = new Node("Popup", _screen.Root);
        Panel panel = popup.Add<Panel>();
        popup.Add<PopupPanelView>();
        return panel;
    }

    private void Close(Panel popup)
    {
        popup.Node.Destroy();
        _screen.Play(0.05);
    }
}
