/*
 * Leads the calls of a purchase to OrderOffice: what is on offer, placing an order for a good, and
 * reporting it paid.
 */
using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;
using Ostrel.Server.Shop;
using Ostrel.Server.World;

namespace Ostrel.Server.Services;

/// <summary>Purchases for real money.</summary>
public sealed class OrderService(GameWorld world, OrderOffice orders)
{
    public PlayerMailGoods GetMallGoods(Session caller, GetMallGoodsRequest request) =>
        world.Serve(caller, player => orders.Standing(player, request.MallGoodTypes));

    public PlaceOrderResponse PlaceOrder(Session caller, PlaceOrderRequest request) =>
        world.Serve(caller, player => orders.Place(player, request.MarketChannelGoodId));

    /// <summary>
    /// The order is named by its id alone; whether it counts as paid is for the office to decide.
    /// </summary>
    public SimpleResponse PaidOrder(Session caller, PaidOrderRequest request) =>
        world.Serve(caller, player => orders.Paid(player, request.OrderId));
}
