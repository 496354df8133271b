/*
 * Checks the ready-made messages that a player can send to a team mate in battle, once between two
 * human players and once beside a computer captain. The first test logs in two clients and makes
 * them friends, then clicks through the panel; the second forms a team with a captain of the
 * server and goes into a fight, where no chat may appear.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;
using Ostrel.Client.Modes;
using Ostrel.Client.Social;
using Ostrel.Server.Captains;

namespace Ostrel.Client.Tests;

public sealed class QuickChatTests
{
    [Fact]
    public void A_double_click_sends_one_message_which_closes_the_panel_and_the_next_must_wait()
    {
        using var game = new PlayedGame();
        game.LogIn();
        PlayedGame mate = game.AnotherGame();
        mate.LogIn();
        (long mateId, long ownId) = (mate.PlayerId, game.PlayerId);
        // The two become friends first, one inviting and the other accepting, since the messages
        // travel as friend messages and are read back from FriendManager.
        game.Call<SimpleResponse>("Friend.SendInvitation", mateId);
        mate.Call<SimpleResponse>(
            "Friend.HandleInvitation",
            new HandleInvitationRequest { PlayerId = ownId, Type = HandleInvitationRequest.HandleType.Accept }
        );
        game.Enter();
        QuickPanel panel = UiRoot.Open<QuickPanel>("QuickPanel")!;
        panel.TeamMateId = mateId;
        // Opens the panel and clicks the same row twice in one frame, then waits for the server,
        // so a doubled message would have arrived by the time of the check.
        void Choose(int row)
        {
            panel.ShowOrHidePanel(true);
            panel.Grid.Children[row].Need<Button>().Click();
            panel.Grid.Children[row].Need<Button>().Click();
            game.AwaitServer();
        }

        Choose(0);
        Assert.False(panel.Menu.Active);
        // This comes right after the first message and is refused, which shows in the panel
        // staying open. After five seconds the third row goes through, so messages 1 and 3 arrive,
        // rows being counted from zero.
        Choose(1);
        Assert.True(panel.Menu.Active);
        game.Play(5);
        Choose(2);

        Assert.Equal(
            [game.Engine.Texts["chat_shortcut_1"], game.Engine.Texts["chat_shortcut_3"]],
            FriendManager.Instance.GetMessage(mateId).Select(line => line.Text)
        );
    }

    [Fact]
    public void Who_fights_beside_a_computer_captain_is_offered_no_messages_to_him()
    {
        using var game = new PlayedGame();
        game.LogIn();
        using ComputerCaptains captains = game.OnServer(player => player.World.Get<ComputerCaptains>());
        captains.SignOn();
        // Signing on takes time, and the list of captains is used only once it is complete.
        game.PlayUntil(() => captains.Ready.IsCompleted);
        FriendManager.Instance.SendInvitation(captains.All[0].Id);
        game.PlayUntil(() => FriendManager.Instance.GetFriendsList().Count > 0);

        TeamManager.JumpTeamBattle(BattleModes.Ladder);
        game.Press<TeamFriendItem>("Invite");
        // The team can start only when the captain has joined and is ready.
        game.PlayUntil(() => TeamManager.Instance is { Mate: not null, IsReady: true });
        game.Press<TeamPanel>("Start");
        game.ReachFight();
        Assert.Null(game.Find<BattleChat>());
    }
}
