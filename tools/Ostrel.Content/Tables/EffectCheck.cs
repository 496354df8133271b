using Orvanta.Common.Battle;
using Orvanta.Common.proto;

namespace Ostrel.Content.Tables;

/// <summary>Refuses effects of battle items and talents that the battle rules cannot read or do not know.</summary>
public static class EffectCheck
{
    private const string BattleItems = "battle_consumable";

    public static void Run(Dataset data, Report report)
    {
        var (items, families) = (data["player_item"], data["item_sub_family"]);
        var kinds = families
            .Rows.Where(f => families.Get(f, "family_id") == BattleItems)
            .Select(f => families.Get(f, "keyname"))
            .ToHashSet();
        foreach (var item in items.Rows.Where(item => kinds.Contains(items.Get(item, "sub_family_id"))))
            Check(item.At, items.Get(item, "keyname"), items.Get(item, "effect"), report);

        var talents = data["sailor_talent"];
        // The levels of a talent differ only in size.
        foreach (var talent in talents.Rows.DistinctBy(talent => talent.At))
            Check(talent.At, talents.Get(talent, "i18n_name"), talents.Get(talent, "effects"), report);
    }

    private static void Check(Source at, string name, string text, Report report)
    {
        try
        {
            foreach (var effect in ConsumableItem.Parse(0, name, 0, text).Effects)
            {
                if (effect.EffectParams.Buff is not [var number, ..] buff)
                    continue;
                var status = (BuffStatus)(long)number;
                if (buff.Count != BuffHandler.DefinitionLength)
                    report.Error(at, $"{name} gives a status by {buff.Count} numbers instead of {BuffHandler.DefinitionLength}");
                else if (BuffManager.GetBuffConfig(status) is null)
                    report.Error(at, $"{name} gives the status {status}, which there is not");
            }
        }
        catch (FormatException fault)
        {
            report.Error(at, fault.Message);
        }
    }
}
