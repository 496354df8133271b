/*
 * Drives the login screen of a played game against a stub web server: consent, choice of server,
 * notice and choice of role. Open publishes a list of servers, restarts the game, points its
 * settings at the stub and replaces the panel's finishing callback, so that a login only adds the
 * server's id to _started. Choose then clicks a row of the list, and the tests compare _started,
 * the labels and the preferences. Tests that restart by themselves take the new panel from
 * ReachLogin, as _panel is set by Open alone.
 */
using System.Text.Json.Nodes;
using Keel;
using Ostrel.Client.App;

namespace Ostrel.Client.Tests.App;

public sealed class ServerChoiceTests : IDisposable
{
    private readonly PlayedGame _game = new();
    private readonly WebStub _gate = new();
    private readonly List<string> _started = [];
    private ServerSelectionPanel _panel = null!;

    public void Dispose()
    {
        _game.Dispose();
        _gate.Dispose();
    }

    [Fact]
    public void Nobody_starts_without_both_consents_and_nobody_is_asked_twice()
    {
        Open("a");
        // Open has ticked both boxes, so they are cleared here to get a player who has not agreed
        // yet.
        _panel.UserGuide.Terms.IsOn = false;
        _panel.UserGuide.Privacy.IsOn = false;
        _game.Click(PlayedGame.StartButton);
        _game.AwaitNotice("NeedAgreeUserGuide");

        Answer("Terms/Link", "Agree");
        // Closing the page instead of agreeing leaves Privacy unticked, so choosing a server must
        // still start nothing.
        Answer("Privacy/Link", "Close");
        Choose("a");
        Assert.Empty(_started);
        Answer("Privacy/Link", "Agree");
        _game.Click(PlayedGame.StartButton);
        Assert.Equal(["a"], _started);

        _game.Restart();
        // Taken from ReachLogin and not through Open, which would tick the boxes itself and hide
        // whether the consent was stored.
        UserGuide consent = _game.ReachLogin().UserGuide;
        Assert.True(consent.Terms.IsOn && consent.Privacy.IsOn);
        consent.Node.Child("Reject")!.Need<Button>().Click();
        Assert.True(_game.Engine.IsQuitting);

        void Answer(string link, string button)
        {
            _panel.UserGuide.Node.Child(link)!.Need<Button>().Click();
            _game.Root.GetBelow<WebPagePanel>()!.Node.Descendant(button)!.Need<Button>().Click();
        }
    }

    [Fact]
    public void Another_server_asks_also_who_played_on_his_own_before()
    {
        // With an own server the terms count as accepted without a question. Starting that way
        // must not be stored as consent, so after the restart both boxes are empty.
        GameSettings.Current = GameSettings.Current with { HasOwnServer = true };
        Assert.True(_game.ReachLogin().UserGuide.Terms.IsOn);
        _game.Click(PlayedGame.StartButton);
        _game.Restart();
        UserGuide consent = _game.ReachLogin().UserGuide;
        Assert.False(consent.Terms.IsOn || consent.Privacy.IsOn);
    }

    [Fact]
    public void Switches_take_away_the_choice_of_servers_and_the_consent()
    {
        // This panel was built before the switches changed. It has to go, so that ReachLogin finds
        // the one that SelectServer brings up under the new switches.
        _game.ReachLogin().Node.Destroy();
        SwitchManager.Instance = new SwitchManager("""{ "Switch": [["ShowServerChoose", "OFF"], ["HideKRCustomized", "OFF"]] }""");
        LoginManager.ShareManager().SelectServer(() => _started.Add("own"));
        ServerSelectionPanel panel = _game.ReachLogin();
        Assert.Equal(["Start", "Language"], panel.LoginMark.Children.Where(child => child.Active).Select(child => child.Name));
        _game.Click(PlayedGame.StartButton);
        Assert.Equal(["own"], _started);
    }

    [Fact]
    public void The_chosen_server_starts_at_once_and_is_in_use_at_the_next_start_while_it_is_listed()
    {
        Open("a", "b", "c");
        Choose("b");
        Assert.Equal(["b"], _started);

        Open("a", "b");
        Assert.Equal("b", _panel.InUse.ServernameLabel.Text);
        _game.Click(PlayedGame.StartButton);
        // The remembered "b" is no longer listed, so the first server of the list is used. "c"
        // stands before "a" to tell the first listed from the first by name.
        Open("c", "a");
        _game.Click(PlayedGame.StartButton);
        Assert.Equal(["b", "b", "c"], _started);
    }

    /// <summary>
    /// Each row is the list as it stands when "c" is clicked: still closed, gone, no servers at
    /// all, or open. Only the last lets "c" replace "b".
    /// </summary>
    [Theory]
    [InlineData("a b !c", "b")]
    [InlineData("a b", "b")]
    [InlineData("", "b")]
    [InlineData("a b c", "c")]
    public void A_closed_server_is_asked_for_again_and_changes_the_choice_only_if_it_has_opened(string listedNow, string expected)
    {
        Open("a", "b", "!c");
        Choose("b");
        Open("a", "b", "!c");
        // Changes the answer behind the open panel, which still shows "c" as closed. Only a new
        // request can tell that it has opened.
        List(listedNow.Split(' ', StringSplitOptions.RemoveEmptyEntries));
        Choose("c");
        _game.PlayUntil(() => !_game.Engine.Ui.Locks.IsLocked);
        // Where "b" stays, the click on "c" has started nothing, so Start is pressed to show which
        // server is in use. Where "c" has opened, Choose has already started it.
        if (expected == "b")
        {
            _game.AwaitNotice("c is in dock");
            _panel.Servers.Node.Descendant("Close")!.Need<Button>().Click();
            _game.Click(PlayedGame.StartButton);
        }
        Assert.Equal(["b", expected], _started);
        Assert.Equal(expected, _game.Engine.Preferences.GetText("LastServerId"));
    }

