/*
 * Plays through the events window, from daily check-in and first gifts to goals, bonus cards and
 * codes, with client and server both running. Most results come back from the server, so tests
 * wait with PlayUntil for a visible state instead of a fixed time. Days pass by moving the game's
 * clock. Pages that a test cannot or need not reach through the menu are spawned from their
 * template on the hub and filled by Show.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Live;
using Ostrel.Server.Players;
using Ostrel.Server.Tasks;

namespace Ostrel.Client.Tests.Live;

public sealed class EventWindowTests : IDisposable
{
    /// <summary>
    /// Event ids in the game's tables. The board names its rows by the same ids.
    /// </summary>
    private const long GunneryWeek = 2001,
        HunterWeek = 2002,
        Muster = 2010;

    private readonly PlayedPort _port = new();

    public void Dispose() => _port.Dispose();

    [Fact]
    public void The_dots_lead_to_all_that_can_be_collected_today_and_are_back_tomorrow()
    {
        _port.Game.PlayUntil(() => FirstDays.CanCollect && _port.HasDot("CheckIn") && _port.HasDot("Activity"));
        _port.Click("CheckIn");
        Collect("Collect");
        // Turning this row's toggle on opens the check-in page, which has the SignIn button.
        _port.Game.Shown<ActivityPanel>().Board.Rows.Child("1001")!.Need<Toggle>().IsOn = true;
        Collect("SignIn");
        // A missed day costs diamonds; who has none is shown the way to them.
        _port.SetItem("diamond", 0);
        // Today is already signed, so the same button now offers a missed day for 20 diamonds.
        // Agreeing with none in hand brings the message that is cancelled next.
        _port.Game.Press<ActivityPanel>("SignIn");
        _port.Confirm(Localized.Text("sign_missed_cost", 20));
        _port.Game.Message("DiamondNotEnoughTips").CancleButton.Click();
        _port.Game.Press<ActivityPanel>("Close");
        // The missed day is still unsigned, yet both dots go out: they do not count what has to be
        // paid for.
        _port.Game.PlayUntil(() => !_port.HasDot("CheckIn") && !_port.HasDot("Activity"));

        _port.Game.Clock.Skip(TimeSpan.FromDays(1));
        PlayedPort.ComeBack();
        _port.Game.PlayUntil(() => _port.HasDot("CheckIn") && _port.HasDot("Activity"));

        // A collected reward opens a panel of its own, which is closed before the next button is
        // pressed.
        void Collect(string button)
        {
            _port.Game.Press<ActivityPanel>(button);
            _port.Game.Press<ShowItemsFormBoxControl>("Ok");
        }
    }

    [Fact]
    public void What_was_collected_over_a_dying_link_is_not_offered_again_and_no_missed_day_is_paid_for_unasked()
    {
        // The reset below will log a lost link, so this is announced first.
        _port.Game.Logged.ExpectLostLink();
        _port.Game.PlayUntil(() => CheckInManager.CanSignToday && FirstDays.CanCollect);
        // The link is cut before the server signs and collects for the player. The client did not
        // ask for either and has to learn of both from the server's state once it is connected
        // again.
        OnlineManager.ServiceConnection.ResetConnection();
        _port.Game.OnServer(player =>
        {
            player.World.Get<Attendance>().Sign(player);
            player.World.Get<Attendance>().Collect(player);
        });
        _port.Game.PlayUntil(() => !CheckInManager.CanSignToday && !FirstDays.CanCollect);
    }

    [Fact]
    public void The_way_to_the_events_shows_when_they_arrive_after_the_hub()
    {
        // As on a slow line.
        _port.Find("Activity").Active = false;
        ActivityManager.Instance.Reload();
        // The test itself never turns the entry on again, so it shows only if the arriving events
        // do that.
        _port.Game.PlayUntil(() => _port.Shows("Activity"));
    }

    [Fact]
    public void What_is_open_when_a_day_begins_follows_it()
    {
        _port.Click("Tasks");
        Label renewal = _port.Game.Shown<RewardPanel>().Renewal.Node.Need<Label>();
        ActivityPanel panel = ActivityPanel.Open(ActivityTab.Gifts)!;
        _port.Game.Press<FirstDaysPage>("Collect");
        _port.Game.Press<ShowItemsFormBoxControl>("Ok");
        Button gift = panel.Node.GetBelow<FirstDaysPage>()!.Collect;
        // The button must be spent first, so that its return below can only come from the new day.
        _port.Game.PlayUntil(() => !gift.CanPress);

        // From noon to five and a few minutes.
        _port.Game.Clock.Skip(TimeSpan.FromHours(17.1));
        // Noon plus 17.1 hours is 5:06 the next morning. The day has begun at five, so the time to
        // the next renewal is just under 24 hours and its text contains 23.
        _port.Game.PlayUntil(() => gift.CanPress && renewal.Text.Contains("23"));

        panel = ActivityPanel.Open(activityId: GunneryWeek)!;
        // Nine days take the open event off the list and bring in another.
        _port.Game.Clock.Skip(TimeSpan.FromDays(9));
        _port.Game.PlayUntil(() => panel.Board.Rows.Child($"{GunneryWeek}") is null && panel.Board.Rows.Child($"{HunterWeek}") is not null);
        // The page of the ended event must have been replaced, not left beneath the new one.
        Assert.Single(panel.Board.Page.Children);
    }

    [Fact]
    public void An_event_that_begins_anew_is_not_called_over_on_its_open_page()
    {
        Node page = _port.Game.Engine.Assets.Template("events/GoalsAchievedTemplate")!.Spawn(_port.Hub);
        page.Need<GoalsPage>().Show([ActivityManager.Instance.GetActivityById(Muster)!]);
        _port.Game.Pass(TimeSpan.FromDays(28));
        // After 28 days the event runs again, and the page that stayed open must count towards its
        // end.
        Assert.Equal("event_ends_in", page.Need<GoalsPage>().Head.Clock.Format);
    }

    /// <summary>No event of the tables has the page now, so the server refuses.</summary>
    [Fact]
    public void Who_is_bound_to_a_partner_can_ask_for_the_reward_once_more()
    {
        const long partner = 6100;
        // Progress and binding are written into the client alone, so the page offers its button.
        // The refusal awaited below shows that the press did reach the server.
        var progress = new PlayerActivity { Id = partner, Levels = { new PlayerActivityLevel { Status = StatusType.CanRewared } } };
        UserData.Instance.PlayerActivitys.Add(progress);
        UserData.Instance.Info!.BindStatus = 1;
        Node page = _port.Game.Engine.Assets.Template("events/LinkageTemplate")!.Spawn(_port.Hub);
        page.Need<PartnerPage>().Show([new Activity { Id = partner, Levels = { new ActivityLevel { ActivityId = partner } } }]);
        _port.Click("LinkageTemplate/Collect");
        _port.Game.Message("event_refused_InvalidId");
    }

    [Fact]
    public void Every_event_on_the_menu_has_a_page_and_an_open_page_follows_the_battle()
    {
        _port.Click("Activity");
        ActivityPanel panel = _port.Game.Shown<ActivityPanel>();
        // Both lists are copied, since turning on a tab or a row can rebuild what is being walked.
        // The rows are read only after their tab is on.
        foreach (Toggle tab in panel.Tabs.Node.AllBelow<Toggle>().ToList())
        {
            tab.IsOn = true;
            foreach (LeftMenuItem item in panel.Board.Rows.AllBelow<LeftMenuItem>().ToList())
            {
                item.Toggle.IsOn = true;
                _port.Game.Engine.Play(seconds: 0.05);
                Assert.NotEmpty(panel.Board.Page.Children);
                // Either a photo or a sign will do as the picture.
                Assert.True(item.Picture.Photo.Texture is not null || item.Picture.Sign.IsShown, $"{item} has no picture");
            }
        }

        ActivityPanel.Open(activityId: Muster);
        panel = _port.Game.Shown<ActivityPanel>();
        // The ten battles are counted on the server, and the open page has to follow without being
        // opened again.
        _port.Game.OnServer(player => player.World.Count(player, GoalKind.Battle, 10));
        _port.Game.PlayUntil(() => panel.Board.Page.AllBelow<GoalRow>().Any(row => row.Collect.IsShown));
        _port.Game.AwaitServer();
        // The second goal's row also starts from ten, so battles count towards later goals even
        // while an earlier one waits to be collected.
        Assert.StartsWith("10 / ", panel.Board.Page.AllBelow<GoalRow>().ElementAt(1).Count.Text);
    }

    [Fact]
    public void A_bonus_card_is_used_where_the_cards_are_and_works_on_after_the_next_login()
    {
        _port.Game.Give("gold_card", 1);
        // The card is given on the server and has to reach the client before the page is opened.
        _port.Game.PlayUntil(() => UserData.Instance.GetItem("gold_card") == 1);
        ActivityPanel.Open(activityId: ActivityManager.Instance.MonthCardPage);
        CardsPage page = _port.Game.Shown<CardsPage>();
        BonusCardView card = page.Bonuses.AllBelow<BonusCardView>().First();
        card.Use.Click();
        // Once the card is in use, the time left takes the place of the button.
        _port.Game.PlayUntil(() => card.Left.Node.Active && !card.Use.Node.Active);
        long end = UserData.Instance.ItemEffects.Single().ExpiredAt;

        ChannelManager.Logout();
        _port.Game.PressStart();
        _port.Game.ReachHub();
        // An equal end shows that the effect outlived the login and did not start afresh. Single
        // also rules out a second copy of it.
        Assert.Equal(end, UserData.Instance.ItemEffects.Single().ExpiredAt);
    }

    [Fact]
    public void A_code_is_redeemed_and_a_wrong_one_tells_so()
    {
        ActivityPanel.Open(activityId: 3010);
        GiftCodePage page = _port.Game.Shown<GiftCodePage>();
        page.Code.Text = "nonsense";
        _port.Game.Press<GiftCodePage>("Redeem");
        _port.Game.Message("ActivityCDKYErrorInvalidCode").OkButton.Click();
        // The spaces around the code must not keep it from being accepted.
        page.Code.Text = " allhands ";
        _port.Game.Press<GiftCodePage>("Redeem");
        _port.Game.Press<ShowItemsFormBoxControl>("Ok");
        // The field is emptied after a code has been redeemed.
        Assert.Equal("", page.Code.Text);
    }
}
