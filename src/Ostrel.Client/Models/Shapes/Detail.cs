namespace Ostrel.Client.Models;

/// <summary>
/// What is worth drawing at a distance: anything smaller or thinner (in metres) is left out, round things get fewer sides.
/// So one description of a ship makes all its levels of detail.
/// </summary>
public readonly record struct Detail(int Level, float Smallest, float Thinnest, float Roundness)
{
    public static readonly Detail Near = new(0, 0, 0, 1);

    /// <summary>The three levels for a ship of a length: a small ship is seen from less far away.</summary>
    public static Detail[] For(float length)
    {
        float size = Math.Clamp(length / 230, 0.3f, 1.1f);
        return [Near, new Detail(1, 1.7f * size, 0.16f * size, 0.55f), new Detail(2, 7 * size, 0.9f * size, 0.3f)];
    }

    public bool IsNear => Level == 0;

    public bool IsFar => Level == 2;

    public int Sides(int sides) => Math.Max(sides > 4 ? 4 : 3, (int)MathF.Round(sides * Roundness));

    /// <summary>Chooses by level.</summary>
    public int Pick(int near, int middle, int far) =>
        Level == 0 ? near
        : Level == 1 ? middle
        : far;
}