    [Fact]
    public void The_notice_takes_the_place_of_the_logo_and_does_not_grow_with_each_return()
    {
        // The first line, trimmed, becomes the title, the second the time and the rest the
        // content, with "\r\n" turned into "\n". A second visit must give the same "a\nb" and not
        // append to it.
        _gate.Answer("notice.txt", " Title \r\nToday\r\na\r\nb");
        Open("a");
        for (int visit = 0; visit < 2; visit++)
        {
            _game.PlayUntil(() => _panel.Notice.Card.Active);
            LoginNoticePanel notice = _panel.Notice;
            Assert.Equal(("Title", "Today", "a\nb"), (notice.NoticeTitle.Text, notice.TiemLabel.Text, notice.NoticeContent.Text));
            Assert.False(LoadingScene.instance!.LogoIcon.Active);
            // Opening the list of servers hides the notice, and closing it brings the notice back
            // for the next round.
            _panel.InUse.Node.Need<Button>().Click();
            Assert.False(notice.Card.Active);
            _panel.Servers.Node.Descendant("Close")!.Need<Button>().Click();
        }

        // A host that has no such file may answer with a page.
        _game.PlayUntil(() => _panel.Notice.Card.Active);
        _gate.Answer("notice.txt", "\n<!DOCTYPE html><html></html>");
        _panel.Notice.LoadNotice();
        _game.PlayUntil(() => !_panel.Notice.Card.Active);
        Assert.True(LoadingScene.instance!.LogoIcon.Active);
    }

    [Fact]
    public void The_marked_role_is_the_one_that_logs_in()
    {
        Open("a");
        // Equals the "pid" of the first role, which is therefore marked from the start.
        OnlineManager.ShareManager().PlayerId = 5;
        long chosen = 0;
        _panel.OnSelectPlayerFinish = () => chosen = OnlineManager.ShareManager().PlayerId;
        _panel.CreatePlayerList(
            JsonNode
                .Parse(
                    """
                    [{ "pid": "5", "n": "Last", "exp": 0, "vip": 0, "loginAt": 1.7e12, "server": "a" }, { "n": "No id" }, 3,
                     { "pid": "9007199254740993", "n": "Rich", "vip": 99999999 }]
                    """
                )!
                .AsArray()
        );
        // The entry without an id and the bare 3 are dropped. The role last used has two rows,
        // both framed, so two usable entries give three rows. A "vip" of 99999999 is held down to
        // the number of known levels.
        List<PlayerSelectionItem> rows = [.. _panel.Roles.Node.AllBelow<PlayerSelectionItem>()];
        Assert.Equal(["Last", "Last", "Rich"], rows.Select(row => row.PlayerNameLabel.Text));
        Assert.Equal(["VIP", "VIP", $"VIP {GameDataManager.ShareManager.VipLevels.Count}"], rows.Select(row => row.VipLabel.Text));
        Assert.Equal([true, true, false], rows.Select(row => row.Frame.Active));

        rows[2].Node.Need<Button>().Click();
        Assert.Equal([false, false, true], rows.Select(row => row.Frame.Active));
        _panel.Roles.SkipsChoice.IsOn = true;
        _panel.Roles.Node.Descendant("Enter")!.Need<Button>().Click();
        // This id is 2^53 + 1, which a double cannot hold: it would come out as 9007199254740992
        // if it passed through one on the way.
        Assert.Equal(9007199254740993, chosen);
        // The default of 1 makes sure that a missing entry does not pass for the stored 0.
        Assert.Equal(0, _game.Engine.Preferences.GetWhole("OpenPlayerSelection", 1));
    }

    /// <param name="servers">Their ids; closed ones begin with "!".</param>
    private void List(string[] servers) =>
        _gate.Answer(
            "ostrel-servers.php",
            new JsonObject
            {
                ["servers"] = new JsonArray([
                    .. servers
                        .Select(server => (Id: server.TrimStart('!'), IsClosed: server[0] == '!'))
                        .Select(server => new JsonObject
                        {
                            ["serverid"] = server.Id,
                            ["name"] = server.Id,
                            ["tag"] = "t",
                            ["status"] = server.IsClosed ? "Close" : "Open",
                            ["notice"] = $"{server.Id} is in dock",
                        }),
                ]),
            }.ToJsonString()
        );

    /// <summary>Starts the program with these servers. A login goes no further than to tell where it would go.</summary>
    private void Open(params string[] servers)
    {
        // The answers have to be in place before the restart, since the game may ask for them as
        // soon as it runs.
        List(servers);
        _gate.Answer("res.xml", "\uFEFF<doc/>");
        _game.Restart();
        // Set after the restart and before the login screen is reached, so that the panel asks the
        // stub for its servers.
        GameSettings.Current = new GameSettings { Gate = _gate.Address };
        _panel = _game.ReachLogin();
        // Ticked beforehand, so that tests about servers are not held up by the question of
        // consent.
        _panel.UserGuide.Terms.IsOn = _panel.UserGuide.Privacy.IsOn = true;
        _panel.OnSelectServerFinish = () => _started.Add(OnlineManager.ShareManager().UsingServer!.ServerId);
    }

    private void Choose(string server)
    {
        // The list opens by a click on the server in use. List gives each server its id as name,
        // so the label identifies the row; Single throws if none or several match.
        _panel.InUse.Node.Need<Button>().Click();
        _panel.Servers.Grid.AllBelow<ServerSelectionItem>().Single(row => row.ServernameLabel.Text == server).Node.Need<Button>().Click();
    }
}
