namespace Ostrel.Client.Shop;

/// <summary>What a price label knows of the shop.</summary>
public static class PriceChecks
{
    extension(PriceLabel price)
    {
        public void SetPrice(GoodData good, long count = 1) => price.SetPrice(good.GetCurrency(), good.GetTotalPrice(count));

        /// <summary>Whether the player can pay. If not, a message says so and offers the shop.</summary>
        public bool CheckPurse() => price.Item is not { } item || GameUtil.CheckCurrencyEnough(price.Amount, item);
    }
}
