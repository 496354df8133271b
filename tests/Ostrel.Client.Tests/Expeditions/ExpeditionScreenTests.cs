/*
 * Plays the expedition screen against a running server, from choosing ships to collecting the
 * reward. The constructor gives the player his rank and opens the screen, so each test begins with
 * expeditions that can be joined. Tests click through the port by node path, or put voyages
 * straight into the server's player and let the client find out. Since client and server answer
 * each other over time, steps wait with PlayUntil before the next click or assertion.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Expeditions;
using Ostrel.Client.Hub;
using Ostrel.Client.Ships;
using Ostrel.Rules.Expeditions;
using Ostrel.Server.Expeditions;
using Ostrel.Server.Players;
using Ostrel.Server.Tests;

namespace Ostrel.Client.Tests.Expeditions;

public sealed class ExpeditionScreenTests : IDisposable
{
    private readonly PlayedPort _port = new();

    public ExpeditionScreenTests()
    {
        // Comes before Open, so that the screen is first shown to a player who already has the
        // experience of rank 10.
        _port.SetItem("experience", Game.World.Get<Ranks>().ExperienceOf(10));
        Open();
    }

    private PlayedGame Game => _port.Game;

    public void Dispose() => _port.Dispose();

    [Fact]
    public void Ships_sail_are_called_home_for_the_price_shown_and_are_free_after_the_reward()
    {
        (long gold, long diamonds) = (UserData.Instance.GetItem("gold"), UserData.Instance.GetItem("diamond"));
        // The estimate of the server's clock is behind by half a slow reply: more seems to be left than the whole voyage lasts.
        OnlineManager.ShareManager().TimestampDiffWithServer -= 1000;
        _port.Click("ExpeditionItem1/Join");
        Seat(0, "Erie");
        // The same ship can't hold two seats: choosing Erie again takes her out of seat 0, and
        // with that seat empty Begin is refused.
        Seat(1, "Erie");
        Assert.False(_port.Shows("Seat0/Ship"));
        _port.Click("Prepare/Begin");
        Game.AwaitNotice("DoNotMeetTheConditions");
        Seat(0, "Albany");
        _port.Click("Prepare/Begin");
        Game.PlayUntil(() => _port.Shows("ExpeditionItem1/Finish"));
        Assert.Equal(("0/1", ShipLock.OnExpedition), (_port.TextOf("Teams/Count"), PlayedPort.Own("Albany").Lock()));

        _port.Click("ExpeditionItem1/Finish");
        // Read before Confirm, while the panel is still up; the diamonds at the end must have
        // dropped by exactly this amount.
        long price = long.Parse(Game.Shown<FinishExpeditionPanel>().StopCost.Price.Text);
        Game.Press<FinishExpeditionPanel>("Confirm");
        Game.PlayUntil(() => _port.Shows("ExpeditionItem1/Collect"));
        gold += Game.World.Amount("gold", Game.World.Tables.Load(ExpeditionTables.Read)[1].BaseAward);
        _port.Click("ExpeditionItem1/Collect");
        Game.Press<ExpeditionSummarizePanel>("Ok");
        Game.PlayUntil(() => _port.Shows("ExpeditionItem1/Join"));
        Assert.Equal((gold, diamonds - price), (UserData.Instance.GetItem("gold"), UserData.Instance.GetItem("diamond")));
        Assert.Equal(("1/1", ShipLock.None), (_port.TextOf("Teams/Count"), PlayedPort.Own("Albany").Lock()));
    }

    [Fact]
    public void An_expedition_that_ends_while_it_is_watched_shows_its_button_or_its_tabs_dot()
    {
        long end = OnlineManager.ServerNowTimestamp + Constants.HourMilliSeconds;
        // Voyage 1 belongs to ExpeditionItem0 on the open tab. Voyage 5 isn't on it, so its end
        // can be seen only by the dot on NorthernConvoy.
        Game.OnServer(player =>
            player.Get<Voyages>().Running.AddRange(new[] { 1, 5 }.Select(id => new Voyage(id, [], 0, 0, false) { EndTime = end }))
        );
        // The voyages were added behind the client's back, so it has to load them anew.
        ExpeditionManager.Instance.InitPlayerExpeditions();
        Game.PlayUntil(() => _port.Shows("ExpeditionItem0/Finish"));
        Assert.False(_port.Shows("NorthernConvoy/Tips"));
        // 1.1 hours is six minutes past the end of both voyages; the frames played next let the
        // screen notice.
        Game.Clock.Skip(TimeSpan.FromHours(1.1));
        Game.Play(1.5);
        Assert.True(_port.Shows("ExpeditionItem0/Collect") && _port.Shows("NorthernConvoy/Tips"));
        Assert.False(_port.Shows("IslandPatrol/Tips"));
    }

    [Fact]
    public void Ships_that_sailed_over_a_dying_link_are_not_prepared_any_longer()
    {
        Game.Logged.ExpectLostLink();
        _port.Click("ExpeditionItem0/Join");
        OnlineManager.ServiceConnection.ResetConnection();
        // Added after the link was reset, as if the server had taken the order to sail but its
        // answer never arrived. The client must learn of the voyage once it is connected again.
        Game.OnServer(static player => player.Get<Voyages>().Running.Add(new Voyage(1, [], 0, 0, false)));
        Game.PlayUntil(() => _port.Shows("ExpeditionItem0/Collect"));
    }

    [Fact]
    public void A_chosen_ship_that_turns_out_to_be_elsewhere_leaves_her_seat()
    {
        _port.Click("ExpeditionItem1/Join");
        Seat(0, "Erie");
        Seat(1, "Albany");
        // The lock lasts 600,000 ms, ten minutes. With tell off the client still takes Albany for
        // free, so the refusal comes only on Begin.
        _port.Change("Albany", static ship => ship.UnlockAt = Util.Clock.UnixNow + 600_000, tell: false);
        _port.Click("Prepare/Begin");
        Game.Message("ShipInBattleTips").OkButton.Click();
        // Only the refused ship leaves: Erie keeps seat 0.
        Game.PlayUntil(() => _port.Shows("Seat0/Ship") && _port.Shows("Seat1/Empty"));
    }

    [Fact]
    public void Nobody_is_asked_to_pay_for_the_end_of_an_expedition_that_is_over()
    {
        long end = OnlineManager.ServerNowTimestamp + Constants.HourMilliSeconds;
        Game.OnServer(player => player.Get<Voyages>().Running.Add(new Voyage(1, [], 0, 0, false) { EndTime = end }));
        ExpeditionManager.Instance.InitPlayerExpeditions();
        _port.Click("ExpeditionItem0/Finish");
        // The voyage ends while the question is open, so Confirm must bring the message instead of
        // a payment, and then the panel closes.
        Game.Clock.Skip(TimeSpan.FromHours(1.1));
        Game.Press<FinishExpeditionPanel>("Confirm");
        Game.Message(Constants.ExpeditionFinished).OkButton.Click();
        Game.PlayUntil(() => Game.Find<FinishExpeditionPanel>() is null);
    }

    [Fact]
    public void A_ship_that_an_expedition_lends_is_marked_so_in_its_summary()
    {
        ExpeditionSummarizePanel.Show(
            new ExpeditionyRewardResponse
            {
                BigSuccess = true,
                Items =
                {
                    new PlayerItem
                    {
                        // The duration of three days in milliseconds must come out as the 3 in the
                        // mark's text.
                        Id = PlayedPort.TypeOf("Hood").ShipProtoId,
                        Value = 1,
                        Duration = 3 * Constants.DayMilliSeconds,
                    },
                },
            }
        );
        Itemicon hood = Game.Shown<ExpeditionSummarizePanel>().SummarizeExpeditionGrid.GetBelow<Itemicon>()!;
        Assert.Equal(Localized.Text("item_lent_for", 3), hood.Mark.Node.Part<Label>("Text").Text);
    }

    [Fact]
    public void Leaving_for_another_menu_while_preparing_gives_the_top_bar_its_way_back()
    {
        // The handler is static and outlives the screen, so it is compared before, during and
        // after preparing. One left behind would make the top bar's button act for a screen that
        // is gone.
        Action? wayBack = GameTopBar.On_LeftButtonClicked;
        _port.Click("ExpeditionItem0/Join");
        Assert.NotEqual(wayBack, GameTopBar.On_LeftButtonClicked);
        MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.Main);
        Game.Play(1);
        Assert.Equal(wayBack, GameTopBar.On_LeftButtonClicked);
        Open();
        Assert.Equal(wayBack, GameTopBar.On_LeftButtonClicked);
    }

    /// <summary>
    /// Waits for the server's replies as well as for the first Join button, so that a late answer
    /// does not change the screen under a test's clicks.
    /// </summary>
    private void Open()
    {
        MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.ExpeditionPanel);
        Game.PlayUntil(() => _port.Shows("ExpeditionItem0/Join"));
        Game.AwaitServer();
        Game.Play(1);
    }

    /// <summary>
    /// The seat must be empty, as the click goes to its Empty node; the ship is then picked by name
    /// from the choice.
    /// </summary>
    private void Seat(int seat, string ship)
    {
        _port.Click($"Seat{seat}/Empty");
        _port.Click($"Choice/{ship}");
    }
}
