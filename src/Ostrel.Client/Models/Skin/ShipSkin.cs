using Keel;

namespace Ostrel.Client.Models;

/// <summary>
/// The close-up surface of all ships, in one picture that repeats: plates in red, planks in green, rust in blue and large
/// stains in alpha. The ship shader multiplies it with the colours of the model; half is neutral.
/// </summary>
public static class ShipSkin
{
    private const int Size = 512;

    private static readonly Lazy<Texture> s_texture = new(Draw);

    private static readonly Lazy<Material> s_plain = new(() => new Material("ship") { Texture = Texture });

    public static Texture Texture => s_texture.Value;

    /// <summary>The paint that ships leave the yard with. All of them share it.</summary>
    public static Material Plain => s_plain.Value;

    private static Texture Draw()
    {
        var noise = new TileNoise(7);
        byte[] pixels = new byte[Size * Size * 4];
        Parallel.For(
            0,
            Size,
            y =>
            {
                for (int x = 0; x < Size; x++)
                {
                    float u = (float)x / Size,
                        v = (float)y / Size;
                    int i = (y * Size + x) * 4;
                    pixels[i] = Byte(Plates(noise, u, v));
                    pixels[i + 1] = Byte(Planks(noise, u, v));
                    pixels[i + 2] = Byte(Rust(noise, u, v));
                    pixels[i + 3] = Byte(noise.At(u, v, 4, 4) * 0.6f + noise.At(u, v, 11, 9) * 0.4f);
                }
            }
        );
        return new Texture("ship skin", Size, Size).SetPixels(pixels);
    }

    /// <summary>Four strakes of plates, each with its own shade, a dark seam and a bright edge where it laps over the next.</summary>
    private static float Plates(TileNoise noise, float u, float v)
    {
        const int Strakes = 4,
            Plates = 2;
        float row = v * Strakes,
            strake = MathF.Floor(row),
            down = row - strake;
        float column = u * Plates + (strake % 2 == 0 ? 0 : 0.5f),
            along = column - MathF.Floor(column);
        float shade = 0.5f + (noise.At((MathF.Floor(column) % Plates + 0.5f) / 8, (strake + 0.5f) / 8, 8, 8) - 0.5f) * 0.09f;
        shade += (noise.At(u, v, 40, 6) - 0.5f) * 0.08f + (noise.At(u, v, 60, 60) - 0.5f) * 0.025f;
        if (down < 0.03f || along < 0.011f)
            return shade - 0.12f;
        return down < 0.055f ? shade + 0.04f : shade;
    }

    /// <summary>Planks of a hand's breadth with dark caulking between them.</summary>
    private static float Planks(TileNoise noise, float u, float v)
    {
        const int Count = 32;
        float row = v * Count,
            plank = MathF.Floor(row),
            across = row - plank;
        float butt = u + noise.At((plank + 0.5f) / 64, 0.3f, 64, 8),
            part = butt * 2 - MathF.Floor(butt * 2);
        float board = MathF.Floor(butt * 2) % 2 + plank * 2;
        float shade = 0.5f + (noise.At((board + 0.5f) / 64, 0.7f, 64, 16) - 0.5f) * 0.16f + (noise.At(u, v, 12, 60) - 0.5f) * 0.08f;
        return across < 0.12f || part < 0.004f ? shade - 0.19f : shade;
    }

    /// <summary>Streaks that run down from the seams.</summary>
    private static float Rust(TileNoise noise, float u, float v)
    {
        float streak = MathF.Max(0, noise.At(u, v, 48, 3) - 0.72f) * 3.5f;
        float patch = MathF.Max(0, noise.At(u, v, 7, 5) - 0.55f) * 2.2f;
        float down = v * 4 - MathF.Floor(v * 4);
        return streak * patch * (1 - down);
    }

    private static byte Byte(float value) => (byte)Math.Clamp(value * 255, 0, 255);
}
