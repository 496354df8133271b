using Orvanta.Common.proto;
using Ostrel.Rules.Calendar;
using Ostrel.Server.Store;

namespace Ostrel.Server.Expeditions;

/// <summary>A player's expeditions, each from its start until its reward is collected.</summary>
[SavedAs("Voyages")]
public sealed class Voyages
{
    public List<Voyage> Running { get; set; } = [];
}

/// <summary>Chance and special award are fixed at the start, so moving sailors afterwards changes nothing.</summary>
/// <param name="BigSuccessChance">In per cent.</param>
public sealed record Voyage(int ExpeditionId, List<long> ShipIds, long StartTime, float BigSuccessChance, bool EarnsSpecialAward)
{
    public long EndTime { get; set; }

    public long TimeLeft(long now) => Waits.Left(EndTime, now, longest: EndTime - StartTime);

    public PlayerExpedition ToMessage()
    {
        var message = new PlayerExpedition
        {
            ExpeditionId = ExpeditionId,
            Status = ExpeditionStatus.InProgress,
            CreateAt = StartTime,
            EndTime = EndTime,
        };
        message.PlayerShipIds.AddRange(ShipIds);
        return message;
    }
}
