/*
 * Joins the written rows of sea maps with the geometry read from the map files, and derives the
 * battles and room levels from them. Build loads the geometry by key, replaces the written tables
 * with generated ones, and for each map adds start points, a field row and, if the map allows it,
 * one battle per timed mode. Patrol, Circles and Flags render geometry as JSON text for the field
 * row, while AddStarts writes rows of its own. The battle_mode table must already be in the
 * dataset.
 */
using System.Text.Json.Nodes;
using Ostrel.Client.Battle;
using Ostrel.Content.Maps;

namespace Ostrel.Content.Tables;

/// <summary>Makes the tables of sea maps and of the battles on them.</summary>
public static class BattleBuilder
{
    /// <summary>The id of a battle is its mode's times this plus its map's.</summary>
    private const int BattlesOfMode = 100;

    private const int HighestRoomLevel = 20;
    private const int ScoreToWin = 1000;

    public static void Build(string root, Dataset data, Report report)
    {
        // Keys must be unique among the map files, because ToDictionary throws on a repeated one.
        Dictionary<string, BattleField> places = MapsStep.Fields(MapsStep.Files(root)).ToDictionary(field => field.Key);
        // The rows are dropped on purpose: start points come from the map geometry, and taking the
        // table out keeps it from being written to the database. Take throws if the table is
        // absent.
        data.Take("battle_starts");
        Table starts = data.Add(
            Table.Define("battle_field_start", "battle_field_id:>battle_field grade:int side:int slot:int x:int z:int angle:int")
        );
        Table source = data.Take("battle_fields");
        Table fields = data.Add(
            Table.Define(
                "battle_field",
                "id:id keyname:key i18n_name:label range_x:int range_z:int patrol_points:json"
                    + " total_score:int init_score:int capture_area:json flags:json"
            )
        );
        Table battles = data.Add(Table.Define("battle", "id:id battle_mode_id:>battle_mode battle_field_id:>battle_field battle_time:int"));
        Table rooms = data.Add(Table.Define("battle_mode_room_level", "battle_mode_id:>battle_mode room_level:int timeout:int"));
        IEnumerable<Fields> allModes = data["battle_mode"].Rows.Select(r => new Fields(data["battle_mode"], r, report));
        // Modes without a positive battle_time get neither battles nor room levels. The array
        // fixes the result, which is walked once per map and again for the rooms.
        Fields[] modes = allModes.Where(m => m.Int("battle_time") > 0).ToArray();
        foreach (Fields field in source.Rows.Select(r => new Fields(source, r, report)))
        {
            // Each written map needs geometry under the same keyname; a missing one ends the build
            // with an exception instead of a reported error.
            BattleField place = places[field.Text("keyname")];
            AddStarts(starts, place, field.At);
            fields.Add(
                field.At,
                ("id", field.Int("id")),
                ("keyname", field.Text("keyname")),
                ("i18n_name", $"field_{field.Text("keyname")}"),
                ("range_x", field.Int("range_x")),
                ("range_z", field.Int("range_z")),
                ("patrol_points", Patrol(place)),
                ("total_score", ScoreToWin),
                ("init_score", 0),
                ("capture_area", Circles(place)),
                ("flags", Flags(place))
            );
            // Such a map keeps its field row and start points but gets no battles.
            if (field.Int("pvp") == 0)
                continue;
            foreach (Fields mode in modes)
            {
                // Mode 3 on map 7 becomes battle 307. Map ids have to stay below 100, or the sum
                // would run into the ids of the next mode.
                battles.Add(
                    field.At,
                    ("id", (mode.Int("id") * BattlesOfMode) + field.Int("id")),
                    ("battle_mode_id", mode.Text("keyname")),
                    ("battle_field_id", field.Text("keyname")),
                    ("battle_time", mode.Int("battle_time"))
                );
            }
        }

        foreach (Fields mode in modes)
        {
            // Each level from 1 to 20 gets a row with the same timeout; a queue_time of 30 is
            // stored as 30000.
            for (int level = 1; level <= HighestRoomLevel; level++)
            {
                rooms.Add(
                    mode.At,
                    ("battle_mode_id", mode.Text("keyname")),
                    ("room_level", level),
                    ("timeout", mode.Int("queue_time") * 1000)
                );
            }
        }
    }

    /// <summary>
    /// The map's Z coordinate is stored under "y", here as well as in Circles and Flags.
    /// </summary>
    private static string Patrol(BattleField field) =>
        new JsonArray([.. field.PatrolPoints.Select(p => new JsonObject { ["x"] = p.X, ["y"] = p.Z })]).ToJsonString();

    /// <summary>
    /// Circles are numbered from 1 in the order of the map. JsonArray(3) is an array holding the
    /// number 3, not one with three places, so increment_points is stored as [3].
    /// </summary>
    private static string Circles(BattleField field) =>
        new JsonArray([
            .. field.Circles.Select(
                (c, i) =>
                    new JsonObject
                    {
                        ["number"] = i + 1,
                        ["x"] = c.Center.X,
                        ["y"] = c.Center.Z,
                        ["r"] = c.Radius,
                        ["is_disposable"] = false,
                        ["init_owner"] = "",
                        ["increment_points"] = new JsonArray(3),
                        ["total_point"] = 100,
                        ["capturing_score"] = 50,
                    }
            ),
        ]).ToJsonString();

    /// <summary>
    /// South comes before north, so the position in the array tells whose flag it is; keep that
    /// order.
    /// </summary>
    private static string Flags(BattleField field) =>
        new JsonArray([
            .. new[] { BattleField.South, BattleField.North }
                .Select(field.Flag)
                .Select(flag => new JsonObject
                {
                    ["x"] = flag.Center.X,
                    ["y"] = flag.Center.Z,
                    ["r"] = flag.Radius,
                }),
        ]).ToJsonString();

    /// <summary>
    /// Writes one row per grade, side and slot. Grades count from 1 up to and including
    /// field.Grades, whereas slots count from 0, as Index() does.
    /// </summary>
    private static void AddStarts(Table starts, BattleField field, Source at)
    {
        for (int grade = 1; grade <= field.Grades; grade++)
            foreach (int side in (int[])[BattleField.South, BattleField.North])
            foreach ((int slot, StartPoint start) in field.Starts(side, grade).Index())
            {
                // The casts cut any fraction toward zero: 12.7 becomes 12 and -12.7 becomes -12.
                starts.Add(
                    at,
                    ("battle_field_id", field.Key),
                    ("grade", grade),
                    ("side", side),
                    ("slot", slot),
                    ("x", (int)start.Position.X),
                    ("z", (int)start.Position.Z),
                    ("angle", (int)start.Yaw)
                );
            }
    }
}
