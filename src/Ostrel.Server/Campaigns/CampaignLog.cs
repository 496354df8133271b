using Orvanta.Common.proto;
using Ostrel.Server.Store;
using Ostrel.Server.World;

[assembly: MessageSavedAs(typeof(PlayerCampaignBattles), "PlayerCampaignBattles")]

namespace Ostrel.Server.Campaigns;

/// <summary>What the server keeps about a player's campaigns beside the records that he is sent.</summary>
[SavedAs("CampaignLog")]
public sealed class CampaignLog
{
    /// <summary>The day whose entries the records count.</summary>
    public DateOnly Day { get; set; }

    /// <summary>The battle that was begun last, until it is committed.</summary>
    public Attempt? Open { get; set; }

    /// <summary>
    /// The battle that was committed last. Its player may not have heard the answer, and may ask again after a restart of the server, which
    /// <see cref="Receipts"/> do not outlast.
    /// </summary>
    public Answer? Committed { get; set; }

    /// <param name="Drops">Ids of the items that the enemies carry, one of each.</param>
    /// <param name="BegunAt">Unix milliseconds.</param>
    /// <param name="RequestId">The request's own; 0 if it is never repeated.</param>
    public sealed record Attempt(long RecordId, long BattleId, long FlagshipId, List<long> Drops, long BegunAt = 0, long RequestId = 0);

    /// <param name="Reply">What he was answered.</param>
    public sealed record Answer(long RecordId, byte[] Reply);
}
