using System.Numerics;
using Keel;

namespace Ostrel.Client.Models;

/// <summary>
/// Shows a ship model below its node and chooses its level of detail by how large it stands in the picture.
/// </summary>
/// <remarks>
/// Each weapon is a node named after its place, as "Turret_A". Below it "[BodyAxis]" turns, below that "[CanonAxis]" rises,
/// and "[Weapon]" marks each muzzle. "Dummy" holds the fire points in order, "fire0" first, and "Dummy_flag". Whoever lets planes
/// fly hides "DeckPlanes"; they start from "[B]", "[T]" and "[F]" below "[carrier plane]".
/// </remarks>
public sealed class ShipView : Component
{
    /// <summary>Ship lengths away from the camera at which the next level is good enough.</summary>
    private const float ToMiddle = 3.2f,
        ToFar = 13;

    private readonly List<(MeshView View, Mesh?[] Levels)> _parts = [];
    private int _level = -1;

    /// <summary>Key name of a ship to show from the start.</summary>
    public string Ship { get; set; } = "";

    /// <summary>Shows her with the upper works of a refit.</summary>
    public bool IsRefitted { get; set; }

    /// <summary>Name of a paint pattern; empty for the plain paint.</summary>
    public string Pattern { get; set; } = "";

    /// <summary>Always shown in full detail, as the ship of the player is.</summary>
    public bool IsAlwaysNear { get; set; }

    /// <summary>Hides the ship and the wake on her node, while her weapons go on turning.</summary>
    public bool IsHidden
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            foreach ((MeshView view, _) in _parts)
                view.Enabled = !value;
            Node.Get<Wake>()?.Enabled = !value;
        }
    }

    public ShipModel? Model { get; private set; }

    public Material Material { get; private set; } = ShipSkin.Plain;

    public void Show(ShipModel model, Material? material = null)
    {
        if (Model != null)
            throw new InvalidOperationException($"{Node.Path} shows a ship already");
        Model = model;
        Material = material ?? ShipSkin.Plain;
        Add(new Node("Hull", Node), model.Hull);
        foreach (ModelMount mount in model.Mounts)
            AddMount(mount);
        Add(new Node("DeckPlanes", Node), [.. model.DeckPlanes, null]);
        AddPlanePoints(model.PlanePoints);
        var dummy = new Node("Dummy", Node);
        for (int i = 0; i < model.FirePoints.Length; i++)
            new Node($"fire{i}", dummy) { LocalPosition = model.FirePoints[i] };
        Add(new Node("Dummy_flag", dummy) { LocalPosition = model.FlagAt }, [model.Flag, model.Flag, null]);
        SetLevel(0);
    }

    /// <summary>Paints the whole ship anew.</summary>
    public void SetMaterial(Material material)
    {
        Material = material;
        foreach ((MeshView view, _) in _parts)
            view.Material = material;
    }

    protected override void OnCreated()
    {
        if (Ship.Length == 0)
            return;
        Shipyard yard = Shipyard.Of(Engine);
        if (yard.Model(Ship, IsRefitted) is { } model)
            Show(model, yard.Patterns.Paint(Pattern, model));
        else
            Engine.Log.Warn($"{Node.Path}: there is no ship {Ship}");
    }

    protected override void OnLateFrame()
    {
        if (Model == null)
            return;
        SetLevel(IsAlwaysNear || Engine.Graphics.MainCamera is not { } camera ? 0 : LevelFor(camera, Model.Box.Size.Z));
    }

    private int LevelFor(Camera camera, float length)
    {
        float away = Vector3.Distance(camera.Node.Position, Node.Position) / length;
        // A telescope brings ships nearer than they are.
        away *= MathF.Tan(camera.FieldOfView * Angles.ToRadians / 2) / 0.577f;
        if (Engine.Graphics.Quality == QualityLevel.Low)
            away *= 3;
        return away < ToMiddle ? 0
            : away < ToFar ? 1
            : 2;
    }

    private void AddMount(ModelMount mount)
    {
        var root = new Node(mount.Plan.Name, Node) { LocalPosition = mount.At, LocalAngles = new Vector3(0, mount.Plan.Yaw, 0) };
        var body = new Node("[BodyAxis]", root);
        Add(body, [.. mount.House, null]);
        var axis = new Node("[CanonAxis]", body) { LocalPosition = mount.Trunnion };
        Add(axis, [.. mount.Cannons, null]);
        foreach (Vector3 muzzle in mount.Muzzles)
            new Node("[Weapon]", axis) { LocalPosition = muzzle };
    }

    private void AddPlanePoints(PlanePoint[] points)
    {
        if (points.Length == 0)
            return;
        var deck = new Node("[carrier plane]", Node);
        foreach (PlanePoint point in points)
        {
            string name = point.Kind switch
            {
                PlaneKind.DiveBomber => "[B]",
                PlaneKind.TorpedoBomber => "[T]",
                _ => "[F]",
            };
            new Node(name, deck) { LocalPosition = point.At };
        }
    }

    private void Add(Node node, Mesh?[] levels)
    {
        if (levels[0] == null)
            return;
        MeshView view = node.Add<MeshView>();
        (view.Material, view.Enabled) = (Material, !IsHidden);
        _parts.Add((view, levels));
    }

    private void SetLevel(int level)
    {
        if (level == _level)
            return;
        _level = level;
        foreach ((MeshView view, Mesh?[] levels) in _parts)
            view.Mesh = levels[level];
    }
}
