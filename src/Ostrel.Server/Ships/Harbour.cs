using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Rules.Ships;
using Ostrel.Server.Tasks;
using Ostrel.Server.World;

namespace Ostrel.Server.Ships;

/// <summary>Gives players their ships.</summary>
public sealed class Harbour(GameWorld world)
{
    private static readonly long[] s_noSupplies = [];

    /// <summary>The player's record of a ship type, in whatever state; a researched one when he has none yet.</summary>
    public PlayerShip Research(Player player, ShipProto type)
    {
        if (player.Ships.Find(ship => ship.PiShipId == type.ShipProtoId) is { } known)
            return known;
        var ship = new PlayerShip
        {
            Id = player.NewId(),
            PlayerId = player.Id,
            PiShipId = type.ShipProtoId,
            CreatedAt = world.Clock.UnixNow,
            Components = type.GetInitialComponents(),
            Status = ShipStatus.Researched,
            SailorAutoSupply = true,
            Attributes = type.AttributesFrom(world.Clock.Time),
        };
        ship.ConsumeSlots.AddRange(
            InitialSupplies(type.ShipProtoId).Select((item, index) => new PlayerShipConsumeSlot { Index = index, ConsumeItemId = item })
        );
        player.Ships.Add(ship);
        player.ShipChanged(ship);
        return ship;
    }

    /// <summary>The player gets the ship.</summary>
    /// <param name="duration">Milliseconds until it is gone again; 0 when it stays.</param>
    public PlayerShip Hand(Player player, ShipProto type, long duration = 0)
    {
        PlayerShip ship = Research(player, type);
        long now = world.Clock.UnixNow;
        bool owned = ship.Status == ShipStatus.Normal;
        ship.ExpiredAt = duration == 0 || ship.IsPermanent ? 0 : (owned ? ship.ExpiredAt : now) + duration;
        if (!owned)
            (ship.GaindAt, ship.Attributes) = (now, type.AttributesFrom(world.Clock.Time));
        ship.Status = ShipStatus.Normal;
        player.ShipChanged(ship);
        if (!owned)
            world.Count(player, GoalKind.ShipGained);
        return ship;
    }

    /// <summary>The ship can be fitted with the component from now on.</summary>
    public void Teach(PlayerShip ship, Item component) =>
        ship.Components!.ResearchedComponents.Add(
            new PlayerShipResearchedComponent { ComponentId = component.Id, Attributes = component.AttributesFrom(world.Clock.Time) }
        );

    /// <summary>The ship is the player's no more. Her crew goes ashore, and what she wore is free.</summary>
    public void Release(Player player, PlayerShip ship, ShipStatus status)
    {
        foreach (PlayerShipSailorSlot slot in ship.SailorSlots.ToList())
            world.Crew.Relieve(player, ship, slot);
        ship.Accessories.Clear();
        (ship.Status, ship.DecorationItemId, ship.DecorationAutoSupply) = (status, 0, false);
        if (player.Items["equiped_ship_id"] == ship.Id && player.Ships.Find(ShipReserve.IsInPort) is { } next)
            Equip(player, next.Id);
    }

    /// <summary>The ship with which the player goes out.</summary>
    public void Equip(Player player, long shipId)
    {
        PlayerShip ship = player.OwnShip(shipId);
        player.Items.Set("equiped_ship_id", ship.Id);
        (player.Info.PlayerShipId, player.Info.PiShipId) = (ship.Id, ship.PiShipId);
    }

    /// <summary>Ships for which the player needs berths.</summary>
    public int BerthsTaken(Player player) =>
        player.Ships.Count(ship =>
            ship.Status == ShipStatus.Normal
            && ship.ExpiredAt == 0
            && world.Tables.Catalogue.ShipsById.TryGetValue(ship.PiShipId, out ShipProto? type)
            && !type.CanBuyByDiamond
        );

    /// <summary>The supply that each slot holds for free.</summary>
    public long[] InitialSupplies(long shipType) =>
        world
            .Tables.Read("GetShipSupplyItemIdByConsumeInit", row => row.GetString("consume_init") ?? "", new object[] { shipType })
            .FirstOrDefault()
            is { Length: > 0 } text
            ? [.. Json.Parse(text)!.AsArray().Select(slot => slot!.AsArray() is { Count: > 1 } entry ? entry[1]!.GetValue<long>() : 0)]
            : s_noSupplies;
}
