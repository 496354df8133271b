using Ostrel.Rules.Ships;

namespace Ostrel.Client.Models;

/// <summary>
/// Ships are drawn larger than the sea they sail on. Ranges are 30 scene units a kilometre, and at that scale a battleship
/// of 250 m would be 7 units long, a dot at gun range. Hulls, diving depths and blast radii have a scale of their own, 10 m
/// a unit: the battleship is 25 units long, a submarine at the first depth of 3 units is 30 m down, and a ship 3 km away
/// fills as much of the view as one at 900 m really would.
/// </summary>
public static class ShipScale
{
    public const float UnitsPerMetre = HullBox.UnitsPerMetre;
}
