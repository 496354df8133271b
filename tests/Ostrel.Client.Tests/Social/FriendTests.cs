/*
 * Follows two players through friendship: invitations, gifts, private chat and parting, with the
 * limits and lost links that can disturb them. The static managers answer for the current game, so
 * the helpers and tests call Enter, or play a game, before they use them. Befriend gives most
 * tests their start, while Open, Press and Say work the menu, its rows and the chat. Where a state
 * would be slow to reach by play, it is written straight into the server's player, and the client
 * then fetches it. Time is moved by skipping the clock, not by waiting.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Social;
using Ostrel.Server.Social;
using Ostrel.Server.Tests;

namespace Ostrel.Client.Tests.Social;

/// <summary>Two players on one server, each with a game of his own.</summary>
public sealed class FriendTests : IDisposable
{
    private readonly PlayedGame _anna = new(),
        _ben;
    /// <summary>
    /// Known only after the login. Kept so that either player can be named while the other's game
    /// is the current one.
    /// </summary>
    private readonly long _annaId,
        _benId;

    public FriendTests()
    {
        _anna.LogIn();
        _annaId = _anna.PlayerId;
        _ben = _anna.AnotherGame();
        _ben.LogIn();
        _benId = _ben.PlayerId;
    }

    public void Dispose() => _anna.Dispose();

    [Fact]
    public void They_befriend_send_gifts_chat_and_part()
    {
        Open(_anna, "AddFriend");
        AddFriendPanel search = _anna.Find<AddFriendPanel>()!;
        // Other accounts may match this name too, so Ben's row is picked by his id.
        search.Input.Text = "Captain";
        PlayedPort.ComeBack();
        _anna.PlayUntil(() => search.Title.Part<Label>("Text").Key == "friends_found");
        Press(_anna, _benId, "Button1");
        _ben.PlayUntil(() => FriendManager.Instance.HaveInvitation());
        Open(_ben, "FriendVerification");
        Press(_ben, _annaId, "Button1");
        _ben.PlayUntil(() => FriendManager.Instance.IsFriend(_annaId));
        _anna.PlayUntil(() => FriendManager.Instance.IsFriend(_benId));

        Open(_anna, "MyFriends");
        // Button1 does what its tab is for: it invites in the search, accepts among invitations,
        // sends a gift to a friend and takes one here from a friend's gifts.
        Press(_anna, _benId, "Button1");
        _anna.PlayUntil(() => FriendManager.Instance.HaveBeenSendGift(_benId));
        Open(_ben, "FriendOilGift");
        // Read before the gift is taken, since the test expects exactly two more than this.
        long oil = UserData.Instance.GetItem("oil");
        Press(_ben, _annaId, "Button1");
        _ben.PlayUntil(() => UserData.Instance.GetItem("oil") == oil + 2);

        // Set before the line is sent, or its sound would go unheard.
        var ears = new Ears();
        _ben.Engine.Sound.Output = ears;
        Say(_anna, _benId, "[FF0000]Ahoy[-]");
        _ben.PlayUntil(() => TipsManager.Instance.IsShown(ChatFeature.Dot));
        Assert.Contains("ChatMessage", ears.Heard);
        // Opening the chat with Anna is what marks her line as read. The short play gives the
        // panel time to build its rows.
        ChatScene chat = ChatScene.CreateChatPanel(_annaId)!;
        _ben.Engine.Play(seconds: 0.2);
        Assert.Equal(["[FF0000]Ahoy[-]"], Texts(chat.Friends.Lines));
        Assert.False(FriendManager.Instance.HaveNewMessage());
        Say(_ben, _annaId, "Ahoy yourself");
        // Anna's chat is still open from her own line, so the answer has to appear there as the
        // second row.
        _anna.PlayUntil(() => Texts(Engine.Current.Singles.Get<ChatScene>()!.Friends.Lines).Count == 2, "the answer");

        _anna.Enter();
        FriendManager.Instance.RemoveFriend(_benId);
        _ben.PlayUntil(() => !FriendManager.Instance.IsFriend(_annaId));
        _ben.Engine.Play(seconds: 0.1);
        // The open chat has no friend left to show: the id falls back to 0 and the line for typing
        // is hidden.
        Assert.Equal(0, chat.Friends.PlayerId);
        Assert.False(chat.InputLine.Active);
    }

    [Fact]
    public void The_menu_tells_when_a_friend_was_last_here()
    {
        Befriend();
        _ben.Enter();
        _anna.Clock.Skip(TimeSpan.FromHours(2));
        // Entering a scene two hours after the login moves the time at which Ben was last seen.
        Assert.True(_ben.Call<SimpleResponse>("Player.EnterScene", (int)SceneId.GameScene).Success);
        _ben.Restart();
        // The clock may jump only after this; while the server still counts him as online, the
        // hours would not run from his departure.
        _anna.PlayUntil(() => _anna.World.Online.Find(_benId) is null, "the server to notice that he is gone");
        // Five and a half hours must read as 5. Counted from the login it would be 7.5 and read 7.
        // The half hour keeps the seconds the test itself takes from changing the result.
        _anna.Clock.Skip(TimeSpan.FromHours(5.5));
        Open(_anna, "MyFriends");
        _anna.PlayUntil(() => _anna.Find<FriendItem>()?.LastSeen.Text.EndsWith(Localized.Text("FriendLastLoginTimeHour", 5)) == true);
    }

    [Fact]
    public void A_line_for_a_friend_who_leaves_is_not_sent_to_the_next_one()
    {
        Befriend();
        long other = TestPurse.OpenAccount(_anna.World, "another friend");
        // Written on the server without a word to the client, which learns of the friend by
        // UpdateFriendship.
        _anna.OnServer(player => player.Get<Friendship>().Friends.Add(other));
        FriendManager.Instance.UpdateFriendship();
        _anna.PlayUntil(() => FriendManager.Instance.IsFriend(other));
        ChatScene chat = ChatScene.CreateChatPanel(_benId)!;
        _anna.Play(seconds: 0.2);
        chat.Input.Write("Between us");

        _ben.Enter();
        FriendManager.Instance.RemoveFriend(_annaId);
        // When Ben goes, the chat turns to the next friend, and the draft meant for Ben must not
        // go with it.
        _anna.PlayUntil(() => chat.Friends.PlayerId == other);
        Assert.Equal("", chat.Input.Text);
    }

    /// <summary>Computer captains send theirs when the new day is asked for, so no push tells of them.</summary>
    [Fact]
    public void Gifts_of_a_new_day_arrive_while_the_player_stays_in_port()
    {
        Befriend();
        _anna.Enter();
        DateTime now = OnlineManager.ServerNow,
            tomorrow = Util.DayStart(now, 1);
        // Dated in the new day and added silently, so the client finds it only if it asks by
        // itself once the day has changed.
        _anna.OnServer(player =>
            player.Get<Friendship>().Gifts.Add(new() { From = _benId, SentAt = Util.UnixTimestamp(tomorrow.AddHours(1)) })
        );
        // Lands five seconds into the new day: with three hours left, the skip is three hours and
        // five seconds.
        _anna.Clock.Skip(tomorrow - now + TimeSpan.FromSeconds(5));
        _anna.PlayUntil(() => FriendManager.Instance.HaveLeftGift());
    }

    [Fact]
    public void Gifts_that_are_too_many_for_a_day_call_the_player_in_vain_no_more()
    {
        // One sender more than the day allows: with a limit of 20 there are 21 gifts, and one is
        // left over that cannot be taken.
        long most = _anna.World.Tables.Number("player_friend_receive_gift_max"),
            now = Util.UnixTimestamp(OnlineManager.ServerNow);
        List<long> friends =
        [
            .. Enumerable.Range(0, (int)most + 1).Select(number => TestPurse.OpenAccount(_anna.World, $"friend {number}")),
        ];
        _anna.OnServer(player =>
            player.Get<Friendship>().Gifts.AddRange(friends.Select(friend => new Friendship.Gift { From = friend, SentAt = now }))
        );
        FriendManager.Instance.UpdateFriendship();
        _anna.PlayUntil(() => TipsManager.Instance.IsShown(TipsManager.REFRESH_FRIEND));
        FriendManager.Instance.RecieveAllGifts();
        // The gift left over must not keep the dot alight.
        _anna.PlayUntil(() => !TipsManager.Instance.IsShown(TipsManager.REFRESH_FRIEND));
    }

    [Fact]
    public void The_hours_for_gifts_to_everyone_are_told_by_the_players_own_clock()
    {
        DateTime eightOnServer = OnlineManager.ServerNow.Date.AddHours(8);
        // Turns the server's eight o'clock into an instant and then into the machine's time. On a
        // machine two hours ahead of the server the text has to start with "10:00".
        DateTimeOffset own = DateTimeOffset.FromUnixTimeMilliseconds(Util.UnixTimestamp(eightOnServer)).ToLocalTime();
        Assert.StartsWith($"{own:H:mm}–", FriendManager.GiftHoursText);
    }

    [Fact]
    public void The_chat_shows_the_friend_for_whom_it_is_opened()
    {
        // Enough friends to make the column longer than its view, so that the last one is seen
        // only if the chat scrolls to him.
        const int many = 30;
        List<long> friends = [.. Enumerable.Range(0, many).Select(number => TestPurse.OpenAccount(_anna.World, $"friend {number}"))];
        _anna.OnServer(player =>
        {
            player.Get<Friendship>().Friends.AddRange(friends);
            player.Get<Friendship>().Lines.Add(new(friends[0], "Ahoy", SentAt: 1));
        });
        _anna.Enter();
        FriendManager.Instance.UpdateFriendship();
        _anna.PlayUntil(() => FriendManager.Instance.GetFriendsList().Count == many);

        // Taken from the client's list, whose order decides who stands last on the screen.
        long last = FriendManager.Instance.GetFriendsList()[^1].Id;
        FriendChatPanel chat = ChatScene.CreateChatPanel(last)!.Friends;
        // Gives the scrolling time to come to rest before positions are measured.
        _anna.Play(seconds: 2);
        Node column = chat.Icons.GetAbove<ScrollView>()!.Node;
        // Both rectangles are in the column's own coordinates, without which they could not be
        // compared. The upper limit below is the view's edge, the lower one allows a unit for
        // rounding.
        Rect shown = chat.Icons.Child($"{last}")!.Need<Widget>().RectIn(column),
            view = column.Need<Widget>().Rect;
        Assert.InRange(shown.Min.Y, view.Min.Y - 1, view.Max.Y);
        Assert.True(FriendManager.Instance.HaveNewMessage(), "the first friend's line is still to be read");
    }

    [Fact]
    public void A_line_that_a_dead_link_has_swallowed_comes_with_the_next_one()
    {
        _anna.Logged.ExpectLostLink();
        Befriend();
        _ben.Restart();
        using Cable cable = _ben.LogInByCable();
        Say(_anna, _benId, "Coming?");
        _ben.PlayUntil(() => FriendManager.Instance.HaveNewMessage());

        // Holds the second line in the cable, so that the cut swallows it after the server has
        // sent it.
        cable.Delay = TimeSpan.FromMinutes(1);
        // Passes the interval between two lines, for Say waits until the button can be pressed
        // again.
        _anna.Clock.Skip(TimeSpan.FromSeconds(10));
        Say(_anna, _benId, "Hello?");
        // The server must have taken the line before the cut; only then is it lost on the way to
        // Ben.
        _anna.AwaitServer();
        cable.Cut();
        cable.Delay = default;
        cable.Mend();
        _ben.PlayUntil(() => FriendManager.Instance.GetMessage(_annaId).Count > 1, "the second line");
        // The exact list also shows that the first line is not delivered twice when the missing
        // one is fetched.
        Assert.Equal(["Coming?", "Hello?"], FriendManager.Instance.GetMessage(_annaId).Select(line => line.Text));
    }

    /// <summary>Both private chats and the world's are kept on the machine, for each account apart.</summary>
    [Fact]
    public void The_next_account_on_the_machine_finds_nothing_of_the_one_before()
    {
        Befriend();
        Say(_anna, _benId, "Between us");
        _ben.PlayUntil(() => FriendManager.Instance.HaveNewMessage());

        // The same account comes back first and must find its line. Without this, the empty lists
        // below would prove little.
        _ben.Restart();
        _ben.LogIn();
        Assert.Equal("Between us", Assert.Single(FriendManager.Instance.GetMessage(_annaId)).Text);

        ChannelManager.Logout();
        // Another device id makes the next login a different account, while the machine's stored
        // files remain.
        _ben.Engine.Preferences.Set("deviceId", "the secret of another device");
        _ben.LogIn();
        Assert.Empty(FriendManager.Instance.GetMessage(_annaId));
        Assert.Empty(FriendManager.Instance.GetFriendsList());
    }

    private static List<string> Texts(ChatLines lines) => [.. lines.Rows.Children.Select(row => row.Need<ChatItem>().Text.Text)];

    private static void Open(PlayedGame game, string tab)
    {
        game.Enter();
        MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.Friend);
        game.PlayUntil(() => Menu(tab) is not null);
        Menu(tab)!.Need<Toggle>().IsOn = true;
        game.AwaitServer();
    }

    /// <summary>
    /// Null until the panel exists, which lets Open poll it. It searches the current engine, so the
    /// right game must have been entered.
    /// </summary>
    private static Node? Menu(string name) => Engine.Current.Scenes.Find("UI Root")!.GetBelow<FriendPanel>()?.Node.Descendant(name);

    private static void Press(PlayedGame game, long playerId, string button)
    {
        // Looked up again for the click, since the list may be rebuilt during the wait. Hidden
        // rows are passed over, as several tabs can hold one for the same player.
        Node? Row() =>
            Engine
                .Current.Scenes.Find("UI Root")!
                .AllBelow<FriendItem>()
                .FirstOrDefault(row => row.PlayerInfo.Id == playerId && row.Node.ActiveInTree)
                ?.Node;
        game.PlayUntil(() => Row() is not null, $"the row of {playerId}");
        Row()!.Child(button)!.Need<Button>().Click();
    }

    /// <summary>
    /// Returns when the line is in the sender's own history. The receiver may not have it yet, so a
    /// test has to wait on his side too.
    /// </summary>
    private static void Say(PlayedGame game, long friendId, string text)
    {
        game.Enter();
        ChatScene chat = ChatScene.CreateChatPanel(friendId)!;
        game.PlayUntil(() => chat.SendButton.CanPress);
        chat.Input.Write(text);
        chat.Input.Press(EditKey.Enter);
        game.PlayUntil(() => FriendManager.Instance.GetMessage(friendId).Exists(line => line.Text == text));
    }

    /// <summary>
    /// Leaves Anna's game as the current one. The invitation is accepted by Ben's, which became
    /// current in the wait just before.
    /// </summary>
    private void Befriend()
    {
        _anna.Enter();
        FriendManager.Instance.SendInvitation(_benId);
        _ben.PlayUntil(() => FriendManager.Instance.HaveInvitation());
        FriendManager.Instance.HandleInvitation(
            FriendManager.Instance.GetInvitationPlayers()[0],
            HandleInvitationRequest.HandleType.Accept
        );
        _anna.PlayUntil(() => FriendManager.Instance.IsFriend(_benId));
    }
}
