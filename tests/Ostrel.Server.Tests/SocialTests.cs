/*
 * Lets two players, Anna and Ben, meet on one test server and checks what each sees of the other:
 * names, friendships, gifts, private lines and the world's chat. One player sends a command, and
 * the test reads the other's pushes or asks the server as that player. Disposing a player closes
 * his connection, and logging in under the same name brings the same player back, which is how the
 * tests cover absence.
 */
using Orvanta.Common.proto;
using Ostrel.Rules.Social;

namespace Ostrel.Server.Tests;

public sealed class SocialTests : IDisposable
{
    private readonly TestServer _server = new();
    private readonly TestPlayer _anna;
    private readonly TestPlayer _ben;

    /// <summary>
    /// Both log in before each test, so neither is absent unless a test disposes him.
    /// </summary>
    public SocialTests() => (_anna, _ben) = (_server.LogIn("anna"), _server.LogIn("ben"));

    public void Dispose() => _server.Dispose();

    [Fact]
    public void Names_are_unique_and_free_only_once()
    {
        Assert.True(Name(_anna, "Anna").Success);
        // Upper and lower case make no difference to whether a name is taken.
        Assert.Equal(Constants.DuplicatePlayerName, Name(_ben, "ANNA").Error);
        Assert.Equal(Constants.InvalidPlayerNameFormat, Name(_ben, "a'; drop").Error);
        Assert.Equal(Constants.InvalidPlayerName, Name(_ben, "BigBastard").Error);
        // The word captain followed by a number that isn't the player's own is refused.
        Assert.Equal(Constants.InvalidPlayerName, Name(_ben, $"captain{_ben.Id + 1}").Error);
        // The refused attempts have not used up Ben's free choice of a name.
        Assert.True(Name(_ben, "Ben").Success);
        // The answer is ignored on purpose: what counts is that the search below still finds her
        // as Anna. It also shows that part of a name in another case is enough to find a player.
        Name(_anna, "Beth", step: 0);
        Assert.Equal(
            "Anna",
            WireMessage.Decode<PlayerInfo>(_ben.Call<SearchPlayerResponse2>("Player.Search2", "ann").Players.Single()).Name
        );
        Assert.Equal(
            Constants.PlayerItemsNotEnough,
            _anna.Refused("Player.ChangeNameNation", new NameNation { Name = "Beth", Nation = "CN" })
        );

        // The new name travels as an encoded message inside the request, not as plain text.
        static DoNewbieStepResponse Name(TestPlayer player, string name, int step = 1) =>
            player.Call<DoNewbieStepResponse>(
                "System.DoNewbieStep",
                new DoNewbieStepRequest { Step = step, Data = new NameNation { Name = name, Nation = "US" }.ToBytes() }
            );
    }

    [Fact]
    public void Friends_send_each_other_a_gift_a_day_and_lines_that_wait_for_them()
    {
        _anna.Do("Friend.SendInvitation", _ben.Id);
        Assert.Equal(_anna.Id, _ben.Push<PlayerFriendship>().Invitations!.Invitations.Single().PlayerId);
        _ben.Do(
            "Friend.HandleInvitation",
            new HandleInvitationRequest { PlayerId = _anna.Id, Type = HandleInvitationRequest.HandleType.Accept }
        );
        // Anna's push must bring both the friendship and Ben's own record, which is encoded
        // separately and has to be decoded to read his number.
        PlayerFriendship news = _anna.Push<PlayerFriendship>();
        Assert.Equal(
            (_ben.Id, _ben.Id),
            (news.Friends!.Friends.Single().PlayerId, WireMessage.Decode<PlayerInfo>(news.Players.Single()).Id)
        );

        _anna.Do("Friend.SendGift", _ben.Id);
        Assert.Equal(Constants.FriendGiftAlreadySent, _anna.Refused("Friend.SendGift", _ben.Id));
        // Fetching the gifts names their senders and credits the oil, which the next line counts.
        Assert.Equal([_anna.Id], _ben.Call<ReceiveAllGiftResponse>("Friend.ReceiveAllGifts").FriendIds);
        Assert.Equal(2, _ben.Count(_server.Id("oil")));

        _ben.Dispose();
        // The server learns of the closed connection only after a while, so this polls for up to
        // 30 real seconds. A line sent earlier could still go to the old connection and would not
        // have to wait.
        Assert.True(SpinWait.SpinUntil(() => _anna.Call<Ints>("Friend.GetOnlineFriendIds").Values.Count == 0, 30_000));
        Assert.True(
            _anna.Call<SendMessageResponse>("Friend.SendMessage", new FriendMessage { PlayerId = _ben.Id, Message = "Ahoy" }).Success
        );
        TestPlayer ben = _server.LogIn("ben");
        // Once more, since the link may have swallowed the first answer.
        Assert.Equal(["Ahoy", "Ahoy", ""], Enumerable.Range(0, 3).Select(_ => string.Concat(Lines().Select(message => message.Message))));

        // Now that Ben is back, the first line passes and the one right after it is refused for
        // coming too soon. A missing error is turned into empty text so that both results fit one
        // comparison.
        var line = new FriendMessage { PlayerId = ben.Id, Message = "Ahoy" };
        Assert.Equal(
            ["", Constants.MessageIntervalLimited],
            Enumerable.Range(0, 2).Select(_ => _anna.Call<SendMessageResponse>("Friend.SendMessage", line).Error ?? "")
        );

        // Asking is not without effect: waiting lines are handed out in two answers and are gone
        // from the third, so an extra call would change what the next one returns.
        List<FriendMessage> Lines() => ben.Call<PlayerFriendship>("Friend.GetFriendship", ben.Id).Messages!.Messages;
    }

