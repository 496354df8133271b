using System.Numerics;

namespace Keel;

/// <summary>Where the sea meets land.</summary>
/// <param name="Map">
/// Seen from above, with its first row in the south. Red: how shallow the water is. Green: 1 at the shore, 0 from
/// <see cref="Reach"/> on. Blue: how much of the sun the land lets through.
/// </param>
/// <param name="Origin">The x and z of the picture's south-west corner.</param>
/// <param name="Color">The colour that light takes on over a shallow seabed.</param>
public sealed record Shore(Texture Map, Vector2 Origin, Vector2 Size, Color Color)
{
    public const float Reach = 24;
}
