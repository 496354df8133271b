/*
 * Fills two catalogue tables from one sub-family of items: the patterns by id, and for every
 * property the largest addition that a pattern gives it, so the items and properties must be in
 * the catalogue first.
 */
namespace Ostrel.Rules.Catalogue;

/// <summary>Makes the skins out of their items.</summary>
internal static class SkinTables
{
    private const long SkinSubFamily = 43;

    public static void Read(ItemCatalogue catalogue)
    {
        catalogue.Patterns = catalogue.ItemsOf(SkinSubFamily).Select(Pattern.Of).ToDictionary(skin => skin.Id);
        // Only a strictly greater value replaces an entry, so of equal modifiers the first one met
        // stays, with its type.
        var greatest = new Dictionary<long, ShipPropertyModifier>();
        foreach (ShipPropertyModifier modifier in catalogue.Patterns.Values.SelectMany(skin => skin.Modifiers))
            if (!greatest.TryGetValue(modifier.ShipPropertyId, out ShipPropertyModifier? other) || modifier.Value > other.Value)
                greatest[modifier.ShipPropertyId] = modifier;
        catalogue.MaxPropertyAdditions = catalogue.Properties.Values.ToDictionary(
            property => property.KeyName,
            property =>
                greatest.TryGetValue(property.Id, out ShipPropertyModifier? modifier)
                    ? new Addition(property, modifier.Type, (float)modifier.Value)
                    : new Addition(property, "", 0)
        );
    }
}