    [Fact]
    public void Invitations_that_cross_end_in_one_friendship()
    {
        _anna.Do("Friend.SendInvitation", _ben.Id);
        // Removes the push of Anna's invitation, so that the one read below is about the
        // friendship.
        _ben.TakePushes();
        // Inviting somebody whose invitation is waiting counts as accepting it, so no separate
        // answer is sent.
        _ben.Do("Friend.SendInvitation", _anna.Id);
        foreach ((TestPlayer player, TestPlayer friend) in ((TestPlayer, TestPlayer)[])[(_anna, _ben), (_ben, _anna)])
        {
            Assert.Equal(friend.Id, player.Push<PlayerFriendship>().Friends!.Friends.Single().PlayerId);
            PlayerFriendship all = player.Call<PlayerFriendship>("Friend.GetFriendship", player.Id);
            Assert.Equal(friend.Id, all.Friends!.Friends.Single().PlayerId);
            // Neither side may keep an invitation, received or sent, once the friendship exists.
            Assert.Empty(all.Invitations!.Invitations);
            Assert.Empty(all.OutInvitations!.Invitations);
        }
    }

    [Fact]
    public void Who_closed_the_game_at_sea_is_in_port_when_he_is_back()
    {
        // Ben leaves from scene 104, and after his return Anna must see him in 101: the scene is
        // not carried over to the new session.
        _ben.Do("Player.EnterScene", 104);
        _ben.Dispose();
        using TestPlayer ben = _server.LogIn("ben");
        ben.Do("Player.Ready", ben.Id);
        var ids = new Ints();
        ids.Values.Add(ben.Id);
        Assert.Equal(101, _anna.Call<PlayersExtraInfo>("Player.GetPlayerExtraInfo", ids).ExtraInfo.Single().SceneId);
    }

    /// <summary>Only the server knows what somebody's accessory is, so it alone writes that into a line.</summary>
    [Fact]
    public void A_line_shows_an_accessory_of_its_writer_and_no_other()
    {
        var turbine = new PlayerAccessory
        {
            Id = 77,
            PiAccessoryId = _server.Id("turbine_3"),
            Level = 4,
        };
        // Puts the accessory directly among Anna's belongings, with a number the test knows, so
        // that her line can refer to it.
        _server.Server.World.Do(
            _anna.Id,
            player =>
            {
                player.Get<PlayerAccessories>().Accessories.Add(turbine);
                return true;
            }
        );
        // Anna sends only the number and a caption; the server replaces them with a link that
        // describes the accessory itself.
        Assert.Equal("Look: " + AccessoryLink.Write(turbine, "Turbine"), Say(_anna, "Look: [url=77]Turbine[/url]"));

        string forged = AccessoryLink.Write(turbine, "Turbine");
        // Ben tries a number he doesn't own, a finished link, a finished link behind a worthless
        // one, and a link split by another. In the last, taking out the inner link joins "[ur" to
        // the rest of the finished one, so removing links in a single pass would create it anew.
        foreach (string line in (string[])["[url=77]Turbine[/url]", forged, $"[url=1]x[/url]{forged}", $"[ur[url=1]x[/url]{forged[3..]}"])
            Assert.Null(AccessoryLink.Split(Say(_ben, $"Ahoy {line}")).Id);

        // Returns the line as the server passed it on. A minute goes by before each, or the limit
        // on frequent messages would refuse it.
        string Say(TestPlayer player, string text)
        {
            _server.Time.Advance(TimeSpan.FromMinutes(1));
            var line = new SendMessageRequest { Channel = ChannelType.ChannelWorldMsg, message = text };
            return player.Call<SendMessageResponse>("World.SendMessage", line).Message!;
        }
    }

    [Fact]
    public void Everybody_reads_the_worlds_chat_and_nobody_floods_it()
    {
        var line = new SendMessageRequest { Channel = ChannelType.ChannelWorldMsg, message = "Anchors aweigh" };
        Assert.True(_anna.Call<SendMessageResponse>("World.SendMessage", line).Success);
        Assert.Equal(Constants.MessageIntervalLimited, _anna.Call<SendMessageResponse>("World.SendMessage", line).Error);
        // The writer is told of her own line too, and just once: the refused second attempt must
        // not be spread.
        Assert.Single(_anna.TakePushes(), push => push.Command == "World.MessageAdded");
        TextMessage heard = _ben.Call<TextMessages>("World.GetMessages", 0L).Messages.Single();
        Assert.Equal("Anchors aweigh", Protobuf.Deserialize<string>(heard.Content));
        // The timestamp of the last line read serves as the starting point for the next request
        // and excludes that line, so nothing is read twice.
        Assert.Empty(_ben.Call<TextMessages>("World.GetMessages", heard.Timestamp).Messages);
    }
}
