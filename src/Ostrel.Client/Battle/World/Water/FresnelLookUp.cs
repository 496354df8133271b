using Keel;

namespace Ostrel.Client.Battle;

/// <summary>
/// How much light water mirrors at each angle, as a texture for shaders: from the side on the left, from above on the right.
/// </summary>
/// <remarks>No scene uses it: the sea that players see is <see cref="Sea"/>.</remarks>
public static class FresnelLookUp
{
    private const int Size = 512;
    private const float WaterIndex = 1.34f,
        FromAbove = 0.021111844f;

    private static readonly Lazy<Texture> s_texture = new(Make);

    public static Texture Texture => s_texture.Value;

    /// <summary>
    /// The Fresnel equations for unpolarised light; <paramref name="cosine"/> is that of its angle with the surface's normal.
    /// </summary>
    public static float Reflectance(float cosine)
    {
        float angle = MathF.Acos(cosine);
        if (angle < 1e-4f)
            return FromAbove;
        float inside = MathF.Asin(MathF.Sin(angle) / WaterIndex);
        float across = MathF.Sin(inside - angle) / MathF.Sin(inside + angle),
            along = MathF.Tan(inside - angle) / MathF.Tan(inside + angle);
        return (across * across + along * along) / 2;
    }

    private static Texture Make()
    {
        byte[] pixels = new byte[Size * 4];
        for (int i = 0; i < Size; i++)
            pixels.AsSpan(i * 4, 4).Fill((byte)(Reflectance(i / (Size - 1f)) * 255 + 0.5f));
        return new Texture("fresnel", Size, 1) { Repeats = false }.SetPixels(pixels);
    }
}
