using System.Text.Json.Nodes;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Server.World;

namespace Ostrel.Server.Ships;

/// <summary>Fits ships with what their owners have: components, supplies, skins, accessories.</summary>
public sealed class Outfitter(GameWorld world)
{
    private const int MostAtOnce = 999;

    private ItemCatalogue Catalogue => world.Tables.Catalogue;

    public void UseComponent(Player player, SetShipComponentRequest request)
    {
        PlayerShip ship = player.OwnShip(request.PlayerShipId);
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
        bool isInitial = world.Harbour.InitialSupplies(ship.PiShipId).ElementAtOrDefault(index) == request.ConsumeItemId;
        if (!isInitial && player.Items.Count(request.ConsumeItemId) < 1)
            throw new Refusal(Constants.ConsuemItemNotEnough);

        if (ship.ConsumeSlots.Find(slot => slot.Index == index) is not { } slot)
            ship.ConsumeSlots.Add(slot = new PlayerShipConsumeSlot { Index = index });
        (slot.ConsumeItemId, slot.AutoSupply) = (request.ConsumeItemId, request.AutoSupply);
        var change = new ShipConsumeChange { PlayerShipId = ship.Id };
        change.ConsumeSlots.AddRange(ship.ConsumeSlots.OrderBy(entry => entry.Index));
        change.ConsumeItems.AddRange(ship.ConsumeItems);
        player.Push(Commands.Player.ShipConsumeChanged, change);
    }

    /// <summary>Paints the ship in a skin that the player has; 0 takes the paint off.</summary>
    public void Paint(Player player, SetShipDecorationRequest request)
    {
        PlayerShip ship = player.OwnShip(request.PlayerShipId);
        if (request.DecorationId != 0)
        {
            if (!Catalogue.PatternsFor(ship.PiShipId).Any(skin => skin.Id == request.DecorationId))
                throw new Refusal(Constants.DecorationInvalidItemId);
            if (player.Items.Count(request.DecorationId) < 1)
                throw new Refusal(Constants.PlayerShipDecorationNotFound);
        }
        (ship.DecorationItemId, ship.DecorationAutoSupply) = (request.DecorationId, request.AutoSupply);
    }

    public void HidePaint(Player player, SetHideDecorationRequest request)
    {
        PlayerShip ship = player.OwnShip(request.PlayerShipId);
        if (!Catalogue.ShipsById[ship.PiShipId].CanBuyByDiamond)
            throw new Refusal(Constants.InvalidInputParameter);
        ship.DecorationHide = request.Hide;
    }

    /// <summary>Turns further copies of a ship's own skin into other items. Each copy gives the next step of the skin's list.</summary>
    public RecycleDecorationResponse RecyclePaint(Player player, RecycleDecorationRequest request)
    {
        if (
            !Catalogue.Patterns.TryGetValue(request.DecorationId, out Pattern? skin)
            || skin.RecycleItems.Count == 0
            || skin.ExclusiveShipId != request.ShipId
        )
            throw new Refusal(Constants.DecorationInvalidItemId);
        if (request.RecycleCount < 1 || player.Items.Find(skin.Id) is not { } held || held.Value <= request.RecycleCount)
            throw new Refusal(Constants.PlayerItemsNotEnough);
        var extra = (string.IsNullOrEmpty(held.ExtraData) ? null : Json.Parse(held.ExtraData) as JsonObject) ?? [];
        long done = Pattern.RecycledSoFar(held);
        var gains = skin.RecycleYield(held, request.RecycleCount)
            .GroupBy(item => item.Id)
            .Select(items => new PlayerItem
            {
                Id = items.Key,
                Value = items.Sum(item => item.Value),
                Attributes = "",
            })
            .ToList();
        extra["accumulate_recycle_count"] = done + request.RecycleCount;
        held.ExtraData = extra.ToJsonString();
        player.Items.Take(skin.Id, request.RecycleCount, ItemChangedReason.RecycleDecoration);
        var reply = new RecycleDecorationResponse
        {
            Success = true,
            Decoration = held,
            ChangedItems = new PlayerItems(),
        };
        reply.ChangedItems.Items.AddRange(world.Grants.Give(player, gains, ItemChangedReason.RecycleDecoration));
        return reply;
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
            if (skin.Type == DecorationType.ExclusiveDecoration && player.Items.Count(target.Id) + count > 1)
                throw new Refusal(Constants.ExchangeExistExclusiveDecoration);
            reason = ItemChangedReason.ReasonBuyDecoration;
        }
        Price price = target.SyntheticPrices[0];
        player.Items.Take(price.ItemId, price.PriceValue * count, reason, Constants.ExchangeInsufficient);
        player.Items.Add(target.Id, count, reason);
    }

    private JsonArray AcceptedSupplies(PlayerShip ship) =>
        world.Tables.Read("GetShipSupplyItemIdById", row => row.GetString("consume_limit") ?? "[]", new object[] { ship.PiShipId })
            is [var text]
            ? Json.Parse(text)!.AsArray()
            : [];

    private static IEnumerable<long> Ids(JsonNode? slot) => (slot as JsonArray ?? []).Select(id => (long)(double)id!);
}
