using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>
/// The part of a map that decides battles: land, shores, collision meshes and navigation. It is immutable, and all
/// battles of a process share it.
/// </summary>
public sealed class MapGeometry
{
    /// <summary>Ships up to twice this length use the narrow navigation mesh, all others the wide one.</summary>
    public const float NarrowClearance = 8,
        WideClearance = 16;

    private const float Cell = 5;

    /// <summary>Walls stop a submarine at any depth, and are too low to get in the way of shells and sight lines.</summary>
    private const float WallBottom = -30,
        WallTop = 0.6f;

    /// <summary>Each takes about eight megabytes.</summary>
    [ProcessWide("A cache of geometry that never changes once built")]
    private static readonly RecentCache<(string Sheet, Vector2 Size), MapGeometry> s_built = new(capacity: 3);

    private readonly Lazy<NavMesh> _narrow,
        _wide;

    private MapGeometry(MapSheet sheet, Vector2 size)
    {
        Sheet = sheet;
        Relief = new Relief(sheet.Land, size, Cell, margin: 2 * Cell);
        Vector2[][] shores = Shoreline.Trace(Relief);
        Land = LandAboveWater(Relief);
        ShoreWalls = Walls("Shore", shores);
        EdgeWalls = Walls(
            "Edge",
            [
                [Vector2.Zero, size with { X = 0 }, size, size with { Y = 0 }],
            ]
        );
        _narrow = new Lazy<NavMesh>(() => new NavMesh(size, shores, NarrowClearance));
        _wide = new Lazy<NavMesh>(() => new NavMesh(size, shores, WideClearance));
    }

    public MapSheet Sheet { get; }

    public Relief Relief { get; }

    /// <summary>What shells and sight lines hit.</summary>
    public Mesh Land { get; }

    /// <summary>What ships hit: upright, so that a hull is pushed off and never up a slope.</summary>
    public Mesh ShoreWalls { get; }

    public Mesh EdgeWalls { get; }

    /// <exception cref="FormatException">The map's sheet is missing or wrong.</exception>
    public static MapGeometry Of(BattleField field, ContentFiles content)
    {
        ContentFile file =
            content.Find($"maps/{field.Key}", ".txt") ?? throw new FormatException($"maps/{field.Key}.txt:1: the file is missing");
        string text = file.ReadText();
        return s_built.Get((text, field.Size), key => new MapGeometry(new MapSheet(text, file.Path, field.Center), key.Size));
    }

    public NavMesh Navigation(float clearance) => (clearance <= NarrowClearance ? _narrow : _wide).Value;

    private static Mesh LandAboveWater(Relief relief)
    {
        var grid = new GridMesh(relief, 0, 0, relief.Columns - 1, relief.Rows - 1, stride: 1);
        grid.AddGround(above: 0.3f);
        return grid.ToMesh("Land");
    }

    /// <summary>The walls face the right-hand side of their rings.</summary>
    private static Mesh Walls(string name, Vector2[][] rings)
    {
        var positions = new List<Vector3>();
        var triangles = new List<int>();
        foreach (Vector2[] ring in rings)
        {
            int first = positions.Count;
            for (int i = 0; i < ring.Length; i++)
            {
                positions.AddRange([new(ring[i].X, WallBottom, ring[i].Y), new(ring[i].X, WallTop, ring[i].Y)]);
                int here = first + i * 2,
                    next = first + (i + 1) % ring.Length * 2;
                triangles.AddRange([here, here + 1, next + 1, here, next + 1, next]);
            }
        }
        return new Mesh
        {
            Name = name,
            Positions = [.. positions],
            Triangles = [.. triangles],
        }.Changed();
    }
}
