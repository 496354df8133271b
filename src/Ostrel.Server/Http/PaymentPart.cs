/*
 * Paid orders are reported through one GET address, whose handler checks the price and passes the
 * order to OrderOffice inside a world transaction. Success answers errcode 0; a Refusal from any
 * step becomes errcode 1 with its message.
 */
using System.Globalization;
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Builder;
using Ostrel.Server.Shop;
using Ostrel.Server.World;

namespace Ostrel.Server.Http;

/// <summary>Stands in for a store: reports orders as paid with play money.</summary>
public sealed class PaymentPart(GameWorld world, OrderOffice orders) : IWebPart
{
    public void AddTo(WebApplication app) =>
        app.MapGet(
            "/ovtest/notice",
            (string orderid, long userid, string payrealprice) =>
            {
                try
                {
                    // The invariant culture reads "4.99" alike on every machine, and the upper
                    // bound keeps the later cast within range.
                    if (!decimal.TryParse(payrealprice, CultureInfo.InvariantCulture, out decimal price) || price is < 0 or > int.MaxValue)
                        throw new Refusal(Constants.OrderVerifyFailed);
                    world.Do(transaction =>
                    {
                        // Turns the price into hundredths and cuts off the rest: 4.99 becomes 499.
                        orders.Paid(transaction.Find(userid) ?? throw new Refusal(Constants.InvalidOrder), orderid, (long)(price * 100));
                        return true;
                    });
                    return WebServer.Json(new JsonObject { ["errcode"] = 0 });
                }
                catch (Refusal refusal)
                {
                    return WebServer.Json(new JsonObject { ["errcode"] = 1, ["error"] = refusal.Message });
                }
            }
        );
}
