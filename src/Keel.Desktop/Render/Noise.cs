namespace Keel.Desktop;

/// <summary>
/// One picture of random patterns that repeats without a seam, for clouds and foam. Red: large soft shapes; green: finer ones;
/// blue: a net of cells; alpha: fine grain.
/// </summary>
internal static unsafe class Noise
{
    private const int Size = 256;

    public static uint NewTexture()
    {
        var pixels = new byte[Size * Size * 4];
        Parallel.For(0, Size, y =>
        {
            for (int x = 0; x < Size; x++)
            {
                float u = (float)x / Size, v = (float)y / Size;
                int at = (y * Size + x) * 4;
                pixels[at] = Byte(Layers(u, v, 4, 6, 11));
                pixels[at + 1] = Byte(Layers(u, v, 12, 4, 23));
                pixels[at + 2] = Byte(Cells(u, v, 9, 5) * 0.65f + Cells(u, v, 23, 7) * 0.35f);
                pixels[at + 3] = Byte(Layers(u, v, 40, 3, 31));
            }
        });
        uint texture = Gl.NewTexture();
        Gl.BindTexture(Gl.Texture2D, texture);
        fixed (byte* first = pixels) Gl.TexImage2D(Gl.Texture2D, 0, Gl.Rgba8, Size, Size, 0, Gl.Rgba, Gl.UnsignedByte, first);
        Gl.GenerateMipmap(Gl.Texture2D);
        Gl.TexParameteri(Gl.Texture2D, Gl.TextureMinFilter, Gl.LinearMipmapLinear);
        Gl.TexParameteri(Gl.Texture2D, Gl.TextureMagFilter, Gl.Linear);
        return texture;
    }

    private static float Layers(float u, float v, int period, int count, int seed)
    {
        float sum = 0, weight = 0.5f, all = 0;
        for (int i = 0; i < count; i++, period *= 2, weight /= 2)
        {
            sum += Smooth(u * period, v * period, period, seed + i) * weight;
            all += weight;
        }
        return Math.Clamp((sum / all - 0.5f) * 1.6f + 0.5f, 0, 1);
    }

    /// <summary>Random slopes at whole places, blended between them.</summary>
    private static float Smooth(float x, float y, int period, int seed)
    {
        int x0 = (int)x, y0 = (int)y;
        float fx = x - x0, fy = y - y0;
        float a = Slope(x0, y0, fx, fy), b = Slope(x0 + 1, y0, fx - 1, fy);
        float c = Slope(x0, y0 + 1, fx, fy - 1), d = Slope(x0 + 1, y0 + 1, fx - 1, fy - 1);
        float sx = fx * fx * fx * (fx * (fx * 6 - 15) + 10), sy = fy * fy * fy * (fy * (fy * 6 - 15) + 10);
        return 0.5f + 0.75f * float.Lerp(float.Lerp(a, b, sx), float.Lerp(c, d, sx), sy);

        float Slope(int cx, int cy, float dx, float dy)
        {
            (float sin, float cos) = MathF.SinCos(Hash(cx % period, cy % period, seed) * 2 * MathF.PI);
            return dx * cos + dy * sin;
        }
    }

    /// <summary>Distance to the nearest of randomly placed points: bright along the borders of their cells.</summary>
    private static float Cells(float u, float v, int period, int seed)
    {
        float x = u * period, y = v * period, nearest = 9;
        int x0 = (int)x, y0 = (int)y;
        for (int cy = y0 - 1; cy <= y0 + 1; cy++)
            for (int cx = x0 - 1; cx <= x0 + 1; cx++)
            {
                int wx = (cx + period) % period, wy = (cy + period) % period;
                float dx = cx + Hash(wx, wy, seed) - x, dy = cy + Hash(wx, wy, seed + 50) - y;
                nearest = MathF.Min(nearest, dx * dx + dy * dy);
            }
        return MathF.Min(1, MathF.Sqrt(nearest));
    }

    private static float Hash(int x, int y, int seed)
    {
        uint h = (uint)(x * 374761393 + y * 668265263 + seed * 1442695041);
        h = (h ^ h >> 13) * 1274126177;
        h = (h ^ h >> 16) * 2246822519;
        return (h >> 8) / 16777216f;
    }

    private static byte Byte(float value) => (byte)(Math.Clamp(value, 0, 1) * 255 + 0.5f);
}
