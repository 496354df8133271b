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
        // The sun's shadows reach no farther than the ship, so nothing here needs to throw one.
        Material built = ShipSkin.Plain.Copy(), ground = LandSkin.Material;
        built.CastsShadow = ground.CastsShadow = false;
        for (int i = 0; i < LandMesh.Sectors; i++) View(Node, "Land", LandMesh.Build(land, i), ground);
        Show("Quay", shape => new QuayShape(shape).Build());
        Show("Sea marks", shape => new SeaMarks(shape).Build());

        _night = new Node("Night", Node, active: _isNight);
        Material lit = new Material { CastsShadow = false }.Set("glow", 1.6f);
        for (int i = 0; i < TownShape.Quarters; i++)
        {
            var windows = new ShapeBuilder(Detail.Near);
            Show("Town", shape => new TownShape(land, i, shape, windows).Build());
            View(_night, "Windows", windows.ToMesh("Windows", ShipScale.UnitsPerMetre), lit);
        }
        _beam = HarbourLamps.Build(_night);

        void Show(string name, Action<ShapeBuilder> draw)
        {
            var shape = new ShapeBuilder(Detail.Near);
            draw(shape);
            View(Node, name, shape.ToMesh(name, ShipScale.UnitsPerMetre), built);
        }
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
