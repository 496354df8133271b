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
        if (!player.PlayerSailors.TryGetValue(pushed.PlayerSailorId, out var sailor))
        {
            player.PlayerSailors.Add(pushed.PlayerSailorId, pushed);
            if (pushed.EquippedShipId != 0)
                Seat(pushed, pushed.EquippedShipId, pushed.EquippedPos);
            return;
        }
        if (sailor.EquippedShipId != 0 && sailor.EquippedShipId != pushed.EquippedShipId)
            Unseat(sailor.EquippedShipId, sailor.EquippedPos);
        if (pushed.EquippedShipId != 0 && pushed.EquippedShipId != sailor.EquippedShipId)
            Seat(sailor, pushed.EquippedShipId, pushed.EquippedPos);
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
    public void Seat(PlayerSailor sailor, long shipId, int position)
    {
        if (player.GetShip(shipId) is not { } ship)
            return;
        if (ship.SailorSlots.Find(slot => slot.Index == position) is { } seat)
        {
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

    public void Unseat(long shipId, int position)
    {
        if (player.GetShip(shipId) is not { } ship || ship.SailorSlots.Find(slot => slot.Index == position) is not { } seat)
            return;
        Release(seat);
        ship.SailorSlots.Remove(seat);
    }

    private void Release(PlayerShipSailorSlot seat)
    {
        if (!player.PlayerSailors.TryGetValue(seat.PlayerSailorId, out var sailor))
            return;
        (sailor.EquippedShipId, sailor.EquippedPos) = (0, -1);
    }
}
