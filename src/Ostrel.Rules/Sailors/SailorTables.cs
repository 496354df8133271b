/*
 * Builds the records that SailorSkillManager.Read puts together, one public method for each kind
 * of table row. ReadSkills has to run first, because ReadTemplates links jobs to the skill objects
 * that it returns. Talents and upgrades depend on neither. Columns that hold JSON lists go through
 * List, where an empty column counts as an empty list, and Ids and Stations build on that.
 */
using System.Text.Json.Nodes;

namespace Orvanta.Common.Battle;

/// <summary>Reads the sailors' jobs, skills, talents and levels.</summary>
internal static class SailorTables
{
    /// <summary>
    /// A skill id that occurs twice makes ToDictionary throw, so ids must be unique; the same holds
    /// for jobs in ReadTemplates.
    /// </summary>
    public static Dictionary<int, SailorSkill> ReadSkills(TableSource rows) =>
        rows("GetSailorSkillPrototypes")
            .Select(row =>
            {
                int id = (int)row.GetInt("id");
                double[] effects = List(row, "effects").Select(n => n.Number()).ToArray();
                // Checked before the indexing below. An empty column gives a length of 0 and so
                // fails here too.
                if (effects.Length != 4)
                    throw new FormatException($"sailor skill {id} needs four numbers as effects");
                // The casts cut off fractions of the first two numbers; the last two stay doubles.
                var effect = new SkillEffect((long)effects[0], (long)effects[1], ValueInfo.Of(effects[2], effects[3]));
                return new SailorSkill(id, Text(row, "i18n_description"), effect)
                {
                    LevelValue = [.. List(row, "effect_values").Select(n => n!.GetValue<double>())],
                };
            })
            .ToDictionary(skill => skill.SkillId);

    /// <summary>
    /// Skill ids that the dictionary lacks stay in SkillIds but are left out of Skills. With ids 4,
    /// 5, 6 and no skill 5, Skills holds two entries, so positions in the two lists need not match.
    /// </summary>
    public static Dictionary<int, SailorTemplate> ReadTemplates(TableSource rows, IReadOnlyDictionary<int, SailorSkill> skills) =>
        rows("GetSailorPrototypes")
            .Select(row => new SailorTemplate
            {
                Id = (int)row.GetInt("id"),
                I18NTitle = Text(row, "i18n_jobtitle"),
                DepartmentId = (int)row.GetInt("department"),
                Quality = (short)row.GetInt("quality"),
                Icoin = Text(row, "icon"),
                TransferLevel = (short)row.GetInt("transfer_level"),
                TransferCostItemId = row.GetInt("transfer_cost_item_id"),
                TransferCostItemCount = row.GetInt("transfer_cost_item_count"),
                TransferSailorIds = Ids(row, "transfer_sailors"),
                SkillIds = Ids(row, "skills"),
                Skills = [.. Ids(row, "skills").Where(skills.ContainsKey).Select(id => skills[id])],
                EffectivePositions = Stations(row, "effective_positions"),
            })
            .ToDictionary(template => template.Id);

    /// <summary>One row a talent level; the first row of a talent describes the talent too.</summary>
    public static Dictionary<int, SailorTalentTemplate> ReadTalents(TableSource rows, ItemListReader? items)
    {
        // Each entry keeps the list that its talent exposes as Levels, so that later rows can
        // still add to it.
        var talents = new Dictionary<int, (SailorTalentTemplate Talent, List<SailorTalentLevel> Levels)>();
        foreach (IRow row in rows("GetSailorTalentPrototypes"))
        {
            int id = (int)row.GetInt("id");
            if (!talents.TryGetValue(id, out (SailorTalentTemplate Talent, List<SailorTalentLevel> Levels) known))
                talents[id] = known = ReadTalent(row, id);
            // Runs for the first row as well, which therefore yields both the talent and a level.
            // Levels keep the order of the rows.
            known.Levels.Add(ReadLevel(row, id, items));
        }
        return talents.ToDictionary(t => t.Key, t => t.Value.Talent);
    }

    /// <summary>
    /// Keeps the order of the rows, which must rise by experience: GetSailorLevel stops at the
    /// first row that asks for more than the sailor has. With 0, 100 and 300 for levels 1 to 3, an
    /// experience of 150 stops at 300 and gives level 2.
    /// </summary>
    public static SailorUpgrade[] ReadUpgrades(TableSource rows) =>
        rows("GetSailorUpgradePrototypes")
            .Select(row => new SailorUpgrade
            {
                SailorLevel = (int)row.GetInt("sailor_level"),
                MaxFormationNumber = (int)row.GetInt("formation_number"),
                RequiredExperience = (int)row.GetInt("required_experience"),
                BattleExp = (int)row.GetInt("battle_exp"),
                GoodBattleExp = (int)row.GetInt("good_battle_exp"),
                AbsorbCostSilver = (int)row.GetInt("exp_cost_silver"),
            })
            .ToArray();

    private static (SailorTalentTemplate Talent, List<SailorTalentLevel> Levels) ReadTalent(IRow row, int id)
    {
        // Returned twice, inside the talent and beside it; a copy in either place would leave the
        // talent without levels.
        var levels = new List<SailorTalentLevel>();
        return (
            new SailorTalentTemplate
            {
                Id = id,
                Quality = (int)row.GetInt("quality"),
                PropertyId = row.GetInt("property"),
                I18NName = Text(row, "i18n_name"),
                Icon = Text(row, "icon"),
                Music = Text(row, "music"),
                I18NDialogue = Text(row, "i18n_dialogue"),
                Levels = levels,
            },
            levels
        );
    }

    /// <summary>
    /// Without an item reader the upgrade costs are an empty list, so code that looks up the price
    /// of an upgrade needs tables read with one.
    /// </summary>
    private static SailorTalentLevel ReadLevel(IRow row, int id, ItemListReader? items) =>
        new()
        {
            TalentId = id,
            I18NDescription = Text(row, "i18n_description"),
            I18NDialogue = Text(row, "i18n_dialogue"),
            Level = (short)row.GetInt("level"),
            UpgradeRequiredQuality = (int)row.GetInt("upgrade_required_quality"),
            UpgradeRequiredItems = items?.Invoke(Text(row, "upgrade_required_items")) ?? [],
            UpgradeRequiredProficiency = (int)row.GetInt("upgrade_required_proficiency"),
            SeasonPassPoint = (int)row.GetInt("season_pass_point"),
            SeasonPassProficiency = (int)row.GetInt("season_pass_proficiency"),
            EffectivePositions = Stations(row, "stations"),
            SkillInfo = ConsumableItem.Parse(id, Text(row, "i18n_name"), 0, row.GetString("effects")),
        };

    private static string Text(IRow row, string column) => row.GetString(column) ?? "";

    private static JsonArray List(IRow row, string column)
    {
        string text = Text(row, column);
        // Only an empty column passes as an empty list; an object, a single number or the word
        // null throws.
        return text.Length == 0 ? [] : Json.Parse(text) as JsonArray ?? throw new FormatException($"{column} is no list: {text}");
    }

    private static int[] Ids(IRow row, string column) => [.. List(row, column).Select(id => id!.GetValue<int>())];

    /// <summary>
    /// A set, so repeated stations collapse into one. The cast does not check that a number has a
    /// named station.
    /// </summary>
    private static HashSet<SailorStationId> Stations(IRow row, string column) => [.. Ids(row, column).Select(id => (SailorStationId)id)];
}
