using System.Text.Json.Nodes;
using Ostrel.Client.Shop;

namespace Ostrel.Client;

/// <remarks>Stands in for a store.</remarks>
public static partial class GameUtil
{
    /// <summary>Lets the player pay an order with play money. The server delivers it, once.</summary>
    public static void OVTestPay(JsonObject order) => UiRoot.Open<TestPaymentPanel>("TestPaymentPanel")?.SetData(order);
}
