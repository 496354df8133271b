using System.Globalization;

namespace Ostrel.Client.Models;

/// <summary>Which version a ship has of each component that shows on her, from 1.</summary>
public readonly record struct ShipFit(int Body, int Gun, int Torpedo, int DiveBomber, int TorpedoBomber)
{
    /// <summary>As the yard delivers her.</summary>
    public static readonly ShipFit New = Of(1);

    /// <summary>All components of the same version.</summary>
    public static ShipFit Of(int version) => new(version, version, version, version, version);

    /// <summary>The version of a carrier's planes. There is only one of fighters.</summary>
    public int Of(PlaneKind kind) =>
        kind switch
        {
            PlaneKind.DiveBomber => DiveBomber,
            PlaneKind.TorpedoBomber => TorpedoBomber,
            _ => 1,
        };

    /// <summary>"3" for all components, or "3,1,2,1,1" for each.</summary>
    public static ShipFit Parse(string text)
    {
        int[] versions = [.. text.Split(',').Select(static part => int.Parse(part, CultureInfo.InvariantCulture))];
        return versions is [int body, int gun, int torpedo, int diveBomber, int torpedoBomber]
            ? new ShipFit(body, gun, torpedo, diveBomber, torpedoBomber)
            : Of(versions[0]);
    }
}
