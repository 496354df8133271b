namespace Ostrel.Rules.Catalogue;

/// <summary>
/// Everything that the game's tables say about items and ships. It comes complete out of a <see cref="CatalogueLoader"/> and
/// does not change afterwards, so that client and server can share it among threads.
/// </summary>
public sealed partial class ItemCatalogue
{
    internal ItemCatalogue() { }

    public IReadOnlyDictionary<long, ShipNation> Nations { get; internal set; } = Empty<ShipNation>();

    public IReadOnlyDictionary<long, Qualitie> Qualities { get; internal set; } = Empty<Qualitie>();

    public IReadOnlyDictionary<long, Family> Families { get; internal set; } = Empty<Family>();

    public IReadOnlyDictionary<long, SubFamily> SubFamilies { get; internal set; } = Empty<SubFamily>();

    public IReadOnlyDictionary<string, SubFamily> SubFamiliesByKey { get; internal set; } = new Dictionary<string, SubFamily>();

    public IReadOnlyDictionary<long, Item> Items { get; internal set; } = Empty<Item>();

    public IReadOnlyDictionary<string, Item> ItemsByKey { get; internal set; } = new Dictionary<string, Item>();

    public IReadOnlyDictionary<long, Bundle> Bundles { get; internal set; } = Empty<Bundle>();

    /// <summary>The measures of ships.</summary>
    public IReadOnlyDictionary<long, ShipProperty> Properties { get; internal set; } = Empty<ShipProperty>();

    public IReadOnlyDictionary<string, ShipProperty> PropertiesByKey { get; internal set; } = new Dictionary<string, ShipProperty>();

    public IReadOnlyDictionary<long, ItemEquipInfo> EquipInfos { get; internal set; } = Empty<ItemEquipInfo>();

    /// <summary>The skins by the id of their items.</summary>
    public IReadOnlyDictionary<long, Pattern> Patterns { get; internal set; } = Empty<Pattern>();

    /// <summary>The most that a skin adds to each ship property, by the property's key name.</summary>
    public IReadOnlyDictionary<string, Addition> MaxPropertyAdditions { get; internal set; } = new Dictionary<string, Addition>();

    /// <summary>The ship types in the order in which players see them.</summary>
    public IReadOnlyList<ShipProto> Ships { get; internal set; } = [];

    public IReadOnlyDictionary<long, ShipProto> ShipsById { get; internal set; } = Empty<ShipProto>();

    /// <summary>The highest grade of the enabled ships.</summary>
    public long MaxStars { get; internal set; }

    /// <summary>The places for components on the ships of a class, by the id of the class's sub-family.</summary>
    public IReadOnlyDictionary<long, IReadOnlyList<SubFamily>> ComponentTypes { get; internal set; } = Empty<IReadOnlyList<SubFamily>>();

    public IReadOnlyDictionary<long, AchievesClassItem> Achievements { get; internal set; } = Empty<AchievesClassItem>();

    public IReadOnlyList<SeasonPassProto> SeasonPasses { get; internal set; } = [];

    /// <summary>What opening boxes of a pool again and again adds, by the pool's id.</summary>
    public ILookup<long, PackageAccumulateReward> AccumulateRewards { get; internal set; } =
        Array.Empty<PackageAccumulateReward>().ToLookup(reward => reward.Id);

    private static Dictionary<long, T> Empty<T>() => [];
}
