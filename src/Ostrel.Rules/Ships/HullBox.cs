using System.Numerics;

namespace Ostrel.Rules.Ships;

/// <summary>
/// The box in which a hull floats, in scene units. Ship models, their physics and the masses in the game's tables all follow from it.
/// Hulls are three times as large as the sea around them (30 units a kilometre), so that ships can be seen at gun range.
/// </summary>
public static class HullBox
{
    public const float UnitsPerMetre = 0.1f;

    /// <summary>Mass that one cubic unit of water carries.</summary>
    public const float WaterDensity = 1000;

    /// <summary>Beam (x), height (y, twice the draft: the hull floats half immersed) and length (z).</summary>
    public static Vector3 Size(double length, double beam, double draft) =>
        new((float)beam * UnitsPerMetre, (float)draft * 2 * UnitsPerMetre, (float)length * UnitsPerMetre);

    /// <summary>The mass at which the hull floats half immersed; at twice this mass it sinks.</summary>
    public static double FloatingMass(Vector3 size) => (double)size.X * size.Y * size.Z * WaterDensity / 2;
}
