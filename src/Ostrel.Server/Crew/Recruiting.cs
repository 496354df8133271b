/*
 * Hires sailors for gold and moves them between the stations of ships and the barracks, where only
 * so many fit as the VIP level allows. CallUp and FillShip check the ship, take the gold through
 * Pay, then let world.Crew create each recruit and put him on a station. Inherit moves a crew
 * already hired, without payment. SendAshore goes the other way. A refusal ends a call by
 * exception, so the checks stand before payment and before changes to the crew.
 */
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Server.Ships;
using Ostrel.Server.Tasks;
using Ostrel.Server.World;

namespace Ostrel.Server.Crew;

/// <summary>Finds sailors for the stations of ships.</summary>
public sealed class Recruiting(GameWorld world)
{
    /// <param name="position">The sailor must suit this one; -1 for anybody.</param>
    public PlayerSailor CallUp(Player player, long shipId, int position)
    {
        PlayerShip ship = player.OwnShip(shipId);
        ShipProto type = world.Tables.Catalogue.ShipsById[ship.PiShipId];
        // Only the upper end is checked: -1 must pass, as it asks for a recruit for no particular
        // station.
        if (position >= type.SailorStaions.Count)
            throw new Refusal(Constants.SailorInvalidPos);
        // A recruit for a free station takes it at once, and needs no room ashore.
        bool isFree = world.Crew.FreeStations(ship).Contains(position);
        // Room counts only for a recruit who stays ashore, be it for position -1 or for a station
        // already taken. With room for 20, 19 ashore pass and 20 are refused.
        if (!isFree && Ashore(player) >= world.Vip.Privilege(player, PrivilegeId.MaxSailorGridCnt))
            throw new Refusal(Constants.SailorBarracksFull);
        Pay(player, 1);
        PlayerSailor recruit = world.Crew.CallUp(
            player,
            type.NationId,
            position < 0 ? SailorStationId.InvalidStation : type.SailorStaions[position]
        );
        if (isFree)
            world.Crew.Assign(player, recruit, ship, position);
        return recruit;
    }

    /// <summary>A sailor for every free station.</summary>
    public List<PlayerSailor> FillShip(Player player, long shipId)
    {
        PlayerShip ship = player.OwnShip(shipId);
        ShipProto type = world.Tables.Catalogue.ShipsById[ship.PiShipId];
        // Copied before the loop, because Assign fills these stations; the price and the recruits
        // must rest on the same count.
        int[] free = [.. world.Crew.FreeStations(ship)];
        if (free.Length == 0)
            throw new Refusal(Constants.SailorShipSailorFull);
        Pay(player, free.Length);
        var recruits = new List<PlayerSailor>();
        foreach (int position in free)
        {
            PlayerSailor recruit = world.Crew.CallUp(player, type.NationId, type.SailorStaions[position]);
            world.Crew.Assign(player, recruit, ship, position);
            recruits.Add(recruit);
        }
        return recruits;
    }

    /// <summary>The crew of the ship before this one in its research line takes over the same stations.</summary>
    public void Inherit(Player player, long shipId)
    {
        PlayerShip ship = player.OwnShip(shipId);
        ShipProto type = world.Tables.Catalogue.ShipsById[ship.PiShipId];
        // Only the first predecessor counts. A ship type without one gives null, which equals no
        // PiShipId, so nothing is found and the call is refused.
        PlayerShip earlier =
            player.Ships.Find(held => held.Status == ShipStatus.Normal && held.PiShipId == type.PreShipProtos.FirstOrDefault()?.ShipProtoId)
            ?? throw new Refusal(Constants.SailorInvalidShip);
        foreach (int position in world.Crew.FreeStations(ship))
        {
            // Matched by the id of the station, not by its index, so the order of stations may
            // differ between the two ships. A station without a counterpart stays free.
            if (earlier.SailorSlots.Find(slot => slot.StationId == type.SailorStaions[position]) is { } slot)
                world.Crew.Assign(player, Academy.Find(player, slot.PlayerSailorId), ship, position);
        }
    }

    /// <summary>Whether the player has somebody for the bridge of a ship, or the gold for a recruit.</summary>
    public bool CanManBridge(Player player, ShipProto type) =>
        player.Items.Count(FixedItemIds.Gold) >= world.Tables.Number("call_up_sailor_cost")
        || player
            .Get<PlayerSailors>()
            .Sailors.Exists(sailor =>
                sailor.Type != NewbieSailorType.ExperienceSailor
                && sailor.Nation == type.NationId
                && world.Crew.CanServe(sailor.SailorTitleId, SailorStationId.BridgeStation)
            );

    public void SendAshore(Player player, long shipId, long position)
    {
        PlayerShip ship = player.FindShip(shipId) ?? throw new Refusal(Constants.SailorInvalidShip);
        PlayerShipSailorSlot slot =
            ship.SailorSlots.Find(taken => taken.Index == position) ?? throw new Refusal(Constants.SailorInvalidPos);
        // A rented sailor whose time is over only passes through the barracks.
        bool isLeaving = player
            .Get<PlayerSailors>()
            .Sailors.Exists(sailor =>
                sailor.PlayerSailorId == slot.PlayerSailorId && Rental.HasExpired(sailor.Attributes, world.Clock.Time)
            );
        // An expired rental skips both the idle check and the room check, so full barracks can't
        // keep him aboard.
        if (!isLeaving)
        {
            world.Get<Shipyard>().CheckIdle(ship);
            if (Ashore(player) >= world.Vip.Privilege(player, PrivilegeId.MaxSailorGridCnt))
                throw new Refusal(Constants.SailorBarracksFull);
        }
        world.Crew.Relieve(player, ship, slot);
    }

    /// <summary>
    /// Takes the price of all recruits at once: 3 sailors cost 3 times call_up_sailor_cost. The
    /// goal is counted after Take, so a refusal there counts no recruit.
    /// </summary>
    private void Pay(Player player, int sailors)
    {
        player.Items.Take(
            FixedItemIds.Gold,
            sailors * world.Tables.Number("call_up_sailor_cost"),
            ItemChangedReason.ReasonCallUpSailor,
            Constants.SailorCostNotEnough
        );
        world.Count(player, GoalKind.SailorRecruited, sailors);
    }

    /// <summary>
    /// Sailors with EquippedShipId 0 are ashore. Experience sailors take no room, so they are left
    /// out.
    /// </summary>
    private static int Ashore(Player player) =>
        player.Get<PlayerSailors>().Sailors.Count(sailor => sailor.EquippedShipId == 0 && sailor.Type != NewbieSailorType.ExperienceSailor);
}
