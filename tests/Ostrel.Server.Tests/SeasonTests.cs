/*
 * Checks how merit ranks players and fleets, and how the turn of a season closes the lists, sends
 * prizes by mail and carries merit over. Win credits victories directly, without a battle, while
 * Season and List ask as a client would. Expected prizes are read from the server's tables by
 * FirstPrize. The clock moves only when a test advances it, so the order of winning, advancing and
 * asking decides which season is concerned. Tests with computer captains start a server of their
 * own.
 */
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Rules.Players;
using Ostrel.Server.Battles;
using Ostrel.Server.Captains;
using Ostrel.Server.Seasons;

namespace Ostrel.Server.Tests;

public sealed class SeasonTests : IDisposable
{
    /// <summary>
    /// xUnit creates the class anew for each test, so no merit or time carries over from one to
    /// another.
    /// </summary>
    private readonly TestServer _server = new();
    private readonly TestPlayer _player;

    public SeasonTests() => _player = _server.LogIn();

    public void Dispose() => _server.Dispose();

    /// <summary>The server stands still over the end of March and is started again in the middle of April.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_season_closes_its_lists_pays_once_by_mail_and_leaves_half_the_merit(bool isOff)
    {
        TestPlayer rival = _server.LogIn("second");
        // A bare victory brings 30 merit, so the player has 600 and the rival 90.
        Win(_player, 20);
        Win(rival, 3);
        SeasonInfo march = Season(_player);
        Assert.Equal((15, 15, 600), (march.Season!.SeasonId, march.SeasonData!.SeasonId, march.SeasonData.Merit));
        // The first row is the player's own, followed by the list from the top. Ranks count from
        // 0, so the leader shows up twice with 0 and the rival once with 1.
        Assert.Equal([0L, 0, 1], List(_player, 15).Items.Select(row => row.Rank));

        // This is one minute before the season turns, which happens at five in the morning at
        // UTC+8 and not at midnight.
        GoTo(new DateTimeOffset(2027, 4, 1, 4, 59, 0, TimeSpan.FromHours(8)));
        Assert.Equal(600, Season(_player).SeasonData!.Merit);
        TestPlayer player = _player;
        if (isOff)
        {
            _server.Time.Advance(TimeSpan.FromDays(12));
            _server.Restart();
            // The earlier session belonged to the server before its restart, so the same player
            // logs in again.
            player = _server.LogIn();
        }
        else
        {
            _server.Time.Advance(TimeSpan.FromMinutes(1));
        }

        SeasonInfo april = Season(player);
        // Half of 600 is carried over.
        Assert.Equal((16, 15, 300), (april.Season!.SeasonId, april.Season.LastSeasonId, april.SeasonData!.Merit));
        // The second request must find the same 300; halving again would leave 150.
        Assert.Equal(300, Season(player).SeasonData!.Inherit!.InheritMerit);
        Assert.True(april.Season.RefreshAt > _server.Time.GetUtcNow().ToUnixTimeMilliseconds());
        // Single below fails on a second letter, as would come if the season were closed once more
        // by a later request.
        MailHead[] prizes = [.. player.Call<MailHeadList>("Mail.GetMailHeadList").Mails.Where(mail => mail.Title == "mail_season_prizes")];
        GetMailBodyResponse letter = player.Call<GetMailBodyResponse>("Mail.GetMailBody", Assert.Single(prizes).Id);
        Assert.Equal(
            (FixedItemIds.Diamond, FirstPrize("season_player")),
            Assert.Single(letter.Enclosure!.Items.Select(item => (item.Id, item.Value)))
        );

        // What was won in March stays in its list.
        Assert.Equal([600L, 600, 90], List(player, 15).Items.Select(row => row.Score));
        // One more victory makes 300 + 30 = 330, so inherited merit counts in the new list. The
        // rival has neither won nor asked since March and has no row: the two values are the
        // player's own row and his place in the list.
        Win(player, 1);
        Assert.Equal([330L, 330], List(player, 16).Items.Select(row => row.Score));
    }

