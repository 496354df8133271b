using System.Text.Json.Nodes;
using Orvanta.Common.Battle;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Rules.Gear;

/// <summary>What accessories roll, and what improving, merging and recycling them costs and gives. Screens and the server share it.</summary>
public sealed class AccessoryTables
{
    private readonly ItemCatalogue _catalogue;

    /// <param name="config">The option "accessory_config".</param>
    public AccessoryTables(ItemCatalogue catalogue, TableSource rows, string? config)
    {
        _catalogue = catalogue;
        Rolls = Index(rows("SelectAccessoryProperty").Select(UpgradeableAccessoryProperty.Read), roll => roll.AccessoryId);
        Pools = Index(rows("SelectAccessoryPropertyPool").Select(AccessoryPropertyPool.Read), pool => pool.PoolId);
        Levels = Index(rows("SelectAccessoryUpgrade").Select(AccessoryUpgradeConfig.Read), step => (step.Quality, step.Level));
        PartsBox = Index(rows("SelectPrecisionPartsUpgrade").Select(PrecisionPartsConfig.Read), box => box.Level);
        JsonArray merges = (config is null ? null : Json.Parse(config)?["accessory_compose"] as JsonArray) ?? [];
        Merges = Index(merges.Select(rule => AccessoryComposeConfig.Read(rule!)), rule => rule.Quality);
    }

    /// <summary>By the accessory's item id.</summary>
    public IReadOnlyDictionary<long, UpgradeableAccessoryProperty> Rolls { get; }

    public IReadOnlyDictionary<long, AccessoryPropertyPool> Pools { get; }

    public IReadOnlyDictionary<(long Quality, long Level), AccessoryUpgradeConfig> Levels { get; }

    /// <summary>By the box's level.</summary>
    public IReadOnlyDictionary<long, PrecisionPartsConfig> PartsBox { get; }

    /// <summary>By the quality of the accessories that are merged.</summary>
    public IReadOnlyDictionary<long, AccessoryComposeConfig> Merges { get; }

    public Accessory KindOf(PlayerAccessory accessory) => (Accessory)_catalogue.Items[accessory.PiAccessoryId];

    public long GetUpgradeMaxLevel(PlayerAccessory accessory)
    {
        long quality = KindOf(accessory).QualityId;
        return Levels.Keys.Where(key => key.Quality == quality).Select(key => key.Level).DefaultIfEmpty().Max();
    }

    /// <summary>What all the steps from the accessory's level to the target cost together; null when the table lacks a level.</summary>
    public List<PlayerItem>? GetAccessoryUpgradeCosts(PlayerAccessory accessory, long targetLevel)
    {
        long quality = KindOf(accessory).QualityId;
        if (!Levels.ContainsKey((quality, targetLevel)))
            return null;
        var costs = new List<PlayerItem>();
        for (long level = accessory.Level; level < targetLevel; level++)
        {
            if (!Levels.TryGetValue((quality, level), out AccessoryUpgradeConfig? step))
                return null;
            costs.AddRange(step.UpgradeItems);
        }
        return Sum(costs);
    }

    /// <summary>The ranges from which a rolled value gains on reaching a level; null when it gains nothing there.</summary>
    public List<PropertyValueWeight>? GrowthAt(PlayerAccessory accessory, PropertyValue value, long level)
    {
        UpgradeableAccessoryProperty roll = Rolls[accessory.PiAccessoryId];
        long every = value.IsMain ? roll.MajorUpgradePerLevel : roll.MinorUpgradePerLevel;
        AccessoryPropertyPool? pool = value.IsMain
            ? Pools.GetValueOrDefault(accessory.MajorPoolId)
            : roll.MinorPool.Select(entry => Pools[entry.Value]).FirstOrDefault(minor => minor.PropertyId == value.PropertyId);
        return every > 0 && level % every == 0 && pool is { AllowUpgrade: true, UpgradeWeights.Count: > 0 } ? pool.UpgradeWeights : null;
    }

    /// <summary>What the next reset costs; null for an accessory that cannot be reset.</summary>
    public List<PlayerItem>? GetAccessoryResetCosts(PlayerAccessory accessory) =>
        Rolls.GetValueOrDefault(accessory.PiAccessoryId)?.ResetConsumes is { Count: > 0 } costs
            ? costs[Math.Clamp(accessory.ResetCount, 0, costs.Count - 1)]
            : null;

    /// <summary>What taking the accessories apart yields, before the parts box limits it. Rentals yield nothing.</summary>
    public List<PlayerItem> RecycleYield(IEnumerable<PlayerAccessory> accessories) =>
        Sum(
            from accessory in accessories
            where !accessory.SeasonPassExclusive
            let kind = KindOf(accessory)
            let forLevel = Levels.GetValueOrDefault((kind.QualityId, accessory.Level))?.DecomposeItems ?? []
            from gain in kind.RecoveryDictionary.Select(part => new PlayerItem { Id = part.Key, Value = part.Value }).Concat(forLevel)
            select gain
        );

    /// <summary>How many more precision parts a box takes.</summary>
    public long RoomInBox(long boxLevel, long held) =>
        PartsBox.TryGetValue(boxLevel, out PrecisionPartsConfig? box) ? Math.Max(0, box.MaximumCapacity - held) : long.MaxValue;

    /// <summary>The accessories that a merge can make, each as likely as the other.</summary>
    public List<Accessory> MergeResults(long targetQuality) =>
        [
            .. _catalogue
                .Items.Values.OfType<Accessory>()
                .Where(kind => kind.QualityId == targetQuality && kind is { CanModify: true, SeasonPassExclusive: false }),
        ];

    public bool CanMerge(long quality) => Merges.ContainsKey(quality) && MergeResults(quality + 1).Count > 0;

    private static Dictionary<TKey, T> Index<TKey, T>(IEnumerable<T> records, Func<T, TKey> key)
        where TKey : notnull => records.DistinctBy(key).ToDictionary(key);

    private static List<PlayerItem> Sum(IEnumerable<PlayerItem> items) =>
        [
            .. items
                .GroupBy(item => item.Id)
                .Select(same => new PlayerItem
                {
                    Id = same.Key,
                    Value = same.Sum(item => item.Value),
                    Attributes = "",
                }),
        ];
}
