using System.Text.Json.Nodes;

namespace Orvanta.Common.Battle;

/// <summary>The sailors' jobs, skills and talents, and the settings of everything that is done with sailors.</summary>
public sealed class SailorSkillManager
{
    private const float QualityExperience = 1000;
    private const float QualityGain = 0.41f;

    /// <param name="globalConfig">The option "sailors_config"; without it every setting is 0.</param>
    public SailorSkillManager(
        IReadOnlyDictionary<int, SailorTemplate> templates,
        IReadOnlyDictionary<int, SailorTalentTemplate> talents,
        IReadOnlyDictionary<int, SailorSkill> skills,
        JsonObject? globalConfig
    )
    {
        Templates = templates;
        Talents = talents;
        Skills = skills;
        GlobalConfig = globalConfig;
        TalentEffectiveProficiency = (int)Setting("talent_effect_proficiency");
        TalentWakeProficiency = (int)Setting("talent_wake_proficiency");
        ExchangeProficiencyRate = (long)Setting("exchange_proficiency_rate");
        ProficiencyAbsorbRate = (float)Setting("proficiency_absorb_rate");
        ExpAbsorbRate = (float)Setting("exp_absorb_rate");
        QualityFactors = [.. (globalConfig?["exp_absorb_quality_factor"] as JsonArray ?? []).Select(f => (float)f.Number())];
        if (globalConfig?["clean_talent_reset_count_price"] is JsonObject price)
        {
            CleanTalentResetCountPrice = new PlayerItem
            {
                Id = (long)price.NumberOr("item_id"),
                Value = (long)price.NumberOr("item_value"),
                Attributes = "",
            };
            SailorTalentNoticeResetCount = (int)price.NumberOr("notice_reset_count");
        }
        if (globalConfig?["reset_title_cost"] is JsonArray { Count: > 1 } cost)
            SailorResetTitleCost = (int)cost[1].Number();
    }

    /// <summary>For battles without sailors.</summary>
    public static SailorSkillManager None { get; } =
        new(new Dictionary<int, SailorTemplate>(), new Dictionary<int, SailorTalentTemplate>(), new Dictionary<int, SailorSkill>(), null);

    /// <summary>The jobs by title id.</summary>
    public IReadOnlyDictionary<int, SailorTemplate> Templates { get; }

    public IReadOnlyDictionary<int, SailorTalentTemplate> Talents { get; }

    public IReadOnlyDictionary<int, SailorSkill> Skills { get; }

    public IReadOnlyList<SailorUpgrade> Upgrades { get; init; } = [];

    public JsonObject? GlobalConfig { get; }

    /// <summary>The percentage of its proficiency from which a talent counts.</summary>
    public int TalentEffectiveProficiency { get; }

    public int TalentWakeProficiency { get; }

    public long ExchangeProficiencyRate { get; }

    public float ProficiencyAbsorbRate { get; }

    public float ExpAbsorbRate { get; }

    /// <summary>For a sailor of the lowest quality.</summary>
    public PlayerItem? CleanTalentResetCountPrice { get; }

    /// <summary>The change of talent from which on that is offered.</summary>
    public int SailorTalentNoticeResetCount { get; }

    public int SailorResetTitleCost { get; }

    private IReadOnlyList<float> QualityFactors { get; }

    public static SailorSkillManager Read(TableSource rows, string? settings, ItemListReader? items)
    {
        Dictionary<int, SailorSkill> skills = SailorTables.ReadSkills(rows);
        return new SailorSkillManager(
            SailorTables.ReadTemplates(rows, skills),
            SailorTables.ReadTalents(rows, items),
            skills,
            settings is null ? null : RuleJson.ParseObject(settings, "sailors_config")
        )
        {
            Upgrades = SailorTables.ReadUpgrades(rows),
        };
    }

    public SailorTemplate? GetTemplate(int titleId)
    {
        if (Templates.TryGetValue(titleId, out SailorTemplate? template))
            return template;
        Log.Default.ErrorFormat("SailorSkillManager GetTemplate failed: invalid templateId:[{0}]", titleId);
        return null;
    }

    public SailorSkill? GetSailorSkill(int skillId) => Skills.GetValueOrDefault(skillId);

    public string? GetTalentDialogue(int talentId) => Talents.GetValueOrDefault(talentId)?.I18NDialogue;

    public SailorTalentLevel? GetTalentSkill(int talentId, int level) =>
        Talents.GetValueOrDefault(talentId)?.Levels.FirstOrDefault(l => l.Level == level);

    /// <summary>The level that a sailor has with an amount of experience.</summary>
    public int GetSailorLevel(long experience)
    {
        int level = 1;
        foreach (SailorUpgrade upgrade in Upgrades)
        {
            if (experience < upgrade.RequiredExperience)
                return upgrade.SailorLevel - 1;
            level = upgrade.SailorLevel;
        }
        return level;
    }

    /// <summary>The proficiency at which the sailor's talent is complete.</summary>
    public int GetMaxProficiency(PlayerSailor sailor) =>
        sailor.Talent is not { Id: not 0 } talent || GetTalentSkill(talent.Id, talent.Level) is not { } level ? TalentWakeProficiency
        : sailor.SeasonPassExclusive ? level.SeasonPassProficiency
        : level.UpgradeRequiredProficiency;

    /// <summary>The sailor knows the talent well enough for it, and the skills, to count.</summary>
    public bool IsProficient(PlayerSailor sailor)
    {
        int needed = GetMaxProficiency(sailor);
        return (needed == 0 ? 0 : sailor.Proficiency * 100L / needed) >= TalentEffectiveProficiency;
    }

    /// <summary>The experience that a sailor gives to the one that absorbs him.</summary>
    public float CalculatebsorbExp(int experience, int quality)
    {
        float factor = quality >= 0 && quality < QualityFactors.Count ? QualityFactors[quality] : 0;
        return (factor * QualityExperience) + (ExpAbsorbRate * (((factor * QualityGain) + 1) * experience));
    }

    private double Setting(string name) => GlobalConfig?.NumberOr(name) ?? 0;
}
