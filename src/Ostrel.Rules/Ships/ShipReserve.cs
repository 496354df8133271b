namespace Ostrel.Rules.Ships;

/// <summary>The ships that a player can count on for his next battle. He always keeps one, and no bill can take her from him.</summary>
public static class ShipReserve
{
    /// <summary>Whether the ship is his for good and in port, damaged or not.</summary>
    public static bool IsInPort(PlayerShip ship) => ship is { IsPermanent: true, ExpeditionId: 0 };

    /// <summary>What the repair of a ship costs. Whoever has no sound ship in port pays what he can.</summary>
    public static int RepairPrice(PlayerShip damaged, IEnumerable<PlayerShip> all, long gold) =>
        all.Any(ship => IsInPort(ship) && ship.RepairGold == 0) ? damaged.RepairGold : (int)Math.Min(damaged.RepairGold, gold);
}
