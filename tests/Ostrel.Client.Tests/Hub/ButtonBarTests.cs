/*
 * Drives the port's row of buttons through clicks, web answers and clock jumps, and checks which
 * drawers open, which red dots show and where widgets stand. Each test gets its own PlayedPort and
 * WebStub, and Dispose ends the port before the web it may still be calling. Tests change player
 * items, screens, settings or the clock first, then let the port look again through ComeBack or an
 * explicit refresh, and only then read dots or places. Where an answer arrives later, PlayUntil
 * plays on until the expected state shows.
 */
using System.Numerics;
using System.Text;
using Keel;
using Ostrel.Client.Hub;
using Ostrel.Client.Live;
using Ostrel.Client.Prompts;
using Ostrel.Client.Shop;
using Ostrel.Client.Tutorials;

namespace Ostrel.Client.Tests.Hub;

public sealed class ButtonBarTests : IDisposable
{
    private readonly PlayedPort _port = new();
    private readonly WebStub _web = new();

    /// <summary>
    /// Looked up at each use, so it follows MainScene.Instance if that changes during a test.
    /// </summary>
    private static MainSceneButtons Bar => MainScene.Instance!.Buttons;

    private Engine Engine => _port.Game.Engine;

    public void Dispose()
    {
        // The game may still be asking.
        _port.Dispose();
        _web.Dispose();
    }

    [Fact]
    public void One_drawer_is_open_at_a_time_and_the_row_makes_room_without_leaving_its_place()
    {
        Engine.Ui.WindowSize = new Vector2(1200, 900);
        _port.Game.PlayUntil(() => Bar.RecruitButton.Active);
        Assert.True(Bar.WelfareAnim.Active);

        _port.Click("Recruit");
        var frames = new HashSet<string>();
        // Looks at the icon 30 times, 0.05 seconds apart. In these 1.5 seconds its sprite must
        // have gone through exactly four names; the set drops repeats.
        for (int i = 0; i < 30; i++, Engine.Play(seconds: 0.05))
            frames.Add(_port.Find("TimedGift/Icon").Need<Sprite>().Name);
        Assert.Equal(4, frames.Count);

        _port.Click("Welfare");
        // Switches on five more buttons so that the row is crowded when the places are compared
        // below. The 1.5 seconds after it let the row move to its new layout.
        foreach (Node button in (Node[])[Bar.ActivityButton, Bar.DailyButton, Bar.LinkageButton, Bar.CorvexButton, Bar.HandbookButton])
            button.Active = true;
        Engine.Play(seconds: 1.5);

        Assert.Equal((true, false, false), (_port.Shows("MonthCard"), _port.Shows("TimedGift"), Bar.WelfareAnim.Active));
        // Neighbours may touch but not overlap: the right edge of one must not pass the left edge
        // of the next.
        Assert.True(PlaceOf("Partner").Max.X <= PlaceOf("Recruit").Min.X);
        Assert.True(PlaceOf("GuideBook").Max.X <= PlaceOf("BannerPlace").Min.X);
    }

    [Fact]
    public void The_dot_of_the_gifts_goes_out_when_both_were_looked_at_and_comes_back_the_next_day()
    {
        _port.AddScreens("MonthEnforce");
        PlayedPort.ComeBack();
        Widget dot = _port.Find("Welfare/Dot").Need<Widget>();
        _port.Click("Welfare");
        _port.Click("DailyGift");
        // One of the two gifts has been looked at, so the dot still burns. It goes out with the
        // second click, on MonthCard.
        Assert.Equal(1, dot.Alpha);
        _port.Click("MonthCard");
        Assert.Equal((0, "5"), (dot.Alpha, Bar.DailyGiftDate.Text));

        _port.Game.Clock.Skip(TimeSpan.FromDays(1));
        PlayedPort.ComeBack();
        // The widget found before the day changed is read again, so the dot must come back on that
        // same widget while the date moves from 5 to 6.
        Assert.Equal((1, "6"), (dot.Alpha, Bar.DailyGiftDate.Text));
    }

    [Fact]
    public void The_button_of_the_first_purchase_leads_to_its_reward_once_that_waits()
    {
        _port.Click("Welfare");
        _port.Click("FirstPayment");
        // Before any purchase the button opens the gift panel. The same click further down must
        // open ActivityPanel instead, once the dot tells that the reward waits.
        _port.Game.Press<TimeLimitGiftPanel>("Close");
        ShopGoodManager.Instance.FirstRequestBuyGood(10001);
        // The prompts are answered in the order in which they come: payment, VIP level, then the
        // goods. A prompt that is missing or comes out of turn breaks the chain here.
        _port.Game.Press<TestPaymentPanel>("Yes");
        _port.Game.Press<VipUpgradeTipsView>("Close");
        _port.Game.Press<ShowItemsFormBoxControl>("Ok");
        _port.Game.PlayUntil(() => _port.HasDot("FirstPayment"));
        _port.Click("FirstPayment");
        _port.Game.Press<ActivityPanel>("Collect");
        _port.Game.Press<ShowItemsFormBoxControl>("Ok");
        _port.Game.PlayUntil(() => !_port.HasDot("FirstPayment"));
    }

