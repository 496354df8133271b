using System.Text.Json.Nodes;
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Shop;

/// <summary>Takes the place of a store's payment, and says that it costs nothing.</summary>
public sealed class TestPaymentPanel : Component
{
    private string _order = "";

    public GoodHead Good = null!;
    public GoodTerms Terms = null!;
    public PriceLabel Price = null!;

    /// <param name="order">As a store gets it.</param>
    public void SetData(JsonObject order)
    {
        _order = $"{order["cpOrderId"]}";
        if (!long.TryParse($"{order["goodId"]}", out long id) || ShopGoodManager.Instance.GetGoodDataByCategoryGoodId(id) is not { } good)
            return;
        Good.Show(good);
        Terms.Show(good, count: 1);
        Price.SetPrice(good);
    }

    /// <summary>The panel goes at once, so that nobody pays twice. What was paid for comes by a push.</summary>
    private void OnPay()
    {
        Node.Destroy();
        var paid = new PaidOrderRequest
        {
            OrderId = _order,
            MarketChannelOrderId = "MarketChannelOrderId",
            Data = "",
            IsSandbox = true,
        };
        Commands.Order.PaidOrder.Ask(paid);
    }
}
