using System.Text.Json.Nodes;

namespace Ostrel.Rules.Matches;

/// <summary>What a circle is worth.</summary>
/// <param name="TotalPoint">The capture points that it takes.</param>
/// <param name="ScorePerSecond">For the side that holds it.</param>
/// <param name="CapturingScore">For taking it.</param>
public sealed record CircleRule(int Number, int TotalPoint, int ScorePerSecond = 0, int CapturingScore = 0, long InitOwner = 0)
{
    /// <summary>It can be captured only once.</summary>
    public bool IsDisposable { get; init; }

    /// <summary>Its middle and radius on the map. Without a radius it may be anywhere.</summary>
    public (double X, double Z, double Radius) Place { get; init; }

    public bool IsNear(double x, double z, double margin) =>
        Place.Radius == 0 || Math.Pow(x - Place.X, 2) + Math.Pow(z - Place.Z, 2) <= Math.Pow(Place.Radius + margin, 2);
}

/// <summary>How a match of one mode is won on one map. Sinking every enemy always wins.</summary>
public sealed record MatchRules
{
    /// <summary>For so long the queue keeps the place of a player who has lost his link, and with him his team.</summary>
    public const int SecondsToReturn = 20;

    private const int FlagPoints = 100;

    public IReadOnlyList<CircleRule> Circles { get; init; } = [];

    /// <summary>The score that wins; 0 where none does.</summary>
    public int TotalScore { get; init; }

    public int InitScore { get; init; }

    /// <summary>Each side starts with one circle, and wins by holding both.</summary>
    public bool HasFlags { get; init; }

    /// <summary>Capture points a second for one ship. A second and a third ship each add half of it.</summary>
    public int CaptureRate { get; init; }

    /// <summary>A side gains this for a sunk enemy.</summary>
    public int SinkScore { get; init; }

    /// <summary>A side loses this with each ship.</summary>
    public int LossScore { get; init; }

    /// <summary>When time is up the score counts before the ships afloat, not after them.</summary>
    public bool IsScoreFirst { get; init; }

    /// <summary>Reads a row of the statement SelectMatchRules.</summary>
    public static MatchRules Read(IRow row)
    {
        bool hasFlags = row.GetString("goal") == "flags";
        JsonArray places = Json.Parse(row.GetString(hasFlags ? "flags" : "capture_area")!)!.AsArray();
        return new MatchRules
        {
            HasFlags = hasFlags,
            Circles = hasFlags
                ? [.. places.Select((flag, i) => new CircleRule(i + 1, FlagPoints, InitOwner: i + 1) { Place = ReadPlace(flag!) })]
                : [.. places.Select(circle => ReadCircle(circle!))],
            TotalScore = hasFlags ? 0 : (int)row.GetInt("total_score"),
            InitScore = hasFlags ? 0 : (int)row.GetInt("init_score"),
            CaptureRate = (int)row.GetInt("capture_rate"),
            SinkScore = (int)row.GetInt("sink_score"),
            LossScore = (int)row.GetInt("loss_score"),
            IsScoreFirst = row.GetString("at_time_up") == "score",
        };
    }

    private static CircleRule ReadCircle(JsonNode json) =>
        new(Whole(json["number"]), Whole(json["total_point"]), Whole(json["increment_points"]![0]), Whole(json["capturing_score"]))
        {
            IsDisposable = (bool)json["is_disposable"]!,
            Place = ReadPlace(json),
        };

    private static (double X, double Z, double Radius) ReadPlace(JsonNode json) =>
        ((double)json["x"]!, (double)json["y"]!, (double)json["r"]!);

    private static int Whole(JsonNode? number) => (int)(double)number!;
}
