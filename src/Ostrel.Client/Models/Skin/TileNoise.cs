using Keel;

namespace Ostrel.Client.Models;

/// <summary>Smooth noise from 0 to 1 on a square that fits itself at all edges.</summary>
internal sealed class TileNoise
{
    private readonly float[] _values = new float[64 * 64];

    public TileNoise(int seed)
    {
        var random = new Random(seed);
        for (int i = 0; i < _values.Length; i++)
            _values[i] = random.NextSingle();
    }

    /// <param name="u">Place, 0..1 from edge to edge.</param>
    /// <param name="v">Likewise.</param>
    /// <param name="cellsU">How many cells go from edge to edge, at most 64.</param>
    /// <param name="cellsV">Likewise.</param>
    public float At(float u, float v, int cellsU, int cellsV)
    {
        float x = u * cellsU,
            y = v * cellsV;
        int x0 = (int)MathF.Floor(x),
            y0 = (int)MathF.Floor(y);
        float fx = Smoothing.SmoothStep(x - x0),
            fy = Smoothing.SmoothStep(y - y0);
        float top = Lerp(Value(x0, y0), Value(x0 + 1, y0), fx),
            bottom = Lerp(Value(x0, y0 + 1), Value(x0 + 1, y0 + 1), fx);
        return Lerp(top, bottom, fy);

        float Value(int cx, int cy) => _values[Wrap(cy, cellsV) * 64 + Wrap(cx, cellsU)];
    }

    private static int Wrap(int i, int count) => (i % count + count) % count;

    private static float Lerp(float a, float b, float t) => a + (b - a) * t;
}
