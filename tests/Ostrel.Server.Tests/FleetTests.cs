/*
 * Lets three players found, join, lead and leave fleets over their own connections, and checks
 * both the replies and the pushes the others receive. Found makes Anna the leader of a new fleet,
 * and Join adds a player and fails the test if he is refused. Call reads a reply, Refused the
 * reason of a command that must fail, and Push a message that the server sent unasked.
 */
using Orvanta.Common.proto;

namespace Ostrel.Server.Tests;

/// <summary>Fleets over the network: their leader has the rights, members hear of all that changes, others of nothing.</summary>
public sealed class FleetTests : IDisposable
{
    private readonly TestServer _server = new();
    private readonly TestPlayer _anna,
        _ben,
        _cleo;

    public FleetTests() => (_anna, _ben, _cleo) = (_server.LogIn("anna"), _server.LogIn("ben"), _server.LogIn("cleo"));

    public void Dispose() => _server.Dispose();

    [Fact]
    public void A_fleet_costs_gold_once_and_its_name_is_unique()
    {
        // Tried before any gold is given, so the lack of it is the reason.
        Assert.Equal(Constants.CreateFleetInsufficient, Create(_anna, "Albatross").Error);
        _server.Give(_anna, ("gold", 4_000_000));
        _server.Give(_ben, ("gold", 4_000_000));
        (long annas, long bens) = (_anna.Count(_server.Id("gold")), _ben.Count(_server.Id("gold")));

        Assert.Equal(Constants.InvalidFleetNameFormat, Create(_anna, "a'; drop").Error);
        Assert.Equal(Constants.InvalidInputParameter, Create(_anna, "Albatross", badge: -1).Error);
        Assert.True(Create(_anna, "Albatross").Success);
        Assert.Equal(Constants.LeaveFleetBeforeCreate, Create(_anna, "Petrel").Error);
        // Names are compared without regard to case.
        Assert.Equal(Constants.FleetNameUsed, Create(_ben, "ALBATROSS").Error);

        // Anna made four more attempts after her balance was read and only one succeeded, so
        // exactly one price is gone. Ben's refused attempt cost nothing.
        Assert.Equal(annas - _server.Server.World.Tables.Number("create_fleet_gold"), _anna.Count(_server.Id("gold")));
        Assert.Equal(bens, _ben.Count(_server.Id("gold")));
    }

    [Fact]
    public void Members_see_who_comes_leads_and_goes()
    {
        long fleet = Found();
        Assert.Equal(fleet, _ben.Call<FleetAbstracts>("Fleet.GetRecommend", 5).Fleets.Single().Id);
        Join(_ben, fleet);
        Assert.Equal(_ben.Id, _anna.Push<FleetMemberChanged>().Member!.PlayerId);
        Join(_cleo, fleet);

        FleetInfo info = _cleo.Call<FleetInfo>("Fleet.GetInfo", fleet);
        // Members are listed in the order they came, the founder first.
        Assert.Equal([_anna.Id, _ben.Id, _cleo.Id], info.Members!.Members.Select(member => member.PlayerId));
        Assert.Equal((3, 3), (info.Players.Count, info.Fleet!.MemberCnt));

        Assert.Equal(Constants.PlayerNotFleetLeader, _ben.Refused("Fleet.Kick", _cleo.Id));
        Assert.Equal(Constants.LeaderNotAllowLeave, _anna.Refused("Fleet.Leave"));
        // Role 1 is the leader's. The appointment hands it over, which is why Ben may dismiss Cleo
        // and Anna may leave afterwards, both refused a moment ago.
        _anna.Do("Fleet.Appoint", new AppointFleetMemberRequest { PlayerId = _ben.Id, RoleId = 1 });
        Assert.Equal((_ben.Id, 1), (_cleo.Push<FleetMember>().PlayerId, _ben.Call<PlayerFleetInfo>("Player.GetFleet", _anna.Id).RoleId));
        _ben.Do("Fleet.Kick", _cleo.Id);
        // Whoever was dismissed cannot come straight back, and neither can one who left of his own
        // will, but the two get different reasons.
        Assert.Equal("fleet_removed_you", _cleo.Call<JoinFleetResponse>("Fleet.Join", new JoinFleetRequest { FleetId = fleet }).Error);
        _anna.Do("Fleet.Leave");
        Assert.Equal(
            Constants.JoinFleetFrequent,
            _anna.Call<JoinFleetResponse>("Fleet.Join", new JoinFleetRequest { FleetId = fleet }).Error
        );
        // Ben leads, yet he may go because nobody else is left. The fleet then has no players.
        _ben.Do("Fleet.Leave");

        Assert.Empty(_anna.Call<FleetInfo>("Fleet.GetInfo", fleet).Players);
        Assert.All([_anna, _ben, _cleo], player => Assert.Equal(0, player.Call<PlayerFleetInfo>("Player.GetFleet", 0L).Id));
    }

    [Fact]
    public void Whoever_is_removed_while_he_is_away_finds_a_letter()
    {
        Join(_ben, Found());
        _ben.Connection.Stop();
        // The server notices a closed connection only after a while. A dismissal before that could
        // still find Ben online, and the test is about the letter for one who is away.
        Assert.True(SpinWait.SpinUntil(() => _server.Server.World.Online.Find(_ben.Id) is null, 30_000));
        _anna.Do("Fleet.Kick", _ben.Id);

        Assert.Contains(_server.LogIn("ben").Call<MailHeadList>("Mail.GetMailHeadList").Mails, mail => mail.Title == "mail_fleet_removed");
    }

