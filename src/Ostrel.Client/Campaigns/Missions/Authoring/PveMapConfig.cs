/*
 * Turns one battle's JSON entry into typed members that a tool can edit, and writes them back. The
 * constructor adds missing defaults to the entry itself and then parses it. Later edits stay in
 * the members until UpdateToJson replaces the matching keys in Config, so changes made directly to
 * those keys in between are lost. LoadPveMapConfig does this for each battle in the table.
 */
using System.Text.Json.Nodes;
using Ostrel.Rules.Campaigns;

namespace Ostrel.Client.Campaigns;

/// <summary>An editable view of one battle in a JSON document, for authoring tools. The game itself reads the battle table.</summary>
public sealed class PveMapConfig
{
    private const string Defaults = """
        {
          "shipTypes": ["all"],
          "fightingCapacity": 15000,
          "conditions": [{ "type": "killAll" }, { "type": "leftBlood", "arg0": "0.5" }, { "type": "costTime", "arg0": "3" }],
          "actions": []
        }
        """;

    /// <summary>Adds the defaults that the entry lacks to it.</summary>
    /// <exception cref="FormatException">The entry is malformed.</exception>
    public PveMapConfig(JsonObject config)
    {
        Config = config;
        // A key that is absent or null gets its default. The value is cloned because a JSON node
        // can have only one parent, and this one already belongs to the parsed defaults.
        foreach ((string key, JsonNode? value) in JsonNode.Parse(Defaults)!.AsObject())
            config[key] ??= value!.DeepClone();
        var entry = new ActionValue(config, "the entry");
        // This key has no default, so its absence reads as false and it enters the entry only with
        // UpdateToJson.
        UseNewPveBattle = config["useNewPveBattle"]?.GetValue<bool>() ?? false;
        ShipTypes = [.. entry["shipTypes"].List(static type => type.Text)];
        FightingCapacity = (int)entry["fightingCapacity"].Id;
        // Fewer conditions than there are stars is an error. Those beyond that number are cut off,
        // and the next UpdateToJson removes them from the entry.
        ConditionDatas = entry["conditions"].List(Condition, atLeast: StarBits.MostStars)[..StarBits.MostStars];
        // Anything but an array counts as no actions, and elements that are not objects are passed
        // over.
        PVEActionConfigs =
        [
            .. (config["actions"] as JsonArray ?? []).OfType<JsonObject>().Select(static action => new PVEActionData(action)),
        ];
    }

    public JsonObject Config { get; }

    public bool UseNewPveBattle { get; set; }

    public List<string> ShipTypes { get; }

    public int FightingCapacity { get; set; }

    public ConditionData[] ConditionDatas { get; }

    public List<PVEActionData> PVEActionConfigs { get; }

    /// <summary>One for each battle, by its id. A battle that the document lacks is added to it.</summary>
    public static Dictionary<string, PveMapConfig> LoadPveMapConfig(JsonObject document) =>
        PVEManager.Tables.Battles.ToDictionary(
            static battle => $"{battle.Id}",
            battle => new PveMapConfig((document[$"{battle.Id}"] ??= new JsonObject()).AsObject())
        );

    /// <summary>
    /// An unknown ship is refused even where "all" is listed, because the lookup comes first.
    /// </summary>
    public bool ContainsShip(long shipProtoId) =>
        GameDataManager.ShareManager.GetShipProto(shipProtoId) is { } ship
        && ShipTypes.Exists(type => type == "all" || type == ship.ShipType);

    /// <summary>
    /// The arrays are built anew from the members. Each action is cloned, since its node may still
    /// hang in the array it was read from, and a node with a parent cannot be added to another.
    /// </summary>
    public void UpdateToJson()
    {
        Config["shipTypes"] = new JsonArray([.. ShipTypes.Select(static type => JsonValue.Create(type))]);
        Config["fightingCapacity"] = FightingCapacity;
        Config["conditions"] = new JsonArray([.. ConditionDatas.Select(static star => star.ToJson())]);
        Config["actions"] = new JsonArray([.. PVEActionConfigs.Select(static action => action.ActionConfig.DeepClone())]);
        Config["useNewPveBattle"] = UseNewPveBattle;
    }

    /// <summary>
    /// A missing argument becomes an empty text, while the type must be there.
    /// </summary>
    private static ConditionData Condition(ActionValue star) =>
        new(star["type"].Member<ConditionData.ConditionType>(), star["arg0"].Optional?.Text ?? "", star["arg1"].Optional?.Text ?? "");
}
