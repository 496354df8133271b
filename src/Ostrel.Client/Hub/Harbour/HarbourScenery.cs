using System.Numerics;
using Keel;
using Ostrel.Client.Ships.Models;
using Ostrel.Client.Ships.Models.Shapes;
using Ostrel.Client.Ships.Models.Skin;

namespace Ostrel.Client.Hub.Harbour;

/// <summary>
/// The harbour around the ship at the origin: bay, hills, quay, town and lighthouse. Put it on a node and it builds itself; what
/// is only there by night stands below "Night".
/// </summary>
public sealed class HarbourScenery : Component
{
    private Node? _night;
    private Node? _beam;
    private bool _isNight;

    /// <summary>Lights the windows, the lamps of the quay and the lighthouse.</summary>
    public bool IsNight
    {
        get => _isNight;
        set
        {
            _isNight = value;
            if (_night != null) _night.Active = value;
        }
    }

    protected override void OnCreated()
    {
        var land = new LandForm();
        var structures = new ShapeBuilder(Detail.Near);
        var windows = new ShapeBuilder(Detail.Near);
        new QuayShape(structures).Build();
        new SeaMarks(structures).Build();
        new TownShape(land, structures, windows).Build();

        View(Node, "Land", LandMesh.Build(land), LandSkin.Material);
        View(Node, "Structures", structures.ToMesh("Harbour", ShipScale.UnitsPerMetre), ShipSkin.Plain);

        _night = new Node("Night", Node, active: _isNight);
        View(_night, "Windows", windows.ToMesh("Windows", ShipScale.UnitsPerMetre), new Material { CastsShadow = false }.Set("glow", 1.6f));
        _beam = HarbourLamps.Build(_night);
    }

    protected override void OnFrame()
    {
        if (_isNight) _beam!.LocalAngles += new Vector3(0, Engine.Time.Delta * 30, 0);
    }

    private static void View(Node parent, string name, Mesh mesh, Material material)
    {
        MeshView view = new Node(name, parent).Add<MeshView>();
        view.Mesh = mesh;
        view.Material = material;
    }
}
