using System.Numerics;

namespace Keel.Desktop;

/// <summary>
/// The pictures of all particle shapes, made by code. Red is density, green and blue the normal across and along the picture, alpha
/// the fine structure: dark in the folds of smoke, where fire also cools last.
/// </summary>
internal static unsafe class ParticleAtlas
{
    private const int Cells = 4,
        CellSize = 128,
        Size = Cells * CellSize;

    /// <summary>From the middle of a cell to its edge, in texture coordinates.</summary>
    public const float Reach = 0.49f / Cells;

    /// <param name="Erosion">How much of the density is worn away at the end of a life.</param>
    public readonly record struct Cell(Vector2 Middle, float Erosion);

    public static Cell CellOf(ParticleShape shape, int variant)
    {
        (int index, float erosion) = shape switch
        {
            ParticleShape.Puff => (variant, 0.7f),
            ParticleShape.Mist => (4 + variant % 2, 0.1f),
            ParticleShape.Spray => (6 + variant % 3, 0.7f),
            ParticleShape.Flame => (9 + variant % 2, 0.8f),
            ParticleShape.Spot => (11, 0),
            ParticleShape.Bubble => (12, 0),
            ParticleShape.Foam => (13, 0.6f),
            ParticleShape.Ring => (14, 0.4f),
            _ => (15, 0),
        };
        return new Cell(new Vector2(index % Cells + 0.5f, index / Cells + 0.5f) / Cells, erosion);
    }

    public static uint NewTexture()
    {
        uint[] pixels = new uint[Size * Size];
        Parallel.For(0, Cells * Cells, cell => Paint(pixels, cell));
        uint texture = Gl.NewTexture();
        Gl.BindTexture(Gl.Texture2D, texture);
        fixed (uint* first = pixels)
            Gl.TexImage2D(Gl.Texture2D, 0, Gl.Rgba8, Size, Size, 0, Gl.Rgba, Gl.UnsignedByte, first);
        Gl.GenerateMipmap(Gl.Texture2D);
        Gl.TexParameteri(Gl.Texture2D, Gl.TextureMinFilter, Gl.LinearMipmapNearest);
        Gl.TexParameteri(Gl.Texture2D, Gl.TextureMagFilter, Gl.Linear);
        return texture;
    }

    private static void Paint(uint[] pixels, int cell)
    {
        for (int y = 0; y < CellSize; y++)
        for (int x = 0; x < CellSize; x++)
        {
            Vector2 p = new Vector2(x + 0.5f, y + 0.5f) * 2 / CellSize - Vector2.One;
            Vector4 texel = cell switch
            {
                < 4 => Puff(p, cell),
                < 6 => Mist(p, cell),
                < 9 => Spray(p, cell),
                < 11 => Flame(p, cell),
                11 => Plain(MathF.Pow(Inside(p), 2.5f) * 0.6f + Step(0.6f, 0.95f, Inside(p)) * 0.4f),
                12 => Bubble(p),
                13 => Plain(Step(0.05f, 1, Inside(p) * 1.3f + Grain(p, 3, 2) * 0.9f) * Lace(p, 0.1f)),
                14 => Plain(Ring(p)),
                _ => Plain(Inside(p) * Step(0, 1, Inside(p)) * (1 + Grain(p, 14, 7) * 1.6f)),
            };
            // Nothing may reach the edge of the quad.
            float density = texel.X * Step(0.02f, 0.12f, Inside(p));
            pixels[(cell / Cells * CellSize + y) * Size + cell % Cells * CellSize + x] = new Color(
                density,
                texel.Y / 2 + 0.5f,
                texel.Z / 2 + 0.5f,
                texel.W
            ).ToRgba();
        }
    }

    private static Vector4 Plain(float density) => new(density, 0, 0, 1);

    /// <summary>1 in the middle, 0 at the rim.</summary>
    private static float Inside(Vector2 p) => MathF.Max(1 - p.Length(), 0);

    private static float Step(float from, float to, float value)
    {
        float t = Math.Clamp((value - from) / (to - from), 0, 1);
        return t * t * (3 - 2 * t);
    }

    /// <summary>Noise of about -0.3 to 0.3.</summary>
    private static float Grain(Vector2 p, int period, int seed) =>
        Noise.Layers(p.X / 4 + 0.5f, p.Y / 4 + 0.5f, period * 2, 4, seed * 7) - 0.5f;

