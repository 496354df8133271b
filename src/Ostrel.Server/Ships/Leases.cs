using Orvanta.Common.proto;
using Ostrel.Server.World;

namespace Ostrel.Server.Ships;

/// <summary>
/// Takes lent ships back when their time is over. No timer does: whoever reads a player's ships, crew or accessories finds it done, so
/// that nothing of his stays behind on a ship that is gone.
/// </summary>
public sealed class Leases(GameWorld world)
{
    /// <summary>Whether records of a kind say what is on ships.</summary>
    public static bool Concern(Type record) =>
        record == typeof(PlayerShips) || record == typeof(PlayerSailors) || record == typeof(PlayerAccessories);

    public void End(Player player)
    {
        long now = world.Clock.UnixNow;
        foreach (
            PlayerShip ship in player.Ships.Where(ship => ship.Status == ShipStatus.Normal && ship.ExpiredAt != 0 && ship.ExpiredAt <= now)
        )
        {
            world.Harbour.Release(player, ship, ShipStatus.Expired);
            player.ShipChanged(ship);
        }
    }
}
