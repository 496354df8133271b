using System.Globalization;
using System.Text.Json.Nodes;
using Ostrel.Client.Shop;
using Ostrel.Rules.Catalogue;
using Ostrel.Rules.Shop;

namespace Ostrel.Client.Boxes;

/// <summary>What the catalogue says about a crate.</summary>
public static class Crates
{
    /// <summary>The chances of each reward are shown.</summary>
    public static bool TellsChances => ClientConfig.GetValue("show_chests_item_probability") == "1";

    /// <summary>A chance in per cent as all lists write it; empty where chances are not shown.</summary>
    /// <param name="chance">From 0 to 1.</param>
    public static string PercentOf(float chance) =>
        TellsChances && chance > 0 ? (chance * 100).ToString(chance < 0.01f ? "0.##" : "0.#", CultureInfo.InvariantCulture) : "";

    extension(Item crate)
    {
        /// <summary>Each entry can be drawn only so often until the crate is refilled.</summary>
        public bool IsCountLimited => crate.SubFaimilyId == 60;

        public bool IsChooseOne => crate.SubFaimilyId == 61;

        /// <summary>
        /// The pools that it draws from. Its rule is a list of groups of pools; each pool is a list that begins with its id.
        /// </summary>
        public IEnumerable<long> Pools =>
            from JsonArray pools in (crate.effect.Length > 0 ? Json.Parse(crate.effect)?["common-rule"] as JsonArray : null) ?? []
            from JsonArray pool in pools
            select (long)(double)pool[0]!;

        /// <summary>The nations for which it holds something; none unless it is opened for a nation.</summary>
        public IEnumerable<ShipNation> Nations =>
            ItemManager.ShipNationDictionary.Values.Where(nation =>
                PackageRules.IsNationBox(crate.Id)
                && ShopTables.ContentsOf(crate.Id).Any(entry => PackageRules.Suits(ShopTables.NationOfSailor(entry.Id), nation.Id))
            );
    }
}