    private static float Lace(Vector2 p, float solid) =>
        Math.Clamp(Noise.Net(p.X / 2.4f + 0.5f, p.Y / 2.4f + 0.5f) * 1.5f - 0.55f + solid, 0, 1);

    /// <summary>How far smoke bulges towards the eye: heads on heads, with sharp folds between them.</summary>
    private static float Bulge(Vector2 at, int seed) =>
        Noise.Heads(at.X, at.Y, 5, seed) * 0.54f
        + Noise.Heads(at.X, at.Y, 12, seed + 20) * 0.28f
        + Noise.Heads(at.X, at.Y, 28, seed + 40) * 0.13f
        + Noise.Heads(at.X, at.Y, 61, seed + 60) * 0.05f;

    private static Vector4 Puff(Vector2 p, int seed)
    {
        const float Near = 0.004f;
        Vector2 at = p / 4 + new Vector2(0.5f + Grain(p, 3, seed) * 0.1f, 0.5f + Grain(p, 3, seed + 9) * 0.1f);
        float height = Bulge(at, seed),
            soot = Grain(p, 2, seed + 30);
        var slope = new Vector2(Bulge(at + new Vector2(Near, 0), seed) - height, Bulge(at + new Vector2(0, Near), seed) - height);
        var normal = Vector2.Clamp(p * 0.9f - slope * (0.04f / Near), -Vector2.One, Vector2.One);
        // The outline is torn between the heads, and so is all of it as it thins out.
        float body = Inside(p) * 1.9f - 0.3f + soot * 1.3f + (height - 0.62f) * 2;
        return new Vector4(Step(0, 0.65f, body), normal.X, normal.Y, Math.Clamp(0.55f + (height - 0.68f) * 2.2f + soot, 0, 1));
    }

    private static Vector4 Mist(Vector2 p, int seed)
    {
        float grain = Grain(p, 3, seed);
        return new Vector4(Step(0, 0.9f, Inside(p) * (1 + grain * 2.5f)) * (0.85f + grain), p.X * 0.6f, p.Y * 0.6f, 0.8f + grain);
    }

    private static Vector4 Spray(Vector2 p, int seed)
    {
        // Jets fan out from the foot of the picture and end in drops.
        float jets = Grain(new Vector2(p.X / (p.Y + 2.2f) * 2, p.Y * 0.22f), 7, seed),
            drops = Grain(p, 20, seed + 5),
            body = Inside(p) * 1.35f + jets * 1.7f * Step(0, 0.3f, Inside(p)) + drops * 0.9f - 0.16f;
        return new Vector4(Step(0, 0.9f, body), p.X * 0.7f + jets, p.Y * 0.5f + drops, 0.75f + jets * 2.2f + drops);
    }

    /// <summary>Tongues that sway and part as they rise from a soft foot.</summary>
    private static Vector4 Flame(Vector2 p, int seed)
    {
        float high = Math.Clamp(p.Y / 1.8f + 0.5f, 0, 1),
            aside = p.X + Grain(p * new Vector2(0.8f, 0.6f), 3, seed + 3) * high * 2.2f,
            licks = Grain(new Vector2(aside * 1.6f, p.Y * 0.5f), 5, seed),
            width = float.Lerp(0.72f, 0.16f, MathF.Pow(high, 0.9f)),
            body = 1 - aside * aside / (width * width) + licks * (1.2f + high * 4);
        body *= Step(0, 0.4f, high) * Step(1, 0.75f, high);
        return new Vector4(Step(0.05f, 0.9f, body), 0, 0, Math.Clamp(body * 0.75f + licks * 1.4f, 0, 1));
    }

    /// <summary>Spray that a blast drives outwards: streaks, with gaps between them.</summary>
    private static float Ring(Vector2 p)
    {
        float streaks = Grain(p / (p.Length() + 0.01f) + p * 0.6f, 17, 3) * 0.3f,
            reach = p.Length() + Grain(p, 4, 5) * 0.5f + streaks;
        return Step(0.4f, 0.85f, reach) * Step(1.02f, 0.75f, reach) * Step(-0.2f, 0.15f, Grain(p, 3, 9)) * Lace(p, 0.3f + streaks);
    }

    private static Vector4 Bubble(Vector2 p)
    {
        float rim = Step(0.35f, 0.8f, p.Length()) * Step(0.1f, 0.2f, Inside(p)),
            glint = Step(0.3f, 0.05f, Vector2.Distance(p, new Vector2(-0.25f, 0.3f)));
        return Plain(MathF.Max(rim * 0.8f, glint) + 0.15f);
    }
}
