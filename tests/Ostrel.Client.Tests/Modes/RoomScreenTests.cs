/*
 * Plays two games against one server, from the opening of a room to the battle and its result,
 * with talk, other menus and a broken link in between. The constructor logs both in and opens the
 * same panel for each; Meet then brings them into one room, and SkipWait passes the time until its
 * battle. The client's managers are static, so a game has to be entered before they are used on
 * its behalf, and waiting for the other game calls for entering anew.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;
using Ostrel.Client.Modes;
using Ostrel.Client.Social;
using Ostrel.Server.Battles;

namespace Ostrel.Client.Tests.Modes;

/// <summary>Two friends, each with a game of his own, fight against each other.</summary>
public sealed class RoomScreenTests : IDisposable
{
    private const int LowestRank = 14;

    private readonly PlayedGame _anna = new(),
        _ben;

    public RoomScreenTests()
    {
        _ben = _anna.AnotherGame();
        foreach (PlayedGame game in new[] { _anna, _ben })
        {
            game.LogIn();
            game.OnServer(player =>
            {
                player.Items.Set("rank", LowestRank);
                player.Info.FleetId = 1;
            });
            // Acts on the game that has just logged in, so it has to stay inside the loop.
            MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.FleetMatchPanel);
        }
    }

    public void Dispose() => _anna.Dispose();

    [Fact]
    public void From_the_number_that_one_types_to_the_result_on_opposite_sides()
    {
        Join("7");
        // No room has this number. The message is closed before Ben tries again with a real one in
        // Meet.
        _ben.Message("E_ROOM_NOT_EXIST").OkButton.Click();
        Meet();
        SkipWait();

        Match match = _anna.ReachFight();
        _ben.ReachFight();
        Assert.Equal([_anna.PlayerId, _ben.PlayerId], match.People.OrderBy(seat => seat.Side).Select(seat => seat.Id));
        // Counts all seats and not just the two people, so the sides have to be equally large.
        Assert.Equal(match.Seats.Count(seat => seat.Side == 1), match.Seats.Count(seat => seat.Side == 2));
        BattleSummarize victory = _anna.EndMatch(isVictory: true),
            defeat = _ben.AwaitSummary(match);
        Assert.Equal((BattleResult.win, BattleResult.lose), (victory.Summarize!.Result, defeat.Summarize!.Result));

        _anna.Press<BattleMvpPanel>("Continue");
        _anna.Shown<LadderSummarizePanel>().OnGoToButtonClicked();
        _anna.Shown<FleetMatchPanel>();
    }

    [Fact]
    public void They_talk_in_the_room_and_a_look_into_another_menu_leads_back_to_it()
    {
        Meet();
        long ben = _ben.PlayerId;
        _anna.Enter();
        FriendManager.Instance.SendMessage(ben, "Ready?", static () => { });
        _ben.PlayUntil(() => _ben.Find<TeamChat>()?.Message.Text.Contains("Ready?") == true, "the line");

        _anna.Enter();
        MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.ShopPrefab);
        AwaitCount(_ben, 1);
        // The wait before this ran Ben's game, so without entering hers, Back could act on his
        // menus.
        _anna.Enter();
        MainUISwitchContrller.Instance.Back();
        AwaitCount(_anna, 2);
        AwaitCount(_ben, 2);
    }

    [Fact]
    public void Who_comes_back_to_his_room_as_the_link_breaks_is_in_it_all_the_same()
    {
        _anna.Logged.ExpectLostLink();
        // Ben logs in a second time, now by a cable that the test can slow down and cut.
        _ben.Restart();
        using Cable cable = _ben.LogInByCable();
        MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.FleetMatchPanel);
        Meet();
        _ben.Enter();
        MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.ShopPrefab);
        _ben.AwaitServer();

        // Longer than the 0.3 seconds that are played, so what Back sends is still on its way when
        // the cable is cut. The delay is taken off before the cable is mended, or the new link
        // would be as slow.
        cable.Delay = TimeSpan.FromMinutes(1);
        MainUISwitchContrller.Instance.Back();
        _ben.Play(seconds: 0.3);
        cable.Cut();
        cable.Delay = default;
        cable.Mend();
        _ben.PlayUntil(() => _ben.Find<FleetMatchPanel>() is { IsInRoom: true }, "his room");
    }

    [Fact]
    public void Strangers_in_a_room_talk_in_the_chat_of_the_world()
    {
        Meet();
        _anna.Press<TeamChat>("Input");
        ChatScene chat = _anna.Shown<ChatScene>();
        Assert.Equal(ChatManager.Chanel.World, chat.ChatType);
        chat.Input.Text = "Ahoy";
        chat.SendButton.Click();
        _ben.PlayUntil(() => _ben.Find<TeamChat>()?.Message.Text.Contains("Ahoy") == true, "the line");
    }

    private static void AwaitCount(PlayedGame game, int players) =>
        game.PlayUntil(() => game.Find<FleetMatchPanel>()?.Count.Text == $"{players}/14", $"{players} in the room");

    /// <summary>Anna opens a room, and Ben types its number.</summary>
    private void Meet()
    {
        // The card has to have reached the client before Create is pressed, and Anna has to be in
        // the room before its number can be read.
        _anna.Give("fleet_room_card", 1);
        _anna.AwaitServer();
        _anna.Press<FleetMatchModeItem>("Create");
        _anna.PlayUntil(() => _anna.Find<FleetMatchPanel>()!.IsInRoom);
        Join(_anna.Find<FleetMatchPanel>()!.MemberRoomId.Text);
        AwaitCount(_anna, 2);
    }

    /// <summary>In small steps: whoever has not asked for his room for ten seconds has left it.</summary>
    private void SkipWait()
    {
        var request = new JoinRoomRequest { RoomId = ulong.Parse(_anna.Find<FleetMatchPanel>()!.MemberRoomId.Text) };
        // Asks again before each step, which keeps both in the room. With 7500 ms left it skips
        // 3000, 3000 and 1500, and ends when nothing is left.
        while (TimeLeft() is > 0 and var left)
            _anna.Clock.Skip(TimeSpan.FromMilliseconds(Math.Min(left, 3000)));
        _anna.PlayUntil(() => _anna.Match is not null, "the room's battle");

        long TimeLeft()
        {
            // Ben's answer isn't needed; he only asks so that he still counts as present. Anna's
            // tells when the wait ends, in Unix milliseconds.
            _ben.Call<GameRoomInfo>("GameRoom.Join", request);
            GameRoomInfo room = _anna.Call<GameRoomInfo>("GameRoom.Join", request);
            return room.ExpireAt - _anna.Clock.GetUtcNow().ToUnixTimeMilliseconds();
        }
    }

    /// <summary>
    /// Doesn't wait for an outcome, as the number may be refused; whoever calls this awaits the
    /// message or the count.
    /// </summary>
    private void Join(string number)
    {
        _ben.Shown<FleetMatchModeItem>().InputRoomId.Text = number;
        _ben.Press<FleetMatchModeItem>("Join");
    }
}
