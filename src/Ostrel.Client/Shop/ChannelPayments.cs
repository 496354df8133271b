using System.Text.Json.Nodes;

namespace Ostrel.Client.Shop;

/// <summary>The store of this build's channel.</summary>
public static class ChannelPayments
{
    extension(ChannelManager)
    {
        /// <summary>The store whose goods are offered for real money.</summary>
        public static long marketChannelId => ShopGoodManager.GetMarketChannelId("AndroidStoreCN");

        /// <summary>A desktop has no store behind it: orders are paid with play money, where the server takes that.</summary>
        public static void Pay(JsonObject order) => GameUtil.OVTestPay(order);
    }
}
