/*
 * Follows players from the queue to the invitation: how sides are filled with robots, who meets
 * whom, what is charged and why the queue refuses. Most tests queue by Arena.Invite, which needs
 * only 0.4 seconds when everyone logged in is queued; the tests on waiting call Queue and pass the
 * time themselves. Results are read from the GameGo pushed to a player and from the server's
 * Matches.
 */
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Server.Battles;

namespace Ostrel.Server.Tests;

public sealed class MatchmakingTests : IDisposable
{
    private readonly Arena _arena = new();

    public void Dispose() => _arena.Dispose();

    [Theory]
    [InlineData(Arena.Regular, "Essex", 5)]
    [InlineData(Arena.Ladder, "Gato", 7)]
    [InlineData(Arena.Ladder, "Yamato", 7)]
    [InlineData(Arena.Sprint, "Iowa", 3)]
    public void Robots_fill_both_sides_alike_within_one_grade(long mode, string ship, int size)
    {
        Fighter fighter = _arena.Invite(mode, _arena.Veteran("first", ship))[0];
        MatchMode rules = _arena.MatchOf(fighter.Player)!.Mode;

        // Groups the ship types by alliance, 1 and 2, in the order of the invitation. The class
        // check below therefore compares the sides seat by seat, while the stars need only agree
        // in sum.
        ILookup<int, ShipProto> sides = fighter.Go.MatchedPlayers.ToLookup(player => player.Seat!.Alliance, TypeOf);
        Assert.Equal(size, sides[1].Count());
        Assert.Equal(sides[1].Select(type => type.ShipType), sides[2].Select(type => type.ShipType));
        Assert.Equal(sides[1].Sum(type => type.Stars), sides[2].Sum(type => type.Stars));
        // Within one grade of the player's own ship: with 5 stars, everyone on his side has 4 to
        // 6.
        Assert.All(sides[1], type => Assert.InRange(type.Stars - TypeOf(fighter.Own).Stars, -1, 1));
        Assert.All(sides[1].CountBy(type => type.ShipType), count => Assert.InRange(count.Value, 1, rules.ClassLimits[count.Key]));
        Assert.All(fighter.Enemies, robot => Assert.NotEmpty(robot.BattlePlayerShip!.PlayerShip!.ConsumeSlots));
        Assert.Distinct(fighter.Go.MatchedPlayers.Select(player => player.Name));
    }

    [Fact]
    public void A_beginner_meets_few_and_weak_enemies()
    {
        Fighter fighter = _arena.Invite(Arena.Ladder, _arena.Server.LogIn())[0];

        Assert.Equal(3, fighter.Enemies.Count);
        Assert.All(fighter.Enemies, robot => Assert.True(TypeOf(robot) is { Stars: 1, ShipType: not ("submarine" or "carrier") }));
        long Durability(IEnumerable<BattlePlayer> side) => side.Sum(player => player.BattlePlayerShip!.Durability);
        // The enemies together must have less than 70% of the durability of his side: against
        // 10,000, fewer than 7,000.
        Assert.True(Durability(fighter.Enemies) < 0.7 * Durability(fighter.Go.MatchedPlayers.Except(fighter.Enemies)));
    }

    [Fact]
    public void A_player_waits_for_others_in_port_and_sees_only_his_own_token()
    {
        // The third is logged in but never queues. With him in port there is no match after six
        // seconds.
        TestPlayer[] players = [_arena.Server.LogIn("first"), _arena.Server.LogIn("second"), _arena.Server.LogIn("idle")];
        long fuel = _arena.FuelOf(players[0]);
        _arena.Queue(players[0]);
        _arena.Pass(5);
        _arena.Queue(players[1]);
        // Queueing twice must not count twice: the statistics below show two ships, not three.
        _arena.Queue(players[0]);
        _arena.Pass(1);
        players[0].Call<PlayerInfo>("Player.GetPlayerInfo");
        Assert.Equal(2, players[0].Push<BattleMatchStatistics>().PisfShips.Sum(family => family.Value));
        Assert.Null(_arena.MatchOf(players[0]));

        // Makes 10.5 seconds since the first player queued, by which time the match starts without
        // the idle one.
        _arena.Pass(4.5);

        GameGo go = players[1].Push<GameGo>();
        // Robots have no positive id, so only the two persons remain, one on each side.
        Assert.Equal([1, 2], go.MatchedPlayers.Where(player => player.Id > 0).Select(player => player.Seat!.Alliance));
        Assert.Equal(players[1].Id, go.MatchedPlayers.Single(player => player.Token is not null).Id);
        // After a reconnect or a restart the client asks again.
        players[1].Do("Game.AckGo", go.Channel!.ChannelId);
        // Asking again during the match brings the same channel. The fuel check below shows that
        // this is not charged a second time.
        Assert.True(_arena.Queue(players[1]).Success);
        Assert.Equal(go.Channel.ChannelId, players[1].Push<GameGo>().Channel!.ChannelId);
        Assert.Equal(fuel - _arena.LadderFuel, _arena.FuelOf(players[1]));
        // Ends the match on the server without a result; the ship then stays locked for the queue.
        _arena.MatchOf(players[1])!.Dispose();
        Assert.Equal(Constants.PlayerQueueGameShipLocked, _arena.Queue(players[1]).Error);
    }

