/*
 * Joins every campaign battle with the mission file of its level. Build takes the battle table,
 * adds it again with more columns, and for each row lets a MissionCompiler read the lines: the
 * compiler returns the new cells, while its MissionCast adds the waves and story lines to their
 * own tables. Places reads the same files on its own to list positions for a map check. Both get
 * their levels from Levels.
 */
using System.Numerics;
using Ostrel.Client.Models;
using Ostrel.Content.Maps;
using Ostrel.Content.Tables.Ships;

namespace Ostrel.Content.Tables.Missions;

/// <summary>Makes the waves, story lines, stars and scripts of all campaign battles from one file for each level.</summary>
public static class MissionBuilder
{
    /// <summary>
    /// These eight columns must match, in number and order, the cells that MissionCompiler.Compile
    /// returns, since those are appended to the row by position.
    /// </summary>
    private const string Added =
        "pass_condition:json use_new_pve_battle actions:json location_x:int location_y:int location_z:int radius:int angle:int";

    public static void Build(string root, Dataset data, List<(Ship Ship, Values Values)> ships, PropertyBook properties, Report report)
    {
        Table source = data.Take("pve_campaign_battle");
        Table battles = data.Add(new Table(source.Name, source.Columns.Concat(Table.Define("", Added).Columns), source.Header));
        data.Add(
            Table.Define(
                "pve_battle_wave",
                "id:id battle_id:>pve_campaign_battle wave:int robot_ship_id:>robot_ship name:label nation_id:>ship_nation role model location_x:int location_y:int location_z:int angle:int radius:int"
            )
        );
        data.Add(
            Table.Define(
                "pve_dialog",
                "id:id battle_id:>pve_campaign_battle type wave:int sort:int npc_name align text:label speaker:label"
            )
        );

        Dictionary<string, ShipPlan>.KeyCollection merchants = ShipTable
            .Read(File.ReadAllText(Path.Combine(root, "content/models/merchants.tsv")))
            .Keys;
        // The lookup reads the files once, here. Battles that share a level, such as an easy and a
        // hard one, get the same MissionLine objects.
        ILookup<string, (string Key, string Field, List<MissionLine> Lines)> levels = Levels(root, data["pve_campaign_node"])
            .ToLookup(level => level.Key);
        foreach (Row row in source.Rows)
        {
            var battle = new Fields(source, row, report);
            string level = battle.Text("campaign_node_id");
            // An unknown level gives a default tuple whose Lines is null, and a missing or blank
            // file gives an empty list. Neither matches the pattern, so the battle is reported and
            // gets no row.
            if (levels[level].FirstOrDefault() is not { Lines: { Count: > 0 } lines, Field: var field })
            {
                report.Error(row.At, $"{MissionLine.FileOf(level)} is missing, or its level has no map");
                continue;
            }
            // Each battle needs a cast of its own, because ship names and running ids start afresh
            // with it.
            var cast = new MissionCast(data, battle.Int("id"), isHard: battle.Int("degree") > 1, ships, merchants, properties);
            battles.Rows.Add(new Row(row.At, [.. row.Cells, .. new MissionCompiler(root, field, cast, report).Compile(lines)]));
        }
    }

    /// <summary>Where ships start or are sent, for the check that there is open water.</summary>
    public static IEnumerable<(string Field, Source At, Vector3 Place)> Places(string root, Table nodes) =>
        from level in Levels(root, nodes)
        from line in level.Lines
        from place in PlacesOf(line)
        select (level.Field, line.At, place);

    private static Vector3[] PlacesOf(MissionLine line)
    {
        try
        {
            // Points fills its array inside the try. A lazy sequence would throw later, out of
            // reach of the catch.
            return line.Setting("at") is null ? [] : line.Points("at");
        }
        catch (FormatException)
        {
            // The tables step reports it.
            return [];
        }
    }

    /// <summary>
    /// This is an inner join, so a node whose map does not exist drops out, and Build then reports
    /// its battles. The query is lazy: each run reads the mission files again.
    /// </summary>
    private static IEnumerable<(string Key, string Field, List<MissionLine> Lines)> Levels(string root, Table nodes) =>
        from node in nodes.Rows
        join field in MapsStep.Fields(new Keel.ContentFiles().AddFolder(Path.Combine(root, "content")))
            on nodes.Get(node, "battle_field_id") equals field.Key
        let key = nodes.Get(node, "keyname")
        select (key, field.Key, MissionLine.Read(root, key, field.Center));
}
