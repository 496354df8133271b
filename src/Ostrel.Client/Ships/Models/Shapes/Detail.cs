namespace Ostrel.Client.Ships.Models.Shapes;

/// <summary>
/// What is worth drawing at a distance: anything smaller or thinner (in metres) is left out, round things get fewer sides.
/// So one description of a ship makes all its levels of detail.
/// </summary>
public readonly record struct Detail(float Smallest, float Thinnest, float Roundness)
{
    public static readonly Detail Near = new(0, 0, 1);

    public static readonly Detail Middle = new(1.7f, 0.16f, 0.55f);

    public static readonly Detail Far = new(7, 0.9f, 0.3f);

    public int Sides(int sides) => Math.Max(sides > 4 ? 4 : 3, (int)MathF.Round(sides * Roundness));
}