    [Fact]
    public void A_league_pays_when_it_is_reached_but_not_again_when_it_is_inherited()
    {
        // Forty victories make 1200 merit, of which 600 are left in the next season.
        Win(_player, 40);
        long season = Season(_player).Season!.SeasonId;
        _player.Do("Season.ReceiveMeritRankReward", new ReceiveMeritRankRewardRequest { SeasonId = season, Rank = 2 });
        Assert.Equal(
            Constants.SeasonAlreadyRewarded,
            _player.Refused("Season.ReceiveMeritRankReward", new ReceiveMeritRankRewardRequest { SeasonId = season, Rank = 2 })
        );

        _server.Time.Advance(TimeSpan.FromDays(31));
        PlayerSeasonData next = Season(_player).SeasonData!;
        // The inherited merit already reaches rank 4, which is therefore marked as rewarded and
        // cannot be collected anew.
        Assert.Equal((600, 4), (next.Merit, next.RewardedMeritRank));
        var request = new ReceiveMeritRankRewardRequest { SeasonId = season + 1, Rank = 5 };
        Assert.Equal(Constants.InvalidInputParameter, _player.Refused("Season.ReceiveMeritRankReward", request));
        // Rank 5 is out of reach at 600 but not at 600 + 7 * 30 = 810, so the request refused
        // above now goes through.
        Win(_player, 7);
        _player.Do("Season.ReceiveMeritRankReward", request);
    }

    [Fact]
    public void A_beginner_without_merit_is_paid_for_his_places_but_for_no_league()
    {
        _server.Server.World.Do(
            _player.Id,
            beginner =>
            {
                // The results are entered on the boards directly, because a victory through Win
                // would bring merit and spoil the case.
                var results = new SeasonResults(Merit: 0, Battles: 20, Victories: 15, Sunk: 30, Damage: 400_000);
                _server.Server.World.Get<SeasonBoards>().KeepBattles(beginner, results);
                return true;
            }
        );
        // Asked for while March still runs, so that the next request meets a change of season and
        // not a first visit.
        Season(_player);

        _server.Time.Advance(TimeSpan.FromDays(31));
        // Without merit there is nothing to carry over, and the record stays empty instead of
        // holding a zero.
        Assert.Null(Season(_player).SeasonData!.Inherit);
        // The condition lets both titles through on purpose: an additional league letter would
        // make Single fail.
        MailHead letter = Assert.Single(
            _player.Call<MailHeadList>("Mail.GetMailHeadList").Mails,
            mail => mail.Title is "mail_season_prizes" or "mail_league_rewards"
        );
        PlayerItem prize = Assert.Single(_player.Call<GetMailBodyResponse>("Mail.GetMailBody", letter.Id).Enclosure!.Items);
        Assert.Equal(_server.Id("gold_crate"), prize.Id);
        // The only player leads all three lists, and the equal items are added up into a single
        // entry.
        Assert.Equal(new[] { "most_sunk", "most_damage", "best_victories" }.Sum(list => FirstPrize(list, "gold_crate")), prize.Value);
    }

    [Fact]
    public void Rows_tell_how_a_place_has_changed_since_the_day_began()
    {
        TestPlayer rival = _server.LogIn("second");
        Win(_player, 1);
        Win(rival, 2);
        // The rival leads with 60 merit to 30. The player's own row comes first, then the list,
        // and a last rank of -1 means that there was no place before.
        Assert.Equal([(1L, -1L), (0, -1), (1, -1)], Places());
        _server.Time.Advance(TimeSpan.FromDays(1));
        // With 30 + 60 = 90 the player passes the rival's 60. Last ranks now show yesterday's
        // order, so the two have changed places.
        Win(_player, 2);
        Assert.Equal([(0L, 1L), (0, 1), (1, 0)], Places());

        IEnumerable<(long, long)> Places() => List(_player, 15).Items.Select(row => (row.Rank, row.LastRank));
    }

    [Fact]
    public void A_profile_tells_the_place_of_this_week_and_of_the_last()
    {
        TestPlayer rival = _server.LogIn("second");
        Win(_player, 2);
        Win(rival, 1);
        // A last place of -1 stands for a week without a ranking.
        Assert.Equal((1, -1), Places(rival));
        _server.Time.Advance(TimeSpan.FromDays(7));
        Assert.Equal((1, 1), Places(rival));
        Win(rival, 3);
        // The rival leads already after the first three victories. Another one must not replace
        // last week's place with the new one.
        Win(rival, 1);
        Assert.Equal((0, 1), Places(rival));
        Assert.Equal((1, 0), Places(_player));

        (long, long) Places(TestPlayer player) =>
            _player.Call<PlayerFiles>("Player.GetPlayerFiles", player.Id) is var files ? (files.WorldRanking, files.LastRanking) : default;
    }

