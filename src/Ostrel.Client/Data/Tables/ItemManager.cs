/*
 * Answers questions about items, families, properties and patterns from the shared catalogue, and
 * sends the exchange requests by which players research or buy. The lookups go through the private
 * Catalogue property to GameTables and keep no result, so a replaced catalogue is seen at the next
 * call. They differ on an unknown id or key: many give null, an empty text, 0 or -1, but the
 * research costs index the catalogue directly and throw. CanExchangeItem compares each price with
 * what UserData says the player has, and is false for an item without prices.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using ShipProperty = Ostrel.Rules.Catalogue.ShipProperty;

namespace Ostrel.Client.Data;

/// <summary>Lookups of items, by means of the <see cref="ItemCatalogue"/>.</summary>
public static partial class ItemManager
{
    public const int COMPONENT_MAX_LEVEL = 6;

    /// <summary>The ship property that is a ship's health.</summary>
    public const long ShipDurabilityId = 1;

    /// <summary>
    /// GetSeasonPassPoint checks the item that it finds by key name against this sub-family, and
    /// gives null for an item of any other.
    /// </summary>
    private const int SeasonPointSubFamily = 63;

    private static readonly ProgramValue<long> s_loadStep = new();

    /// <summary>How far <see cref="Init"/> is, in per cent.</summary>
    public static long LoadStep
    {
        get => s_loadStep.Value;
        // Set from the callback that Init hands to CatalogueLoading; other classes can only read
        // it.
        private set => s_loadStep.Value = value;
    }

    /// <summary>
    /// Ask for this and the collections below anew instead of holding on to them: after the tables
    /// are read again, a held dictionary would still describe the old catalogue.
    /// </summary>
    public static IReadOnlyDictionary<long, ShipNation> ShipNationDictionary => Catalogue.Nations;

    public static IReadOnlyDictionary<long, Qualitie> QualitieDictionary => Catalogue.Qualities;

    public static IReadOnlyDictionary<long, Family> FamilieDictionary => Catalogue.Families;

    public static IReadOnlyDictionary<long, SubFamily> SubFamilieDictionary => Catalogue.SubFamilies;

    public static IReadOnlyDictionary<string, SubFamily> SubFamililybyKeyName => Catalogue.SubFamiliesByKey;

    public static IReadOnlyDictionary<long, Item> ItemDictionary => Catalogue.Items;

    public static IReadOnlyDictionary<string, Item> ItemDictionaryByKey => Catalogue.ItemsByKey;

    public static IReadOnlyDictionary<long, Bundle> BundleDictionary => Catalogue.Bundles;

    public static IReadOnlyDictionary<long, ShipProperty> ShipPropertyDictionary => Catalogue.Properties;

    public static IReadOnlyDictionary<long, ItemEquipInfo> ItemEquipInfos => Catalogue.EquipInfos;

    public static IReadOnlyDictionary<long, Pattern> PatternDictionary => Catalogue.Patterns;

    public static IEnumerable<Pattern> AllPatterns => Catalogue.Patterns.Values;

    public static IReadOnlyDictionary<long, AchievesClassItem> AchievementDictionary => Catalogue.Achievements;

    public static IReadOnlyDictionary<string, Addition> MaxPropertyAdditionDictionary => Catalogue.MaxPropertyAdditions;

    /// <summary>
    /// Being a lookup, it gives an empty sequence for a package id without rewards, where the
    /// dictionaries around it would throw.
    /// </summary>
    public static ILookup<long, PackageAccumulateReward> PackageAccumulateRewards => Catalogue.AccumulateRewards;

    /// <summary>
    /// An access before the login has finished loading makes GameTables read the whole catalogue at
    /// once, in the middle of the caller's work.
    /// </summary>
    private static ItemCatalogue Catalogue => GameTables.Catalogue;

    /// <summary>A routine that reads the catalogue, for the login to run while its progress is shown.</summary>
    /// <param name="failed">Called with the error; the next login starts again.</param>
    public static IEnumerable<Wait> Init(Action callback, Action<Exception> failed) =>
        new CatalogueLoading(percent => LoadStep = percent).Run(callback, failed);

    /// <summary>
    /// Null for an unknown id. GetItemName, GetItemFamilyKeyName and CanExchangeItem rest on this
    /// to answer without throwing.
    /// </summary>
    public static Item? GetItemProto(long itemId) => Catalogue.Items.GetValueOrDefault(itemId);

    public static string GetItemName(long itemId) => GetItemProto(itemId)?.Name ?? "";

    /// <summary>-1 when no item has the key name.</summary>
    public static long GetItemIdByKeyName([ItemKey] string keyName) => Catalogue.ItemsByKey.GetValueOrDefault(keyName)?.Id ?? -1;

    public static IEnumerable<Item> GetItemsBySubFamily(long subFamilyId) => Catalogue.ItemsOf(subFamilyId);

    /// <summary>
    /// Null has two causes: no item has the id, which is logged, or the item is not an accessory,
    /// in which case the cast gives null without a warning.
    /// </summary>
    public static Accessory? GetAccessory(long id)
    {
        if (Catalogue.Items.TryGetValue(id, out Item? item))
            return item as Accessory;
        Log.Default.WarnFormat("no accessory  {0}", id);
        return null;
    }

    public static SubFamily? GetSubFamililybyKeyName(string keyname) => Catalogue.SubFamiliesByKey.GetValueOrDefault(keyname);

    public static string GetSubyFamilyName(string keyName) => GetSubFamililybyKeyName(keyName)?.LocalName ?? "";

    /// <summary>
    /// The catalogue's families are keyed by id, so a key name takes a search through them; the
    /// first match counts, and null means none.
    /// </summary>
    public static Family? GetItemFamilyByKeyName(string keyName) =>
        Catalogue.Families.Values.FirstOrDefault(family => family.KeyName == keyName);

    /// <summary>
    /// Climbs from the item to its sub-family and on to the parent family. Only the item may be
    /// missing, which gives an empty text; an item that is found must have both links set.
    /// </summary>
    public static string GetItemFamilyKeyName(long itemId) => GetItemProto(itemId)?.SubFamilie.ParentFamily.KeyName ?? "";

    public static ShipProperty? GetPropertyTypeByKeyName(string keyName) => Catalogue.PropertiesByKey.GetValueOrDefault(keyName);

    public static string GetPropertyNameByKeyName(string keyName) => GetPropertyTypeByKeyName(keyName)?.Name ?? "";

    /// <summary>
    /// An unknown key name gives 0, the same as a property whose maximum is 0, so check the result
    /// before dividing by it.
    /// </summary>
    public static double GetPropertyMaxValue(string keyName) => GetPropertyTypeByKeyName(keyName)?.MaxValue ?? 0;

    /// <summary>The places for components on ships of a class.</summary>
    /// <param name="shipType">The id of the class's sub-family.</param>
    public static IReadOnlyList<SubFamily> GetShipComponentTypes(long shipType) => Catalogue.ComponentTypes[shipType];

    public static IEnumerable<Pattern> GetShipPatterns(long piShipId) => Catalogue.PatternsFor(piShipId);

    public static IEnumerable<Pattern> GetExclusiveShipPatterns(long piShipId) => Catalogue.ExclusivePatternsFor(piShipId);

    /// <summary>
    /// Empty both for an unknown pattern and for one that has no postfix.
    /// </summary>
    public static string GetPatternPostfix(long patternId) => Catalogue.Patterns.GetValueOrDefault(patternId)?.Postfix ?? "";

    public static long GetAccumalateRewardsPoolId(long packageID) => Catalogue.AccumulatePoolOf(packageID);

    /// <summary>Battle experience that researching the item costs.</summary>
    public static long GetResearchExperience(long itemId) => Catalogue.GetResearchExperience(Catalogue.Items[itemId]);

    /// <summary>What researching the item costs besides; null for nothing.</summary>
    public static Price? GetResearchCost(long itemId) => GetResearchCosts(itemId).FirstOrDefault();

    /// <summary>
    /// Throws for an unknown item id. GetResearchCost takes only the first of these prices, so use
    /// this method where an item may cost several things.
    /// </summary>
    public static IEnumerable<Price> GetResearchCosts(long itemId) => Catalogue.GetResearchCosts(Catalogue.Items[itemId]);

    /// <summary>Whether the player has all that making or researching the item costs.</summary>
    public static bool CanExchangeItem(long itemProtoId) =>
        GetItemProto(itemProtoId) is { SyntheticPrices: { Count: > 0 } prices }
        && prices.TrueForAll(price => UserData.Instance.GetItem(Catalogue.Items[price.ItemId].KeyName) >= price.PriceValue);

    /// <summary>Researches a component, or buys a skin or supplies, for a ship.</summary>
    public static void ExchangeComponent(long targetItemId, long playerShipId, Action<SimpleResponse>? sucess = null) =>
        OnlineManager.ServiceConnection.RequestAsyncWithLoadIndicator(
            Commands.Player.Exchange,
            new ExchangeRequest
            {
                TargetItemId = targetItemId,
                PlayerShipId = playerShipId,
                Count = 1,
            },
            sucess
        );

    /// <summary>
    /// Sends the same command as ExchangeComponent, but names no ship and leaves the count to the
    /// caller.
    /// </summary>
    public static void DoExchange(long targetItemId, long count, Action<SimpleResponse>? sucess = null) =>
        OnlineManager.ServiceConnection.RequestAsyncWithLoadIndicator(
            Commands.Player.Exchange,
            new ExchangeRequest { TargetItemId = targetItemId, Count = count },
            sucess
        );
}
