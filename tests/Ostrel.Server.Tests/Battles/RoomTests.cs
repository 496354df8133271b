/*
 * Plays through the life of a private room, from paying with a card, through waiting and starting,
 * to the settlement of the battle. Anna opens the room with Open, and Ben and Cleo enter it with
 * Join. The same request is also the sign that a player is still waiting, so Wait repeats it each
 * second for the players it is given and then moves the clock. Leaving a player out of Wait is how
 * a test lets him fall silent.
 */
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Server.Tests;

/// <summary>Friends meet in a room and fight against each other.</summary>
public sealed class RoomTests : IDisposable
{
    private readonly Arena _arena = new();
    private readonly TestPlayer _anna,
        _ben,
        _cleo;

    public RoomTests()
    {
        (_anna, _ben, _cleo) = (_arena.Veteran("anna", "Iowa"), _arena.Veteran("ben", "Fletcher"), _arena.Veteran("cleo", "Hood"));
        _arena.Change(_anna, (player, _) => player.Info.FleetId = 1);
    }

    private long Cards => _anna.Count(_arena.Server.Id("fleet_room_card"));

    public void Dispose() => _arena.Dispose();

    [Fact]
    public void They_start_together_on_opposite_sides_and_the_host_pays_with_a_card()
    {
        ulong room = Open();
        Wait(119, room, _anna);
        // Ben enters one second before the room's two minutes are over, which puts the start off
        // until 30 seconds after his arrival, at second 149. So nothing happens at 119 + 29 = 148,
        // and the battle begins by 150.
        Assert.Equal(_arena.World.Clock.UnixNow + 30_000, Join(_ben, room).ExpireAt);
        Assert.Equal([_anna.Id, _ben.Id, _cleo.Id], Join(_cleo, room).Players.Select(player => player.Info!.Id));
        Wait(29, room, _anna, _ben, _cleo);
        // The card is still there while they wait; it is taken at the start.
        Assert.Equal(1, Cards);
        Wait(2, room, _anna, _ben, _cleo);

        GameGo go = _anna.Push<GameGo>();
        Assert.Equal(go.Channel!.ChannelId, _ben.Push<GameGo>().Channel!.ChannelId);
        ILookup<int, long> sides = go.MatchedPlayers.ToLookup(player => player.Seat!.Alliance, player => player.Id);
        // Sides alternate by order of arrival: the first and third against the second. Robots,
        // whose ids are negative, fill each side up to seven.
        Assert.Equal([_anna.Id, _cleo.Id], sides[1].Where(id => id > 0).Order());
        Assert.Equal([_ben.Id], sides[2].Where(id => id > 0));
        Assert.Equal((7, 7, 0), (sides[1].Count(), sides[2].Count(), Cards));
        Assert.Equal(RoomStatus.Fighting, Join(_ben, room).Status);
    }

    [Fact]
    public void Whoever_cannot_come_along_does_not_wait_on()
    {
        ulong room = Open();
        Join(_ben, room);
        Join(_cleo, room);
        Wait(119, room, _anna, _ben, _cleo);
        // A ship in need of repair cannot fight. Cleo asked a moment ago and still counts as
        // waiting, so it is the ship that keeps her out.
        _arena.Change(_cleo, (_, ship) => ship.RepairGold = 1);
        Wait(2, room, _anna, _ben);
        Assert.DoesNotContain(_cleo.Id, _anna.Push<GameGo>().MatchedPlayers.Select(player => player.Id));
        Assert.Equal(Constants.RoomIsFinghting, Refused(_cleo, room));
    }

    [Fact]
    public void Whoever_stops_asking_queues_or_goes_elsewhere_is_not_dragged_along()
    {
        ulong room = Open();
        Join(_ben, room);
        Join(_cleo, room);
        // Entering another scene takes Ben out of the room at once, and queueing for a battle does
        // the same for Cleo.
        _ben.Do("Player.EnterScene", 101);
        Assert.Equal([_anna.Id, _cleo.Id], Join(_anna, room).Players.Select(player => player.Info!.Id));
        _arena.Queue(_cleo);
        Assert.Single(Join(_anna, room).Players);
        Join(_ben, room);
        // The host leaves, and others go on without him.
        Wait(12, room, _ben);
        Assert.Equal([_ben.Id], Join(_ben, room).Players.Select(player => player.Info!.Id));
        // His one card is still good for the room in which they wait.
        Assert.Equal(room, Create().Id);
        Assert.Equal(Constants.RoomNotExist, Refused(_cleo, room + 1));
        // So is its number, when he was alone and has only looked into the shop.
        _arena.Pass(12);
        Assert.Equal(room, Join(_anna, room).Id);
        // After six more minutes without anyone the room is gone. No battle was fought, so the
        // card is still hers.
        _arena.Server.Time.Advance(TimeSpan.FromMinutes(6));
        Assert.Equal((Constants.RoomNotExist, 1), (Refused(_ben, room), Cards));
    }

