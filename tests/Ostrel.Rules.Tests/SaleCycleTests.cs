/*
 * Checks which sale a date falls to: with a cycle of 7, first 5 and 2 days, Wednesday the 3rd gets
 * Saturday the 6th until Monday the 8th, and the 8th itself already gets the next sale.
 */
using Ostrel.Rules.Shop;

namespace Ostrel.Rules.Tests;

public sealed class SaleCycleTests
{
    /// <summary>The first of March 2027 is a Monday.</summary>
    [Theory]
    [InlineData(7, 0, 7, 7, "2027-03-01", "2027-03-08")]
    [InlineData(7, 5, 2, 3, "2027-03-06", "2027-03-08")]
    [InlineData(7, 5, 2, 7, "2027-03-06", "2027-03-08")]
    [InlineData(7, 5, 2, 8, "2027-03-13", "2027-03-15")]
    [InlineData(1, 0, 1, 3, "2027-03-03", "2027-03-04")]
    public void A_sale_is_the_present_one_or_else_the_next(int length, int first, int days, int today, string from, string until) =>
        Assert.Equal(
            (DateOnly.Parse(from), DateOnly.Parse(until)),
            new SaleCycle(length, first, days).SaleOn(new DateOnly(2027, 3, today))
        );
}
