using System.Numerics;

namespace Ostrel.Client.Battle;

/// <summary>The shadows that land throws. The sun stands still during a battle, so they are worked out once.</summary>
internal sealed class LandShadows
{
    private readonly Relief _relief;
    private readonly byte[] _sun;

    /// <summary>Sweeps over the grid away from the sun and carries along the height below which all is in shadow.</summary>
    public LandShadows(Relief relief, Vector3 toSun)
    {
        _relief = relief;
        _sun = new byte[relief.Columns * relief.Rows];
        bool byColumns = MathF.Abs(toSun.X) > MathF.Abs(toSun.Z);
        (float along, float across) = byColumns ? (toSun.X, toSun.Z) : (toSun.Z, toSun.X);
        (int lines, int length) = byColumns ? (relief.Columns, relief.Rows) : (relief.Rows, relief.Columns);
        float steps = MathF.Max(MathF.Abs(along), 1e-3f),
            drop = toSun.Y / steps * relief.Cell,
            drift = MathF.Abs(across) / steps;
        float[] before = new float[length],
            ceiling = new float[length];
        for (int step = 0; step < lines; step++)
        {
            int line = along > 0 ? lines - 1 - step : step;
            for (int i = 0; i < length; i++)
            {
                (int column, int row) = byColumns ? (line, i) : (i, line);
                float ground = MathF.Max(relief[column, row], 0),
                    shadow = float.Lerp(before[i], before[Math.Clamp(i + MathF.Sign(across), 0, length - 1)], drift) - drop;
                ceiling[i] = MathF.Max(ground, shadow);
                _sun[row * relief.Columns + column] = (byte)(255 * GradientNoise.Step(3, 0, shadow - ground));
            }
            (before, ceiling) = (ceiling, before);
        }
    }

    public float SunAt(Vector3 point) =>
        SunAt(
            Math.Clamp((int)((point.X - _relief.Origin.X) / _relief.Cell), 0, _relief.Columns - 1),
            Math.Clamp((int)((point.Z - _relief.Origin.Y) / _relief.Cell), 0, _relief.Rows - 1)
        );

    /// <summary>How much of the sun reaches a grid point, 0 to 1.</summary>
    public float SunAt(int column, int row) => _sun[row * _relief.Columns + column] / 255f;
}