    [Fact]
    public void A_team_shares_a_side_and_distant_grades_do_not_meet()
    {
        TestPlayer[] team = [_arena.Server.LogIn("leader"), _arena.Server.LogIn("mate")];
        TestPlayer veteran = _arena.Veteran("veteran", "Iowa");
        // Enters both members in one transaction and one Enqueue call, which makes them a team.
        // Each is checked with his own equipped ship.
        _arena.World.Do(transaction =>
        {
            Admission admission = _arena.World.Get<Admission>();
            MatchMode mode = _arena.World.Get<MatchTables>().Modes[Arena.Ladder];
            return _arena
                .World.Get<Matchmaker>()
                .Enqueue(
                    transaction,
                    mode,
                    0,
                    [.. team.Select(member => admission.Check(transaction[member.Id], mode, transaction[member.Id].Info.PlayerShipId))]
                );
        });

        // The 0.4 seconds that pass in Invite also start the team's match, so its invitation is
        // ready below.
        Fighter alone = _arena.Invite(Arena.Ladder, veteran)[0];

        Assert.Single(alone.Go.MatchedPlayers, player => player.Id > 0);
        // A team number other than 0 marks the members; robots and single players have 0.
        List<BattlePlayer> mates = team[1].Push<GameGo>().MatchedPlayers.FindAll(player => player.TeamNumber != 0);
        Assert.Equal(team.Select(member => member.Id), mates.Select(player => player.Id));
        Assert.Equal(mates[0].Seat!.Alliance, mates[1].Seat!.Alliance);
    }

    [Theory]
    [InlineData("rank", Arena.Ranking, "server_mode_closed")]
    [InlineData("time", Arena.Ranking, "ranking_no_Unlock_Desc")]
    [InlineData("", 7, "server_mode_closed")]
    [InlineData("", Arena.Sprint, "server_ship_barred")]
    [InlineData("", Arena.Ranking, "server_ship_barred")]
    [InlineData("repair", Arena.Ladder, Constants.ShipNotHasRepaired)]
    [InlineData("crew", Arena.Ladder, Constants.PlayerQueueSailorNotFull)]
    [InlineData("fuel", Arena.Ladder, Constants.PlayerQueueGameInsufficientFuel)]
    public void The_queue_says_why_it_refuses(string lack, long mode, string reason)
    {
        TestPlayer player = _arena.Server.LogIn();
        _arena.Change(
            player,
            (owner, ship) =>
            {
                // Everything is in order except the one thing named by lack, so the reason can
                // come from nothing else. Where lack is empty, the mode or the ship is to blame.
                owner.Items.Set("rank", lack == "rank" ? 1 : 20);
                ship.RepairGold = lack == "repair" ? 10 : 0;
                ship.SailorSlots.RemoveAll(_ => lack == "crew");
                owner.Get<PlayerFuel>().Value = lack == "fuel" ? 7 : 8;
            }
        );
        // From noon into the break between the hours of ranked matches.
        _arena.Server.Time.Advance(TimeSpan.FromHours(lack == "time" ? 3 : 0));

        Assert.Equal(reason, _arena.Queue(player, mode).Error);
    }

    [Fact]
    public void Leaving_the_queue_or_no_longer_qualifying_starts_no_match()
    {
        (TestPlayer leaver, TestPlayer spender) = (_arena.Server.LogIn("leaver"), _arena.Server.LogIn("spender"));
        _arena.Queue(leaver);
        _arena.Queue(spender);
        leaver.Call<bool>("Game.Dequeue");
        // The fuel goes after the queue has accepted him, so the refusal must come from a second
        // check when the match is due.
        _arena.Change(spender, (owner, _) => owner.Get<PlayerFuel>().Value = 0);

        // Longer than the 10.5 seconds after which queued players get their match in the test
        // above.
        _arena.Pass(11);

        Assert.Equal(Constants.PlayerQueueGameInsufficientFuel, spender.Push<GameDown>().Error);
        Assert.Empty(_arena.World.Get<Matches>().Running);
    }

    private ShipProto TypeOf(BattlePlayer player) => _arena.World.Tables.Catalogue.ShipsById[player.BattlePlayerShip!.PlayerShip!.PiShipId];
}
