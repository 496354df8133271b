using System.Numerics;
using Keel;

namespace Ostrel.Client.Hub;

/// <summary>Collects lamps as they are seen from afar, and shows them all in one call. They light nothing.</summary>
public sealed class Halos
{
    private static readonly Vector2[] s_corners = [new(-1, -1), new(-1, 1), new(1, 1), new(1, -1)];

    private readonly List<(Vector3 Place, Vector3 Lamp, uint Color)> _lamps = [];

    /// <param name="flashes">Seconds from one flash to the next; 0 burns steadily.</param>
    public void Add(Vector3 place, float radius, Color color, float flashes = 0) =>
        _lamps.Add((place, new Vector3(radius, flashes, 0), color.ToRgba()));

    public void Show(Node parent)
    {
        MeshView view = new Node("Halos", parent).Add<MeshView>();
        view.Material = new Material("halo")
        {
            Transparent = true,
            Additive = true,
            CastsShadow = false,
            TwoSided = true,
        };
        view.Mesh = new Mesh
        {
            Name = "Halos",
            Positions = [.. _lamps.SelectMany(static lamp => s_corners.Select(_ => lamp.Place))],
            Normals = [.. _lamps.SelectMany(static lamp => s_corners.Select(_ => lamp.Lamp))],
            Colors = [.. _lamps.SelectMany(static lamp => s_corners.Select(_ => lamp.Color))],
            Uvs = [.. _lamps.SelectMany(static _ => s_corners)],
            Triangles = [.. _lamps.SelectMany(static (_, i) => new[] { 0, 1, 2, 0, 2, 3 }.Select(corner => i * 4 + corner))],
        }.Changed();
    }
}
