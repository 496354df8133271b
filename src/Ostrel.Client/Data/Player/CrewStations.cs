/*
 * Applies a pushed sailor record to the player's data, where the sailor's own record and the
 * ship's slots both say where he is and have to agree. Merge clears his old slot, lets Assign fill
 * the new one and Release whoever held it, and copies the fields last.
 */
using Orvanta.Common.proto;

namespace Ostrel.Client.Data;

/// <summary>Stations sailors on the player's ships, in the records of both.</summary>
internal sealed class CrewStations(UserData player)
{
    /// <summary>Takes the changes of one sailor, who may be new.</summary>
    public void Merge(PlayerSailor pushed)
    {
        // A new sailor is stored as the pushed object itself, so both names below then mean one
        // object. A known one keeps his object and is updated in place.
        player.PlayerSailors.TryAdd(pushed.PlayerSailorId, pushed);
        PlayerSailor sailor = player.PlayerSailors[pushed.PlayerSailorId];
        // This needs the old place, so it must run before the fields are copied. Moving from slot
        // 2 to slot 0 of one ship removes slot 2; an unchanged place keeps its slot.
        player
            .GetShip(sailor.EquippedShipId)
            ?.SailorSlots.RemoveAll(slot =>
                slot.PlayerSailorId == sailor.PlayerSailorId
                && (sailor.EquippedShipId, slot.Index) != (pushed.EquippedShipId, pushed.EquippedPos)
            );
        if (pushed.HasStation)
            Assign(sailor, pushed.EquippedShipId, pushed.EquippedPos);
        sailor.Level = pushed.Level;
        sailor.Experience = pushed.Experience;
        sailor.Formation = pushed.Formation;
        sailor.Proficiency = pushed.Proficiency;
        sailor.SailorTitleId = pushed.SailorTitleId;
        sailor.EquippedShipId = pushed.EquippedShipId;
        sailor.EquippedPos = pushed.EquippedPos;
        sailor.Count = pushed.Count;
    }

    /// <summary>
    /// Puts a sailor into a station, whose earlier sailor then has none. The caller notes the place in the sailor's own record.
    /// </summary>
    private void Assign(PlayerSailor sailor, long shipId, int position)
    {
        if (player.GetShip(shipId) is not { } ship)
            return;
        if (ship.SailorSlots.Find(slot => slot.Index == position) is { } slot)
        {
            // For a new sailor already named in the slot, releasing would wipe the pushed place
            // itself.
            if (slot.PlayerSailorId != sailor.PlayerSailorId)
                Release(slot);
            slot.PlayerSailorId = sailor.PlayerSailorId;
            return;
        }
        IReadOnlyList<SailorStationId> stations = GameTables.Catalogue.ShipsById.GetValueOrDefault(ship.PiShipId)?.SailorStaions ?? [];
        // An unknown ship type has no stations, so every position is refused.
        if (position < 0 || position >= stations.Count)
        {
            Log.Default.ErrorFormat("ship {0} has no crew seat {1}", shipId, position);
            return;
        }
        ship.SailorSlots.Add(
            new PlayerShipSailorSlot
            {
                Index = position,
                StationId = stations[position],
                PlayerSailorId = sailor.PlayerSailorId,
            }
        );
    }

    /// <summary>
    /// Position -1 marks no place because 0 is a valid index. The slot is left for the caller to
    /// overwrite.
    /// </summary>
    private void Release(PlayerShipSailorSlot slot)
    {
        if (!player.PlayerSailors.TryGetValue(slot.PlayerSailorId, out PlayerSailor? sailor))
            return;
        (sailor.EquippedShipId, sailor.EquippedPos) = (0, -1);
    }
}
