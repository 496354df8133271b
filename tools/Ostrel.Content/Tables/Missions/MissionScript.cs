/*
 * Builds the script of a battle from its "on" lines and checks that it can run to its end. Add
 * reads the triggers from word 1 and the verb from word 2, lets Translate make the data, and keeps
 * the step. When all lines are in, Check follows the triggers from step to step, and Records gives
 * the JSON for the battle's row. Ships are looked up in the cast, so their lines must come before
 * the steps that name them.
 */
using System.Numerics;
using System.Text.Json.Nodes;
using Ostrel.Client.Campaigns;
using static Ostrel.Client.Campaigns.PVEActionData.ActionType;
using Angles = Keel.Angles;

namespace Ostrel.Content.Tables.Missions;

/// <summary>Turns the lines <c>on TRIGGERS VERB ... after=SECONDS then=TRIGGER</c> into the records of a battle's script.</summary>
public sealed class MissionScript(string root, string field, MissionCast cast)
{
    /// <summary>
    /// Holds each step twice: the record goes into the table, and the action parsed from it serves
    /// Check.
    /// </summary>
    private readonly List<(Source At, JsonObject Record, PVEActionData Action)> _steps = [];
    /// <summary>
    /// Waves that a "spawn" step has used. Spawn refuses to add one twice, and Check looks for
    /// ships whose wave is not in here.
    /// </summary>
    private readonly HashSet<int> _spawned = [];

    /// <summary>
    /// Call this once: a JSON node can have only one parent, so putting the same records in a
    /// second array would throw.
    /// </summary>
    public JsonArray Records() => [.. _steps.Select(step => step.Record)];

    public void Add(MissionLine line)
    {
        (PVEActionData.ActionType type, JsonNode data) = Translate(line);
        // "a,b" as word 1 gives two start triggers. Without then= the finish trigger is empty,
        // which means that nothing follows.
        var record = new JsonObject
        {
            ["Type"] = $"{type}",
            ["StartTriggers"] = List(line[1].Split(','), trigger => trigger),
            ["FinishTrigger"] = line.Setting("then") ?? "",
            ["Dealy"] = line.Number("after", 0),
            ["ActionData"] = data,
        };
        // until= is asked for only with "hold" and "ceasefire". With another verb it stays unread,
        // and MissionLine.CheckAllRead refuses it.
        if (type is StopAllAiMove or StopAllAiFire && line.Setting("until") is { } end)
            record["EndTrigger"] = end;
        var action = new PVEActionData(record);
        // Made only to see whether the data can be read; a FormatException is then reported at
        // this line.
        _ = action.GetPveAction();
        // Steps of these types raise no finish trigger, so a then= on them would leave the steps
        // behind it waiting for good.
        if (action.FinishTrigger.Length > 0 && type is AddTrap or EnableObject or AddBuff or RemoveBuff or Teleport)
            throw new FormatException($"\"{line[2]}\" never finishes, so nothing can follow it");
        _steps.Add((line.At, record, action));
    }

    /// <summary>Finds steps that can never start, ships that never come, and a script that cannot be won.</summary>
    public void Check(Report report)
    {
        // A battle without a script is valid, and its waves need no spawn step.
        if (_steps.Count == 0)
            return;
        HashSet<string> fired = [PVEBattle.PVEInitScene, PVEBattle.PVEStartTrigger];
        // Each pass adds the finish triggers of the steps that can be reached so far, and one pass
        // for each step is enough for any order. If three chained steps are written last to first,
        // the passes find their triggers one at a time, and the third completes the set.
        foreach ((Source At, JsonObject Record, PVEActionData Action) _ in _steps)
            fired.UnionWith([
                .. _steps.Where(step => step.Action.StartTriggers.Any(fired.Contains)).Select(step => step.Action.FinishTrigger),
            ]);
        // Every trigger of a step must be raised, even though one is enough to start it, so a
        // misspelt second trigger is found too. EndTrigger is null for most steps, and OfType
        // leaves it out.
        foreach ((Source at, _, PVEActionData action) in _steps)
        foreach (string trigger in action.StartTriggers.Append(action.EndTrigger).OfType<string>().Except(fired))
            report.Error(at, $"nothing leads to the trigger \"{trigger}\"");
        foreach (MissionCast.Member ship in cast.Ships.Where(ship => !_spawned.Contains(ship.Wave)))
            report.Error(ship.At, $"wave {ship.Wave} is never spawned");
        // No single line is to blame, so the last step stands for the whole script.
        if (!fired.Contains(PVEBattle.PVEEndTrigger))
            report.Error(_steps[^1].At, $"nothing leads to {PVEBattle.PVEEndTrigger}");
    }

    private static JsonArray List<T>(IEnumerable<T> items, Func<T, JsonNode> write) => [.. items.Select(write)];

    private static JsonArray Point(Vector3 point) => [point.X, point.Y, point.Z];

    /// <summary>
    /// The height is dropped: areas and mines are given by x and z alone.
    /// </summary>
    private static JsonArray Place(Vector3 point) => [point.X, point.Z];

    /// <summary>
    /// The angles a camera at one point needs to look at another.
    /// </summary>
    private static JsonArray Facing(Vector3 from, Vector3 target) => Point(Angles.FromRotation(Angles.LookAlong(target - from)));