    [Fact]
    public async Task Computer_captains_move_with_the_season_and_stand_still_when_it_is_over()
    {
        using var server = new TestServer(settings => settings with { HasComputerCaptains = true });
        // The lists are read only after this task is done, as the captains might otherwise be
        // missing from them.
        await server.Server.World.Get<ComputerCaptains>().Ready;
        TestPlayer player = server.LogIn();
        PlayerRanklistItem[] first = Rivals(15);
        Assert.InRange(first.Length, 10, 100);
        // The player has won nothing, so the rows after his own all belong to computer captains.
        Assert.All(first, row => Assert.True(CaptainIds.IsComputer(row.PlayerId) && row.Score > 0));

        server.Time.Advance(TimeSpan.FromDays(20));
        PlayerRanklistItem[] later = Rivals(15);
        // Twenty days must raise the total by more than a fifth.
        Assert.True(later.Sum(row => row.Score) > first.Sum(row => row.Score) * 1.2);
        Assert.Contains(later, row => row.LastRank != row.Rank);
        server.Restart();
        await server.Server.World.Get<ComputerCaptains>().Ready;
        // Rivals reads this variable at the time of the call, so assigning the new session is
        // enough to make it ask the restarted server.
        player = server.LogIn();
        Assert.Equal(later.Select(row => (row.PlayerId, row.Score)), Rivals(15).Select(row => (row.PlayerId, row.Score)));

        // Now 31 days have passed and season 15 is closed. Five more days must leave its scores
        // untouched.
        server.Time.Advance(TimeSpan.FromDays(11));
        PlayerRanklistItem[] last = Rivals(15);
        server.Time.Advance(TimeSpan.FromDays(5));
        Assert.Equal(last.Select(row => row.Score), Rivals(15).Select(row => row.Score));
        // Here RankListId picks a kind of list, whereas List puts the number of a season into the
        // same field.
        PlayerRanklist sunk = player.Call<PlayerRanklist>(
            "Season.GetRankList",
            new RankListRequest { RankListId = 5, Type = RankType2.ALL }
        );
        Assert.Contains(sunk.Items, row => row.Score > 10);

        PlayerRanklistItem[] Rivals(long season) => [.. List(player, season).Items.Skip(1)];
    }

    [Fact]
    public async Task Fleets_are_ranked_by_the_merit_of_their_members_and_pay_them_for_their_place()
    {
        using var server = new TestServer(settings => settings with { HasComputerCaptains = true });
        await server.Server.World.Get<ComputerCaptains>().Ready;
        TestPlayer player = server.LogIn();
        FleetRanklist before = Fleets(15);
        // The first row is kept for the player's own fleet. As he has none, it has no leader and
        // the rank -1.
        Assert.Equal((null, -1), (before.Items[0].LeaderName, before.Items[0].Rank));
        Assert.InRange(before.Items.Count, 3, 20);

        server.Give(player, ("gold", 1_000_000));
        Assert.Null(player.Call<CreateFleetResponse>("Fleet.Create", new CreateFleetRequest { Name = "GreyGulls", StatusId = 1 }).Error);
        // Asking for the season first has his season data in place before the merit is changed
        // below.
        Season(player);
        // The merit is set 30 short of 100,000 and the victory brings the rest, so that the
        // fleet's score is brought up to date by a regular award.
        server.Server.World.Do(player.Id, winner => winner.Get<PlayerSeasonData>().Merit = 99_970);
        Win(server, player, 1);
        FleetRanklistItem own = Fleets(15).Items[0];
        Assert.Equal(("GreyGulls", 100_000, 0, 1), (own.Name, own.Score, own.Rank, own.MemberCnt));

        server.Time.Advance(TimeSpan.FromDays(31));
        Season(player);
        string? letter = player.Call<MailHeadList>("Mail.GetMailHeadList").Mails.Find(mail => mail.Title == "mail_season_prizes")?.Id;
        List<PlayerItem> prizes = player.Call<GetMailBodyResponse>("Mail.GetMailBody", letter).Enclosure!.Items;
        // The player leads both his own list and that of the fleets, and the two prizes arrive as
        // one sum.
        Assert.Equal(FirstPrize("season_player") + FirstPrize("season_fleet"), Assert.Single(prizes).Value);

        FleetRanklist Fleets(long season) =>
            player.Call<FleetRanklist>("Season.GetFleetRanklist", new RankListRequest { RankListId = season, Type = RankType2.ALL });
    }

