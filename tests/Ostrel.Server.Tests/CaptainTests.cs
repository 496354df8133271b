/*
 * Checks that computer captains can be met through the same calls as people: in fleets, player
 * files, search, friendships and gifts. The server runs with HasComputerCaptains on and gets them
 * ready in the background, so the tests fetch them through Captains, which waits for that. A real
 * player then logs in and looks at them from outside.
 */
using Orvanta.Common.proto;
using Ostrel.Rules.Players;
using Ostrel.Server.Captains;
using Ostrel.Server.Seasons;

namespace Ostrel.Server.Tests;

/// <summary>The game's own captains are players like all others.</summary>
public sealed class CaptainTests : IDisposable
{
    private readonly TestServer _server = new(settings => settings with { HasComputerCaptains = true });

    public void Dispose() => _server.Dispose();

    [Fact]
    public void They_sail_in_fleets_that_take_others_too()
    {
        Captains();
        TestPlayer player = _server.LogIn();
        List<FleetAbstract> fleets = player.Call<FleetAbstracts>("Fleet.GetRecommend", 5).Fleets;
        Assert.InRange(fleets.Count, 3, 5);
        Assert.True(player.Call<JoinFleetResponse>("Fleet.Join", new JoinFleetRequest { FleetId = fleets[0].Id }).Success);
        // MemberCount was read before the player joined, hence the one more.
        Assert.Equal(fleets[0].MemberCount + 1, player.Call<FleetInfo>("Fleet.GetInfo", fleets[0].Id).Players.Count);
    }

    [Fact]
    public void They_sign_on_once_and_take_no_player_ids()
    {
        IReadOnlyList<Captain> captains = Captains();
        _server.Restart();
        // The lists are compared element by element, so the restart must bring back the same
        // captains in the same order and not sign on new ones.
        Assert.Equal(captains, Captains());
        Assert.InRange(captains.Count, 24, 100);
        Assert.All(captains, captain => Assert.True(CaptainIds.IsComputer(captain.Id)));

        TestPlayer player = _server.LogIn();
        // The captains signed on first, and still the first person gets the first player Id.
        Assert.Equal(100_001, player.Id);
        Term season = _server.Server.World.Get<SeasonCalendar>().Season;
        foreach (Captain captain in captains)
        {
            PlayerFiles file = player.Call<PlayerFiles>("Player.GetPlayerFiles", captain.Id);
            Assert.Equal((captain.Name, captain.FlagshipType), (file.PlayerInfo!.Name, file.CurrentShip!.PiShipId));
            Assert.All(file.CurrentShip.SailorSlots, slot => Assert.NotNull(slot.SailorInfo));
            long battles = file.PlayerItems!.Items.Find(item => item.Id == _server.Id("ladder_battle"))!.Value;
            PlayerBasicFile basic = player.Call<PlayerBasicFile>("Player.GetPlayerBasicFiles", captain.Id);
            Assert.InRange(battles, 1, 100_000);
            // The battle count is held in two places, as an item and in the records by season, and
            // the highest record must agree with the item.
            Assert.Equal(battles, basic.data!.Data.Max(record => record.BattleCount));
            Assert.True(file.PlayerInfo.CreatedAt < season.Begin, "He has battles of last season, but was not in service");
        }
    }

    [Fact]
    public void They_are_found_recommended_and_befriended_and_send_gifts()
    {
        Captain captain = Captains()[5];
        TestPlayer player = _server.LogIn();
        // The search gets the name without its last two letters, and Single demands that this part
        // fits nobody else. The players found come as packed messages and are decoded here.
        Assert.Equal(
            captain.Id,
            WireMessage.Decode<PlayerInfo>(player.Call<SearchPlayerResponse2>("Player.Search2", captain.Name[..^2]).Players.Single()).Id
        );
        Assert.Equal(10, player.Call<Binaries>("Friend.GetRecommend").Items.Count);

        player.Do("Friend.SendInvitation", captain.Id);
        // A captain accepts at once: the first read already shows him as a friend with a gift, and
        // no invitation is left open.
        PlayerFriendship friends = Read(player);
        Assert.Equal(captain.Id, friends.Friends!.Friends.Single().PlayerId);
        Assert.Equal(captain.Id, friends.Gifts!.Gifts.Single().PlayerId);
        Assert.Empty(friends.OutInvitations!.Invitations);
        Assert.Equal([captain.Id], player.Call<Ints>("Friend.GetOnlineFriendIds").Values);

        Assert.Equal(
            "captain_no_chat",
            player.Call<SendMessageResponse>("Friend.SendMessage", new FriendMessage { PlayerId = captain.Id, Message = "Ahoy" }).Error
        );

        player.Do("Friend.Remove", captain.Id);
        player.Do("Friend.SendInvitation", captain.Id);
        Assert.Equal(captain.Id, Read(player).Friends!.Friends.Single().PlayerId);

        // Each day is read twice and only the second answer is counted. A sum of 1 means that just
        // one of the three days showed a gift, as in 0 + 1 + 0.
        int gifts = 0;
        for (int day = 0; day < 3; day++)
        {
            _server.Time.Advance(TimeSpan.FromDays(1));
            Read(player);
            gifts += Read(player).Gifts!.Gifts.Count;
        }
        Assert.Equal(1, gifts);
    }

    private static PlayerFriendship Read(TestPlayer player) => player.Call<PlayerFriendship>("Friend.GetFriendship", player.Id);

    /// <summary>
    /// Wait blocks until the captains are ready and throws if that failed. The service is asked for
    /// on each call, so that after a restart the list comes from the running world.
    /// </summary>
    private IReadOnlyList<Captain> Captains()
    {
        ComputerCaptains captains = _server.Server.World.Get<ComputerCaptains>();
        captains.Ready.Wait();
        return captains.All;
    }
}
