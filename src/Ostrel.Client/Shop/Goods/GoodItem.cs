using Orvanta.Common.proto;

namespace Ostrel.Client.Shop;

/// <summary>A time during which a good is on sale, and what it delivers then.</summary>
public sealed class GoodItem
{
    public long ItemId { get; init; }

    /// <summary>How many of the item one purchase brings.</summary>
    public long ItemValue { get; init; }

    public long ItemBonus { get; init; }

    public long HotSale { get; init; }

    /// <summary>How often the player has bought it.</summary>
    public long BuyCount { get; set; }

    /// <summary>In Unix milliseconds; 0 leaves that side open.</summary>
    public long BeginTime { get; set; }

    /// <inheritdoc cref="BeginTime"/>
    public long EndTime { get; set; }
}

/// <summary>One entry of what a package holds.</summary>
/// <param name="Duration">How long the item stays, as the tables write it; empty for ever.</param>
public sealed record ItemDetail(long Id, long Value, string Duration)
{
    /// <summary>What the player would get now.</summary>
    public PlayerItem ToItem() =>
        new()
        {
            Id = Id,
            Value = Value,
            Duration = Util.ParseDuration(Duration),
            IsReplacedSilver = Replacement.IsOwned(Id),
        };
}

/// <summary>What something costs.</summary>
/// <param name="PriceType">The currency's item; -1 for what is none of the shop's currencies.</param>
public readonly record struct ShopGoodCostItem(long PriceType, float Price);
