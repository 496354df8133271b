/*
 * Builds the expeditions from two tables, joining them to their conditions by id. Read loads the
 * conditions first, because each expedition row only lists ids that are resolved while it is read.
 * ReadCondition chooses the condition record by the row's type and takes its arguments by position
 * from a JSON array. Expeditions that list the same id share one condition object.
 */
using System.Text.Json.Nodes;
using Orvanta.Common.Battle;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Rules.Expeditions;

/// <summary>Reads the expeditions with their conditions.</summary>
public static class ExpeditionTables
{
    /// <summary>What the ship type 0 stands for: destroyers, submarines, cruisers and battleships.</summary>
    private static readonly long[] s_usualTypes = [13, 14, 15, 16];

    public static List<ExpeditionData> Read(TableSource rows)
    {
        // A lookup gives an empty sequence for an unknown id, so such an id adds no condition
        // instead of throwing, and several rows with one id all apply.
        ILookup<long, ExpeditionConditionData> conditions = rows("GetExpeditionCondition")
            .Select(ReadCondition)
            .ToLookup(condition => condition.Id);
        return
        [
            .. rows("GetExpeditionPrototype")
                .Select(row => new ExpeditionData
                {
                    Id = row.GetInt("id"),
                    CampaignId = row.GetInt("campaign_id"),
                    CampaignBattleId = row.GetInt("campaign_battle_id"),
                    Name = row.Text("i18n_name"),
                    Duration = row.GetInt("duration"),
                    ConditionValue = row.GetInt("condition_value"),
                    RequireValue = row.GetInt("require_value"),
                    ShipCount = row.GetInt("ship_count"),
                    BaseConditions = [.. Ids(row.Elements("base_condition")).SelectMany(id => conditions[id])],
                    SpecialConditions = [.. Ids(row.Elements("special_condition")).SelectMany(id => conditions[id])],
                    BaseAward = row.Items("base_award"),
                    RandomAward = row.Items("random_award"),
                    SpecialAward = row.Items("special_award"),
                }),
        ];
    }

    private static ExpeditionConditionData ReadCondition(IRow row)
    {
        JsonArray values = row.Elements("condition");
        // Element 0 is a list of ids, read only by the two ship kinds; numbers start at index 1
        // for every kind. For ShipCount, [[0], 3, 0, 2] asks for two ships of types 13 to 16, of
        // grade 3 or more and any nation. An unknown type gives null, which is never met, so as a
        // base condition it closes the expedition.
        IExpeditionCondition? condition = (ExpeditionConditionType)row.GetInt("condition_type") switch
        {
            ExpeditionConditionType.ShipCount => new ExpeditionConditionShipCountData(
                [.. Ids(values.FirstOrDefault()).SelectMany(type => type == 0 ? s_usualTypes : [type])],
                At(1),
                At(2),
                At(3)
            ),
            ExpeditionConditionType.SpeifiedShip => new ExpeditionConditionSpeifiedShipData([.. Ids(values.FirstOrDefault())]),
            ExpeditionConditionType.SailorLevel => new ExpeditionConditionSailorLevelData(At(1)),
            ExpeditionConditionType.SailorTitleCount => new ExpeditionConditionSailorTitleCountData(At(1), At(2)),
            _ => null,
        };
        return new(row.GetInt("id"), row.Text("i18n_detail"), condition);

        // A short array is allowed: a missing nation becomes 0, meaning any, and a missing count
        // becomes 0, which every squadron meets.
        long At(int index) => index < values.Count ? (long)values[index].Number() : 0;
    }

    /// <summary>
    /// Anything but an array counts as empty. Repeats go and the first place is kept, so [7, 5, 7]
    /// gives 7, 5; order matters because EarnsSpecialAward takes the last fitting condition.
    /// </summary>
    private static IEnumerable<long> Ids(JsonNode? list) => (list as JsonArray ?? []).Select(id => (long)id.Number()).Distinct();
}
