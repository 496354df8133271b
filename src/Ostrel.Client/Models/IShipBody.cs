namespace Ostrel.Client.Models;

/// <summary>One kind of ship: its hull, its weapons, and how all that doesn't turn is drawn.</summary>
public interface IShipBody
{
    HullLines Lines { get; }

    IReadOnlyList<Mount> Mounts { get; }

    /// <summary>Draws the ship without its weapons, at the detail of the builder it is given.</summary>
    void Draw(ShapeBuilder shape);

    /// <summary>Draws the planes that stand on deck while none flies.</summary>
    void DrawPlanes(ShapeBuilder shape) { }
}
