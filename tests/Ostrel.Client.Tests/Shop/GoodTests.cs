using Orvanta.Common.proto;
using Ostrel.Client.Shop;
using Ostrel.Client.Tests.Data;

namespace Ostrel.Client.Tests.Shop;

public sealed class GoodTests : IDisposable
{
    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    [Theory]
    [InlineData("[[3,90],[5,80]]", 0, 89)]
    [InlineData("[[3,90],[5,80]]", 2, 270)]
    [InlineData("[[3,90],[5,80]]", 3, 240)]
    [InlineData("[[3,90],[5,80]]", 9, 240)]
    [InlineData("[[3,", 1, 200)]
    public void The_price_follows_the_number_of_the_purchase(string discounts, long bought, float price)
    {
        _game.Logged.Expect("no pairs of numbers");
        ShopGoodData good = ShopGoodData.Of(new ShopGood { Discount = discounts }, "any");
        good.AddPrices(
            new[] { 99, 200, 300 }.Select(
                (value, index) =>
                    new PlayerItem
                    {
                        Id = 12,
                        Value = value,
                        Order = index + 1,
                    }
            )
        );

        Assert.Equal(price, good.GetPrice(bought));
    }
}
