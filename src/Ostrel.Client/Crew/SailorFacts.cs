using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Crew;

/// <summary>A skill of a sailor with its share at one level.</summary>
/// <param name="Growth">What the next level adds.</param>
public sealed record SkillValue(Orvanta.Common.Battle.SailorSkill Skill, double Share, double Growth, bool IsBorn)
{
    public static SkillValue Of(Orvanta.Common.Battle.SailorSkill skill, int level, bool isBorn = false) =>
        new(skill, skill.ValueAt(level).Value, skill.ValueAt(level + 1).Value - skill.ValueAt(level).Value, isBorn);

    /// <summary>The text of a skill ends with the sign of its effect, which is no part of its name.</summary>
    public string Name => Localized.Text(Skill.I18NSkillName).TrimEnd(' ', '+', '-');

    public string Property => Localized.Text(ItemManager.ShipPropertyDictionary[Skill.Effect.ShipProperyId].NameKey);

    /// <summary>The property, and the class of ship if the skill is limited to one.</summary>
    public string Effect =>
        GameTables.Catalogue.SubFamilies.GetValueOrDefault(Skill.Effect.TargetShipType) is { } kind
            ? Localized.Text("crew_class_only", Property, Localized.Text(kind.KeyName))
            : Property;

    public bool WorksOn(ShipProto type) => Skill.Effect.TargetShipType == 0 || Skill.Effect.TargetShipType == type.ShipTypeFamily.Id;
}

/// <summary>Looks up in the tables what a sailor's record only names.</summary>
public static class SailorFacts
{
    private static SailorSkillManager Rules => SailorManager.Rules;

    public static SailorTemplate Job(this PlayerSailor sailor) => SailorManager.Careers.JobOf(sailor);

    public static int Quality(this PlayerSailor sailor) => SailorManager.Careers.QualityOf(sailor);

    public static SailorTalentTemplate? TalentKind(this PlayerSailor sailor) => Rules.Talents.GetValueOrDefault(sailor.Talent?.Id ?? 0);

    public static SailorTalentLevel? TalentLevel(this PlayerSailor sailor, int ahead = 0) =>
        sailor.Talent is { } talent ? Rules.GetTalentSkill(talent.Id, talent.Level + ahead) : null;

    /// <summary>The proficiency from which a sailor's skills and talent count in battle.</summary>
    public static int ProficiencyToServe(this PlayerSailor sailor) =>
        (int)Math.Ceiling(Rules.GetMaxProficiency(sailor) * Rules.TalentEffectiveProficiency / 100.0);

    /// <summary>He has skills that do not count in battle yet.</summary>
    public static bool IsUntrained(this PlayerSailor sailor) => !Rules.IsProficient(sailor) && sailor.Skills().Count > 0;

    /// <summary>The born skills, then those of the job, as they act in battle.</summary>
    /// <param name="level">In place of the sailor's own.</param>
    public static List<SkillValue> Skills(this PlayerSailor sailor, int? level = null)
    {
        int at = level ?? PlayerSailorExtension.Level(sailor);
        return
        [
            .. sailor
                .BornSkills.Select(id => Rules.GetSailorSkill((int)id))
                .Where(skill => skill is not null)
                .Select(skill => SkillValue.Of(skill!, at, isBorn: true)),
            .. sailor.Job().Skills.Select(skill => SkillValue.Of(skill, at)),
        ];
    }
}
