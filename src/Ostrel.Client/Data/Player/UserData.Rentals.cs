/*
 * Finds which parts of a ship, and which accessories the player owns, have rental attributes whose
 * time is over. HasExpiredRentItemInUse runs the search for each kind and bundles the lists with
 * the ship's own state in an ExpiredRentals, whose Any is the result. The tests all end in
 * HasExpired, which judges an attribute text by the device's time. Nothing is changed here: the
 * lists are new, but hold the player's own records.
 */
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Data;

/// <remarks>Finds what a season pass has lent and whose time has run out.</remarks>
public sealed partial class UserData
{
    /// <summary>
    /// Reads the rental attributes by the device's time, whereas ExpiredShips compares ExpiredAt
    /// with the server's.
    /// </summary>
    public bool IsShipExpired(PlayerShip playerShip) => HasExpired(playerShip.Attributes);

    /// <summary>Whether the ship, or anything on it, can be used no more.</summary>
    public bool HasExpiredRentItemInUse(PlayerShip ship, out ExpiredRentals expired)
    {
        // The bool results are dropped because Any counts the lists again. All searches run even
        // after a find, so the caller gets every expired part.
        HasExpiredRentAccessoryInUse(ship, out List<PlayerShipAccessory>? accessories);
        HasExpiredRentSailorInUse(ship, out List<PlayerShipSailorSlot>? sailors);
        HasExpiredRentShipComponentInUse(ship, out List<PlayerShipComponent>? components);
        expired = new ExpiredRentals(IsShipExpired(ship), accessories, sailors, components);
        return expired.Any;
    }

    public bool HasExpiredRentAccessoryInUse(PlayerShip ship, out List<PlayerShipAccessory> expired)
    {
        expired = ship.Accessories.FindAll(slot => HasExpired(slot.Accessory?.Attributes));
        return expired.Count > 0;
    }

    public bool HasExpiredRentSailorInUse(PlayerShip ship, out List<PlayerShipSailorSlot> expired)
    {
        // A slot knows only the sailor's id, so the attributes come from PlayerSailors; an unknown
        // id passes null on to HasExpired.
        expired = ship.SailorSlots.FindAll(slot => HasExpired(PlayerSailors.GetValueOrDefault(slot.PlayerSailorId)?.Attributes));
        return expired.Count > 0;
    }

    public bool HasExpiredRentShipComponentInUse(PlayerShip ship, out List<PlayerShipComponent> expired)
    {
        // The empty record is not stored on the ship, so asking changes nothing.
        PlayerShipComponents components = ship.Components ?? new PlayerShipComponents();
        // An entry in use holds only an id. The rental attributes are on the researched component
        // with the same id.
        expired = components.InuseComponents.FindAll(used =>
            HasExpired(components.ResearchedComponents.Find(component => component.ComponentId == used.InuseComponentId)?.Attributes)
        );
        return expired.Count > 0;
    }

    /// <summary>The accessories that the player can use no more, on ships or not.</summary>
    public List<PlayerAccessory> GetExpiredRentAccessories() =>
        PlayerAccessories?.Accessories.FindAll(accessory => HasExpired(accessory.Attributes)) ?? [];

    public bool HasExpired(string? attributes) => Rental.HasExpired(attributes, _deviceTime);
}

/// <param name="Ship">The ship itself.</param>
public sealed record ExpiredRentals(
    bool Ship,
    IReadOnlyList<PlayerShipAccessory> Accessories,
    IReadOnlyList<PlayerShipSailorSlot> Sailors,
    IReadOnlyList<PlayerShipComponent> Components
)
{
    public bool Any => Ship || Accessories.Count > 0 || Sailors.Count > 0 || Components.Count > 0;
}
