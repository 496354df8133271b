/*
 * Follows activity links and closes unlock notices in a game that is logged in before each test.
 * The browser's launch and the ChangeMenu notification write into one list, so the whole effect of
 * a link can be compared as a single string. The notices are ended by passing time or by
 * cancelling page after page.
 */
using Keel;
using Ostrel.Client.Hub;
using Ostrel.Client.Ships;
using Ostrel.Client.Shop;

namespace Ostrel.Client.Tests.Hub;

public sealed class LinkAndNoticeTests : IDisposable
{
    private readonly PlayedGame _game = new();

    public LinkAndNoticeTests() => _game.LogIn();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Links_lead_where_they_say_and_broken_ones_nowhere()
    {
        _game.Logged.Expect("is no web address");
        List<string> went = [];
        _game.Engine.Browser.Launch = address => went.Add(address.AbsoluteUri);
        NotificationCenter.DefaultCenter.AddObserver(this, "ChangeMenu", args => went.Add($"{args[0]}"));
        (string Link, string Place)[] links =
        [
            ("TaskPanel", "TaskPanel"),
            ("Refit", "Refit"),
            ("SeasonPass.Shop", "SeasonTicketShop"),
            ("SeasonPass.Main", "SeasonTicketPanel"),
            ("ShopPrefab.buy_diamond.7", "ShopPrefab"),
            ("Ranking.x", "RankPrefab"),
            ("ShipsTree.JP.cruiser", "ShipsTree"),
            ("Http^https://example.org/a.b", "https://example.org/a.b"),
            ("Http.https://example.org/a.b", "https://example.org/a.b"),
            ("Http^file:///bin/sh", ""),
            ("ShopPrefab.buy_supply_box", ""),
            ("21", ""),
            ("Nowhere.1", ""),
            ("Refit.x", ""),
            ("Activity.0", ""),
        ];

        (string Link, string)[] followed = links
            .Select(known =>
            {
                // Emptied for each link, so a link that leads nowhere gives "" and one that
                // triggered two places would give both run together.
                went.Clear();
                GameUtil.ActivityLink(known.Link, -1);
                return (known.Link, string.Concat(went));
            })
            .ToArray();

        // ToArray has already followed every link, so the observer can go. A lazy query would run
        // only inside the assertion, with no one listening.
        NotificationCenter.DefaultCenter.RemoveObserver(this, "ChangeMenu");
        Assert.Equal(links, followed);
        // These still come from "ShopPrefab.buy_diamond.7". The refused
        // "ShopPrefab.buy_supply_box" later in the list must not have overwritten them.
        Assert.Equal(("buy_diamond", "7"), (ShopControl.LeftTagName, ShopControl.FocusGoodId));
        // ShipsTree was the last menu to open, since the links after it lead to the browser or
        // nowhere. Its nation is the second part of the link.
        Assert.Equal("JP", MainUISwitchContrller.Instance.CurrentMenuGo!.Need<TreePanel>().FocusNation.KeyName);
    }

    [Fact]
    public void Unlock_notices_close_once_by_themselves_or_after_their_last_page()
    {
        int closed = 0;
        SystemUnlockPanel.Show()!.SetData("Pve", () => closed++);
        // The notice is still open at 2.9 seconds and closed by 6.9. Counting the calls shows that
        // the callback ran just once.
        _game.Engine.Play(seconds: 2.9);
        Assert.Equal(0, closed);
        _game.Engine.Play(seconds: 4);
        Assert.Equal(1, closed);

        UnlockTipsBox box = UiRoot.Open<UnlockTipsBox>("UnlockTipsBox")!;
        // Two features make two pages: the first cancel turns to the second page, and the next one
        // closes the box.
        box.Show(["ship_tree", "pvp"]);
        Assert.Equal("UnlockTitleShipTree", box.FeatureNameLabel.Key);
        box.OnCancelClicked();
        Assert.Equal("UnlockTitlePVP", box.FeatureNameLabel.Key);
        box.OnCancelClicked();
        Assert.False(box.Exists());
    }
}
