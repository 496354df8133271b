/*
 * Tries requests, gifts, messages and the end of a friendship between two players, with a mishap
 * around each. Meet brings in the other player and sets on the server how the two stand to each
 * other; Open then goes to the friends menu and turns to the tab that the trial needs. The trials
 * act from the player's side, mostly on the row of the other.
 */
using Keel;
using Ostrel.Client.Hub;
using Ostrel.Client.Social;
using Ostrel.Server.Social;
using Ostrel.Server.World;

namespace Ostrel.Client.Tests.Mishaps;

public sealed class FriendMishapTests
{
    private static readonly MishapTable s_table = new(
        new Trial(
            "Friend.SendInvitation",
            static port =>
            {
                // Nothing is set between them, so they meet as strangers and the search page can
                // offer him.
                port.Meet();
                Open(port, "AddFriend");
            },
            static port => port.ClickRow("SearchPage", "Button1")
        ),
        new Trial(
            "Friend.HandleInvitation",
            static port =>
            {
                // One request is kept in two lists, with the one who is asked and the one who
                // asks. Here the other player has asked, so the answer is the player's to give.
                port.Meet(
                    static (player, mate) =>
                    {
                        player.Get<Friendship>().Invitations.Add(mate.Id);
                        mate.Get<Friendship>().Asked.Add(player.Id);
                    }
                );
                Open(port, "FriendVerification");
            },
            static port => port.ClickRow("RequestsPage", "Button1")
        ),
        new Trial(
            "Friend.Remove",
            static port =>
            {
                port.Meet(Company.Befriend);
                Open(port, "MyFriends");
            },
            static port =>
            {
                // Opened by his id and not from his row; the command goes only after the question
                // is confirmed.
                ProfilePanel.Open(port.MateId());
                port.Click("ProfilePanel/Remove");
                port.Confirm("DeleteFriendTips");
            }
        ),
        new Trial(
            "Friend.SendGift",
            static port =>
            {
                port.Meet(Company.Befriend);
                Open(port, "MyFriends");
            },
            static port => port.ClickRow("FriendsPage", "Button1")
        ),
        new Trial(
            "Friend.SendAllGifts",
            static port =>
            {
                // Done before the other player logs in, so the hours that are skipped pass without
                // him.
                AwaitGiftHours(port);
                port.Meet(Company.Befriend);
                Open(port, "MyFriends");
            },
            static port => port.Click("FriendsPage/SendAll")
        ),
        new Trial(
            "Friend.ReceiveGift",
            static port =>
            {
                // The gift is sent before the clients ask again, so the tab already has it when it
                // opens.
                port.Meet(SendGift);
                Open(port, "FriendOilGift");
            },
            static port => port.ClickRow("GiftsPage", "Button1")
        ),
        new Trial(
            "Friend.ReceiveAllGifts",
            static port =>
            {
                port.Meet(SendGift);
                Open(port, "FriendOilGift");
            },
            static port => port.Click("GiftsPage/CollectAll")
        ),
        new Trial(
            "Friend.SendMessage",
            static port =>
            {
                port.Meet(Company.Befriend);
                // MateId enters the other game and comes back before it returns, so the chat opens
                // in the player's own client.
                ChatScene.CreateChatPanel(port.MateId());
            },
            static port => port.Say("Ahoy")
        )
    );

    public static TheoryData<string, Mishap> Cases => s_table.Cases();

    /// <summary>
    /// The other player's view is for the table to look into; the trials themselves only act as the
    /// player.
    /// </summary>
    [Theory]
    [MemberData(nameof(Cases))]
    public void Both_friends_see_it_once_and_can_go_on(string command, Mishap mishap) => s_table.Play(command, mishap);

    /// <summary>
    /// Turn waits for the tab to show and for the server to answer, so the rows can be clicked
    /// afterwards.
    /// </summary>
    private static void Open(PlayedPort port, string tab)
    {
        MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.Friend);
        port.Turn(tab);
    }

    /// <summary>
    /// The two become friends first, as the gift is one between friends. It goes from the other
    /// player to this one, who can then collect it.
    /// </summary>
    private static void SendGift(Player player, Player mate)
    {
        Company.Befriend(player, mate);
        player.World.Get<FriendOffice>().SendGift(mate, player.Id);
    }

    /// <summary>
    /// Goes by the client's own rule and skips an hour at a time; if gifts are open already, no
    /// time passes.
    /// </summary>
    private static void AwaitGiftHours(PlayedPort port)
    {
        while (!FriendManager.GiftOpen())
            port.Game.Clock.Skip(TimeSpan.FromHours(1));
    }
}
