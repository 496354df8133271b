using System.Numerics;

namespace Ostrel.Client.Models;

/// <summary>One kind of ship: its hull, its weapons, and how all that doesn't turn is drawn.</summary>
public interface IShipBody
{
    HullLines Lines { get; }

    IReadOnlyList<Mount> Mounts { get; }

    /// <summary>Where anti-aircraft fire can come from; at least one place.</summary>
    IReadOnlyList<Vector3> FlakPosts { get; }

    float? FlightDeckHeight => null;

    /// <summary>Where squadrons take off and land.</summary>
    IEnumerable<PlanePoint> PlanePoints => [];

    /// <summary>Draws the ship without its weapons, at the detail of the builder it is given.</summary>
    void Draw(ShapeBuilder shape);

    /// <summary>Draws the planes that stand on deck while none flies.</summary>
    void DrawPlanes(ShapeBuilder shape) { }
}
