/*
 * Computes tiling random patterns on the processor, from a hash of whole-numbered grid cells.
 * NewTexture fills each channel through Value and then replaces the values by their ranks, which
 * evens out their spread. Layers sums blended slopes at ever finer scales, Threads and Heads
 * measure distances to scattered points, and Net mixes the first two. Nothing is stored between
 * calls, so the functions may run on many threads at once, as they do here and for the particle
 * atlas.
 */
namespace Keel.Desktop;

/// <summary>
/// One picture of random patterns that repeats without a seam, for clouds and foam. Red: large soft shapes; green: finer ones;
/// blue: a net of foam; alpha: fine grain. Of every value from 0 to 1 there is equally much, so that a threshold of 0.7 covers 30 %.
/// </summary>
internal static unsafe class Noise
{
    private const int Size = 512;

    public static uint NewTexture()
    {
        byte[] pixels = new byte[Size * Size * 4];
        // Each channel writes only its own byte of a pixel, so the four can run side by side
        // without a lock.
        Parallel.For(
            0,
            4,
            channel =>
            {
                float[] values = new float[Size * Size];
                int[] places = new int[Size * Size];
                Parallel.For(
                    0,
                    Size,
                    y =>
                    {
                        for (int x = 0; x < Size; x++)
                        {
                            int at = y * Size + x;
                            places[at] = at;
                            values[at] = Value(channel, (float)x / Size, (float)y / Size);
                        }
                    }
                );
                Array.Sort(values, places);
                // With 512 * 512 = 262144 places, each byte value is given to exactly 1024 pixels:
                // ranks 0 to 1023 become 0, and rank 131072 becomes 128.
                for (int rank = 0; rank < places.Length; rank++)
                    pixels[places[rank] * 4 + channel] = (byte)((long)rank * 256 / places.Length);
            }
        );
        uint texture = Gl.NewTexture();
        Gl.BindTexture(Gl.Texture2D, texture);
        fixed (byte* first = pixels)
            Gl.TexImage2D(Gl.Texture2D, 0, Gl.Rgba8, Size, Size, 0, Gl.Rgba, Gl.UnsignedByte, first);
        Gl.GenerateMipmap(Gl.Texture2D);
        Gl.TexParameteri(Gl.Texture2D, Gl.TextureMinFilter, Gl.LinearMipmapLinear);
        Gl.TexParameteri(Gl.Texture2D, Gl.TextureMagFilter, Gl.Linear);
        return texture;
    }

    /// <summary>
    /// The periods are whole numbers, so the right edge meets the left. Channel 0 goes from 4 cells
    /// across to 256, channel 3 from 40 to 320.
    /// </summary>
    private static float Value(int channel, float u, float v) =>
        channel switch
        {
            0 => Layers(u, v, 4, 7, 11),
            1 => Layers(u, v, 12, 5, 23),
            2 => Net(u, v),
            _ => Layers(u, v, 40, 4, 31),
        };

    /// <summary>Bubbles of several sizes between threads of foam, pulled out of shape.</summary>
    public static float Net(float u, float v)
    {
        // The shift is at most about 0.04 either way, so x and y can fall slightly below 0;
        // Threads allows for that.
        float x = u + (Layers(u, v, 6, 3, 41) - 0.5f) * 0.07f,
            y = v + (Layers(u, v, 6, 3, 47) - 0.5f) * 0.07f;
        // The weights add up to 1.27, so the sum can exceed 1. NewTexture uses only its rank, and
        // the particle atlas scales and clamps it.
        return Threads(x, y, 8, 5) * 0.42f + Threads(x, y, 19, 7) * 0.3f + Threads(x, y, 43, 9) * 0.2f + Layers(u, v, 5, 4, 53) * 0.35f;
    }

    /// <summary>
    /// Each layer has twice the cells and half the weight of the one before. Dividing by the sum of
    /// the weights keeps the middle at 0.5 for any count: two layers give (0.5 a + 0.25 b) / 0.75.
    /// </summary>
    public static float Layers(float u, float v, int period, int count, int seed)
    {
        float sum = 0,
            weight = 0.5f,
            all = 0;
        for (int i = 0; i < count; i++, period *= 2, weight /= 2)
        {
            sum += Smooth(u * period, v * period, period, seed + i) * weight;
            all += weight;
        }
        return sum / all;
    }

