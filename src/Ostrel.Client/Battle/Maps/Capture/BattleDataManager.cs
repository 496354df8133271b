/*
 * Builds the list of capture areas for the current battle, either from flag nodes in the scene or
 * from a database row, and keeps it in one cached object. In a match, the first read of the
 * circles spawns a view for each area, and the start-up step triggers that read. View and list
 * share the same area objects, so a capture notice that changes an area's owner also changes what
 * its circle draws. Position lookups go through the laid circles, and so find nothing outside a
 * match.
 */
using System.Numerics;
using System.Text.Json.Nodes;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>The capture areas and patrol points of the current battle's map. In a match it lays the circles on the water.</summary>
[Single]
public sealed class BattleDataManager : Component
{
    /// <summary>The capture points of a flag in a sprint race.</summary>
    private const int FlagPoints = 100;

    private CaptureInfo? _captureInfo;

    public static BattleDataManager? Instance => Engine.Current.Singles.Get<BattleDataManager>();

    /// <summary>
    /// Built on first read, then kept. Circles already laid hold on to their old areas when this is
    /// replaced.
    /// </summary>
    public CaptureInfo CurCaptureInfo
    {
        get => _captureInfo ?? InitCaptureInfo();
        set => _captureInfo = value;
    }

    /// <summary>The circles on the water, in the order of the areas. Empty outside a match.</summary>
    public IReadOnlyList<CaptureCircleView> Circles => field ??= BattleManager.IsMatch ? [.. GetCaptureAreaList().Select(Lay)] : [];

    public List<CaptureArea> GetCaptureAreaList() => CurCaptureInfo.CaptureAreaList;

    public CaptureInfo InitCaptureInfo()
    {
        OnlineManager.Battle? battle = OnlineManager.ShareManager().BattleData;
        // The channel's game mode goes before the battle's own. With no battle at all, the table
        // is asked for an empty key.
        return _captureInfo =
            (battle?.GameGo?.Channel?.GameMode ?? battle?.Mode) == "sprint_race" ? FromFlags() : FromTable(battle?.FieldKeyname ?? "");
    }

    /// <summary>The points that robots head for; empty for an unknown map.</summary>
    public List<Vector3> GetBattleAreaBySceneName(string keyName)
    {
        using Orvanta.Db.DbQuery? row = DB.Get().ReadOne(Sql.Client["GetBattleAreaBySceneName"], keyName);
        return [.. Items(row?.GetString("patrol_points")).Select(Point)];
    }

    /// <summary>The circle on the water that holds a point, or null. Where they overlap, the last one counts.</summary>
    public CaptureArea? AreaAt(Vector3 point)
    {
        // Walks backwards so that the later area wins an overlap. Heights are flattened to 0 on
        // both sides, and a point exactly on the edge is outside.
        for (int i = Circles.Count - 1; i >= 0; i--)
            if (Vector3.Distance(point with { Y = 0 }, Circles[i].Area.Position) < Circles[i].Area.Radius)
                return Circles[i].Area;
        return null;
    }

    protected override void OnStarted()
    {
        // Reading the count is what lays the circles. Without any, nothing subscribes.
        if (Circles.Count > 0)
            BattleManager.Current.CaptureChanged.Add(Apply);
    }

    private void Apply(Orvanta.Common.proto.BattleCapture capture)
    {
        // States are matched by area number, not by position in the list; a number without a
        // circle is ignored.
        foreach (Orvanta.Common.proto.CaptureArea state in capture.Area)
        foreach (CaptureCircleView circle in Circles)
        {
            if (circle.Area.Number != state.Number)
                continue;
            (circle.Area.OwnerAlliance, circle.Area.CapturingAlliance) = (state.OWnerAlliance, state.CaptureingAlliance);
            circle.SetProgress(state.Point, state.Increment);
        }
    }

    private CaptureCircleView Lay(CaptureArea area)
    {
        CaptureCircleView circle = Engine.Assets.Template("battle/CaptureCircle")!.Spawn(Node).Need<CaptureCircleView>();
        circle.Show(area);
        return circle;
    }

    private CaptureInfo FromFlags()
    {
        var info = new CaptureInfo();
        for (int side = BattleField.South; side <= BattleField.North; side++)
        {
            // A missing flag node ends the search, so without Flag_A, Flag_B is not looked for; a
            // node that lacks the component is only skipped.
            if (Engine.Scenes.Find(side == BattleField.South ? "Flag_A" : "Flag_B") is not { } node)
                break;
            if (node.Get<Flag>() is not { } flag)
                continue;
            info.CaptureAreaList.Add(
                new CaptureArea
                {
                    Number = side,
                    Position = node.Position with { Y = 0 },
                    Radius = flag.Radius,
                    TotalPoint = FlagPoints,
                    OwnerAlliance = side,
                }
            );
        }
        return info;
    }

    private static CaptureInfo FromTable(string keyName)
    {
        using Orvanta.Db.DbQuery? row = DB.Get().ReadOne(Sql.Client["GetCaptureInfo"], keyName);
        if (row is null)
            return new CaptureInfo();
        var info = new CaptureInfo { TotalScore = (int)row.GetInt("total_score"), InitScore = (int)row.GetInt("init_score") };
        info.CaptureAreaList.AddRange(Items(row.GetString("capture_area")).Select(Area));
        return info;
    }

    /// <summary>
    /// Whole numbers pass through double, so 3.0 is accepted as 3 and 2.9 is cut to 2. A missing
    /// number throws.
    /// </summary>
    private static CaptureArea Area(JsonNode json) =>
        new()
        {
            Number = (int)(double)json["number"]!,
            Position = Point(json),
            Radius = (float)json["r"]!,
            IsDisposable = (bool)json["is_disposable"]!,
            InitOwner = (string)json["init_owner"]!,
            IncrementPoints = [.. json["increment_points"]!.AsArray().Select(points => (int)(double)points!)],
            TotalPoint = (int)(double)json["total_point"]!,
            CapturingScore = (int)(double)json["capturing_score"]!,
        };

    /// <summary>
    /// The table's y is the scene's z: x 120, y 80 becomes (120, 0, 80).
    /// </summary>
    private static Vector3 Point(JsonNode json) => new((float)json["x"]!, 0, (float)json["y"]!);

    /// <summary>
    /// Null or empty text gives no items, and null entries in the array are dropped.
    /// </summary>
    private static IEnumerable<JsonNode> Items(string? json) =>
        string.IsNullOrEmpty(json) ? [] : JsonNode.Parse(json)!.AsArray().OfType<JsonNode>();
}
