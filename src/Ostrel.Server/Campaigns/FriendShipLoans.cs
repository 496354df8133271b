/*
 * Keeps the waiting times that follow when a player borrows a friend's ship. Borrow starts a wait
 * and EndCooldown buys its end; both check the friendship first, ask SecondsLeft how long is still
 * to go, and store the outcome through SetReady. That method alone writes the list in
 * PlayerCampaignBattles and tells the client.
 */
using Orvanta.Common.proto;
using Ostrel.Rules.Calendar;
using Ostrel.Rules.Campaigns;
using Ostrel.Server.Social;
using Ostrel.Server.World;

namespace Ostrel.Server.Campaigns;

/// <summary>Lends the ships of friends for campaign battles. Each must rest before the same player borrows it again.</summary>
public sealed class FriendShipLoans(GameWorld world)
{
    /// <summary>
    /// Multiplied by 1000 to match the unit of Clock.UnixNow, to which it is added: 3600 in the
    /// table becomes 3,600,000.
    /// </summary>
    private readonly long _cooldown = world.Tables.Number("friend_ship_cooldown") * 1000;

    public bool IsOver(PlayerFriendShipCooldown cooldown) => Waits.Left(cooldown.ReadyAt, world.Clock.UnixNow, _cooldown) == 0;

    public void Borrow(Player player, long friendId)
    {
        if (!player.Get<Friendship>().Friends.Contains(friendId))
            throw new Refusal(Constants.CampaignInvalidShip);
        if (SecondsLeft(player, friendId) > 0)
            throw new Refusal(Constants.CampaignFriendShipCooldown);
        SetReady(player, friendId, world.Clock.UnixNow + _cooldown);
    }

    public void EndCooldown(Player player, long friendId)
    {
        // He may have ended the friendship while the player thought about the price.
        if (!player.Get<Friendship>().Friends.Contains(friendId))
            throw new Refusal(Constants.FriendNotFriend);
        long seconds = SecondsLeft(player, friendId);
        if (seconds == 0)
            return;
        // Payment comes before SetReady, so a refusal for too few diamonds leaves the wait as it
        // was.
        player.Items.Take(
            world.Tables.ItemId("diamond"),
            CampaignProgress.CooldownPrice(seconds, world.Tables.Number("remove_friend_ship_cooldown")),
            ItemChangedReason.ReasonRemoveFriendShipCooldown,
            Constants.CampaignRemoveFriendShipCooldownInsufficient
        );
        SetReady(player, friendId, 0);
    }

    private long SecondsLeft(Player player, long friendId) =>
        world.Get<CampaignOffice>().ProgressOf(player).CooldownOf(friendId, world.Clock.UnixNow);

    private void SetReady(Player player, long friendId, long readyAt)
    {
        List<PlayerFriendShipCooldown> cooldowns = player.Get<PlayerCampaignBattles>().Cooldowns;
        // Drops the friend's former entry and those that have run out, so a friend has one entry
        // at most and the list stays short.
        cooldowns.RemoveAll(old => old.PlayerId == friendId || IsOver(old));
        // An entry is added even when ReadyAt is 0, because the push below sends the last entry as
        // the news for the client.
        cooldowns.Add(new PlayerFriendShipCooldown { PlayerId = friendId, ReadyAt = readyAt });
        player.Push(Commands.Campaign.FriendShipCooldownChanged, cooldowns[^1]);
    }
}
