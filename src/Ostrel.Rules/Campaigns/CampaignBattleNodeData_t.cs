using System.Globalization;
using System.Text.Json.Nodes;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Rules.Campaigns;

/// <summary>The battle of one level at one degree. Client and server call its id the battle id.</summary>
public sealed class CampaignBattleNodeData_t
{
    /// <summary>The trigger with which a script wins the battle.</summary>
    public const string VictoryTrigger = "pve_end";

    private const string AnyShipType = "all";

    /// <summary>The strongest fleets need nearly twice as long for the easiest battle.</summary>
    private const long QuickestBattle = 20_000;

    public long Id { get; init; }
    public long CampaignNodeId { get; init; }
    public Degree Degree { get; init; } = Degree.Normal;

    /// <summary>Entries a day; negative for no limit.</summary>
    public long EnterLimit { get; init; } = -1;

    /// <summary>The centre of the player's formation at the start.</summary>
    public long LocationX { get; init; }
    public long LocationY { get; init; }
    public long LocationZ { get; init; }

    /// <summary>The spacing of that formation.</summary>
    public long Radius { get; init; }

    /// <summary>Its heading in degrees.</summary>
    public long Angle { get; init; }

    /// <summary>The battle is run by its <see cref="Actions"/> rather than wave by wave.</summary>
    public bool UseNewPveBattle { get; init; }
    public long FightingCapacity { get; init; }
    public PlayerItem Cost { get; init; } = new();
    public List<PlayerItem> PassRewards { get; init; } = [];

    /// <summary>Paid for the first pass, in place of <see cref="PassRewards"/>.</summary>
    public List<PlayerItem> FirstPassRewards { get; init; } = [];

    /// <summary>The reward for the whole campaign, on its last level.</summary>
    public List<PlayerItem> PassCampaignRewards { get; init; } = [];

    /// <summary>Ids of the items that enemy ships may carry.</summary>
    public List<long> Drops { get; init; } = [];

    /// <summary>In the order of their indices.</summary>
    public List<BattleWaveData_t> Waves { get; init; } = [];
    public List<string> ShipTypes { get; init; } = [];
    public List<ConditionData> ConditionDatas { get; init; } = [];

    /// <summary>The records of the battle's script.</summary>
    public List<JsonObject> Actions { get; init; } = [];

    public IEnumerable<BattleWaveShipData_t> Ships => Waves.SelectMany(wave => wave.BattleWaveShips);

    /// <summary>Milliseconds from the begin of the battle before which nobody can have won it.</summary>
    public long EarliestVictory =>
        Math.Max(
            QuickestBattle,
            Actions.Where(step => $"{step["FinishTrigger"]}" == VictoryTrigger).Select(LengthOf).DefaultIfEmpty().Min()
        );

    public bool AdmitsAllShipTypes => ShipTypes.Contains(AnyShipType);

    /// <summary>Only hard battles are limited.</summary>
    public bool HasEntryLimit => Degree == Degree.Hard && EnterLimit >= 0;

    public bool IsShipTypeMatched(string shipType) => AdmitsAllShipTypes || ShipTypes.Contains(shipType);

    internal static CampaignBattleNodeData_t Read(IRow row) =>
        new()
        {
            Id = row.GetInt("id"),
            CampaignNodeId = row.GetInt("campaign_node_id"),
            Degree = (Degree)row.GetInt("degree"),
            EnterLimit = row.GetInt("day_enter_limit"),
            LocationX = row.GetInt("location_x"),
            LocationY = row.GetInt("location_y"),
            LocationZ = row.GetInt("location_z"),
            Radius = row.GetInt("radius"),
            Angle = row.GetInt("angle"),
            UseNewPveBattle = bool.Parse(row.Text("use_new_pve_battle")),
            FightingCapacity = row.GetInt("fighting_capacity"),
            Cost = row.Items("cost").FirstOrDefault() ?? new(),
            PassRewards = row.Items("pass"),
            FirstPassRewards = row.Items("first_pass"),
            PassCampaignRewards = row.Items("pass_campaign"),
            ShipTypes = [.. row.Elements("ship_types").Select(type => $"{type}")],
            ConditionDatas = [.. row.Elements("pass_condition").OfType<JsonObject>().Select(Condition)],
            Actions = [.. row.Elements("actions").OfType<JsonObject>()],
        };

    /// <summary>A clock that counts seconds may round one away.</summary>
    private static long LengthOf(JsonObject step) =>
        $"{step["Type"]}" == "StartSurvivalMode"
            ? (long)(double.Parse($"{step["ActionData"]}", CultureInfo.InvariantCulture) * 60_000) - 1000
            : 0;

    private static ConditionData Condition(JsonObject entry) =>
        new(Enum.Parse<ConditionData.ConditionType>($"{entry["type"]}", ignoreCase: true), $"{entry["arg0"]}", $"{entry["arg1"]}");
}
