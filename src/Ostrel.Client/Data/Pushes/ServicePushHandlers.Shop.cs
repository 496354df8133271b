/*
 * Hands a pushed order to ShopGoodManager unchanged; the handler posts no topic itself.
 */
using Orvanta.Common.proto;
using Ostrel.Client.Shop;

namespace Ostrel.Client.Data;

/// <remarks>This part hears of payments.</remarks>
public sealed partial class ServicePushHandlers
{
    private void OnService_Order_OrderChanged(PlayerOrder order) => ShopGoodManager.Instance.PayCallMallPackge(order);
}
