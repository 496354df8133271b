/*
 * Writes pushed changes of ships into the player's own records. UpdatePlayerShips takes whole
 * ships, while the other handlers find one ship by its id and change it in place. A notification,
 * by Post or UserData.ShipChanged, comes last, so that listeners read the new values.
 */
using Orvanta.Common.proto;

namespace Ostrel.Client.Data;

/// <remarks>The player's ships. A push about a ship that he doesn't have is ignored.</remarks>
public sealed partial class ServicePushHandlers
{
    private void OnService_Player_ShipChanged(PlayerShips ships)
    {
        Player.UpdatePlayerShips(ships);
        // The list goes out as one argument, with one ship type for each pushed ship.
        Post(ShipTopics.Changed, ships.Ships.ConvertAll(ship => GameDataManager.ShareManager.AllShipProtosDic[ship.PiShipId]));
    }

    private void OnService_Player_ShipExperienceChanged(ShipExperienceChanged changed)
    {
        Player.GetShip(changed.PlayerShipId)?.Experience = changed.NewExperience;
        Post(ShipTopics.ExperienceChanged);
    }

    private void OnService_Player_ShipDecorationChanged(ShipDecorationChange change)
    {
        if (Player.GetShip(change.PlayerShipId) is not { } ship)
            return;
        ship.DecorationAutoSupply = change.DecorationAutoSupply;
        ship.DecorationItemId = change.DecorationItemId;
        UserData.ShipChanged(ship);
    }

    /// <summary>The push may hold only the slots and stocks that changed.</summary>
    private void OnService_Player_ShipConsumeChanged(ShipConsumeChange change)
    {
        if (Player.GetShip(change.PlayerShipId) is not { } ship)
            return;
        foreach (PlayerShipConsumeSlot pushed in change.ConsumeSlots)
        {
            // Slots that the push doesn't name stay as they are: with slots 1 and 2 on the ship, a
            // push of 2 and 3 rewrites 2, adds 3 and leaves 1.
            if (ship.ConsumeSlots.Find(slot => slot.Index == pushed.Index) is { } slot)
                (slot.ConsumeItemId, slot.AutoSupply) = (pushed.ConsumeItemId, pushed.AutoSupply);
            else
                ship.ConsumeSlots.Add(pushed);
        }
        foreach (PlayerShipConsumeItem pushed in change.ConsumeItems)
        {
            // Count replaces the old stock and isn't added to it; an item that falls to 0 stays
            // listed.
            if (ship.ConsumeItems.Find(item => item.ConsumeId == pushed.ConsumeId) is { } item)
                item.Count = pushed.Count;
            else
                ship.ConsumeItems.Add(pushed);
        }
        Post(ShipTopics.SuppliesChanged);
    }

    private void OnService_Game_LockShip(Option lockedUntil)
    {
        // The option's Id names the ship; no topic is posted here.
        if (Player.GetShip(lockedUntil.Id) is { } ship)
            ship.UnlockAt = lockedUntil.Value;
    }
}
