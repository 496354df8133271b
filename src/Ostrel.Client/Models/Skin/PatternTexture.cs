/*
 * Paints a ship's pattern into a picture in memory. Draw turns each line of the sheet into a
 * colour and a Cover, a function that tells how much paint lies at a place, adds layers for
 * damage, and blends them in order at each pixel. Layer picks the Cover by the word of the line;
 * Blotches and Splinters do their random work once and return a function that only reads it. Rows
 * are drawn in parallel, so a Cover must not change anything shared.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Models;

/// <summary>
/// Draws a paint pattern from its sheet: layers over each other, from the stern at the left to the bow, from the mast tops
/// down to the keel. Where no layer paints, the ship keeps its own colour.
/// </summary>
public static class PatternTexture
{
    private const int Width = 512,
        Height = 128;

    /// <summary>Ships are far longer than high: shapes must not look stretched.</summary>
    private const float Stretch = 5.5f;

    private delegate float Cover(float u, float v);

    /// <param name="damage">0 as new, 1 burnt out.</param>
    public static Texture Draw(ModelText? sheet, string name, float damage)
    {
        var layers = new List<(Vector3 Color, Cover Cover)>();
        // Without a sheet there are no layers, and the picture stays fully transparent unless
        // damage adds some.
        foreach (ModelText line in sheet?.Lines ?? [])
            layers.Add((Rgb(line.Color("color", Color.White)), Layer(line)));
        if (damage > 0)
            AddDamage(layers, damage);

        byte[] pixels = new byte[Width * Height * 4];
        Parallel.For(
            0,
            Height,
            y =>
            {
                for (int x = 0; x < Width; x++)
                {
                    float u = (x + 0.5f) / Width,
                        v = (y + 0.5f) / Height,
                        alpha = 0;
                    Vector3 color = Vector3.Zero;
                    foreach ((Vector3 paint, Cover cover) in layers)
                    {
                        // Each layer goes over those before it: half cover on half cover gives sum
                        // = 0.5 + 0.5 * 0.5 = 0.75, of which the new paint makes up two thirds.
                        float a = Math.Clamp(cover(u, v), 0, 1),
                            sum = a + alpha * (1 - a);
                        // Neither this layer nor those below paint here, and dividing by zero
                        // would spoil the colour.
                        if (sum <= 0)
                            continue;
                        color = (paint * a + color * (alpha * (1 - a))) / sum;
                        alpha = sum;
                    }
                    new Color(color.X, color.Y, color.Z, alpha).ToRgba().WriteTo(pixels, (y * Width + x) * 4);
                }
            }
        );
        return new Texture(name, Width, Height).SetPixels(pixels);
    }

    private static void WriteTo(this uint rgba, byte[] pixels, int at) => BitConverter.TryWriteBytes(pixels.AsSpan(at, 4), rgba);

    private static Vector3 Rgb(Color c) => new(c.R, c.G, c.B);

    private static Cover Layer(ModelText t)
    {
        float size = t.Number("size", 0.2f),
            part = t.Number("part", 0.5f),
            soft = t.Number("soft", 0.02f),
            strength = t.Number("strength", 1);
        int seed = (int)t.Number("seed", 1);
        // Since v grows downwards, "low" with part 0.5 paints from the middle to the keel. "waves"
        // moves that border by at most 0.075. "stripes" repeat once per size, so 0.2 gives five
        // along the ship, and slope leans them.
        return t.Word switch
        {
            "all" => (_, _) => strength,
            "low" => (_, v) => strength * Edge(v - (1 - part), soft),
            "high" => (_, v) => strength * Edge(part - v, soft),
            "blotches" => Blotches(seed, size, part, soft, strength),
            "splinters" => Splinters(seed, size, part, strength),
            "waves" => (u, v) =>
                strength * Edge(v - (1 - part) - 0.05f * MathF.Sin(u * MathF.Tau / size) - 0.025f * MathF.Sin(u * 17 / size + seed), soft),
            "stripes" => (u, v) => strength * Edge(part - Fraction((u * Stretch + v * t.Number("slope", 0.6f)) / (size * Stretch)), soft),
            _ => throw new FormatException($"{t.Place}: no paint is called {t.Word}"),
        };
    }

    private static Cover Blotches(int seed, float size, float part, float soft, float strength)
    {
        var noise = new TileNoise(seed);
        // Size 0.04 gives 25 cells across and 4 down. The finer noise below then takes 64 and 12,
        // because TileNoise holds no more than 64 cells a side.
        int across = Math.Clamp((int)(1 / size), 2, 64),
            down = Math.Clamp((int)(across / Stretch), 1, 64);
        return (u, v) =>
        {
            float n = noise.At(u, v, across, down) * 0.75f + noise.At(u, v, Math.Min(across * 3, 64), Math.Min(down * 3, 64)) * 0.25f;
            // The two weights add up to 1, so n stays within 0..1, and a larger part lowers the
            // bar that n must pass.
            return strength * Edge(n - (1 - part), soft);
        };
    }

    /// <summary>Straight lines cut the side into pieces, and chance paints some of them.</summary>
    private static Cover Splinters(int seed, float size, float part, float strength)
    {
        // The seed alone fixes the cuts, so adding or reordering random calls below changes the
        // look of existing sheets.
        var random = new Random(seed);
        var cuts = new (Vector2 Normal, float At)[Math.Clamp((int)(1.6f / size), 3, 24)];
        for (int i = 0; i < cuts.Length; i++)
        {
            // At most 1.1 radians either way from the ship's length, so the cuts, which stand
            // square to the normal, are rather steep.
            float angle = (random.NextSingle() - 0.5f) * 2.2f;
            var through = new Vector2(random.NextSingle() * Stretch, random.NextSingle());
            var normal = new Vector2(MathF.Cos(angle), MathF.Sin(angle));
            cuts[i] = (normal, Vector2.Dot(normal, through));
        }
        return (u, v) =>
        {
            // Places on the same side of every cut end with the same number, and so share one fate
            // as a single piece.
            uint piece = (uint)seed;
            var at = new Vector2(u * Stretch, v);
            foreach ((Vector2 normal, float cut) in cuts)
                piece = piece * 2654435761u + (Vector2.Dot(normal, at) > cut ? 97u : 13u);
            // Ten bits of the number become a chance from 0 to 1: with part 0.5 the values 0 to
            // 511 paint and 512 to 1023 do not.
            return (piece >> 8 & 1023) / 1023f < part ? strength : 0;
        };
    }

    private static void AddDamage(List<(Vector3 Color, Cover Cover)> layers, float damage)
    {
        // The even coat of a wreck comes first, so that the blotches lie over it.
        if (damage >= 1)
            layers.Add((new Vector3(0.13f, 0.1f, 0.085f), (_, _) => 0.82f));
        layers.Add((new Vector3(0.3f, 0.16f, 0.09f), Blotches(5, 0.04f, 0.36f, 0.12f, 0.85f)));
        // The dark blotches spread with damage: part is 0.388 at 0.4 and 0.46 at 1.
        layers.Add((new Vector3(0.05f, 0.045f, 0.04f), Blotches(8, 0.09f, 0.34f + 0.12f * damage, 0.16f, 0.92f)));
    }

    /// <summary>
    /// Rounding down keeps negative places in step too: -0.25 gives 0.75.
    /// </summary>
    private static float Fraction(float x) => x - MathF.Floor(x);

    /// <summary>
    /// Gives 0.5 on the border itself and goes from 0 to 1 over a width of soft; the lower limit
    /// avoids a division by zero for a hard edge.
    /// </summary>
    private static float Edge(float inside, float soft) => Math.Clamp(inside / MathF.Max(soft, 0.001f) + 0.5f, 0, 1);
}
