using Ostrel.Rules.Catalogue;

namespace Ostrel.Rules.Shop;

/// <summary>What ships and their components cost while some events run. The client shows and the server charges these.</summary>
public readonly struct ShipPrices(EventOffers offers)
{
    /// <summary>Event types. A ship or a component is the target, and the value is the percentage to pay.</summary>
    public const long ShipDiscount = 1,
        ComponentDiscount = 66,
        ShipAllComponentDiscount = 70;

    /// <summary>The type of events that set how much experience a diamond converts.</summary>
    public const long ExperienceRateType = 5;

    /// <summary>The gold that selling a ship brings.</summary>
    /// <param name="goldRate">Gold for each unit of a premium ship's price.</param>
    /// <param name="sellRate">The percentage of the price that is paid back.</param>
    public static long Sale(ShipProto type, long goldRate, long sellRate) =>
        Pricing.Discounted((type.CanBuyByDiamond ? goldRate : 1) * type.PriceValue, sellRate);

    /// <param name="loanRatio">The part of the price that a player pays while he has the ship on loan.</param>
    public long Purchase(ShipProto type, double loanRatio = 1) =>
        Pricing.Discounted((long)((decimal)loanRatio * type.PriceValue), offers.ValueOf(ShipDiscount, type.ShipProtoId, Pricing.FullPrice));

    /// <summary>One of the alternative costs of researching a component.</summary>
    /// <param name="index">The cost's position, from 0. An event's second target limits it to one position, from 1.</param>
    public long Research(long shipType, Item component, Price cost, int index)
    {
        if (cost.ItemId == FixedItemIds.Crystal && offers.LevelOf(ShipAllComponentDiscount, shipType) is { } all)
            return Pricing.Discounted(cost.PriceValue, all.TargetValue);
        return offers.LevelOf(ComponentDiscount, component.Id) is { } level && (level.Target.Count < 2 || level.Target[1] == index + 1)
            ? Pricing.Discounted(cost.PriceValue, level.TargetValue)
            : cost.PriceValue;
    }

    /// <summary>The experience of elite ships that one diamond converts.</summary>
    public long ExperienceRate(long usual) => offers.ValueOf(ExperienceRateType, 0, usual);
}
