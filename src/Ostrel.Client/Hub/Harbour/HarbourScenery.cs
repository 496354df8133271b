using System.Numerics;
using Keel;
using Ostrel.Client.Models;

namespace Ostrel.Client.Hub;

/// <summary>
/// The harbour around the ship at the origin: bay, hills, quay, town and lighthouse. Put it on a node and it builds itself; what
/// is only there by night stands below "Night".
/// </summary>
public sealed class HarbourScenery : Component
{
    /// <summary>The same for every harbour, and a while in the making.</summary>
    private static readonly Lazy<Task<Shapes>> s_shapes = new(static () => Task.Run(Shape));

    // The sun's shadows reach no farther than the ship, so nothing here needs to throw one.
    private readonly Material _ground = new("land") { CastsShadow = false },
        _houses = new("town") { CastsShadow = false };
    private readonly Material _quay = new Material("town") { CastsShadow = false }.Set("lampReach", 0.9f);

    private Node? _night;
    private Node? _beam;
    private bool _isNight;

    private sealed record Shapes(Mesh[] Land, Mesh[] Town, Mesh Quay, Mesh SeaMarks);

    /// <summary>Lights the windows, the lamps of the quay and the lighthouse.</summary>
    public bool IsNight
    {
        get => _isNight;
        set
        {
            _isNight = value;
            _houses.Set("lamps", value ? 0.1f : 0);
            _quay.Set("lamps", value ? 1.3f : 0);
            if (_night is not null)
                _night.Active = value;
        }
    }

    /// <summary>Builds the harbour's meshes on other threads, before it is first shown.</summary>
    public static void Prepare() => _ = s_shapes.Value;

    protected override void OnCreated()
    {
        Shapes shapes = s_shapes.Value.Result;
        Material afloat = ShipSkin.Plain.Copy();
        afloat.CastsShadow = false;
        foreach (Mesh sector in shapes.Land)
            Show(sector, _ground);
        foreach (Mesh quarter in shapes.Town)
            Show(quarter, _houses);
        Show(shapes.Quay, _quay);
        Show(shapes.SeaMarks, afloat);
        _night = new Node("Night", Node, active: _isNight);
        _beam = HarbourLamps.Build(_night);
    }

    protected override void OnFrame()
    {
        if (_isNight)
            _beam!.LocalAngles += new Vector3(0, Engine.Time.Delta * 30, 0);
    }

    private static Shapes Shape()
    {
        var land = new LandForm();
        return new Shapes(
            [.. Enumerable.Range(0, LandMesh.Sectors).Select(i => LandMesh.Build(land, i))],
            [
                .. Enumerable
                    .Range(0, TownShape.Quarters)
                    .Select(i => ShapeBuilder.Draw("Town", shape => new TownShape(land, i, shape).Build())),
            ],
            ShapeBuilder.Draw("Quay", static shape => new QuayShape(shape).Build()),
            ShapeBuilder.Draw("Sea marks", static shape => new SeaMarks(shape).Build())
        );
    }

    private void Show(Mesh mesh, Material material)
    {
        MeshView view = new Node(mesh.Name, Node).Add<MeshView>();
        (view.Mesh, view.Material) = (mesh, material);
    }
}
