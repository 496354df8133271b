/*
 * Samples the land masses once, in the constructor, into two row-major arrays: the highest ground
 * and the strongest shallows at each grid point. Rows are filled in parallel, and a row's task
 * writes only to its own stretch of the arrays, so no locks are needed. Later reads go through
 * Index, which clamps to the edge, so callers may ask for neighbours outside the grid.
 */
using System.Numerics;

namespace Ostrel.Client.Battle;

/// <summary>A map's land, sampled on a grid. Columns run east, rows north.</summary>
public sealed class Relief
{
    /// <summary>
    /// -24 * 0.4 = -9.6, the depth that the seabed's slope reaches at Influence from a shore, so
    /// land fades into the floor without a step.
    /// </summary>
    public const float SeaFloor = -Landmass.Influence * Landmass.SeabedSlope;

    private readonly float[] _heights,
        _shallows;

    /// <param name="margin">How far the grid reaches beyond each edge of the map.</param>
    public Relief(IEnumerable<Landmass> land, Vector2 size, float cell, float margin)
    {
        (Cell, Origin) = (cell, new Vector2(-margin));
        // One more point than cells: 1000 units with a margin of 10 and cells of 5 give 204 cells
        // and 205 columns.
        Columns = (int)MathF.Ceiling((size.X + 2 * margin) / cell) + 1;
        Rows = (int)MathF.Ceiling((size.Y + 2 * margin) / cell) + 1;
        _heights = new float[Columns * Rows];
        _shallows = new float[Columns * Rows];
        // This has to come before the rows are filled, because Add only ever raises a height.
        Array.Fill(_heights, SeaFloor);
        Landmass[] all = [.. land];
        Parallel.For(0, Rows, row => FillRow(row, all));
    }

    public float Cell { get; }

    public Vector2 Origin { get; }

    public int Columns { get; }

    public int Rows { get; }

    /// <summary>The height at a grid point; beyond the grid that of its edge.</summary>
    public float this[int column, int row] => _heights[Index(column, row)];

    /// <summary>1 at a shore, falling to 0 in deep water.</summary>
    public float Shallowness(int column, int row) => _shallows[Index(column, row)];

    public Vector2 PointAt(int column, int row) => Origin + new Vector2(column, row) * Cell;

    public Vector3 NormalAt(int column, int row) =>
        Vector3.Normalize(
            new Vector3(this[column - 1, row] - this[column + 1, row], 2 * Cell, this[column, row - 1] - this[column, row + 1])
        );

    public float HeightAt(float x, float z)
    {
        float u = (x - Origin.X) / Cell,
            v = (z - Origin.Y) / Cell;
        int column = (int)MathF.Floor(u),
            row = (int)MathF.Floor(v);
        // Outside the grid both samples clamp to the same edge point, so the weights, which may be
        // large there, cancel out.
        return float.Lerp(
            float.Lerp(this[column, row], this[column + 1, row], u - column),
            float.Lerp(this[column, row + 1], this[column + 1, row + 1], u - column),
            v - row
        );
    }

    private int Index(int column, int row) => Math.Clamp(row, 0, Rows - 1) * Columns + Math.Clamp(column, 0, Columns - 1);

    private void FillRow(int row, Landmass[] land)
    {
        float z = PointAt(0, row).Y;
        foreach (Landmass mass in land)
        {
            if (z < mass.Min.Y || z > mass.Max.Y)
                continue;
            int first = Math.Max((int)((mass.Min.X - Origin.X) / Cell), 0),
                last = Math.Min((int)((mass.Max.X - Origin.X) / Cell), Columns - 1);
            for (int column = first; column <= last; column++)
                Add(mass, PointAt(column, row), row * Columns + column);
        }
    }

    private void Add(Landmass mass, Vector2 point, int index)
    {
        float inland = mass.Inland(point);
        if (inland > -mass.Shallows * 1.4f)
        {
            // With shallows of 20 and noise of 0, a point 5 off the shore gets 1 - 5 / 20 = 0.75.
            // With shallows of 0 only points on land get here, and the infinite quotient clamps to
            // 1.
            float width = mass.Shallows * (1 + 0.4f * GradientNoise.At(point, 60)),
                most = mass.Form == Landform.Shoal ? 0.62f + 0.2f * GradientNoise.Layered(point, 50, 3) : 1;
            _shallows[index] = MathF.Max(_shallows[index], Math.Clamp(1 + inland / width, 0, 1) * most);
        }
        if (mass.Form != Landform.Shoal)
            _heights[index] = MathF.Max(_heights[index], mass.HeightAt(point, inland));
    }
}
