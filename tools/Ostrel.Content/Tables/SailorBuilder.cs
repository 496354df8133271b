using System.Globalization;
using System.Text.Json.Nodes;

namespace Ostrel.Content.Tables;

/// <summary>Makes the level, skill and talent tables of sailors, and an item for every sailor that can be given or sold.</summary>
public static class SailorBuilder
{
    /// <summary>The item of a sailor has the sailor's id plus this.</summary>
    private const int FirstItem = 80000;

    private const int TalentLevels = 5;
    private const int BuffAtBattleStart = 104;
    private const int WholeBattle = -1;

    public static void Build(Dataset data, Items items, Report report)
    {
        var highest = AddLevels(data, report);
        AddSkills(data, highest, report);
        AddTalents(data, report);
        var sailors = data["sailor"];
        foreach (var row in sailors.Rows)
        {
            var sailor = new Fields(sailors, row, report);
            items.Catalogue.Add(
                row.At, ("id", FirstItem + sailor.Int("id")), ("keyname", $"sailor_{sailor.Text("keyname")}"), ("name", sailor.Text("i18n_name")),
                ("sub_family_id", "sailor"), ("quality_id", sailor.Text("quality")), ("sort", sailor.Text("id")), ("icon", sailor.Text("born_icon")),
                ("detail", sailor.Text("i18n_detail")), ("attributes", "{}"), ("extend", sailor.Text("id")));
        }
    }

    /// <summary>sailor_levels.tsv gives some levels; the levels between are spread evenly.</summary>
    private static int AddLevels(Dataset data, Report report)
    {
        var source = data.Take("sailor_levels");
        var columns = source.Columns.Select(c => c.Name).Skip(1).ToArray();
        var levels = data.Add(Table.Define(
            "sailor_level", "level:id required_experience:int battle_exp:int good_battle_exp:int exp_cost_silver:int formation_number:int"));
        var known = source.Rows.Select(r => new Fields(source, r, report)).ToArray();
        for (var i = 0; i < known.Length; i++)
        {
            var (from, to) = (known[i], known[Math.Min(i + 1, known.Length - 1)]);
            for (var level = from.Int("level"); level < to.Int("level") || (i == known.Length - 1 && level == from.Int("level")); level++)
            {
                var part = i == known.Length - 1 ? 0 : (double)(level - from.Int("level")) / (to.Int("level") - from.Int("level"));
                var values = columns.Select(c => (c, (object)(int)Math.Round(from.Real(c) + (part * (to.Real(c) - from.Real(c))))));
                levels.Add(from.At, [("level", level), .. values]);
            }
        }

        return known[^1].Int("level");
    }

    /// <summary>A skill grows evenly from its value at level 1 to the one at the highest level.</summary>
    private static void AddSkills(Dataset data, int highestLevel, Report report)
    {
        var source = data.Take("sailor_skills");
        var skills = data.Add(Table.Define("sailor_skill", "id:id keyname:key i18n_description:label effects:json effect_values:json"));
        foreach (var row in source.Rows)
        {
            var skill = new Fields(source, row, report);
            var (first, last) = (skill.Real("first"), skill.Real("last"));
            var values = Enumerable.Range(0, highestLevel).Select(i => Math.Round(first + ((last - first) * i / (highestLevel - 1)), 4));
            if (!data["ship_property"].Rows.Exists(p => data["ship_property"].Get(p, "keyname") == skill.Text("property"))) report.Error(row.At, $"there is no ship property \"{skill.Text("property")}\"");
            else skills.Add(
                row.At, ("id", skill.Text("id")), ("keyname", skill.Text("keyname")), ("i18n_description", $"sailor_skill_{skill.Text("keyname")}"),
                ("effects", Invariant($"[{ClassId(data, skill.Text("class"))},{PropertyId(data, skill.Text("property"))},0,{first}]")),
                ("effect_values", $"[{string.Join(',', values.Select(v => v.ToString(CultureInfo.InvariantCulture)))}]"));
        }
    }

    /// <summary>A talent changes one property of the ship for the whole battle, more with each of its five levels.</summary>
    private static void AddTalents(Dataset data, Report report)
    {
        var source = data.Take("sailor_talents");
        var talents = data.Add(Table.Define(
            "sailor_talent",
            "talent_id:int level:int i18n_name:label i18n_description:label i18n_dialogue:label icon music quality:int stations:[int] effects:json"
            + " upgrade_required_items:rewards upgrade_required_proficiency:int upgrade_required_quality:int season_pass_proficiency:int season_pass_point:int"));
        foreach (var row in source.Rows)
        {
            var talent = new Fields(source, row, report);
            var (key, quality) = (talent.Text("keyname"), talent.Int("quality"));
            var isBook = talent.Int("experience") > 0;
            for (var level = 1; level <= (isBook ? 1 : TalentLevels); level++)
            {
                talents.Add(
                    row.At, ("talent_id", talent.Text("id")), ("level", level), ("i18n_name", $"talent_{key}"), ("i18n_description", $"talent_{key}_detail"),
                    ("i18n_dialogue", isBook ? "" : "talent_dialogue"), ("icon", $"talent_{key}"), ("music", ""), ("quality", quality), ("stations", talent.Text("stations")),
                    ("effects", isBook ? BookEffects(talent.Int("experience")) : TalentEffects(data, talent, level)),
                    ("upgrade_required_items", $"gold*{5000 * quality * level}"), ("upgrade_required_proficiency", 400 * quality * level),
                    ("upgrade_required_quality", Math.Min(5, 1 + level)), ("season_pass_proficiency", 400 * quality * level), ("season_pass_point", 10 * level));
            }
        }
    }

    private static string BookEffects(int experience) => Effects(new JsonArray(0, experience, 0, 0, 0, 0), null);

    private static string TalentEffects(Dataset data, Fields talent, int level) => Effects(
        new JsonArray(BuffAtBattleStart, 100, 0, 0, 0, 0),
        new JsonArray(4000 + PropertyId(data, talent.Text("property")), WholeBattle, 0, 0, Math.Round(talent.Real("value") * level, 4)));

    private static string Effects(JsonArray effect, JsonArray? buff)
    {
        var entry = new JsonObject { ["eff"] = effect };
        if (buff is not null) entry["buff"] = buff;
        return new JsonObject { ["cd"] = 0, ["usage-times"] = -1, ["effects"] = new JsonArray(entry) }.ToJsonString();
    }

    private static long PropertyId(Dataset data, string key) => IdOf(data["ship_property"], key);

    private static long ClassId(Dataset data, string key) => key.Length == 0 ? 0 : IdOf(data["item_sub_family"], key);

    private static long IdOf(Table table, string key) =>
        table.Rows.Find(r => table.Get(r, "keyname") == key) is { } row ? long.Parse(table.Get(row, "id"), CultureInfo.InvariantCulture) : 0;

    private static string Invariant(FormattableString text) => FormattableString.Invariant(text);
}
