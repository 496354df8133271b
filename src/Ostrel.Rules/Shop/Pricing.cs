using Orvanta.Common.proto;

namespace Ostrel.Rules.Shop;

/// <summary>What things cost. The client shows and the server charges what is computed here.</summary>
public static class Pricing
{
    /// <summary>The percentage that is charged without a discount.</summary>
    public const long FullPrice = 100;

    /// <summary>Rounded down. Prices in real money are counted in hundredths.</summary>
    public static long Discounted(long price, long percent) => price * percent / FullPrice;

    /// <summary>The price tier of the purchase after so many others. The last tier holds for all purchases after it.</summary>
    /// <param name="firstPurchase">The number, from 1, of the first purchase that a tier applies to.</param>
    public static T? TierAfter<T>(IEnumerable<T> tiers, Func<T, long> firstPurchase, long bought) =>
        tiers.Where(tier => firstPurchase(tier) <= bought + 1).MaxBy(firstPurchase);

    /// <summary>Several purchases at once cost as much as one after the other.</summary>
    public static long Total(Func<long, long> priceAfter, long bought, long count, long percent) =>
        Enumerable.Range(0, (int)count).Sum(earlier => Discounted(priceAfter(bought + earlier), percent));

    /// <summary>The index of the rate at which a ship on loan can be bought with so many hours left; -1 for the full price.</summary>
    public static int LoanStep(IEnumerable<ShipDiscountRate> rates, double hoursLeft) =>
        rates.TakeWhile(step => hoursLeft >= step.RemainingTime).Count() - 1;
}
