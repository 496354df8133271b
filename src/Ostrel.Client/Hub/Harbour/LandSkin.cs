/*
 * Paints one repeating texture when the class is initialised and keeps it in a shared material.
 * Draw scatters candidate trees, Grove thins them into clumps, Crown stamps the survivors into a
 * brightness field, and only then is that field turned into pixels. Both seeds are fixed, so the
 * picture doesn't change from run to run.
 */
using Keel;
using Ostrel.Client.Ships.Models.Skin;

namespace Ostrel.Client.Hub.Harbour;

/// <summary>Meadows with groves of round crowns, as bright and dark in one picture that repeats.</summary>
public static class LandSkin
{
    /// <summary>Scene units from edge to edge of the picture.</summary>
    public const float Span = 40;

    private const int Size = 512, Trees = 12000;

    public static Material Material { get; } = new Material { Texture = Draw() }.Set("roughness", 0.95f);

    private static Texture Draw()
    {
        var random = new Random(5);
        var noise = new TileNoise(21);
        var crowns = new float[Size * Size];
        for (int k = 0; k < Trees; k++)
        {
            int x = random.Next(Size), y = random.Next(Size);
            // The higher Grove is, the more candidates survive: at 0.175 about half, above 0.35
            // all, at 0 or below none.
            if (Grove(noise, x, y) > random.NextSingle() * 0.35f) Crown(crowns, x, y, 2.6f + 3.4f * random.NextSingle(), 0.5f + 0.5f * random.NextSingle());
        }
        var pixels = new byte[Size * Size * 4];
        for (int i = 0; i < crowns.Length; i++)
        {
            float u = (float)(i % Size) / Size, v = (float)(i / Size) / Size;
            float meadow = 0.84f + 0.12f * noise.At(u, v, 23, 23) + 0.06f * noise.At(u, v, 64, 64);
            // Zero means no crown. A crown's faint rim starts near 0.3 and a value of 1 gives
            // 0.68, which is byte 173.
            float shade = crowns[i] > 0 ? 0.3f + 0.38f * crowns[i] : meadow;
            byte value = (byte)Math.Clamp(shade * 255, 0, 255);
            (pixels[i * 4], pixels[i * 4 + 1], pixels[i * 4 + 2], pixels[i * 4 + 3]) = (value, value, (byte)(value * 0.95f), 255);
        }
        return new Texture("land", Size, Size).SetPixels(pixels);
    }

    /// <summary>Above 0 where trees stand together.</summary>
    private static float Grove(TileNoise noise, int x, int y)
    {
        float u = (float)x / Size, v = (float)y / Size;
        return noise.At(u, v, 5, 5) * 0.6f + noise.At(u, v, 13, 13) * 0.4f - 0.44f;
    }

    private static void Crown(float[] crowns, int cx, int cy, float radius, float top)
    {
        int reach = (int)radius + 1;
        for (int dy = -reach; dy <= reach; dy++)
        {
            for (int dx = -reach; dx <= reach; dx++)
            {
                float near = 1 - (dx * dx + dy * dy) / (radius * radius);
                if (near <= 0) continue;
                // The mask wraps crowns across the edges so that the tiles join. It needs Size to
                // be a power of two: -1 & 511 is 511.
                ref float crown = ref crowns[(cy + dy & Size - 1) * Size + (cx + dx & Size - 1)];
                crown = MathF.Max(crown, top * MathF.Sqrt(near) + (dx - dy) * 0.02f);
            }
        }
    }
}
