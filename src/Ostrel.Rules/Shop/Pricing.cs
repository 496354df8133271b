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

    /// <summary>The percentage that the purchase after so many others is charged. The last discount holds for all purchases after it.</summary>
    /// <param name="discounts">Each with the last purchase that it applies to.</param>
    public static long PercentAfter(IReadOnlyList<(long UpTo, long Percent)> discounts, long bought) =>
        discounts.Count == 0 ? FullPrice : discounts.FirstOrDefault(step => step.UpTo > bought, discounts[^1]).Percent;

    /// <summary>Several purchases at once cost as much as one after the other.</summary>
    /// <param name="priceAfter">The price and the percentage of it that is charged, by the number of earlier purchases.</param>
    public static long Total(Func<long, (long Price, long Percent)> priceAfter, long bought, long count)
    {
        long total = 0;
        for (long earlier = bought; earlier < bought + count; earlier++)
        {
            (long price, long percent) = priceAfter(earlier);
            total = checked(total + Discounted(price, percent));
        }
        return total;
    }

    /// <summary>How many purchases one after the other a purse can pay.</summary>
    public static int CountFor(long purse, Func<long, (long Price, long Percent)> priceAfter, long bought, int most)
    {
        for (int count = 0; count < most; count++)
        {
            (long price, long percent) = priceAfter(bought + count);
            purse -= Discounted(price, percent);
            if (purse < 0)
                return count;
        }
        return most;
    }

    /// <summary>The index of the rate at which a ship on loan can be bought with so many hours left; -1 for the full price.</summary>
    public static int LoanStep(IEnumerable<ShipDiscountRate> rates, double hoursLeft) =>
        rates.TakeWhile(step => hoursLeft >= step.RemainingTime).Count() - 1;
}