    [Fact]
    public void Only_members_write_and_read_in_a_fleets_chat()
    {
        Join(_ben, Found());
        Assert.Equal(Constants.PlayerNotFleetMember, _cleo.Call<SendMessageResponse>("Fleet.SendMessage", "hello?").Error);
        // The text is trimmed, and the seven letters of the bad word become seven asterisks.
        // Anna's next line comes too soon after it and is refused.
        Assert.True(_anna.Call<SendMessageResponse>("Fleet.SendMessage", " Set course, you bastard ").Success);
        Assert.Equal(Constants.MessageIntervalLimited, _anna.Call<SendMessageResponse>("Fleet.SendMessage", "now").Error);

        FleetMessage line = _ben.Push<FleetMessage>();
        Assert.Equal(("Set course, you *******", _anna.Id), (line.Message, line.PlayerId));
        Assert.DoesNotContain(_cleo.TakePushes(), push => push.Body is FleetMessage);
        Assert.Equal(line.Id, _ben.Call<FleetMessages>("Fleet.GetMessages", 0L).Messages.Single().Id);
        // Only lines later than the given time are returned, so the time of the last line read
        // yields nothing twice.
        Assert.Empty(_ben.Call<FleetMessages>("Fleet.GetMessages", line.CreatedAt).Messages);
        // An outsider gets an empty list here, not an error as when writing.
        Assert.Empty(_cleo.Call<FleetMessages>("Fleet.GetMessages", 0L).Messages);
    }

    /// <summary>They can form a team, and have to talk there.</summary>
    [Fact]
    public void Members_write_to_each_other_without_being_friends()
    {
        Join(_ben, Found());
        Assert.True(Write(_anna).Success);
        Assert.Equal("Coming?", _ben.Push<PlayerFriendship>().Messages!.Messages.Single().Message);
        // Cleo is neither a friend nor in the fleet, so membership is what let Anna's message
        // through.
        Assert.Equal(Constants.FriendNotFriend, Write(_cleo).Error);

        SendMessageResponse Write(TestPlayer player) =>
            player.Call<SendMessageResponse>("Friend.SendMessage", new FriendMessage { PlayerId = _ben.Id, Message = "Coming?" });
    }

    [Fact]
    public void A_card_pays_for_a_new_name_and_badge()
    {
        Join(_ben, Found());
        var change = new ChangeFleetInfoRequest { Name = "Petrel", BadgeId = 20304 };
        // Without a card the change is refused. Of the two given later one remains, since the
        // repeated change fails on the unchanged badge and costs none.
        Assert.Equal(Constants.CostNotEnough, _anna.Refused("Fleet.ChangeFleetInfo", change));
        _server.Give(_anna, ("fleet_renamed_card", 2));
        _anna.Do("Fleet.ChangeFleetInfo", change);
        Assert.Equal(Constants.FleetChangeSameBadge, _anna.Refused("Fleet.ChangeFleetInfo", change));
        _anna.Do("Fleet.Update", new UpdateFleetRequest { Detail = "Battles at eight.", StatusId = 2 });

        FleetItem news = _ben.Push<FleetItem>();
        // One push holds the new name, badge and detail together, though they came from two
        // commands: it describes the fleet as it stands after both.
        Assert.Equal(("Petrel", 20304L, "Battles at eight."), (news.Name, news.BadgeId, news.Detail));
        Assert.Equal("Petrel", _ben.Call<PlayerFleetInfo>("Player.GetFleet", 0L).FleetName);
        Assert.Equal(1, _anna.Count(_server.Id("fleet_renamed_card")));
        // Status 2, set by the update above, closes the fleet to newcomers; Create uses 1, with
        // which the other tests join freely.
        Assert.Equal(
            Constants.FleetNotAllowJoin,
            _cleo.Call<JoinFleetResponse>("Fleet.Join", new JoinFleetRequest { FleetId = FleetOf(_anna) }).Error
        );
    }

    private static CreateFleetResponse Create(TestPlayer player, string name, long badge = 0) =>
        player.Call<CreateFleetResponse>(
            "Fleet.Create",
            new CreateFleetRequest
            {
                Name = name,
                Detail = "",
                BadgeId = badge,
                StatusId = 1,
            }
        );

    private static long FleetOf(TestPlayer player) => player.Call<PlayerFleetInfo>("Player.GetFleet", player.Id).Id;

    /// <summary>
    /// A refusal brings no matching fleet id, so the comparison fails at once and not in some later
    /// step.
    /// </summary>
    private static void Join(TestPlayer player, long fleet) =>
        Assert.Equal(fleet, player.Call<JoinFleetResponse>("Fleet.Join", new JoinFleetRequest { FleetId = fleet }).Fleet?.Id);

    /// <summary>Anna's.</summary>
    private long Found()
    {
        // The gold has to come first, as founding is refused without it.
        _server.Give(_anna, ("gold", 4_000_000));
        Assert.True(Create(_anna, "Albatross").Success);
        return FleetOf(_anna);
    }
}
