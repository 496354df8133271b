using Orvanta.Common.proto;
using Ostrel.Server.Tables;

namespace Ostrel.Server.Crew;

/// <summary>What changes of sailors cost. Prices grow with how often a sailor was changed; the last one holds for ever.</summary>
public sealed class CrewPrices(GameTables tables)
{
    private readonly ILookup<long, PlayerItem> _talents = tables
        .Read("GetSailorTalentResetProto", row => (Quality: row.GetInt("quality"), Price: Price(row)))
        .ToLookup(row => row.Quality, row => row.Price);

    private readonly List<PlayerItem> _nations = tables.Read("GetSailorNationResetProto", Price);

    private readonly Dictionary<long, List<PlayerItem>> _refunds = tables
        .Read(
            "GetSailoRecoveryProto",
            row => (Quality: row.GetInt("quality"), Items: Util.DeserializeItems(row.GetString("recovery_items")))
        )
        .ToDictionary(row => row.Quality, row => row.Items);

    /// <param name="resets">0 for waking the first talent.</param>
    public PlayerItem Talent(int quality, int resets) => At([.. _talents[quality]], resets);

    public PlayerItem Nation(int transfers) => At(_nations, transfers);

    /// <summary>What a dismissed sailor gives back, by the quality of his job.</summary>
    public IReadOnlyList<PlayerItem> Refund(int quality) => _refunds.GetValueOrDefault(quality) ?? [];

    private static PlayerItem At(List<PlayerItem> prices, int step) => prices[Math.Clamp(step, 0, prices.Count - 1)];

    private static PlayerItem Price(IRow row) =>
        new()
        {
            Id = row.GetInt("item_id"),
            Value = row.GetInt("item_value"),
            Attributes = "",
        };
}
