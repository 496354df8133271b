/*
 * Passes campaign calls on to CampaignOffice, and the end of a friend ship's cooldown to
 * FriendShipLoans. Each call runs inside world.Serve, which turns the session into the Player that
 * the offices work on.
 */
using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;
using Ostrel.Server.Campaigns;
using Ostrel.Server.World;

namespace Ostrel.Server.Services;

/// <summary>Battles against the computer, and their rewards.</summary>
public sealed class CampaignService(GameWorld world, CampaignOffice campaigns, FriendShipLoans loans)
{
    /// <summary>
    /// The playerId that was sent is not used: Read gets the player of the session, so the reply is
    /// about the caller whatever id he names.
    /// </summary>
    public PlayerCampaignBattles GetCampaignBattles(Session caller, long playerId) => world.Serve(caller, campaigns.Read);

    public BeginCampaignBattleResponse BeginCampaignBattle(Session caller, BeginCampaignBattleRequest request) =>
        world.Serve(caller, player => campaigns.Begin(player, request));

    public CommitCampaignBattleResponse CommitCampaignBattle(Session caller, CommitCampaignBattleRequest request) =>
        world.Serve(caller, player => campaigns.Commit(player, request));

    public GetPassCampaignRewardResponse GetPassCampaignReward(Session caller, PlayerCampaignBattle claim) =>
        world.Serve(caller, player => campaigns.RewardChapter(player, claim));

    public SimpleResponse RemoveFriendShipCooldown(Session caller, long friendId) =>
        world.Serve(caller, player => loans.EndCooldown(player, friendId));
}
