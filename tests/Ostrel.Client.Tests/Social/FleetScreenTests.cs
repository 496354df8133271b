/*
 * Drives two games on one server through founding, joining, renaming, chatting in and leaving a
 * fleet, and checks that each side's screens follow what the other does. Both games live in one
 * process and reach their state through the same static members, such as UserData.Instance. A game
 * therefore has to be made the current one, by Enter or by playing it, before such a member is
 * read or used. Some tests press the buttons; others call the server directly, so that a screen is
 * left with old knowledge and has to catch up.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Hub;
using Ostrel.Client.Social;

namespace Ostrel.Client.Tests.Social;

/// <summary>A fleet of two players, through its screens.</summary>
public sealed class FleetScreenTests : IDisposable
{
    private readonly PlayedGame _anna = new(),
        _ben;

    public FleetScreenTests()
    {
        _anna.LogIn();
        // Made from Anna's game, which must be logged in first, so that both players meet on her
        // server.
        _ben = _anna.AnotherGame();
        _ben.LogIn();
    }

    public void Dispose() => _anna.Dispose();

    [Fact]
    public void They_found_a_fleet_join_it_chat_and_part()
    {
        // The price comes from the server's own table, so the test holds when the table changes.
        _anna.Give("gold", _anna.World.Tables.Number("create_fleet_gold"));
        OpenFleet(_anna);
        _anna.Press<CreateFleetPanelNew>("Create");
        CreateFleetPanel founding = _anna.Shown<CreateFleetPanel>();
        founding.InputName.Text = "Albatross";
        // A hundred characters are typed and 70 are kept, as the Detail.Length that Ben sees
        // further down shows.
        founding.InputNotice.Write(new string('锚', 100));
        // The two steps make 110003: layer 0 gives the 03, the untouched layer 1 the 00, and layer
        // 2 the 11, where a step back from the first picture goes round to the last.
        founding.Badge.Step(layer: 2, by: -1);
        founding.Badge.Step(layer: 0, by: 3);
        _anna.Press<CreateFleetPanel>("Ok");
        _anna.PlayUntil(() => UserData.Instance.FleetInfo?.Fleet is { Name: "Albatross", BadgeId: 110003 });

        _anna.SetItem("fleet_renamed_card", 1);
        _anna.Press<MyFleetPanel>("Rename");
        _anna.Shown<FleetRenamePanel>().InputName.Text = "Petrel";
        _anna.Press<FleetRenamePanel>("Ok");
        _anna.Message("fleet_rename_confirm").OkButton.Click();
        // Waits for the panel to close as well as for the name, so that the next press meets the
        // fleet's own screen.
        _anna.PlayUntil(() => UserData.Instance.FleetInfo!.Fleet!.Name == "Petrel" && _anna.Find<FleetRenamePanel>() is null);

        OpenFleet(_ben);
        CreateFleetPanelNew list = _ben.Shown<CreateFleetPanelNew>();
        // The start of the name is enough to find it. The title's key tells that the results have
        // replaced the first list, so Join is not pressed on an old row.
        list.Search.Text = "Petr";
        PlayedPort.ComeBack();
        _ben.PlayUntil(() => list.Title.Key == "fleet_found");
        _ben.Press<CreateFleetItemNew>("Join");
        _ben.PlayUntil(() => UserData.Instance.FleetInfo?.Members?.Members.Count == 2);
        _anna.PlayUntil(() => _anna.Find<MyFleetPanel>()!.Rows.Children.Count(row => row.Active) == 2, "the new member's row");

        _anna.Press<MyFleetPanel>("Manage");
        _anna.Shown<FleetNoticePanel>().Status.Current = 1;
        _anna.Press<FleetNoticePanel>("Ok");
        // Ben asks for nothing here; Anna's change has to reach him by itself. The second choice
        // of the status arrives as Closed.
        _ben.PlayUntil(() => UserData.Instance.FleetInfo!.Fleet is { StatusId: FleetManager.Closed, Detail.Length: 70 });

        Write(_ben, "Back at eight");
        AwaitLine(_anna, "Back at eight");
        // Ben is away while Anna writes, so he can get her line only from what the server has kept
        // for him.
        _ben.Restart();
        Write(_anna, "All hands!");
        _ben.LogIn();
        AwaitLine(_ben, "All hands!");

        long ben = _ben.PlayerId;
        _anna.Enter();
        // A member's row bears his player id as its name.
        _anna.Find<MyFleetPanel>()!.Rows.Child($"{ben}")!.Need<MyFleetMemberItem>().Kick.Need<Button>().Click();
        _anna.Message("KickFleetMemberTips").OkButton.Click();
        // Waiting for Ben's message plays his game, so the two assertions after it speak of his
        // state and not of Anna's.
        _ben.Message("PlayerKick");
        Assert.Null(UserData.Instance.FleetInfo);
        Assert.Empty(ChatManager.Instance.FleetMsgQueue);
        _anna.PlayUntil(() => UserData.Instance.FleetInfo!.Members!.Members.Count == 1);

        // Anna is alone now, so she gets the question for a last member, which names the cost of
        // founding. Her consent disbands the fleet.
        _anna.Find<MyFleetPanel>()!.LeaveButton.Need<Button>().Click();
        ConfirmPanel question = _anna.Message("fleet_leave_last");
        Assert.Equal(
            Localized.Text("fleet_leave_last", GameUtil.ConvertToString(_anna.World.Tables.Number("create_fleet_gold"))),
            question.TextLabel.Text
        );
        question.OkButton.Click();
        _anna.Message("FleetDisband");
    }

    [Fact]
    public void The_first_pictures_make_a_badge_that_members_see_like_any_other()
    {
        // Starts with another badge, so that 0 is a real change. Zero is a valid badge and must
        // not be taken for a missing one.
        Found(badge: 20304);
        _anna.Give("fleet_renamed_card", 1);
        var change = new ChangeFleetInfoRequest { BadgeId = 0 };
        Assert.Null(_anna.Call<SimpleResponse>("Fleet.ChangeFleetInfo", change).Error);
        _ben.PlayUntil(() => UserData.Instance.FleetInfo!.Fleet!.BadgeId == 0);
        // News of the badge must leave the list of members in place.
        Assert.Equal(2, UserData.Instance.FleetInfo!.Members!.Members.Count);
    }

    [Fact]
    public void Who_never_heard_that_he_is_in_a_fleet_sees_it_when_the_link_is_back()
    {
        OpenFleet(_anna);
        _anna.Press<CreateFleetPanelNew>("Create");
        _anna.Shown<CreateFleetPanel>();
        // Founded by a direct call while the founding panel is open, so the screens have not heard
        // of it.
        long fleet = Found(joins: false);
        _anna.Enter();
        // Asking again for the fleet must close the founding panel and hide the Create button
        // behind it.
        GameManager.ShareManager().GetPlayerFleetInfo();
        _anna.PlayUntil(() => _anna.Find<CreateFleetPanel>() is null && !_anna.Find<CreateFleetPanelNew>()!.CreateButton.Active);

        _ben.Enter();
        FleetManager.EntranceMgr(FleetManager.FleetType.ToViewFleet, fleet);
        _ben.PlayUntil(() => _ben.Find<MyFleetPanel>() is { JoinButton.Active: true });
        // Joins past the screen, which goes on offering Join until the fleet is asked for again.
        Assert.Null(_ben.Call<JoinFleetResponse>("Fleet.Join", new JoinFleetRequest { FleetId = fleet }).Error);
        GameManager.ShareManager().GetPlayerFleetInfo();
        _ben.PlayUntil(() => _ben.Find<MyFleetPanel>() is { JoinButton.Active: false, LeaveButton.Active: true });
    }

    [Fact]
    public void Who_is_refused_by_a_fleet_sees_that_it_has_closed()
    {
        Found(joins: false);
        OpenFleet(_ben);
        // The row has to be on Ben's screen before Anna closes the fleet; otherwise he would never
        // press a button that is out of date.
        _ben.Shown<CreateFleetItemNew>();
        Assert.Null(_anna.Call<SimpleResponse>("Fleet.Update", new UpdateFleetRequest { StatusId = FleetManager.Closed }).Error);
        _ben.Press<CreateFleetItemNew>("Join");
        _ben.Message(Constants.FleetNotAllowJoin).OkButton.Click();
        // Either outcome will do: the row is gone, or it stays with a button that cannot be
        // pressed.
        _ben.PlayUntil(() => _ben.Find<CreateFleetItemNew>() is null or { Join.CanPress: false });
    }

    [Fact]
    public void Who_is_removed_while_he_is_asked_whether_to_leave_is_asked_nothing_more()
    {
        long fleet = Found();
        _ben.Find<MyFleetPanel>()!.LeaveButton.Need<Button>().Click();
        ConfirmPanel question = _ben.Message("LeaveFleetTips");
        FleetManager.EntranceMgr(FleetManager.FleetType.Fleet, 0);
        Remove(_ben.PlayerId);
        _ben.Message("PlayerKick").OkButton.Click();
        // Answers the old question after the removal. It must not lead to a request to leave or to
        // another message.
        question.OkButton.Click();
        _ben.AwaitServer();
        // The absence of a panel cannot be waited for, so half a second is played to give a wrong
        // one time to appear.
        _ben.Play(seconds: 0.5);
        Assert.Null(_ben.Find<ConfirmPanel>());
        Assert.True(_ben.Find<CreateFleetPanelNew>()!.CreateButton.Active);

        // The screen beneath was drawn while he was a member, and must now offer Join in place of
        // Leave.
        MainUISwitchContrller.Instance.Back();
        _ben.PlayUntil(() => _ben.Find<MyFleetPanel>() is { LeaveButton.Active: false, JoinButton.Active: true });
        Assert.Equal([_anna.PlayerId], _anna.Call<FleetInfo>("Fleet.GetInfo", fleet).Members!.Members.Select(member => member.PlayerId));
    }

    [Fact]
    public void Who_is_removed_on_his_way_to_battle_hears_of_it_in_port()
    {
        Found();
        MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.Main);
        _ben.PressToBattle();
        _ben.PlayUntil(() => MainScene.Instance is null);
        Remove(_ben.PlayerId);
        // The fleet is gone from his data at once, but the message is held back until he returns
        // to port.
        _ben.PlayUntil(() => UserData.Instance.FleetInfo is null);
        _ben.Play(seconds: 0.2);
        Assert.Null(_ben.Find<ConfirmPanel>());
        GameManager.ShareManager().ReturnToPort();
        _ben.Message("PlayerKick");
    }

    /// <summary>Anna's, with Ben looking at it as a member.</summary>
    private long Found(long badge = 0, bool joins = true)
    {
        _anna.Give("gold", _anna.World.Tables.Number("create_fleet_gold"));
        var request = new CreateFleetRequest
        {
            Name = "Albatross",
            BadgeId = badge,
            StatusId = 1,
        };
        long fleet = _anna.Call<CreateFleetResponse>("Fleet.Create", request).Fleet!.Id;
        // Without joining, Ben's game is not touched at all.
        if (!joins)
            return fleet;
        _ben.Enter();
        // JoinFleet acts for the current game, hence the Enter before it. The wait after it leaves
        // Ben as the current player.
        FleetManager.JoinFleet(fleet);
        _ben.PlayUntil(() => UserData.Instance.FleetInfo is not null);
        return fleet;
    }

    /// <summary>
    /// Kicks by a direct call from Anna, then makes Ben's game current, because the callers look at
    /// his side next.
    /// </summary>
    private void Remove(long member)
    {
        Assert.Null(_anna.Call<SimpleResponse>("Fleet.Kick", member).Error);
        _ben.Enter();
    }

    private static void Write(PlayedGame game, string line)
    {
        game.Enter();
        // The answer is ignored; the line's arrival in the writer's own chat is the proof that it
        // was sent.
        OnlineManager.ServiceConnection.RequestAsync(Commands.Fleet.SendMessage, line, static _ => { });
        AwaitLine(game, line);
    }

    /// <summary>
    /// Searches the whole queue, so a test needs a different text for each line: an earlier one
    /// with the same words would end the wait.
    /// </summary>
    private static void AwaitLine(PlayedGame game, string text) =>
        game.PlayUntil(() => ChatManager.Instance.FleetMsgQueue.Any(line => line.Message == text), $"\"{text}\" in the fleet's chat");

    /// <summary>
    /// Works only in port, where MainScene.Instance is set.
    /// </summary>
    private static void OpenFleet(PlayedGame game)
    {
        game.Enter();
        MainScene.Instance!.OnBtnFleetCliked();
    }
}
