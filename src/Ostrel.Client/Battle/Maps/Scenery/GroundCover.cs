using System.Numerics;
using Keel;
using static Ostrel.Client.Battle.GradientNoise;

namespace Ostrel.Client.Battle;

/// <summary>Decides what covers each point of the land: sand, grass, woods, snow, paving or lava.</summary>
internal sealed class GroundCover(Relief relief, MapSheet sheet, Climate climate)
{
    private static readonly Color s_snow = new(0.9f, 0.93f, 0.96f),
        s_paving = new(0.5f, 0.49f, 0.46f);

    private readonly Landmass[] _quays = [.. sheet.Land.Where(mass => mass.Form == Landform.Quay)];
    private readonly Landmass[] _craters = [.. sheet.Land.Where(mass => mass.Form == Landform.Cone && climate.HasLava)];
    private readonly MapCircle[] _clearings = [.. sheet.Landmarks.Select(landmark => landmark.Place)];

    /// <param name="Woods">How dense they stand, 0 to 1. Trees grow from a half on.</param>
    /// <param name="Openness">How much of the sky the point sees: 1 on a plain, less in gullies, more on ridges.</param>
    public readonly record struct Cover(Color Color, float Woods, float Lava, float Openness);

    public Cover At(int column, int row)
    {
        Vector2 point = relief.PointAt(column, row);
        float height = relief[column, row];
        if (height <= 0)
            return new Cover(climate.Sand, 0, 0, 1);
        if (height < 2.5f && IsPaved(point))
            return new Cover(s_paving, 0, 0, 1);

        float openness = Math.Clamp(1 + Bulge(column, row, 5) * 0.9f + Bulge(column, row, 16) * 0.9f, 0.35f, 1.25f),
            patches = Layered(point, 46, 3),
            beach = Step(1.5f, 0.8f, height + patches * 0.4f),
            snow = Step(-6, 6, height - climate.SnowLine + patches * 22 + (1 - openness) * 50);
        var color = Color.Mix(climate.Grass, climate.Heath, Math.Clamp(height / 70 - patches * 0.8f + (openness - 1) * 1.5f, 0, 1));
        color = Color.Mix(Color.Mix(color, s_snow, snow), climate.Sand, beach);

        // Woods like gullies, and keep below the snow and off cliffs.
        float woods = climate.Woods + patches * 0.42f + (1 - openness) * 0.7f - height * 0.0012f;
        woods *= (1 - beach) * Step(climate.SnowLine - 10, climate.SnowLine - 50, height) * MathF.Min(climate.Woods * 20, 1);
        woods *= Step(climate.Steep - 0.08f, climate.Steep + 0.06f, relief.NormalAt(column, row).Y) * Uncleared(point);
        float lava = Lava(point);
        return new Cover(color, lava > 0 ? 0 : Math.Clamp(woods, 0, 1), lava, openness);
    }

    /// <summary>How far a point stands above the ground some cells around it, as a slope.</summary>
    private float Bulge(int column, int row, int cells)
    {
        float around = Dry(column - cells, row) + Dry(column + cells, row) + Dry(column, row - cells) + Dry(column, row + cells);
        return (relief[column, row] - around / 4) / (cells * relief.Cell);
    }

    private float Dry(int column, int row) => MathF.Max(relief[column, row], 0);

    private bool IsPaved(Vector2 point)
    {
        foreach (Landmass quay in _quays)
            if (quay.Inland(point) > -1)
                return true;
        return false;
    }

    private float Uncleared(Vector2 point)
    {
        float left = 1;
        foreach (MapCircle clearing in _clearings)
        {
            float away = Vector2.Distance(point, new Vector2(clearing.Center.X, clearing.Center.Z));
            left = MathF.Min(left, 0.4f + 0.6f * Step(clearing.Radius * 0.6f, clearing.Radius * 1.1f, away));
        }
        return left;
    }

    /// <summary>A lake in the crater, and streams that wind down from it and cool.</summary>
    private float Lava(Vector2 point)
    {
        foreach (Landmass cone in _craters)
        {
            Vector2 outwards = point - new Vector2(cone.Heart.Center.X, cone.Heart.Center.Z);
            float away = outwards.Length() / cone.Heart.Radius;
            if (away > 0.9f)
                continue;
            Vector2 bearing = outwards / MathF.Max(outwards.Length(), 1) * 130 + new Vector2(Layered(point, 44, 3) * 20 + 300);
            float stream = Step(0.2f / (1 + away * 5), 0, MathF.Abs(GradientNoise.At(bearing, 62)));
            return MathF.Max(Step(0.12f, 0.08f, away), stream * Step(0.9f, 0.2f, away));
        }
        return 0;
    }
}