    [Theory]
    [InlineData("Achieve", "menus/AchievePanel")]
    [InlineData("ShipButtons/Refit", "menus/Refit")]
    [InlineData("Recruit", "TimeLimitGiftPanel")]
    public void A_dot_calls_the_player_only_to_a_screen_that_is_there(string button, string screen)
    {
        _port.Game.PlayUntil(() => Bar.RecruitButton.Active && UserData.Instance.CanDoAchieve.Count > 0);
        // The expected value comes from HubMenus, so the case holds whether or not the screen is
        // present at first. After AddScreens the dot must be there in either case.
        Assert.Equal(HubMenus.Has(screen), _port.HasDot(button));

        _port.AddScreens(screen);
        PlayedPort.ComeBack();
        Assert.True(_port.HasDot(button));
    }

    [Fact]
    public void A_beginner_is_called_to_his_rewards_before_he_is_to_the_shop()
    {
        // Sets the whole positive range of bits except the one for FightingVoice, so that this
        // single step of the guide counts as not done.
        _port.SetItem("newbie_step", long.MaxValue & ~GameGuideManager.Bit(GameGuideManager.SavePoints["FightingVoice"].order));
        // Four battles light neither dot, five light the one of the rewards, and twenty the one of
        // the shop as well.
        Assert.Equal((false, false), DotsAfter(battles: 4));
        Assert.Equal((true, false), DotsAfter(battles: 5));
        Assert.Equal((true, true), DotsAfter(battles: 20));

        (bool, bool) DotsAfter(long battles)
        {
            _port.SetItem("regular_battle", battles);
            // The dots are recomputed by hand after the battle count changes, so that the pair
            // returned belongs to the count just set.
            TipsManager.Instance.Refresh(TasksFeature.RewardsDot);
            TipsManager.Instance.RefreshShopTips();
            return (_port.HasDot("Rewards"), _port.HasDot("GameTopBar/Shop"));
        }
    }

    [Fact]
    public void The_web_lights_dots_and_offers_the_page_for_newcomers_and_its_failures_change_nothing()
    {
        // These errors are provoked by the second round of answers below. They are announced
        // beforehand so that the log accepts them.
        _port.Game.Logged.Expect("busy", "is no JSON", "Invalid json text");
        CaughtLog log = _port.Game.Logged;
        GameSettings.Current = GameSettings.Current with { WebActivities = _web.Address };
        // The two questions go by different settings: the dots by WebActivities, the stage by this
        // option, whose {0} is a place for an argument.
        ClientConfig.Options = new OptionTable(new Dictionary<string, string> { ["h5_newbieTaskState"] = _web.Address + "/stage?id={0}" });

        Ask(
            """{"code":0,"data":true}""",
            """{"code":0,"data":2}""",
            () => Bar.DailyTips.Active && Bar.BaoDianTips.Active && Bar.NewbieButton.Active
        );
        Assert.Equal("advanced", Bar.NewbieButton.Child("Icon")!.Need<Sprite>().Name);
        _port.Game.PlayUntil(() => Bar.NewbieTips.Active);

        Ask(
            """{"code":7,"msg":"busy","data":false}""",
            "<html>",
            () => log.Errors.Count(text => text is "busy" or "Invalid json text.") >= 4
        );
        Assert.True(Bar.DailyTips.Active && Bar.NewbieButton.Active);

        // Well-formed answers do change the bar again: with 1 and 3 the dot and the button for
        // newcomers both go away.
        Ask("""{"code":0,"data":1}""", """{"code":0,"data":3}""", () => !Bar.DailyTips.Active && !Bar.NewbieButton.Active);

        void Ask(string dots, string stage, Func<bool> until)
        {
            // Both answers must be in place before the refresh asks for them.
            _web.Answer("redDot", dots);
            _web.Answer("stage", stage);
            Bar.RefreshH5RedPoints(2);
            _port.Game.PlayUntil(until);
        }
    }

    [Fact]
    public void A_complaint_says_who_comes_in_a_way_that_no_name_can_forge()
    {
        GameSettings.Current = GameSettings.Current with { Complaints = "https://help.example.org/", ComplaintsGame = "os" };
        // The name holds the separator of the fields and a false uid. Written as it is, it would
        // add an eighth field when the text is split.
        UserData.Instance.Info!.Name = "舰 ||uid=1";

        string[] link = ComplaintPage.GetComplaintLink().Split("?code=");
        // Undoes the link from the outside in: URL escapes, Base64, UTF-8, then the split at the
        // separators. Seven fields mean that the bars within the name were escaped, as %7c%7c.
        string[] fields = Encoding.UTF8.GetString(Convert.FromBase64String(Uri.UnescapeDataString(link[1]))).Split("||");

        Assert.Equal(("https://help.example.org/center/index.html", 7), (link[0], fields.Length));
        Assert.Equal(["gamekey=os", $"uid={UserData.Instance.Info.Id}", "name=%e8%88%b0+%7c%7cuid%3d1"], fields[..3]);
    }

    [Fact]
    public void Panels_fly_in_after_a_menu()
    {
        // Lets the panels come to rest first, so that this place can serve as the measure for the
        // flight.
        Engine.Play(seconds: 2);
        Rect ship = PlaceOf("ShipButtons");
        PlayedPort.ComeBack();
        Engine.Play(seconds: 0.02);
        // Just 0.02 seconds after the return the panel must still be more than 900 units to the
        // left of its resting place.
        Assert.True(PlaceOf("ShipButtons").Min.X < ship.Min.X - 900);

        Engine.Play(seconds: 2);
        Assert.Equal(ship.Min.X, PlaceOf("ShipButtons").Min.X, 0.01f);
    }

    /// <summary>
    /// Gives the rectangle in the hub's own coordinates, so that widgets with different parents can
    /// be compared.
    /// </summary>
    private Rect PlaceOf(string path) => _port.Find(path).Need<Widget>().RectIn(_port.Hub);
}