    [Fact]
    public async Task A_victory_in_the_leading_fleet_earns_a_small_part_of_its_prize()
    {
        using var server = new TestServer(settings => settings with { HasComputerCaptains = true });
        await server.Server.World.Get<ComputerCaptains>().Ready;
        TestPlayer player = server.LogIn();
        // Row 0 is the empty one for a player without a fleet, so the leader is in row 1.
        FleetRanklistItem leading = player
            .Call<FleetRanklist>("Season.GetFleetRanklist", new RankListRequest { RankListId = 15, Type = RankType2.ALL })
            .Items[1];
        Assert.Null(player.Call<JoinFleetResponse>("Fleet.Join", new JoinFleetRequest { FleetId = leading.FleetId }).Error);
        Season(player);
        Win(server, player, 1);

        server.Time.Advance(TimeSpan.FromDays(31));
        Season(player);
        string? letter = player.Call<MailHeadList>("Mail.GetMailHeadList").Mails.Find(mail => mail.Title == "mail_season_prizes")?.Id;
        List<PlayerItem> prizes = player.Call<GetMailBodyResponse>("Mail.GetMailBody", letter).Enclosure!.Items;
        // The member is paid by his share in the fleet's merit: at least one diamond for a single
        // victory, but no more than half the prize.
        Assert.InRange(server.Server.World.Amount("diamond", prizes), 1, FirstPrize("season_fleet") / 2);
    }

    /// <summary>How much of an item the first place of a list pays.</summary>
    private long FirstPrize(string list, string item = "diamond")
    {
        // Finds the id of the list by its name, then the first reward row with that id. That this
        // row is the first place rests on the order of the table. An unknown name is not reported
        // here, as Find then returns a default with id 0.
        long id = _server
            .Server.World.Tables.Read("SelectRankList", row => (row.GetString("KeyName"), row.GetInt("Id")))
            .Find(row => row.Item1 == list)
            .Item2;
        return _server.Server.World.Amount(
            item,
            Util.DeserializeItems(
                _server
                    .Server.World.Tables.Read("SelectNewRankRewards", row => (row.GetInt("RankListId"), row.GetString("Rewards")))
                    .Find(row => row.Item1 == id)
                    .Item2
            )
        );
    }

    private static SeasonInfo Season(TestPlayer player) => player.Call<SeasonInfo>("Season.GetSeason");

    /// <summary>
    /// The season's number travels in RankListId. The reply begins with the asking player's own
    /// row, which callers have to skip or expect.
    /// </summary>
    private static PlayerRanklist List(TestPlayer player, long season) =>
        player.Call<PlayerRanklist>("Season.GetPlayerRanklist", new RankListRequest { RankListId = season, Type = RankType2.ALL });

    private void GoTo(DateTimeOffset time) => _server.Time.Advance(time - _server.Time.GetUtcNow());

    private void Win(TestPlayer player, int times) => Win(_server, player, times);

    /// <summary>
    /// All figures but the result are zero, so the merit comes from the victory alone. The rewards
    /// are collected in an object that is thrown away.
    /// </summary>
    private static void Win(TestServer server, TestPlayer player, int times) =>
        server.Server.World.Do(
            player.Id,
            winner =>
            {
                var victory = new Performance(BattleResult.win, 0, 0, 0, 0, 0);
                for (int i = 0; i < times; i++)
                    server.Server.World.Get<SeasonOffice>().AwardMerit(winner, victory, new PlayerSummarizeRewards());
                return true;
            }
        );
}
