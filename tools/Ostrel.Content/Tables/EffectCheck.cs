using Orvanta.Common.Battle;
using Orvanta.Common.proto;

namespace Ostrel.Content.Tables;

/// <summary>Refuses effects of battle items and talents that the battle rules cannot read or do not know.</summary>
public static class EffectCheck
{
    private const string BattleItems = "battle_consumable";

    public static void Run(Dataset data, Report report)
    {
        (Table items, Table families) = (data["player_item"], data["item_sub_family"]);
        var kinds = families
            .Rows.Where(f => families.Get(f, "family_id") == BattleItems)
            .Select(f => families.Get(f, "keyname"))
            .ToHashSet();
        var ofItems = items
            .Rows.Where(item => kinds.Contains(items.Get(item, "sub_family_id")))
            .SelectMany(item => Check(item.At, items.Get(item, "keyname"), items.Get(item, "effect"), report))
            .Select(PropertyStatusOf)
            .ToHashSet();

        Table talents = data["sailor_talent"];
        // The levels of a talent differ only in size.
        foreach (Row talent in talents.Rows.DistinctBy(talent => talent.At))
        {
            string name = talents.Get(talent, "i18n_name");
            foreach (BattleEffect effect in Check(talent.At, name, talents.Get(talent, "effects"), report))
            {
                // Of two equal statuses the one with the greater value replaces the other for good.
                if (effect.EffectParams.Buff is [var status, .., var value] && (value < 0 || ofItems.Contains((BuffStatus)(long)status)))
                    report.Error(talent.At, $"{name} needs a positive value and a status that no battle item gives");
            }
        }
    }

    /// <summary>The status by which an item's effect changes a property for a while; null for other effects.</summary>
    private static BuffStatus? PropertyStatusOf(BattleEffect effect) =>
        effect.Effect?.Type switch
        {
            BuffType.BuffType004 => BuffStatus.buff_change_ship_property_min + (int)effect.EffectParams.Y,
            BuffType.BuffType007 => BuffStatus.buff_incr_antigun_firing_rate,
            _ => null,
        };

    /// <summary>Returns the effects that could be read.</summary>
    private static IReadOnlyList<BattleEffect> Check(Source at, string name, string text, Report report)
    {
        try
        {
            IReadOnlyList<BattleEffect> effects = ConsumableItem.Parse(0, name, 0, text).Effects;
            foreach (BattleEffect effect in effects)
            {
                if (effect.EffectParams.Buff is not [var number, ..] buff)
                    continue;
                var status = (BuffStatus)(long)number;
                if (buff.Count != BuffHandler.DefinitionLength)
                    report.Error(at, $"{name} gives a status by {buff.Count} numbers instead of {BuffHandler.DefinitionLength}");
                else if (BuffManager.GetBuffConfig(status) is null)
                    report.Error(at, $"{name} gives the status {status}, which there is not");
            }
            return effects;
        }
        catch (FormatException fault)
        {
            report.Error(at, fault.Message);
            return [];
        }
    }
}
