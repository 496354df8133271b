using Orvanta.Common.proto;
using Ostrel.Client.Modes;
using Ostrel.Client.Social;
using Ostrel.Server.Fleets;
using Ostrel.Server.Social;
using Ostrel.Server.Teams;
using Ostrel.Server.World;

namespace Ostrel.Client.Tests.Mishaps;

/// <summary>What a player has to do with those on the same server, as lines of text: once as the server knows it, once as his client does.</summary>
internal static class PeopleText
{
    public static string[] Of(Player player)
    {
        Friendship mine = player.Get<Friendship>();
        Fleet? fleet = player.World.Get<FleetOffice>().Of(player);
        return
        [
            .. Lines("is a friend", mine.Friends),
            .. Lines("asks to be a friend", mine.Invitations),
            .. Lines("was asked to be a friend", mine.Asked),
            .. Lines("has sent a gift", mine.Gifts.Select(gift => gift.From)),
            .. Lines("gave the gift that was collected", mine.Gifts.Where(gift => gift.IsTaken).Select(gift => gift.From)),
            .. Lines("got a gift", mine.GiftsSent.Keys),
            .. Lines("is in the fleet", fleet?.Members ?? []),
            .. Lines("is in the team", player.World.Get<TeamOffice>().Of(player)?.Members.Select(member => member.PlayerId) ?? []),
            .. fleet is null
                ? []
                : (string[])[$"fleet {fleet.Name} of {fleet.Leader}, badge {fleet.Badge}, {fleet.Status}: {fleet.Notice}"],
        ];
    }

    /// <param name="known">All whom the player may know.</param>
    public static string[] OfClient(IReadOnlyCollection<long> known)
    {
        FriendManager friends = FriendManager.Instance;
        FleetInfo? info = UserData.Instance.FleetInfo;
        return
        [
            .. Lines("is a friend", friends.GetFriendsList().Select(player => player.Id)),
            .. Lines("asks to be a friend", friends.GetInvitationPlayers().Select(player => player.Id)),
            .. Lines("was asked to be a friend", known.Where(friends.HaveBeenSendInvitation)),
            .. Lines("has sent a gift", friends.GetGiftList().Select(player => player.Id)),
            .. Lines("gave the gift that was collected", known.Where(friends.HaveBeenReceivedGift)),
            .. Lines("got a gift", known.Where(friends.HaveBeenSendGift)),
            .. Lines("is in the fleet", info?.Members?.Members.Select(member => member.PlayerId) ?? []),
            .. Lines("is in the team", MainUISwitchContrller.Instance.CurrentMenu == MainUIMenu.TeamPanel ? Team() : []),
            .. info?.Fleet is not { } fleet
                ? []
                : (string[])[$"fleet {fleet.Name} of {fleet.LeaderId}, badge {fleet.BadgeId}, {fleet.StatusId}: {fleet.Detail}"],
        ];
    }

    private static IEnumerable<long> Team() =>
        new long[] { UserData.Instance.Info!.Id, TeamManager.Instance.Mate?.Id ?? 0 }.Where(id => id != 0);

    private static IEnumerable<string> Lines(string what, IEnumerable<long> players) =>
        players.Order().Select(player => $"{player} {what}");
}
