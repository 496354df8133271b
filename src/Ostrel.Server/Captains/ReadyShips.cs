/*
 * Builds a ship ready for battle in one call: Commission gets the ship from the harbour, teaches
 * it the components it does not know yet, then puts a newly called-up and trained sailor into each
 * free station.
 */
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Server.Ships;
using Ostrel.Server.World;

namespace Ostrel.Server.Captains;

/// <summary>Hands over ships that have been sailed for a while: fully refitted, and with a trained crew.</summary>
public sealed class ReadyShips(GameWorld world)
{
    private const int LevelsPerGrade = 5;

    public PlayerShip Commission(Player player, ShipProto type)
    {
        PlayerShip ship = world.Harbour.Hand(player, type);
        foreach (Item component in type.CanEquipItemList.Where(component => !Shipyard.Knows(ship, component.Id)))
            world.Harbour.Teach(ship, component);
        // FreeStations returns a finished list, so Assign can fill slots while the loop runs.
        foreach (int position in world.Crew.FreeStations(ship))
        {
            PlayerSailor sailor = world.Crew.CallUp(player, type.NationId, type.SailorStaions[position]);
            // For a ship of 3 stars, position 2 allows levels up to 5 * 3 + 2 = 17, and the last
            // row within that limit is taken. This needs the rows in ascending order of level, and
            // Last throws if none fits.
            Orvanta.Common.Battle.SailorUpgrade training = world.Tables.Sailors.Upgrades.Last(row =>
                row.SailorLevel <= (LevelsPerGrade * type.Stars) + position
            );
            (sailor.Level, sailor.Experience, sailor.Formation) = (
                training.SailorLevel,
                training.RequiredExperience,
                training.MaxFormationNumber
            );
            world.Crew.Assign(player, sailor, ship, position);
        }
        return ship;
    }
}