    /// <summary>Random slopes at whole places, blended between them.</summary>
    private static float Smooth(float x, float y, int period, int seed)
    {
        int x0 = (int)x,
            y0 = (int)y;
        float fx = x - x0,
            fy = y - y0;
        float a = Slope(x0, y0, fx, fy),
            b = Slope(x0 + 1, y0, fx - 1, fy);
        float c = Slope(x0, y0 + 1, fx, fy - 1),
            d = Slope(x0 + 1, y0 + 1, fx - 1, fy - 1);
        // This curve runs from 0 to 1 and is flat at both ends, so no crease shows where two cells
        // meet.
        float sx = fx * fx * fx * (fx * (fx * 6 - 15) + 10),
            sy = fy * fy * fy * (fy * (fy * 6 - 15) + 10);
        return 0.5f + 0.75f * float.Lerp(float.Lerp(a, b, sx), float.Lerp(c, d, sx), sy);

        // The remainder closes the seam: with a period of 4, column 4 takes the slope of column 0.
        float Slope(int cx, int cy, float dx, float dy)
        {
            (float sin, float cos) = MathF.SinCos(Hash(cx % period, cy % period, seed) * 2 * MathF.PI);
            return dx * cos + dy * sin;
        }
    }

    /// <summary>Bright where two of some randomly placed points are equally near: along the borders of their cells.</summary>
    private static float Threads(float u, float v, int period, int seed)
    {
        // One whole period is added, which leaves the pattern as it is but keeps the cells from
        // going negative: with a period of 8, u = -0.03 becomes 7.76 and the cells are 6 to 8.
        float x = (u + 1) * period,
            y = (v + 1) * period,
            nearest = 9,
            second = 9;
        int x0 = (int)x,
            y0 = (int)y;
        for (int cy = y0 - 1; cy <= y0 + 1; cy++)
        for (int cx = x0 - 1; cx <= x0 + 1; cx++)
        {
            int wx = cx % period,
                wy = cy % period;
            float dx = cx + Hash(wx, wy, seed) - x,
                dy = cy + Hash(wx, wy, seed + 50) - y,
                distance = dx * dx + dy * dy;
            if (distance < nearest)
                (nearest, second) = (distance, nearest);
            else
                second = MathF.Min(second, distance);
        }
        // On a border both distances are equal, which gives 1; a difference of 0.56 of a cell or
        // more gives 0.
        return 1 - MathF.Min((MathF.Sqrt(second) - MathF.Sqrt(nearest)) * 1.8f, 1);
    }

    /// <summary>Round heads, 1 in the middle of each, that meet in sharp folds.</summary>
    public static float Heads(float u, float v, int period, int seed)
    {
        float x = u * period,
            y = v * period,
            nearest = 1;
        int x0 = (int)x,
            y0 = (int)y;
        for (int cy = y0 - 1; cy <= y0 + 1; cy++)
        for (int cx = x0 - 1; cx <= x0 + 1; cx++)
        {
            float dx = cx + Hash(cx, cy, seed) - x,
                dy = cy + Hash(cx, cy, seed + 50) - y;
            // The last term lowers each head by an amount of its own, so their tops lie between
            // 0.65 and 1. Cells aren't wrapped here, so unlike the others this pattern doesn't
            // repeat.
            nearest = MathF.Min(nearest, dx * dx + dy * dy + Hash(cx, cy, seed + 90) * 0.35f);
        }
        return 1 - nearest;
    }

    private static float Hash(int x, int y, int seed)
    {
        // The products are meant to overflow and wrap around; equal inputs give equal results.
        uint h = (uint)(x * 374761393 + y * 668265263 + seed * 1442695041);
        h = (h ^ h >> 13) * 1274126177;
        h = (h ^ h >> 16) * 2246822519;
        // 24 bits are left, which a float holds exactly, so the result is from 0 to just under 1.
        return (h >> 8) / 16777216f;
    }
}
