namespace Ostrel.Rules.Expeditions;

/// <summary>A voyage on which ships are sent for a fixed time.</summary>
public sealed class ExpeditionData
{
    public long Id { get; init; }
    public long CampaignId { get; init; }

    /// <summary>The battle that opens the campaign's expeditions; 0 for none. Only that of a campaign's first expedition counts.</summary>
    public long CampaignBattleId { get; init; }

    /// <summary>The key of a text.</summary>
    public string Name { get; init; } = "";

    /// <summary>In milliseconds.</summary>
    public long Duration { get; init; }

    /// <summary>The strength above which a big success becomes possible.</summary>
    public long ConditionValue { get; init; }

    /// <summary>The further strength that makes it certain.</summary>
    public long RequireValue { get; init; }
    public long ShipCount { get; init; }
    public List<ExpeditionConditionData> BaseConditions { get; init; } = [];

    /// <summary>Optional; they earn the <see cref="SpecialAward"/>.</summary>
    public List<ExpeditionConditionData> SpecialConditions { get; init; } = [];
    public List<PlayerItem> BaseAward { get; init; } = [];

    /// <summary>Each of these may be found.</summary>
    public List<PlayerItem> RandomAward { get; init; } = [];
    public List<PlayerItem> SpecialAward { get; init; } = [];
}
