/*
 * Plays the season, rank list, pass and league reward screens of a client against a server world
 * that the test can change directly. Each test gets a PlayedPort of its own, since xUnit builds
 * the class anew for each test and disposes it afterwards. The usual path is to change the
 * server's data, skip the clock or press a button, and then to let the game play until the client
 * shows the result. Answers reach the client only while the game plays, so an assertion that comes
 * before such a wait would read old data.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Live;
using Ostrel.Client.Seasons;
using Ostrel.Client.Shop;
using Ostrel.Server.Seasons;
using Ostrel.Server.Tasks;
using Ostrel.Server.Tests;
using static Ostrel.Client.Tests.PlayedPort;

namespace Ostrel.Client.Tests.Seasons;

public sealed class SeasonScreenTests : IDisposable
{
    private readonly PlayedPort _port = new();

    private PlayedGame Game => _port.Game;

    /// <summary>
    /// Read from UserData at each use instead of being kept, so that a wait sees a season that came
    /// in meanwhile.
    /// </summary>
    private static SeasonInfo Season => UserData.Instance.SeasonInfo!;

    public void Dispose() => _port.Dispose();

    [Fact]
    public void A_season_that_ends_while_the_player_is_in_port_gives_way_to_the_next()
    {
        long season = Season.Season!.SeasonId;
        _port.EarnMerit(merit: 1000);
        // Stops one hour before the end: with 30 days left the clock goes on by 29 days and 23
        // hours. The season must still be the same one there, although its data has been asked for
        // again.
        Game.Clock.Skip(TimeSpan.FromMilliseconds(Season.Season.EndAt - OnlineManager.ServerNowTimestamp - Constants.HourMilliSeconds));
        Game.PlayUntil(() => Season.Season!.RefreshAt > OnlineManager.ServerNowTimestamp);
        Assert.Equal(season, Season.Season!.SeasonId);

        // 1.1 hours are 66 minutes, which is 6 minutes more than the hour that was left, so the
        // end lies behind the player while he stays in port.
        Game.Clock.Skip(TimeSpan.FromHours(1.1));
        Game.PlayUntil(() => Season.Season!.SeasonId == season + 1);
        MeritInheritPanel news = Game.Shown<MeritInheritPanel>();
        Assert.Equal("merit_level_3", news.Name.Key);
        Game.Press<MeritInheritPanel>("Ok");
        Game.Play(seconds: 1);
        Assert.Null(Game.Find<MeritInheritPanel>());
    }

    [Fact]
    public void A_server_that_is_late_is_asked_again_only_after_a_pause()
    {
        int answers = 0;
        // Counts the answers that reach the client, not the questions. The observer is taken off
        // again before the assertion, because the notification centre does not belong to this
        // test.
        NotificationCenter.DefaultCenter.AddObserver(this, PlayerTopics.SeasonChanged, _ => answers++);
        for (int i = 0; i < 2; i++)
        {
            // A refresh time of 1 lies far in the past, so the season counts as overdue. It is set
            // in each round, since an answer may bring a later time with it.
            Season.Season!.RefreshAt = 1;
            RankManager.Instance.GetSeasonInstace();
            // The first answer is in before the second round asks. The second question is thus
            // held back by the pause, and not because the first is still under way.
            Game.AwaitServer();
        }
        NotificationCenter.DefaultCenter.RemoveObserver(this, PlayerTopics.SeasonChanged);
        Assert.Equal(1, answers);
    }

    [Fact]
    public void The_first_sprint_race_opens_for_a_player_who_logged_in_before_it()
    {
        // This needs a game of its own, because the clock has to go back before the player logs
        // in. Four days back and one day on leave him three days before the time at which the game
        // started.
        using var game = new PlayedGame();
        game.Clock.Skip(TimeSpan.FromDays(-4));
        game.LogIn();
        game.AwaitServer();
        // Makes sure that the login brought no race; otherwise the wait below would prove nothing
        // about a race that comes later.
        Assert.Null(SprintRankManager.SeasonInstace);

        game.Clock.Skip(TimeSpan.FromDays(1));

        game.PlayUntil(SprintRankManager.IsOpening);
    }

    [Fact]
    public void Rank_lists_show_the_player_his_place_and_who_is_on_them()
    {
        _port.EarnMerit(merit: 500);
        _port.Click("SocialButtons/Ranks");
        RankView view = Game.Shown<RankView>();
        Game.PlayUntil(() => view.Rows.Count > 0);
        Assert.Equal(("1", "500"), (_port.TextOf("Board/Own/Place"), _port.TextOf("Board/Own/Score")));

        // The second scope holds friends, and this player has none. The notice comes, and the
        // choice has to fall back to 0.
        view.Head.Scopes.Current = 1;
        Game.AwaitNotice("NotHaveFriend");
        Assert.Equal(0, view.Head.Scopes.Current);
        // Nobody stands on this list yet, so the hint takes the place of the rows and the player's
        // own place is a dash.
        _port.Find("Lists/most_sunk").Need<Toggle>().IsOn = true;
        Game.PlayUntil(() => view.Tips.Node.Active);
        Assert.Equal("–", _port.TextOf("Board/Own/Place"));
        ComeBack();
        Assert.True(_port.Find("Lists/most_sunk")!.Need<Toggle>().IsOn);
    }

    [Fact]
    public void Who_looks_at_a_player_or_a_fleet_of_a_rank_list_comes_back_to_the_same_place()
    {
        // Thirty accounts with 1 to 30 merit make the list long enough to have a middle. They are
        // made on the server directly, without clients of their own.
        foreach (int rival in Enumerable.Range(1, 30))
            Game.World.Do(
                TestPurse.OpenAccount(Game.World, $"rival number {rival:D4}"),
                player =>
                {
                    PlayerSeasonData standing = player.World.Get<SeasonOffice>().Standing(player);
                    // Both the present and the highest merit are set before KeepMerit passes the
                    // standing on to the boards.
                    standing.Merit = standing.MostMerit = rival;
                    player.World.Get<SeasonBoards>().KeepMerit(player, standing);
                    return true;
                }
            );
        _port.Click("SocialButtons/Ranks");
        RankView view = Game.Shown<RankView>();
        Game.PlayUntil(() => view.Rows.Count >= 30);
        view.Scroll.Progress = 0.5f;
        Game.Play(seconds: 0.1);
        ComeBack();
        // Rows that are loaded again could throw the list back to its top. The answer and half a
        // second of play come first, so that the position is read after that could have happened.
        Game.AwaitServer();
        Game.Play(seconds: 0.5);
        Assert.Equal(0.5, view.Scroll.Progress, tolerance: 0.01);
    }

    [Fact]
    public void A_bought_pass_brings_tasks_and_pays_for_its_levels()
    {
        string experience = BuyPass();
        // 700 is enough for at least one level, which is what makes the Collect button appear. It
        // goes again once the rewards are taken.
        Game.Give(experience, 700);
        Game.PlayUntil(() => _port.Shows("SeasonTicketPanel(Clone)/Collect"));
        _port.Click("SeasonTicketPanel(Clone)/Collect");
        Game.Press<ShowItemsFormBoxControl>("Ok");
        Game.PlayUntil(() => !_port.Shows("SeasonTicketPanel(Clone)/Collect"));
    }

    [Fact]
    public void Experience_for_a_pass_counts_also_when_it_was_bought_over_a_dying_link()
    {
        Game.Logged.ExpectLostLink();
        string experience = BuyPass();
        // The link is cut between the purchase and the experience, so the experience has to reach
        // a client that has just connected again.
        OnlineManager.ServiceConnection.ResetConnection();
        Game.Give(experience, 700);
        Game.PlayUntil(() => _port.Shows("SeasonTicketPanel(Clone)/Collect"));
    }

    [Fact]
    public void The_page_of_a_pass_follows_tasks_over_a_lost_link_and_into_the_next_day()
    {
        Game.Logged.ExpectLostLink();
        BuyPass();
        OnlineManager.ServiceConnection.ResetConnection();
        // The victory is counted on the server right after the cut. The page can learn of it only
        // over the new link.
        Game.OnServer(static player => player.World.Count(player, GoalKind.Victory));
        Game.PlayUntil(() => _port.Shows("SeasonTicketPanel/Tasks/Collect"));

        // The reward is left uncollected on purpose: on the next day the button has to go without
        // a click.
        Game.Clock.Skip(TimeSpan.FromDays(1));
        Game.PlayUntil(() => !_port.Shows("SeasonTicketPanel/Tasks/Collect"));
    }

    [Fact]
    public void A_leagues_reward_whose_answer_was_lost_does_not_hold_the_player()
    {
        // With 4400 merit and level 12 as the last one rewarded, the reward of level 13 is due.
        _port.EarnMerit(merit: 4400, rewardedLevel: 12);
        RankManager.Instance.CheckMeritUpgrade();
        // Puts the server into the state that a lost answer leaves behind: it has paid level 13,
        // while the client still offers it. This comes after the check, which needs the reward to
        // be open.
        Game.OnServer(static player => player.Get<PlayerSeasonData>().RewardedMeritRank = 13);

        Game.Press<MeritUpGrade>("Ok");
        Game.Message(Constants.SeasonAlreadyRewarded).OkButton.Click();

        // The refusal has to close the panel as a success would, or the player could not get past
        // it.
        Game.PlayUntil(() => Game.Find<MeritUpGrade>() is null);
    }

    [Fact]
    public void Merit_that_was_won_while_the_link_was_down_counts_as_soon_as_it_is_back()
    {
        // No assertion follows: the wait inside the last call is the check.
        Game.Logged.ExpectLostLink();
        OnlineManager.ServiceConnection.ResetConnection();
        // Waits until the player knows of it.
        _port.EarnMerit(merit: 700);
    }

    [Fact]
    public void A_ship_that_a_league_or_a_letter_pays_again_is_marked_as_owned()
    {
        _port.EarnMerit(merit: 4400, rewardedLevel: 12);
        // Gives the texts of the marks that are switched on, one for each marked cell, and an
        // empty array if no reward on the shelf is owned.
        string[] Marks(RewardShelf shelf) =>
            [
                .. shelf
                    .Node.Children.Select(cell => cell.Need<Itemicon>().Mark)
                    .Where(mark => mark.Node.Active)
                    .Select(mark => mark.Node.Part<Label>("Text").Text),
            ];

        RankManager.Instance.CheckMeritUpgrade();
        Assert.Empty(Marks(Game.Shown<MeritUpGrade>().Rewards));
        Game.Press<MeritUpGrade>("Ok");
        // Waits for the record as well as for the panel. The merit is set back to level 12 below,
        // and an answer that was still under way could overwrite that.
        Game.PlayUntil(() => Season.SeasonData!.RewardedMeritRank == 13 && Game.Find<MeritUpGrade>() is null);

        // The next season pays for the same league.
        _port.EarnMerit(merit: 4400, rewardedLevel: 12);
        RankManager.Instance.CheckMeritUpgrade();
        Assert.Equal([Localized.Text("crate_owned")], Marks(Game.Shown<MeritUpGrade>().Rewards));
        Game.Press<MeritUpGrade>("Ok");
        Game.PlayUntil(() => Game.Find<MeritUpGrade>() is null);

        Game.OnServer(player =>
            player.World.Post.Send(
                player,
                "mail_league_rewards",
                "mail_welcome_text",
                [new PlayerItem { Id = player.World.Tables.ItemId("Zara"), Value = 1 }]
            )
        );
        // A letter that comes into the open window is not shown at once.
        Game.PlayUntil(() => MailManager.Instance.Mails.Exists(letter => letter.Title == "mail_league_rewards"));
        _port.Click("SocialButtons/Mail");
        SystemMailPanel mail = Game.Shown<SystemMailPanel>();
        // The conditions stand in this order because the marks can be read only when the letter is
        // open and its single reward has a cell. The pattern asks for exactly one mark.
        Game.PlayUntil(() => mail.Letter.Active && mail.Rewards.Node.Children.Count == 1 && Marks(mail.Rewards) is [_]);
    }

    /// <summary>Buys the pass on offer and opens its page.</summary>
    /// <returns>The item that is its experience.</returns>
    private string BuyPass()
    {
        Game.Give("diamond", 1000);
        // The client has to know of the diamonds before the buy button is pressed.
        Game.PlayUntil(() => UserData.Instance.GetItem("diamond") >= 1000);
        _port.Click("MainSceneButtons/SeasonTicket");
        _port.Click("Cards/Buy/Go");
        Game.Press<ShopGoodsBuyComfirmView>("Yes");
        Game.Press<ShowItemsFormBoxControl>("Ok");
        _port.Click("Cards/Open");
        SeasonTicketPanel panel = Game.Shown<SeasonTicketPanel>();
        Game.PlayUntil(() => panel.Tasks.Children.Count == 2);

        // The key of the experience ends in the last digit of the pass's item id: an id that ends
        // in 3 gives season_pass_exp_3. Single throws unless the player holds exactly one of the
        // passes on show.
        return $"season_pass_exp_{SeasonPassStatus.Shown.Single(pass => pass.Held is not null).SeasonPassItemID.ToString()[^1..]}";
    }
}
