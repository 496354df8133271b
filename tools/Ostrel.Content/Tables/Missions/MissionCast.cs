/*
 * Writes the ships and story lines of one battle and hands out their ids. MissionCompiler calls
 * AddShip and AddLine as it meets the lines of the file; MissionScript then finds ships by name
 * through the indexer and adds lines of its own. Ids follow from how many ships or lines came
 * before, so the order of the file decides them. A ship can be named only after its own line has
 * been read.
 */
using Ostrel.Client.Campaigns;
using Ostrel.Content.Tables.Ships;

namespace Ostrel.Content.Tables.Missions;

/// <summary>Adds the ships and the story lines of one battle to the tables, and knows their ids.</summary>
/// <param name="merchants">The ships that only lend their looks.</param>
public sealed class MissionCast(
    Dataset data,
    int battleId,
    bool isHard,
    List<(Ship Ship, Values Values)> types,
    IReadOnlyCollection<string> merchants,
    PropertyBook properties
)
{
    /// <summary>
    /// Battle 12 numbers its ships 1201, 1202 and so on, and the robot of ship 1203 is 1001203. A
    /// battle has room for 100 ships and 100 lines: the 101st would be 1301, the first id of battle
    /// 13. Ships and lines may share a number because they are in different tables.
    /// </summary>
    private const int IdsForABattle = 100,
        FirstRobotId = 1_000_000;

    /// <summary>Enemies of a hard battle have this much more of the hull and the fire that their line gives them.</summary>
    private const double HardFactor = 1.1;

    private readonly Dictionary<string, Member> _ships = [];
    /// <summary>
    /// Counts the lines of both AddLine methods and gives each its id and its sort, so lines sort
    /// in the order they were added.
    /// </summary>
    private int _lines;

    public IEnumerable<Member> Ships => _ships.Values;

    /// <summary>
    /// The FormatException is caught by MissionCompiler.Compile, which reports it at the line that
    /// used the name.
    /// </summary>
    public Member this[string name] => _ships.GetValueOrDefault(name) ?? throw new FormatException($"there is no ship \"{name}\" above");

    public void AddShip(MissionLine line)
    {
        // Words of a mission file cannot hold spaces, so "_" stands for one. "/" parts an easy
        // type from a hard one: "A_B/C" means "A B" in a normal battle and "C" in a hard one, and
        // a single type serves both.
        string[] choices = line["type"].Replace('_', ' ').Split('/');
        string key = isHard ? choices[^1] : choices[0];
        // Find gives a default tuple when nothing matches; its null Ship fails the pattern.
        if (types.Find(known => known.Ship.Key == key) is not ({ } type, var values))
            throw new FormatException($"there is no ship type \"{key}\"");
        // Turns percent into a factor. An enemy with hull=150 gets 1.5 times the hull of its type,
        // or 1.65 times in a hard battle. Bosses are raised as well, allies are not.
        double share = (isHard && line.Kind != "ally" ? HardFactor : 1) / 100;
        (double hull, double fire) = (line.Number("hull", 100) * share, line.Number("fire", 100) * share);
        // Without planes= the aircraft follow the percentage of the hull.
        double planes = line.Number("planes", line.Number("hull", 100)) * share;
        var ship = new Member(
            (battleId * IdsForABattle) + _ships.Count + 1,
            (int)MissionLine.Number(line["wave"]),
            Math.Round(values["durability"] * hull),
            line.At
        );
        // The name is claimed before any row is written, so a second ship of that name leaves
        // nothing in the tables.
        if (!_ships.TryAdd(line[1], ship))
            throw new FormatException($"the ship \"{line[1]}\" is there twice");

        // Only the values that the line can change are listed: damage, plane hulls and durability.
        // The filter does not match plain "durability", so the rounded figure appended here is its
        // only entry.
        IEnumerable<(string, double)> changed = values
            .Where(value => IsDamage(value.Key) || IsPlaneHull(value.Key))
            .Select(value => (value.Key, value.Value * (IsPlaneHull(value.Key) ? planes : fire)))
            .Append(("durability", ship.Durability));
        string looks = line.Setting("looks") ?? "";
        if (looks.Length > 0 && !merchants.Contains(looks))
            throw new FormatException($"there is no merchant ship \"{looks}\"");
        System.Numerics.Vector3 at = line.Point(line["at"]);
        // AddRobot runs while the cells are being gathered, so the robot's rows are written before
        // the wave that points to it. Casting cuts off the fraction of a coordinate.
        data["pve_battle_wave"]
            .Add(
                line.At,
                ("id", ship.Id),
                ("battle_id", battleId),
                ("wave", ship.Wave),
                ("robot_ship_id", AddRobot(ship, type, changed)),
                ("name", line.Setting("name") ?? $"ship_{type.Key}"),
                ("nation_id", type.Nation),
                ("role", line.Kind),
                ("model", looks),
                ("location_x", (int)at.X),
                ("location_z", (int)at.Z),
                ("angle", (int)line.Number("heading", 180)),
                ("radius", (int)line.Number("scatter", 0))
            );
    }

    /// <returns>The line's id.</returns>
    public int AddLine(Source at, StoryDialogType moment, int wave, string speaker, string text)
    {
        int id = (battleId * IdsForABattle) + ++_lines;
        data["pve_dialog"]
            .Add(
                at,
                ("id", id),
                ("battle_id", battleId),
                ("type", moment),
                ("wave", wave),
                ("sort", _lines),
                ("npc_name", speaker),
                ("align", "left"),
                ("text", text),
                ("speaker", $"speaker_{speaker}")
            );
        return id;
    }

    /// <summary>A line for a script. As the only line of a wave that never comes, it is in no chain and leaves the clock running.</summary>
    public int AddLine(Source at, string speaker, string text) =>
        AddLine(at, StoryDialogType.wave_start, IdsForABattle + _lines, speaker, text);

    /// <summary>
    /// What the fire percentage scales: besides damage also its deviation and the chances of
    /// setting fire.
    /// </summary>
    private static bool IsDamage(string property) =>
        property.EndsWith("_damage", StringComparison.Ordinal)
        || property.EndsWith("_damage_deviation", StringComparison.Ordinal)
        || property.EndsWith("_make_fire_probability", StringComparison.Ordinal)
        || property == "bomber_fire_probability";

    private static bool IsPlaneHull(string property) => property.EndsWith("_airplane_durability", StringComparison.Ordinal);

    /// <summary>
    /// Bases a robot on the ship type and stores the changed properties beside it, one row each.
    /// Its id is derived from the ship's, so it needs no counter.
    /// </summary>
    private int AddRobot(Member ship, Ship type, IEnumerable<(string, double)> changed)
    {
        int id = FirstRobotId + ship.Id;
        data["robot_ship"].Add(ship.At, ("id", id), ("template_robot_ship_id", type.Id), ("pi_ship_id", type.Id));
        foreach ((string property, double value) in changed)
            data["robot_ship_property"]
                .Add(
                    ship.At,
                    ("robot_ship_id", id),
                    ("ship_property_id", properties.IdOf(ship.At, property)),
                    ("value", PropertyBook.Format(value))
                );
        return id;
    }

    /// <summary>
    /// Durability is the final figure after percentage and hard factor; the script's "hurt" takes
    /// its share from it.
    /// </summary>
    public sealed record Member(int Id, int Wave, double Durability, Source At);
}
