using Orvanta.Common.proto;

namespace Ostrel.Client.Data;

/// <summary>Seats sailors on the player's ships, in the records of both.</summary>
internal sealed class CrewSeats(UserData player)
{
    /// <summary>
    /// Takes the changes of one sailor, who may be new. A held record stays the same object, so that screens see its new values.
    /// </summary>
    public void Merge(PlayerSailor pushed)
    {
        player.PlayerSailors.TryAdd(pushed.PlayerSailorId, pushed);
        PlayerSailor sailor = player.PlayerSailors[pushed.PlayerSailorId];
        player
            .GetShip(sailor.EquippedShipId)
            ?.SailorSlots.RemoveAll(seat =>
                seat.PlayerSailorId == sailor.PlayerSailorId
                && (sailor.EquippedShipId, seat.Index) != (pushed.EquippedShipId, pushed.EquippedPos)
            );
        if (pushed.IsSeated)
            Seat(sailor, pushed.EquippedShipId, pushed.EquippedPos);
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
    /// Puts a sailor into a seat, whose earlier sailor then has none. The caller notes the place in the sailor's own record.
    /// </summary>
    private void Seat(PlayerSailor sailor, long shipId, int position)
    {
        if (player.GetShip(shipId) is not { } ship)
            return;
        if (ship.SailorSlots.Find(slot => slot.Index == position) is { } seat)
        {
            if (seat.PlayerSailorId != sailor.PlayerSailorId)
                Release(seat);
            seat.PlayerSailorId = sailor.PlayerSailorId;
            return;
        }
        var stations = GameTables.Catalogue.ShipsById.GetValueOrDefault(ship.PiShipId)?.SailorStaions ?? [];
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

    private void Release(PlayerShipSailorSlot seat)
    {
        if (!player.PlayerSailors.TryGetValue(seat.PlayerSailorId, out var sailor))
            return;
        (sailor.EquippedShipId, sailor.EquippedPos) = (0, -1);
    }
}
