using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Server.Ships;
using Ostrel.Server.World;

namespace Ostrel.Server.Battles;

/// <summary>A ship's first supply of each slot is free. A better one costs one item for every battle in which the player uses it.</summary>
public sealed class Supplies(GameWorld world, Outfitter outfitter)
{
    public void UseUp(Player player, Seat seat)
    {
        long[] free = world.Harbour.InitialSupplies(seat.Type.ShipProtoId);
        foreach (long itemId in seat.UsedSupplies)
            if (!free.Contains(itemId) && player.Items.Count(itemId) > 0)
                player.Items.Take(itemId, 1, ItemChangedReason.ReasonSetShipConsume);
        Restock(player, player.FindShip(seat.Ship.PlayerShipId)!);
    }

    /// <summary>A supply that has run out is bought again where the player asked for that and can pay; else the free one takes its slot.</summary>
    public void Restock(Player player, PlayerShip ship)
    {
        long[] free = world.Harbour.InitialSupplies(ship.PiShipId);
        bool isChanged = false;
        foreach (PlayerShipConsumeSlot slot in ship.ConsumeSlots)
        {
            long fallback = free.ElementAtOrDefault((int)slot.Index);
            if (
                slot.ConsumeItemId == fallback
                || player.Items.Count(slot.ConsumeItemId) > 0
                || slot.AutoSupply && outfitter.TryRestock(player, Item(slot.ConsumeItemId), ItemChangedReason.ReasonAutoSupplyConsume)
            )
                continue;
            (slot.ConsumeItemId, isChanged) = (fallback, true);
        }
        if (!isChanged)
            return;
        var change = new ShipConsumeChange { PlayerShipId = ship.Id };
        change.ConsumeSlots.AddRange(ship.ConsumeSlots.OrderBy(slot => slot.Index));
        player.Push(Commands.Player.ShipConsumeChanged, change);
    }

    private Item Item(long id) => world.Tables.Catalogue.Items[id];
}
