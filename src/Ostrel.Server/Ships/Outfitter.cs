/*
 * Changes what a ship carries and swaps currency items for goods. UseComponent and Load work on
 * one owned ship: they check the request against what she has researched or what her slots accept,
 * and write to her after the last check, so a refusal leaves her as she was. Exchange and
 * TryRestock deal with the player's items alone and take the price before they add the goods.
 * Exchange refuses by throwing, while TryRestock answers false, which lets PaintShop carry on when
 * the last copy of a skin has worn off.
 */
using System.Text.Json.Nodes;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Server.World;

namespace Ostrel.Server.Ships;

/// <summary>Fits ships with components and supplies, and sells supplies and skins.</summary>
public sealed class Outfitter(GameWorld world)
{
    private const int MostAtOnce = 999;

    private ItemCatalogue Catalogue => world.Tables.Catalogue;

    public void UseComponent(Player player, SetShipComponentRequest request)
    {
        PlayerShip ship = player.OwnShip(request.PlayerShipId);
        // Knows is false for a ship whose Components is null, so passing this check is also what
        // allows InuseComponents to be read below.
        if (!Shipyard.Knows(ship, request.ShipComponentItemId))
            throw new Refusal(Constants.PlayerShipComponentNotFound);
        Item component = Catalogue.Items[request.ShipComponentItemId];
        if (component.SubFaimilyId != request.ShipComponentId)
            throw new Refusal(Constants.ShipComponentItemNotFound);
        List<PlayerShipComponent> used = ship.Components!.InuseComponents;
        if (used.Find(place => place.ComponentType == component.SubFaimilyId) is { } place)
            place.InuseComponentId = component.Id;
        else
            used.Add(new PlayerShipComponent { ComponentType = component.SubFaimilyId, InuseComponentId = component.Id });
    }

    public void Load(Player player, ShipConsumeRequest request)
    {
        PlayerShip ship = player.OwnShip(request.PlayerShipId);
        JsonArray accepted = AcceptedSupplies(ship);
        if (request.SlotIndex < 0 || request.SlotIndex >= accepted.Count)
            throw new Refusal(Constants.ConsumeInvalidSlotIndex);
        int index = (int)request.SlotIndex;
        if (!Ids(accepted[index]).Contains(request.ConsumeItemId))
            throw new Refusal(Constants.ConsumeInvalidItemId);
        PlayerShipConsumeSlot? slot = ship.ConsumeSlots.Find(slot => slot.Index == index);
        // What the ship starts with at this index may be loaded with none in stock. A list shorter
        // than the index yields a default value instead of throwing.
        bool isInitial = world.Harbour.InitialSupplies(ship.PiShipId).ElementAtOrDefault(index) == request.ConsumeItemId;
        // Another ship may have used up what this one has loaded; whether it is bought again can be changed all the same.
        if (!isInitial && slot?.ConsumeItemId != request.ConsumeItemId && player.Items.Count(request.ConsumeItemId) < 1)
            throw new Refusal(Constants.ConsuemItemNotEnough);

        if (slot is null)
            ship.ConsumeSlots.Add(slot = new PlayerShipConsumeSlot { Index = index });
        (slot.ConsumeItemId, slot.AutoSupply) = (request.ConsumeItemId, request.AutoSupply);
        var change = new ShipConsumeChange { PlayerShipId = ship.Id };
        // Slots are stored in the order in which they were first loaded, so they are sorted for
        // the client: loading slot 2 and then slot 0 is sent as 0, 2.
        change.ConsumeSlots.AddRange(ship.ConsumeSlots.OrderBy(entry => entry.Index));
        change.ConsumeItems.AddRange(ship.ConsumeItems);
        player.Push(Commands.Player.ShipConsumeChanged, change);
    }

    /// <summary>Buys something that has an exchange price: a skin or a supply.</summary>
    public void Exchange(Player player, Item target, long count)
    {
        if (count is < 1 or > MostAtOnce)
            throw new Refusal(Constants.InvalidGoodCount);
        if (target.SyntheticPrices.Count == 0 || target.IsComponent)
            throw new Refusal(Constants.ExchangeNotExist);
        ItemChangedReason reason = ItemChangedReason.ReasonBuyConsume;
        if (Catalogue.Patterns.TryGetValue(target.Id, out Pattern? skin))
        {
            if (skin.BuyLimit == 0)
                throw new Refusal(Constants.ExchangeNotExist);
            // An exclusive skin can be held once: with none held a count of 1 passes, but 2 fails
            // since 0 + 2 > 1.
            if (skin.Type == DecorationType.ExclusiveDecoration && player.Items.Count(target.Id) + count > 1)
                throw new Refusal(Constants.ExchangeExistExclusiveDecoration);
            reason = ItemChangedReason.ReasonBuyDecoration;
        }
        Price price = target.SyntheticPrices[0];
        player.Items.Take(price.ItemId, price.PriceValue * count, reason, Constants.ExchangeInsufficient);
        player.Items.Add(target.Id, count, reason);
    }

    /// <summary>Buys one more of what has run out, if the player can pay for it.</summary>
    public bool TryRestock(Player player, Item used, ItemChangedReason reason)
    {
        // The balance is tested first so that too little money gives false and not a refusal,
        // which would break off the caller's work.
        if (used.SyntheticPrices.FirstOrDefault() is not { } price || player.Items.Count(price.ItemId) < price.PriceValue)
            return false;
        player.Items.Take(price.ItemId, price.PriceValue, reason);
        player.Items.Add(used.Id, 1, reason);
        return true;
    }

    /// <summary>
    /// A null consume_limit reads as an empty list, and so does anything but exactly one row. Load
    /// then refuses every slot index.
    /// </summary>
    private JsonArray AcceptedSupplies(PlayerShip ship) =>
        world.Tables.Read("GetShipSupplyItemIdById", row => row.GetString("consume_limit") ?? "[]", new object[] { ship.PiShipId })
            is [var text]
            ? Json.Parse(text)!.AsArray()
            : [];

    /// <summary>
    /// Going through double also accepts numbers written with a fraction, such as 12.0. An entry
    /// that is no array yields no ids, so nothing fits that slot.
    /// </summary>
    private static IEnumerable<long> Ids(JsonNode? slot) => (slot as JsonArray ?? []).Select(id => (long)(double)id!);
}