    [Fact]
    public void A_victory_that_friends_could_arrange_pays_the_costs_and_counts_for_nothing()
    {
        ulong room = Open();
        Join(_ben, room);
        Wait(121, room, _anna, _ben);
        using var anna = new Fighter(_anna, _anna.Push<GameGo>());
        using var ben = new Fighter(_ben, _ben.Push<GameGo>());
        anna.Join();
        ben.Join();
        _arena.Pass(7.2);
        // The state of the achievements before the victory, kept as bytes so that any change in
        // them would show.
        byte[] goals = Goals();
        long gold = _ben.Count(FixedItemIds.Gold);
        _arena.MatchOf(_anna)!.WinBy(_anna.Id);
        _arena.Pass(1.6);

        BattlePlayerSummarize victory = _anna.Push<BattleSummarize>().Summarize!,
            defeat = _ben.Push<BattleSummarize>().Summarize!;
        // The victory itself is reported, but it adds neither to the day's wins nor to the
        // experience of the ship.
        Assert.Equal((BattleResult.win, 0, 0), (victory.Result, victory.DayPvpWinCnt, victory.Rewards!.ShipExperience));
        Assert.True(defeat.Rewards!.RepairShipGold > 0);
        // The loser gets some gold, but no more than his repair costs, so there is nothing to gain
        // by arranging battles.
        Assert.InRange(_ben.Count(FixedItemIds.Gold) - gold, 1, defeat.Rewards.RepairShipGold);
        Assert.Equal(goals, Goals());

        byte[] Goals() => _arena.World.Do(_anna.Id, player => player.Get<PlayerAchievements>().ToBytes());
    }

    [Fact]
    public void The_host_gets_his_card_back_when_the_battle_never_takes_place()
    {
        ulong room = Open();
        Join(_ben, room);
        Wait(121, room, _anna, _ben);
        // The card was spent at the start. As neither player connects, the battle is called off
        // within 91 seconds and the card returned.
        Assert.Equal(0, Cards);
        // Nobody comes to sea.
        _arena.Pass(91);
        Assert.Equal(1, Cards);
    }

    /// <summary>
    /// Also checks that a room is refused without a card, so Anna must have none when this is
    /// called. She then holds exactly one, on which the card counts in the tests rely.
    /// </summary>
    private ulong Open()
    {
        Assert.Equal(Constants.RoomCardInsufficient, Refused(_anna, () => Create().Id));
        _arena.Server.Give(_anna, ("fleet_room_card", 1));
        return Create().Id;
    }

    private GameRoomInfo Create() => _anna.Call<GameRoomInfo>("GameRoom.Create", new CreateRoomRequest());

    private static GameRoomInfo Join(TestPlayer player, ulong room) =>
        player.Call<GameRoomInfo>("GameRoom.Join", new JoinRoomRequest { RoomId = room });

    private static string? Refused(TestPlayer player, ulong room) => Refused(player, () => Join(player, room).Id);

    /// <summary>
    /// A refusal has two parts: an answer with room id 0, and a pushed message that carries the
    /// reason. The request is passed as a function so that it runs in here.
    /// </summary>
    private static string? Refused(TestPlayer player, Func<ulong> request)
    {
        Assert.Equal(0ul, request());
        return player.Push<GameDown>().Error;
    }

    /// <summary>
    /// Each second the players ask first and the clock moves after, so on return their last request
    /// is one second old.
    /// </summary>
    private void Wait(int seconds, ulong room, params TestPlayer[] players)
    {
        for (; seconds > 0; seconds--)
        {
            foreach (TestPlayer player in players)
                Join(player, room);
            _arena.Pass(1);
        }
    }
}
