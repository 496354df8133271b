using System.Globalization;
using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <param name="Yaw">The heading in degrees.</param>
public readonly record struct StartPoint(Vector3 Position, float Yaw);

public readonly record struct MapCircle(Vector3 Center, float Radius);

/// <summary>A row of <c>battle_fields.tsv</c>: a map's size and the places on it that matter to a battle.</summary>
public sealed class BattleField
{
    /// <summary>The sides have the numbers of their alliances.</summary>
    public const int South = 1,
        North = 2;

    public const int ShipsPerSide = 12;

    private const int ShipsAbreast = 6;
    private const float ShipSpacing = 40,
        FlagDistance = 330,
        FlagRadius = 70;

    private readonly float[] _startDistances;

    private BattleField(Dictionary<string, string> row, float[] startDistances)
    {
        _startDistances = startDistances;
        Key = row["keyname"];
        Size = new Vector2(Number(row["range_x"]), Number(row["range_z"]));
        Circles = [.. Points(row["circles"], 3).Select(p => new MapCircle(Center + new Vector3(p[0], 0, p[1]), p[2]))];
        PatrolPoints = [.. Points(row["patrol"], 2).Select(p => Center + new Vector3(p[0], 0, p[1]))];
    }

    public string Key { get; }

    /// <summary>The map reaches from the origin to this x and z.</summary>
    public Vector2 Size { get; }

    public Vector3 Center => new(Size.X / 2, 0, Size.Y / 2);

    public IReadOnlyList<MapCircle> Circles { get; }

    public IReadOnlyList<Vector3> PatrolPoints { get; }

    /// <summary>The highest ship grade that has start points of its own.</summary>
    public int Grades => _startDistances.Length;

    /// <summary>Reads the table's source, so that a map can be shown and checked without the database.</summary>
    public static IEnumerable<BattleField> ReadAll(ContentFiles content)
    {
        float[] distances = [.. Rows(content, "battle_starts").Select(row => Number(row["distance"]))];
        return Rows(content, "battle_fields").Select(row => new BattleField(row, distances));
    }

    public static BattleField? Find(ContentFiles content, string key) =>
        ReadAll(content).FirstOrDefault(field => field.Key.Equals(key, StringComparison.OrdinalIgnoreCase));

    /// <summary>Two rows that face the enemy. Each fills from the middle outwards, so a small team starts together.</summary>
    public StartPoint[] Starts(int side, int grade)
    {
        float front = _startDistances[Math.Clamp(grade, 1, Grades) - 1] / 2;
        return [.. Enumerable.Range(0, ShipsPerSide).Select(Start)];

        StartPoint Start(int slot)
        {
            (int row, int place) = Math.DivRem(slot, ShipsAbreast);
            float across = (place / 2 + 0.5f) * (place % 2 == 0 ? -ShipSpacing : ShipSpacing);
            return new StartPoint(OnSide(side, across, front + row * ShipSpacing), side == South ? 0 : 180);
        }
    }

    /// <summary>The flag that a side defends in a sprint race.</summary>
    public MapCircle Flag(int side) => new(OnSide(side, 0, FlagDistance), FlagRadius);

    private Vector3 OnSide(int side, float across, float back) => Center + new Vector3(across, 0, -back) * (side == South ? 1 : -1);

    private static IEnumerable<Dictionary<string, string>> Rows(ContentFiles content, string table)
    {
        string text = content.Find($"tables/{table}", ".tsv")?.ReadText() ?? throw new FileNotFoundException($"{table}.tsv is missing");
        string[][] lines = [.. text.Split('\n', StringSplitOptions.TrimEntries).Where(IsRow).Select(line => line.Split('\t'))];
        return lines.Skip(1).Select(cells => lines[0].Select(header => header.Split(':')[0]).Zip(cells).ToDictionary());

        static bool IsRow(string line) => line.Length > 0 && line[0] != '#';
    }

    private static IEnumerable<float[]> Points(string cell, int numbers) =>
        cell.Split(';')
            .Select(point => point.Split(',').Select(Number).ToArray())
            .Select(point => point.Length == numbers ? point : throw new FormatException($"{cell}: each place needs {numbers} numbers"));

    private static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);
}
