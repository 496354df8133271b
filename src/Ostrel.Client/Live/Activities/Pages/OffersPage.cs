/*
 * Lists what an event makes cheaper, as shop goods or as ships with a percentage, depending on the
 * event's type. Fill takes the goods from the levels' targets, or has OffersOf turn each level
 * into pairs of ship and percent. It runs again when the shop announces CategoryChanged, so the
 * goods are looked up afresh.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Shop;
using Ostrel.Rules.Shop;

namespace Ostrel.Client.Live;

/// <summary>What is cheaper while the event runs: ships, their components, or goods of the shop.</summary>
public sealed class OffersPage : ActivityPage
{
    public ActivityHead Head = null!;
    public Node Ships = null!,
        Goods = null!;

    /// <summary>A <see cref="ShipOffer"/>.</summary>
    public Template Ship = null!;

    /// <summary>An <see cref="ItemTemplateProto"/>.</summary>
    public Template Good = null!;

    protected override void OnCreated() => this.Observe(ShopGoodManager.CategoryChanged, Fill);

    protected override void Fill()
    {
        Head.Show(Activity);
        // Goods that the shop does not know come back as null and are dropped by OfType. A ship
        // named by several levels gets one row, with the percentage of the first.
        if (EventOffers.IsSaleOfGoods(Activity.Type))
            Goods.FillRows(
                Good,
                Activity
                    .Levels.Select(level => ShopGoodManager.Instance.GetGoodData(level.Target[0]))
                    .OfType<GoodData>()
                    .Where(ShopGoodManager.Instance.IsBuyable)
                    // Some packs are sold in several places.
                    .DistinctBy(good => (good.ItemId, good.ItemValue)),
                static (card, good) => card.Get<ItemTemplateProto>()!.ShowData(good)
            );
        else
            Ships.FillRows(Ship, Activity.Levels.SelectMany(OffersOf).DistinctBy(offer => offer.Ship), (row, offer) => Show(row, offer));
    }

    private void Show(Node row, (long Ship, long Percent) offer) =>
        row.Need<ShipOffer>().Show(offer.Ship, offer.Percent, isForComponents: Activity.Type != ShipPrices.ShipDiscount);

    /// <summary>
    /// A component's level names an item, and each ship that can carry it gets an offer: 3 such
    /// ships at 20 give 3 pairs with 20. The item must exist in the catalogue.
    /// </summary>
    private IEnumerable<(long Ship, long Percent)> OffersOf(ActivityLevel level) =>
        Activity.Type switch
        {
            ShipPrices.ComponentDiscount => ItemManager
                .GetItemProto(level.Target[0])!
                .EquipTargetShips.Select(ship => (ship, level.TargetValue)),
            ShipPrices.ShipAllComponentDiscount => level.Target.Select(ship => (ship, level.TargetValue)),
            _ => [(level.Target[0], level.TargetValue)],
        };
}
