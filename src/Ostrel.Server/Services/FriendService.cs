/*
 * Answers calls about friends, invitations, gifts and messages between friends. Most of the work
 * is done by FriendOffice, for the player that world.Serve finds for the session. The list of
 * friends who are online is put together here, from the player's stored Friendship and what
 * world.People knows of each id.
 */
using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;
using Ostrel.Server.Social;
using Ostrel.Server.World;

namespace Ostrel.Server.Services;

/// <summary>The player's friends.</summary>
public sealed class FriendService(GameWorld world, FriendOffice friends)
{
    public PlayerFriendship GetFriendship(Session caller) => world.Serve(caller, friends.Read);

    public Ints GetOnlineFriendIds(Session caller) =>
        world.Serve(
            caller,
            player =>
            {
                var online = new Ints();
                // AddRange runs the filter at once, while the player is being served. The ids keep
                // the order of the friend list, and with nobody available the reply is an empty
                // list.
                online.Values.AddRange(player.Get<Friendship>().Friends.Where(id => world.People.IsAvailable(id)));
                return online;
            }
        );

    public Binaries GetRecommend(Session caller) => world.Serve(caller, friends.Recommend);

    public SimpleResponse SendInvitation(Session caller, long id) => world.Serve(caller, player => friends.Invite(player, id));

    public SimpleResponse HandleInvitation(Session caller, HandleInvitationRequest request) =>
        world.Serve(caller, player => friends.Answer(player, request));

    public SimpleResponse Remove(Session caller, long id) => world.Serve(caller, player => friends.Remove(player, id));

    public SimpleResponse SendGift(Session caller, long id) => world.Serve(caller, player => friends.SendGift(player, id));

    public SimpleResponse SendAllGifts(Session caller) => world.Serve(caller, friends.SendAllGifts);

    public SimpleResponse ReceiveGift(Session caller, long id) =>
        world.Serve(
            caller,
            player =>
            {
                // Takes the gifts of this one friend. The block drops what TakeGifts returns, so
                // the SimpleResponse comes from Serve itself.
                friends.TakeGifts(player, id);
            }
        );

    public ReceiveAllGiftResponse ReceiveAllGifts(Session caller) =>
        world.Serve(
            caller,
            player =>
            {
                var reply = new ReceiveAllGiftResponse { Success = true };
                // Without an id TakeGifts is not limited to one friend; it returns the ids that
                // the client is told of. If it returns none, the reply still says success, with an
                // empty list.
                reply.FriendIds.AddRange(friends.TakeGifts(player));
                return reply;
            }
        );

    public SendMessageResponse SendMessage(Session caller, FriendMessage message) =>
        world.Serve(caller, player => friends.Write(player, message));
}