    /// <summary>
    /// The camera flies from one place through several points. There may be fewer targets than
    /// points, and then the last target is kept: three points with two targets use targets 0, 1 and
    /// 1.
    /// </summary>
    private static JsonObject Flight(MissionLine line)
    {
        (Vector3 from, Vector3[] points, Vector3[] targets) = (line.Point(line["from"]), line.Points("to"), line.Points("look"));
        return new JsonObject
        {
            ["cameraFromPos"] = Point(from),
            ["cameraFromAngle"] = Facing(from, targets[0]),
            ["targetPos"] = List(points, Point),
            ["lookAtPoints"] = List(points.Index(), point => Point(targets[Math.Min(point.Index, targets.Length - 1)])),
            ["speed"] = List(line["speed"].Split(';'), speed => MissionLine.Number(speed)),
        };
    }

    /// <summary>
    /// Only the arm of the verb runs, so only its words and settings count as read. Some arms do
    /// more than translate: "say" and "notice" add a story line, "spawn" marks its wave. The "hurt"
    /// amount is a percentage of the ship's final durability, so 25 for a ship with 40000 gives
    /// 10000.
    /// </summary>
    private (PVEActionData.ActionType, JsonNode) Translate(MissionLine line) =>
        line[2] switch
        {
            "spawn" => (CreateAIShipsInPVE, Spawn((int)MissionLine.Number(line[3]))),
            "say" => (StoryDialog, $"{cast.AddLine(line.At, line[3], line[4])}"),
            "notice" => (MessageBox, $"{cast.AddLine(line.At, line[3], line[4])}"),
            "orders" => (PVEActionData.ActionType.Task, ""),
            "fly" => (CameraMovie, Flight(line)),
            "view" => (MoveCamera, View(line)),
            "path" => (MovePath, PathName(line[3])),
            "survive" => (StartSurvivalMode, line[3]),
            "wait" => (AddDelayTrigger, line[3]),
            "hold" => (StopAllAiMove, line[3]),
            "ceasefire" => (StopAllAiFire, line[3]),
            "reveal" => (EnableObject, SceneNode(line[3])),
            "reach" => (AddTriggerArea, new JsonObject { ["point"] = Place(line.Point(line["at"])) }),
            "mines" => (AddTrap, new JsonObject { ["postions"] = List(line.Points("at"), Place), ["damage"] = line["damage"] }),
            "sunk" => (KillTargetEnmyShip, $"{cast[line[3]].Id}"),
            "hurt" => (EnmyShipBloodTrgger, OnShip(line, ("blood", cast[line[3]].Durability * MissionLine.Number(line[4]) / 100))),
            "sail" => (AIShipMoveToPoint, OnShip(line, ("position", Point(line.Point(line["at"]))))),
            "put" => (
                Teleport,
                OnShip(line, ("targetPos", Point(line.Point(line["at"]))), ("targetRot", Point(Vector3.UnitY * line.Number("heading", 0))))
            ),
            "buff" => (AddBuff, OnShip(line, ("buffType", line[4]), ("duration", line[5]))),
            "unbuff" => (RemoveBuff, OnShip(line, ("buffType", line[4]))),
            var verb => throw new FormatException($"there is no verb \"{verb}\""),
        };

    /// <summary>
    /// The order matters: a wave is marked only if it has a ship, and Add returns false when it was
    /// marked before.
    /// </summary>
    private string Spawn(int wave) =>
        cast.Ships.Any(ship => ship.Wave == wave) && _spawned.Add(wave)
            ? $"{wave}"
            : throw new FormatException($"wave {wave} has no ship above, or is spawned twice");

    private string PathName(string name) =>
        File.Exists(Path.Combine(root, $"content/Prefabs/CameraMovePath/{name}.tree"))
            ? name
            : throw new FormatException($"there is no camera path \"{name}\"");

    /// <summary>
    /// A node counts as present when its name is the first word of a line in the scene file of the
    /// battle's map.
    /// </summary>
    private string SceneNode(string name) =>
        File.ReadLines(Path.Combine(root, $"content/scenes/{field}.tree")).Any(line => line.Split(' ')[0] == name)
            ? name
            : throw new FormatException($"the scene {field} has no node \"{name}\"");

    /// <summary>
    /// Word 3 is the ship's name in all verbs that use this; the record gets its id.
    /// </summary>
    private JsonObject OnShip(MissionLine line, params (string Key, JsonNode Value)[] members)
    {
        var data = new JsonObject { ["enmyShipId"] = cast[line[3]].Id };
        foreach ((string key, JsonNode value) in members)
            data[key] = value;
        return data;
    }

    /// <summary>
    /// A view is a single stop, so each list has one entry. A speaker as word 3 is optional but
    /// needs the text as word 4; without one the dialog id is 0.
    /// </summary>
    private JsonObject View(MissionLine line)
    {
        Vector3 from = line.Point(line["from"]);
        return new JsonObject
        {
            ["targetPos"] = new JsonArray(Point(from)),
            ["cameraAngles"] = new JsonArray(Facing(from, line.Point(line["look"]))),
            ["delay"] = new JsonArray(line.Number("stay", 4)),
            ["dialogIds"] = new JsonArray(line.Word(3) is { } speaker ? cast.AddLine(line.At, speaker, line[4]) : 0),
        };
    }
}
