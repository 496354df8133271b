/*
 * Turns the short sailor sources into full tables, one row for each level where levels matter, and
 * adds sailors to the item catalogue. Build runs the steps in order: AddLevels returns the highest
 * level, which AddSkills needs to know how many values each skill gets. AddTalents and the item
 * rows depend on neither. Names in the sources become ids through IdIn, which throws on an unknown
 * one, so the tables with those names must be in the dataset before Build runs.
 */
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
        // The last level in sailor_levels also sets the length of every skill's value list, so
        // adding levels there stretches all skills.
        int highest = AddLevels(data, report);
        AddSkills(data, highest, report);
        AddTalents(data, report);
        Table sailors = data["sailor"];
        foreach (Row row in sailors.Rows)
        {
            var sailor = new Fields(sailors, row, report);
            // Sailor 12 becomes item 80012 with the key name "sailor_" and his own. The plain
            // sailor id goes into sort and extend, so the item still leads back to him.
            items.Catalogue.Add(
                row.At,
                ("id", FirstItem + sailor.Int("id")),
                ("keyname", $"sailor_{sailor.Text("keyname")}"),
                ("name", sailor.Text("i18n_name")),
                ("sub_family_id", "sailor"),
                ("quality_id", sailor.Text("quality")),
                ("sort", sailor.Text("id")),
                ("icon", sailor.Text("born_icon")),
                ("detail", sailor.Text("i18n_detail")),
                ("attributes", sailor.Text("attributes")),
                ("extend", sailor.Text("id"))
            );
        }
    }

    /// <summary>sailor_levels.tsv gives some levels; the levels between are spread evenly.</summary>
    private static int AddLevels(Dataset data, Report report)
    {
        Table source = data.Take("sailor_levels");
        // The first column must be the level itself; the others are interpolated and must have the
        // names of columns in sailor_level.
        string[] columns = source.Columns.Select(c => c.Name).Skip(1).ToArray();
        Table levels = data.Add(
            Table.Define(
                "sailor_level",
                "level:id required_experience:int battle_exp:int good_battle_exp:int exp_cost_silver:int formation_number:int"
            )
        );
        // Needs at least two rows, in rising order of level, because each level is placed between
        // two neighbours and the span between them is a divisor.
        Fields[] known = source.Rows.Select(r => new Fields(source, r, report)).ToArray();
        (int last, int next) = (known[^1].Int("level"), 1);
        for (int level = known[0].Int("level"); level <= last; level++)
        {
            // Moves on only when the level has passed the upper row, so a level that is given
            // itself ends its span with part 1 and keeps its exact value. The bound keeps next on
            // the last row.
            while (next < known.Length - 1 && known[next].Int("level") < level)
                next++;
            (Fields from, Fields to) = (known[next - 1], known[next]);
            // With 100 at level 1 and 400 at level 10, level 4 has part 3/9 and gets 200.
            double part = (double)(level - from.Int("level")) / (to.Int("level") - from.Int("level"));
            IEnumerable<(string c, object)> values = columns.Select(c =>
                (c, (object)Math.Round(double.Lerp(from.Real(c), to.Real(c), part)))
            );
            // The row carries the source position of the lower neighbour, as a level in between
            // has no line of its own.
            levels.Add(from.At, [("level", level), .. values]);
        }

        return last;
    }

    /// <summary>A skill grows evenly from its value at level 1 to the one at the highest level.</summary>
    private static void AddSkills(Dataset data, int highestLevel, Report report)
    {
        Table source = data.Take("sailor_skills");
        Table skills = data.Add(Table.Define("sailor_skill", "id:id keyname:key i18n_description:label effects:json effect_values:json"));
        foreach (Row row in source.Rows)
        {
            var skill = new Fields(source, row, report);
            (double first, double last) = (skill.Real("first"), skill.Real("last"));
            // Entry i belongs to level i + 1. From 0.05 to 0.2 over four levels gives 0.05, 0.1,
            // 0.15 and 0.2. The highest level must be above 1, since the steps between levels are
            // the divisor. Rounding to four places keeps floating-point tails out of the JSON.
            IEnumerable<double> values = Enumerable
                .Range(0, highestLevel)
                .Select(i => Math.Round(double.Lerp(first, last, (double)i / (highestLevel - 1)), 4));
            // A skill without a class gets 0 in place of a sub-family id; a class that is named
            // must exist.
            long ships = skill.Text("class") is { Length: > 0 } name ? IdIn(data["item_sub_family"], row.At, name) : 0;
            // Numbers are written in the invariant culture, because a decimal comma would split
            // one value into two in the JSON arrays.
            skills.Add(
                row.At,
                ("id", skill.Text("id")),
                ("keyname", skill.Text("keyname")),
                ("i18n_description", $"sailor_skill_{skill.Text("keyname")}"),
                (
                    "effects",
                    FormattableString.Invariant($"[{ships},{IdIn(data["ship_property"], row.At, skill.Text("property"))},0,{first}]")
                ),
                ("effect_values", $"[{string.Join(',', values.Select(v => v.ToString(CultureInfo.InvariantCulture)))}]")
            );
        }
    }

    /// <summary>A talent gives the ship a status for the whole battle, more with each of its five levels.</summary>
    private static void AddTalents(Dataset data, Report report)
    {
        Table source = data.Take("sailor_talents");
        Table talents = data.Add(
            Table.Define(
                "sailor_talent",
                "talent_id:int level:int i18n_name:label i18n_description:label i18n_dialogue:label icon music quality:int"
                    + " property:int stations:[int] effects:json"
                    + " upgrade_required_items:rewards upgrade_required_proficiency:int upgrade_required_quality:int"
                    + " season_pass_proficiency:int season_pass_point:int"
            )
        );
        foreach (Row row in source.Rows)
        {
            var talent = new Fields(source, row, report);
            (string key, int quality) = (talent.Text("keyname"), talent.Int("quality"));
            // Experience above zero marks a book: it gets one level, no property, dialogue or
            // music, and an effect that carries the experience instead of a status.
            bool isBook = talent.Int("experience") > 0;
            // Without a property of its own a talent uses the name of its status, which must then
            // be a key in ship_property as well as in buff.
            string property = talent.Text("property") is { Length: > 0 } named ? named : talent.Text("status");
            for (int level = 1; level <= (isBook ? 1 : TalentLevels); level++)
            {
                // Costs grow with quality times level: quality 3 at level 2 asks for 30000 gold
                // and 2400 proficiency. The required quality is one above the level but stops at
                // 5, so levels 4 and 5 ask for the same.
                talents.Add(
                    row.At,
                    ("talent_id", talent.Text("id")),
                    ("level", level),
                    ("i18n_name", $"talent_{key}"),
                    ("i18n_description", $"talent_{key}_detail"),
                    ("i18n_dialogue", isBook ? "" : "talent_dialogue"),
                    ("icon", $"talent_{key}"),
                    ("music", isBook ? "" : "sailor_talent"),
                    ("quality", quality),
                    ("property", isBook ? 0 : IdIn(data["ship_property"], row.At, property)),
                    ("stations", talent.Text("stations")),
                    ("effects", isBook ? BookEffects(talent.Int("experience")) : TalentEffects(data, talent, level)),
                    ("upgrade_required_items", $"gold*{5000 * quality * level}"),
                    ("upgrade_required_proficiency", 400 * quality * level),
                    ("upgrade_required_quality", Math.Min(5, 1 + level)),
                    ("season_pass_proficiency", 400 * quality * level),
                    ("season_pass_point", 10 * level)
                );
            }
        }
    }

    /// <summary>
    /// The experience takes the second place of the effect, and without a status the entry has no
    /// "buff" at all.
    /// </summary>
    private static string BookEffects(int experience) => Effects(new JsonArray(0, experience, 0, 0, 0, 0), null);

    /// <summary>
    /// The status value is multiplied by the level, so 0.02 gives 0.06 at level 3; rounding removes
    /// the floating-point tail.
    /// </summary>
    private static string TalentEffects(Dataset data, Fields talent, int level) =>
        Effects(
            new JsonArray(BuffAtBattleStart, 100, 0, 0, 0, 0),
            new JsonArray(
                IdIn(data["buff"], talent.At, talent.Text("status")),
                WholeBattle,
                0,
                0,
                Math.Round(talent.Real("value") * level, 4)
            )
        );

    /// <summary>
    /// Wraps one effect in the JSON that both kinds of talent share. A JSON node can have only one
    /// parent, so callers pass newly made arrays.
    /// </summary>
    private static string Effects(JsonArray effect, JsonArray? buff)
    {
        var entry = new JsonObject { ["eff"] = effect };
        if (buff is not null)
            entry["buff"] = buff;
        return new JsonObject
        {
            ["cd"] = 0,
            ["usage-times"] = -1,
            ["effects"] = new JsonArray(entry),
        }.ToJsonString();
    }

    /// <summary>
    /// Throws instead of reporting, so one unknown name ends the build of these tables at that row.
    /// </summary>
    private static long IdIn(Table table, Source at, string key) =>
        table.FindId(key) ?? throw new ContentException(at, $"\"{key}\" is not in {table.Name}");
}
