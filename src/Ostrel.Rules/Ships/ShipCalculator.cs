using Orvanta.Common.Battle;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Rules.Ships;

/// <summary>Works out a ship's properties from its components, skin, accessories and crew.</summary>
/// <param name="time">Rentals end on its local clock.</param>
/// <param name="sailorOf">Finds a sailor of the ship's player by id.</param>
public sealed class ShipCalculator(
    ItemCatalogue catalogue,
    SailorSkillManager sailors,
    TimeProvider time,
    Func<long, PlayerSailor?> sailorOf
)
{
    /// <summary>Holds all properties of a ship without growing.</summary>
    private const int PropertyCount = 160;

    /// <summary>What the ship's components give.</summary>
    /// <param name="ship">Null for a new ship of the type, with the components that it has from the start.</param>
    /// <param name="components">Taken in place of those that the ship has there.</param>
    public PropertySums BaseOf(ShipProto type, PlayerShip? ship, IReadOnlyList<Item>? components = null)
    {
        var sums = new PropertySums(PropertyCount);
        foreach (Item place in type.DefualtEquipItemList)
            if (ComponentAt(place, ship, components) is { } component)
                sums.Add(component);
        return sums;
    }

    /// <summary>
    /// As <see cref="BaseOf"/> by key name, for showing. Anti-aircraft guns count even where the ship's record names none.
    /// </summary>
    public Dictionary<string, double> BaseByNameOf(ShipProto type, PlayerShip? ship, IReadOnlyList<Item>? components = null)
    {
        var sums = new PropertySums(PropertyCount);
        foreach (Item place in type.DefualtEquipItemList)
            if ((ComponentAt(place, ship, components) ?? (place.SubFamilie.KeyName == "anti_gun" ? place : null)) is { } component)
                sums.Add(component);
        return sums.ToDictionary(sum => catalogue.Properties[sum.Key].KeyName, sum => sum.Value);
    }

    /// <param name="overrides">Properties that have these values, whatever the ship has.</param>
    /// <param name="skin">Worn in place of the ship's own; 0 for that one.</param>
    public ShipValues Calculate(PlayerShip ship, bool withCrew, ShipProperties? overrides = null, long skin = 0)
    {
        ShipProto type = catalogue.ShipsById.Get(ship.PiShipId);
        PropertySums components = BaseOf(type, ship);
        var changes = new PropertyChanges();
        if (catalogue.Patterns.TryGetValue(skin != 0 ? skin : ship.DecorationItemId, out Pattern? pattern))
            changes.Add(pattern.Modifiers);
        AddAccessories(ship, changes);
        if (withCrew)
            AddCrew(ship, type, changes);

        var values = new PropertySums(components);
        changes.ApplyTo(values);
        foreach (Orvanta.Common.proto.ShipProperty property in overrides?.Items ?? [])
            values[property.Id] = property.Value;
        return new ShipValues(components, values);
    }

    /// <summary>
    /// What the sailors at the ship's stations change, as in battle: the practised ones, at their level. A station whose sailor nobody
    /// knows ends the list.
    /// </summary>
    public void AddCrew(PlayerShip ship, ShipProto type, PropertyChanges changes)
    {
        foreach (PlayerShipSailorSlot slot in ship.SailorSlots)
        {
            if (slot.PlayerSailorId == 0)
                continue;
            if (sailorOf(slot.PlayerSailorId) is not { } sailor || sailors.GetTemplate(sailor.SailorTitleId) is not { } job)
                return;
            if (Rental.HasExpired(sailor.Attributes, time) || !sailors.IsProficient(sailor))
                continue;
            int level = sailors.GetSailorLevel(sailor.Experience);
            IEnumerable<SailorSkill> born = sailor.BornSkills.Select(id => sailors.GetSailorSkill((int)id)).OfType<SailorSkill>();
            foreach (SailorSkill skill in job.Skills.Concat(born))
                if (WorksOn(skill, type))
                    changes.Add(skill.Effect.ShipProperyId, skill.ValueAt(level));
        }
    }

    private static bool WorksOn(SailorSkill skill, ShipProto type) =>
        skill.Effect.TargetShipType == 0 || skill.Effect.TargetShipType == type.ShipTypeFamily.Id;

    private Item? ComponentAt(Item place, PlayerShip? ship, IReadOnlyList<Item>? components)
    {
        foreach (Item component in components ?? [])
            if (component.SubFamilie == place.SubFamilie)
                return component;
        if (ship is null)
            return place;
        return catalogue.Items.GetValueOrDefault(ship.Components?.GetInuseComponent(place.SubFaimilyId) ?? 0);
    }

    private void AddAccessories(PlayerShip ship, PropertyChanges changes)
    {
        foreach (PlayerShipAccessory slot in ship.Accessories)
        {
            if (slot.Accessory is not { } fitted || Rental.HasExpired(fitted.Attributes, time))
                continue;
            if (catalogue.Items.GetValueOrDefault(fitted.PiAccessoryId) is not Accessory accessory)
                continue;
            changes.Add(accessory.Modifiers);
            foreach (PropertyValue rolled in fitted.Values)
                changes.Add(AccessoryProperty.ModifierOf(rolled));
        }
    }
}
