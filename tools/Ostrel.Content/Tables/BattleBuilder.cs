using System.Globalization;
using System.Text.Json.Nodes;

namespace Ostrel.Content.Tables;

/// <summary>Makes the tables of sea maps and of the battles on them.</summary>
public static class BattleBuilder
{
    /// <summary>The id of a battle is its mode's times this plus its map's.</summary>
    private const int BattlesOfMode = 100;

    private const int HighestRoomLevel = 20;
    private const int ScoreToWin = 1000;

    public static void Build(Dataset data, Report report)
    {
        var source = data.Take("battle_fields");
        var fields = data.Add(
            Table.Define(
                "battle_field",
                "id:id keyname:key i18n_name:label range_x:int range_z:int patrol_points:json"
                    + " total_score:int init_score:int capture_area:json"
            )
        );
        var battles = data.Add(Table.Define("battle", "id:id battle_mode_id:>battle_mode battle_field_id:>battle_field battle_time:int"));
        var rooms = data.Add(Table.Define("battle_mode_room_level", "battle_mode_id:>battle_mode room_level:int timeout:int"));
        var allModes = data["battle_mode"].Rows.Select(r => new Fields(data["battle_mode"], r, report));
        var modes = allModes.Where(m => m.Int("battle_time") > 0).ToArray();
        foreach (var field in source.Rows.Select(r => new Fields(source, r, report)))
        {
            fields.Add(
                field.At,
                ("id", field.Int("id")),
                ("keyname", field.Text("keyname")),
                ("i18n_name", $"field_{field.Text("keyname")}"),
                ("range_x", field.Int("range_x")),
                ("range_z", field.Int("range_z")),
                ("patrol_points", Patrol(field)),
                ("total_score", ScoreToWin),
                ("init_score", 0),
                ("capture_area", Circles(field))
            );
            if (field.Int("pvp") == 0)
                continue;
            foreach (var mode in modes)
            {
                battles.Add(
                    field.At,
                    ("id", (mode.Int("id") * BattlesOfMode) + field.Int("id")),
                    ("battle_mode_id", mode.Text("keyname")),
                    ("battle_field_id", field.Text("keyname")),
                    ("battle_time", mode.Int("battle_time"))
                );
            }
        }

        foreach (var mode in modes)
        {
            for (var level = 1; level <= HighestRoomLevel; level++)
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

    private static string Patrol(Fields field) =>
        new JsonArray([.. Points(field, "patrol").Select(p => new JsonObject { ["x"] = p[0], ["y"] = p[1] })]).ToJsonString();

    private static string Circles(Fields field) =>
        new JsonArray([
            .. Points(field, "circles")
                .Select(
                    (c, i) =>
                        new JsonObject
                        {
                            ["number"] = i + 1,
                            ["x"] = c[0],
                            ["y"] = c[1],
                            ["r"] = c[2],
                            ["is_disposable"] = false,
                            ["init_owner"] = "",
                            ["increment_points"] = new JsonArray(3),
                            ["total_point"] = 100,
                            ["capturing_score"] = 50,
                        }
                ),
        ]).ToJsonString();

    private static IEnumerable<int[]> Points(Fields field, string column) =>
        field.Text(column).Split("; ").Select(p => p.Split(',').Select(n => Number(field.At, n)).ToArray());

    private static int Number(Source at, string text) =>
        int.TryParse(text, CultureInfo.InvariantCulture, out var number)
            ? number
            : throw new ContentException(at, $"\"{text}\" is no whole number");
}
