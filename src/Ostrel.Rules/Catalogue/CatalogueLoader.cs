using Orvanta.Common.Battle;

namespace Ostrel.Rules.Catalogue;

/// <summary>
/// Reads the catalogue in steps, between which a screen can show how far it is. Ships need their items, prices and
/// components, so there is no catalogue until the last step is done: nobody can look too early and keep what he saw.
/// </summary>
/// <param name="rows">Gives the rows of a named statement.</param>
public sealed class CatalogueLoader(TableSource rows)
{
    /// <summary>Null until all steps are done.</summary>
    public ItemCatalogue? Result { get; private set; }

    /// <exception cref="FormatException">A table refers to a row that another one lacks.</exception>
    public static ItemCatalogue Load(TableSource rows)
    {
        var loader = new CatalogueLoader(rows);
        foreach (int _ in loader.Steps()) { }
        return loader.Result!;
    }

    /// <summary>Each element is done when it comes: the percentage of the work behind it.</summary>
    public IEnumerable<int> Steps()
    {
        var catalogue = new ItemCatalogue();
        ItemTables.Read(rows, catalogue);
        yield return 30;
        ComponentTables.Read(rows, catalogue);
        yield return 66;
        SkinTables.Read(catalogue);
        ShipTables.Read(rows, catalogue);
        RewardTables.Read(rows, catalogue);
        Result = catalogue;
        yield return 100;
    }
}
