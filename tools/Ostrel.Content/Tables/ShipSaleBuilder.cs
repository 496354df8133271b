using System.Globalization;

namespace Ostrel.Content.Tables;

/// <summary>
/// Ships are sold in the ship tree and in the shop, whose prices follow events of another type. So that a ship costs the same in both,
/// each event that lowers ships gets a second one, without a page, that lowers the goods that are these ships.
/// </summary>
public static class ShipSaleBuilder
{
    private const string ShipSale = "1",
        GoodsSale = "4";

    private const long FirstId = 1_000_000;

    public static void Build(Dataset data)
    {
        Table events = data["activity"],
            levels = data["activity_level"],
            goods = data["shop_good"],
            items = data["player_item"];
        ILookup<string?, string> goodsByShip = goods.Rows.ToLookup(
            row => items.FindId(goods.Get(row, "item_id"))?.ToString(CultureInfo.InvariantCulture),
            row => goods.Get(row, "id")
        );
        foreach (Row row in events.Rows.Where(row => events.Get(row, "type") == ShipSale).ToList())
        {
            if (!long.TryParse(events.Get(row, "id"), CultureInfo.InvariantCulture, out long id))
                continue;
            string key = events.Get(row, "keyname");
            string goodsKey = $"{key}_goods";
            // Where sales overlap, the one with the lowest id counts: the same one for ships and for goods.
            events.Add(
                row.At,
                ("id", FirstId + id),
                ("keyname", goodsKey),
                ("type", GoodsSale),
                ("tab_id", events.Get(row, "tab_id")),
                ("template", EventCheck.NoPage),
                ("begin_time", events.Get(row, "begin_time")),
                ("duration", events.Get(row, "duration")),
                ("recurs", events.Get(row, "recurs"))
            );
            int number = 0;
            foreach (Row level in levels.Rows.Where(level => levels.Get(level, "activity_id") == key).ToList())
            foreach (string good in goodsByShip[levels.Get(level, "target")])
                levels.Add(
                    level.At,
                    ("activity_id", goodsKey),
                    ("level", ++number),
                    ("target", good),
                    ("value", levels.Get(level, "value"))
                );
        }
    }
}
