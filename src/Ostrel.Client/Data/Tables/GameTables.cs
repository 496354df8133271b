using System.Diagnostics.CodeAnalysis;
using Orvanta.Common.Battle;
using Ostrel.Rules.Catalogue;
using Ostrel.Rules.Gear;

namespace Ostrel.Client.Data;

/// <summary>
/// The game's tables as all of the client shares them. Each is read whole at its first use, unless the login has read it
/// in steps before, and read anew after an update.
/// </summary>
public static class GameTables
{
    private static readonly FromTables<ItemCatalogue> s_items = new(() => CatalogueLoader.Load(Rows));
    private static readonly FromTables<RuleTables> s_battleRules = new(ReadRules);
    private static readonly FromTables<AccessoryTables> s_gear = new(() => new(Catalogue, Rows, ClientConfig.GetValue("accessory_config")));

    [AllowNull]
    public static ItemCatalogue Catalogue
    {
        get => s_items.Value;
        set => s_items.Value = value;
    }

    public static bool IsCatalogueRead => s_items.IsRead;

    public static RuleTables Rules => s_battleRules.Value;

    public static AccessoryTables Accessories => s_gear.Value;

    /// <summary>The rows of a named statement on the configuration database.</summary>
    public static IEnumerable<IRow> Rows(string statement) => DB.Get().Rows(Sql.Client[statement]);

    /// <summary>Reads the catalogue and the rules in steps; each element is the percentage of the work behind it.</summary>
    public static IEnumerable<int> Read()
    {
        var loader = new CatalogueLoader(Rows);
        foreach (int percent in loader.Steps())
            if (loader.Result is null)
                yield return percent;
        s_items.Keep(loader.Result!);
        s_battleRules.Keep(ReadRules());
        yield return 100;
    }

    private static RuleTables ReadRules() => RuleTables.Read(Rows, ClientConfig.GetValue, Costs);

    private static IReadOnlyList<Orvanta.Common.proto.PlayerItem> Costs(string text) => [.. Catalogue.ParseRewards(text).Values];
}
