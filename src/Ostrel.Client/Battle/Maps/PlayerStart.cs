using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Marks a grid of places for ships, centred on its node.</summary>
public sealed class PlayerStart : Component
{
    /// <summary>The heading of the grid, in degrees.</summary>
    public float Direction { get; set; }

    public int Col { get; set; } = 3;

    public int Row { get; set; } = 3;

    public float Spacing { get; set; } = 30;

    /// <summary>Row by row, from the rear left.</summary>
    public List<Vector3> SpawnLocations
    {
        get
        {
            Quaternion rotation = Angles.ToRotation(0, Direction);
            var locations = new List<Vector3>();
            for (int row = 0; row < Row; row++)
            for (int column = 0; column < Col; column++)
            {
                Vector3 offset = new Vector3(column - (Col - 1) / 2f, 0, row - (Row - 1) / 2f) * Spacing;
                locations.Add(Node.Position + Vector3.Transform(offset, rotation));
            }
            return locations;
        }
    }
}
