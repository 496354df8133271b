/*
 * Owns the tables for items, price bundles, prices and exchange costs. The constructor defines all
 * of them in the dataset, so one instance has to be made first and then handed to the builders.
 * They add rows to Catalogue directly, while prices and costs go through AddPrice and AddCost,
 * which keep the ids and links in step.
 */
namespace Ostrel.Content.Tables;

/// <summary>The item catalogue and its prices, which several builders fill.</summary>
public sealed class Items
{
    private readonly Table _bundles;
    private readonly Table _prices;
    private readonly Table _exchanges;

    public Items(Dataset data)
    {
        Catalogue = data.Add(
            Table.Define(
                "player_item",
                "id:id keyname:key name:label sub_family_id:>item_sub_family quality_id:>quality sort:int icon detail:label"
                    + " effect:json attributes:json"
                    + " prefab origin:json link resource extend:int buy_limit:int hide:int extend_name can_modify:int"
            )
        );
        _bundles = data.Add(Table.Define("price_bundle", "id:id keyname:key"));
        _prices = data.Add(Table.Define("price", "id:id price_bundle_id:>price_bundle type_id:>price_type item_id:>player_item price:int"));
        _exchanges = data.Add(Table.Define("item_exchange", "id:id target_item_id:>player_item item_id:>player_item value:int"));
    }

    public Table Catalogue { get; }

    /// <summary>Adds a purchase price and gives the id of its bundle.</summary>
    public long AddPrice(Source at, long id, string key, string currency, long amount)
    {
        // A bundle holds a single price here, so both rows use the caller's id and price_bundle_id
        // points at that same number. The caller must choose an id that no earlier price has.
        _bundles.Add(at, ("id", id), ("keyname", key));
        _prices.Add(at, ("id", id), ("price_bundle_id", id), ("type_id", "normal"), ("item_id", currency), ("price", amount));
        return id;
    }

    /// <summary>What making or researching an item costs.</summary>
    public void AddCost(Source at, object target, string item, long amount) =>
        _exchanges.Add(at, ("id", _exchanges.Rows.Count + 1), ("target_item_id", target), ("item_id", item), ("value", amount));
}
