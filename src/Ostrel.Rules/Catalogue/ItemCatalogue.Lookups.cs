using System.Text.Json.Nodes;

namespace Ostrel.Rules.Catalogue;

/// <remarks>Lookups that much of the game uses.</remarks>
public sealed partial class ItemCatalogue
{
    private const string BattleExperience = "battle_experience";

    /// <summary>The nation of an id; the first nation for an id that none has.</summary>
    public ShipNation NationOf(long id) => Nations.TryGetValue(id, out ShipNation? nation) ? nation : Nations[1];

    /// <summary>The first ship of a key name, in any letter case.</summary>
    public ShipProto? ShipOf([ItemKey] string keyName) =>
        Ships.FirstOrDefault(ship => ship.KeyName.Equals(keyName, StringComparison.OrdinalIgnoreCase));

    /// <summary>The nations that have a ship line of their own, by id.</summary>
    public IEnumerable<ShipNation> ShipNations() =>
        Ships
            .Where(ship => ship.IsEnabled && Nations.ContainsKey(ship.FamilyNationId))
            .Select(ship => ship.FaimilyNation)
            .Distinct()
            .OrderBy(nation => nation.Id);

    public IEnumerable<Item> ItemsOf(long subFamilyId) => Items.Values.Where(item => item.SubFaimilyId == subFamilyId);

    public long GetResearchExperience(Item item) => item.SyntheticPrices.Find(IsExperience)?.PriceValue ?? 0;

    /// <summary>What researching the item costs besides battle experience.</summary>
    public IEnumerable<Price> GetResearchCosts(Item item) => item.SyntheticPrices.Where(price => !IsExperience(price));

    /// <summary>The skins that a ship can wear: those for all ships, and its own.</summary>
    public IEnumerable<Pattern> PatternsFor(long shipId) =>
        Patterns.Values.Where(skin => skin.Type == DecorationType.CommonDecoration || skin.ExclusiveShipId == shipId);

    public IEnumerable<Pattern> ExclusivePatternsFor(long shipId) =>
        Patterns.Values.Where(skin => skin.Type == DecorationType.ExclusiveDecoration && skin.ExclusiveShipId == shipId);

    /// <summary>The pool of rewards for opening a box again and again; 0 for a box that has none.</summary>
    public long AccumulatePoolOf(long packageId)
    {
        if (!Items.TryGetValue(packageId, out Item? package))
            return 0;
        if (
            package.effect.Length > 0
            && Json.Parse(package.effect) is JsonObject effect
            && (effect.ContainsKey("reset-count") || effect.ContainsKey("reset-rule"))
        )
        {
            Log.Default.ErrorFormat("配置了重置规则，无法作为轮盘累积奖励礼包。{0}", packageId);
            return 0;
        }
        return package.Attributes["accumulate_reward_poolid"] is { } pool ? (long)pool.GetValue<double>() : 0;
    }

    /// <summary>
    /// The items of a reward text: one <c>{"item":"gold","count":"500","duration":"7d"}</c> or a list of them. Two of one item
    /// become one; what the catalogue does not know is left out. A list as <see cref="Util.DeserializeItems"/> takes it does as well.
    /// </summary>
    public Dictionary<long, PlayerItem> ParseRewards(string text)
    {
        var rewards = new Dictionary<long, PlayerItem>();
        if (text.Length == 0)
            return rewards;
        JsonNode? json = Json.Parse(text);
        IEnumerable<PlayerItem?> items =
            json is JsonArray { Count: > 0 } list && list[0] is JsonArray
                ? Util.DeserializeItems(text)
                : (json as JsonArray ?? [json?.DeepClone()]).Select(ReadReward);
        foreach (PlayerItem item in items.OfType<PlayerItem>())
            if (!rewards.TryAdd(item.Id, item))
                rewards[item.Id].Value += item.Value;
        return rewards;
    }

    private PlayerItem? ReadReward(JsonNode? entry) =>
        entry is JsonObject reward && ItemsByKey.TryGetValue(reward["item"]?.ToString() ?? "", out Item? item)
            ? new PlayerItem
            {
                Id = item.Id,
                Value = long.Parse(reward["count"]?.ToString() ?? "0"),
                Duration = Util.ParseDuration(reward["duration"]?.ToString() ?? ""),
            }
            : null;

    private bool IsExperience(Price price) => ItemsByKey.TryGetValue(BattleExperience, out Item? item) && price.ItemId == item.Id;
}
