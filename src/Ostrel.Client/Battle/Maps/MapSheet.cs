using System.Globalization;
using System.Numerics;
using Ostrel.Client.Models;

namespace Ostrel.Client.Battle;

/// <summary>What stands on a map to be looked at. A sheet's line starts with one of these words.</summary>
public enum LandmarkKind
{
    Lighthouse,
    Town,
    Fort,
    Docks,
    Mast,
    Wreck,
}

public readonly record struct Landmark(LandmarkKind Kind, MapCircle Place, float Yaw);

/// <summary>A file of <c>content/maps</c>: a map's climate, land and landmarks. docs/maps.md explains how it is written.</summary>
public sealed class MapSheet
{
    private readonly List<Landmass> _land = [];
    private readonly List<Landmark> _landmarks = [];
    private readonly List<MapCircle> _scripted = [];

    /// <param name="center">The point that the sheet's coordinates are measured from.</param>
    /// <exception cref="FormatException">A line is wrong; the message starts with its file and number.</exception>
    public MapSheet(string text, string file, Vector3 center)
    {
        ModelText? climate = null;
        foreach (ModelText line in ModelText.Parse(text, file))
        {
            if (line.Word == "climate")
            {
                climate = line;
                continue;
            }
            MapCircle[] circles = [.. line.Names.Where(name => name is not ("twin" or "mirror")).Select(name => Circle(name, line))];
            if (circles.Length == 0)
                throw new FormatException($"{line.Place}: {line.Word} has no place");
            Add(line, circles, center, Vector3.One);
            if (line.Has("twin"))
                Add(line, circles, center, new Vector3(-1, 1, -1));
            if (line.Has("mirror"))
                Add(line, circles, center, new Vector3(1, 1, -1));
        }
        Climate = climate ?? throw new FormatException($"{file}:1: the map has no climate");
    }

    /// <summary>The line that names the climate.</summary>
    public ModelText Climate { get; }

    public IReadOnlyList<Landmass> Land => _land;

    public IReadOnlyList<Landmark> Landmarks => _landmarks;

    /// <summary>Where scripts put ships or send them: the content check wants open water there.</summary>
    public IReadOnlyList<MapCircle> ScriptedPlaces => _scripted;

    /// <param name="flip">Multiplies the written coordinates, which makes the copy for the other side.</param>
    private void Add(ModelText line, MapCircle[] written, Vector3 center, Vector3 flip)
    {
        MapCircle[] circles = [.. written.Select(circle => circle with { Center = center + circle.Center * flip })];
        float yaw = flip.X * flip.Z * line.Number("yaw") + (flip.Z < 0 ? 180 : 0);
        if (line.Word == "scripted")
            _scripted.AddRange(circles);
        else if (line.Word == "rocks")
            _land.AddRange(circles.SelectMany(area => Scatter(line, area, flip)));
        else if (Enum.TryParse(line.Word, ignoreCase: true, out Landform form))
            _land.Add(Mass(line, form, circles, line.Number("height", form is Landform.Flat or Landform.Quay ? 1 : 30)));
        else if (Enum.TryParse(line.Word, ignoreCase: true, out LandmarkKind kind))
            AddLandmarks(kind, circles, yaw);
        else
            throw new FormatException($"{line.Place}: unknown word {line.Word}");
    }

    private void AddLandmarks(LandmarkKind kind, MapCircle[] places, float yaw)
    {
        _landmarks.AddRange(places.Select(place => new Landmark(kind, place, yaw)));
        // These may stand in the water: a bank below them keeps ships from sailing through.
        if (kind is LandmarkKind.Wreck or LandmarkKind.Lighthouse)
            _land.AddRange(places.Select(place => new Landmass(Landform.Flat, [place with { Radius = 6 }], height: 0, shallows: 20)));
    }

    private static IEnumerable<Landmass> Scatter(ModelText line, MapCircle area, Vector3 flip)
    {
        if (!Enum.TryParse(line.Text("form", "stack"), ignoreCase: true, out Landform form))
            throw new FormatException($"{line.Place}: unknown form {line.Text("form")}");
        int count = (int)line.Number("count", 4),
            seed = (int)area.Radius * 31 + count;
        for (int i = 0; i < count; i++)
        {
            // A sunflower's spiral spreads them evenly; the first and largest stands near the middle.
            (float sin, float cos) = MathF.SinCos(seed + i * 2.4f + GradientNoise.Chance(seed, i) * 0.8f);
            Vector3 offset = new Vector3(sin, 0, cos) * area.Radius * MathF.Sqrt((i + 0.2f) / count);
            float scale = (1 - 0.5f * i / count) * (0.75f + 0.25f * GradientNoise.Chance(i, seed));
            var rock = new MapCircle(area.Center + offset * flip, MathF.Max(line.Number("size", 9) * scale, 4.5f));
            yield return Mass(line, form, [rock], line.Number("height", 12) * scale);
        }
    }

    private static Landmass Mass(ModelText line, Landform form, MapCircle[] spine, float height)
    {
        float usual = form switch
        {
            Landform.Flat or Landform.Shoal => 50,
            Landform.Hills => 34,
            Landform.Quay => 8,
            _ => 18,
        };
        return new Landmass(form, spine, height, line.Number("shallows", usual));
    }

    private static MapCircle Circle(string text, ModelText line)
    {
        float[] numbers = [.. text.Split(',').Select(n => float.TryParse(n, CultureInfo.InvariantCulture, out float x) ? x : float.NaN)];
        if (numbers.Length is not (2 or 3) || !numbers.All(float.IsFinite) || numbers is [_, _, <= 0])
            throw new FormatException($"{line.Place}: {text} is not x,z or x,z,radius");
        return new MapCircle(new Vector3(numbers[0], 0, numbers[1]), numbers.Length == 3 ? numbers[2] : 10);
    }
}
