using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>The waters of a battle. It builds the map's colliders, navigation and markers, and with a window its scenery.</summary>
[Single(NewestWins = true)]
public sealed class SeaMap : Component
{
    /// <summary>Name of the node whose colliders stand along the edge of the map.</summary>
    public const string Edge = "Edge";

    private MapGeometry _geometry = null!;

    /// <summary>The map's key in <c>battle_fields.tsv</c>, which also names its sheet and its scene.</summary>
    public string Key { get; set; } = "";

    public BattleField Field { get; private set; } = null!;

    /// <summary>The map reaches from the origin to this x and z.</summary>
    public Vector2 Size => Field.Size;

    public IReadOnlyList<MapCircle> Circles => Field.Circles;

    /// <summary>The whole map as a chart, north up.</summary>
    public Texture MiniMap => field ??= MapChart.Draw(Field, Engine);

    /// <param name="side"><see cref="BattleField.South"/> or <see cref="BattleField.North"/>.</param>
    public StartPoint[] Starts(int side, int grade) => Field.Starts(side, grade);

    /// <summary>The water for a ship that wants to keep this distance from all shores.</summary>
    public NavMesh Navigation(float clearance) => _geometry.Navigation(clearance);

    /// <summary>The height of the land; negative under water.</summary>
    public float HeightAt(Vector3 point) => _geometry.Relief.HeightAt(point.X, point.Z);

    /// <summary>Whether a point is on the map and deep enough for a ship.</summary>
    public bool IsWater(Vector3 point) =>
        point.X >= 0 && point.Z >= 0 && point.X <= Size.X && point.Z <= Size.Y && HeightAt(point) < Shoreline.Level;

    protected override void OnCreated()
    {
        ContentFiles content = Engine.Assets.Files;
        Field = BattleField.Find(content, Key) ?? throw new InvalidOperationException($"There is no map '{Key}'");
        _geometry = MapGeometry.Of(Field, content);
        Node.Add<NavSurface>().MeshFor = _geometry.Navigation;
        AddColliders();
        AddMarkers();
        if (Engine.Graphics.HasWindow)
            new Node("Scenery", Node).Add<MapScenery>().Show(Field, _geometry.Sheet);
    }

    private void AddColliders()
    {
        MeshCollider land = OnLayer("Land", "Terrain").Add<MeshCollider>();
        (land.QueryOnly, land.Mesh) = (true, _geometry.Land);
        OnLayer("Shore", "rock").Add<MeshCollider>().Mesh = _geometry.ShoreWalls;
        // Not called "Boundary": a campaign battle takes a node of that name for limits of the map's own.
        // A solid wall would hold a ship that physics only slows down there.
        MeshCollider edge = OnLayer(Edge, "Boundary").Add<MeshCollider>();
        (edge.QueryOnly, edge.Mesh) = (true, _geometry.EdgeWalls);
        OnLayer("Water", "Water").Add<PlaneCollider>();

        Node OnLayer(string name, string layer) => new(name, Node) { Layer = Engine.Layers.Number(layer) };
    }

    private void AddMarkers()
    {
        foreach ((int side, char letter) in (ReadOnlySpan<(int, char)>)[(BattleField.South, 'A'), (BattleField.North, 'B')])
        {
            MapCircle home = Field.Flag(side);
            new Node($"Flag_{letter}", Node) { Position = home.Center }
                .Add<Flag>()
                .Radius = home.Radius;
            new Node($"PlayerStart_{letter}", Node) { Position = home.Center }
                .Add<PlayerStart>()
                .Direction = Starts(side, 1)[0].Yaw;
        }
    }
}
