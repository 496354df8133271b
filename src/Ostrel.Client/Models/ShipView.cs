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
    /// <summary>Ship lengths away from the camera at which the next level is good enough, in a picture of so many lines.</summary>
    private const float ToMiddle = 3.2f,
        ToFar = 13,
        Lines = 1080;

    /// <summary>A level is kept until she is so much farther, or a ship that keeps her distance would flicker.</summary>
    private const float Kept = 1.08f;

    private readonly List<(MeshView View, Mesh?[] Levels)> _parts = [];
    private readonly List<Node> _nodes = [];
    private int _level = -1;

    /// <summary>Key name of a ship to show from the start.</summary>
    public string Ship { get; set; } = "";

    /// <summary>The versions of her components, as <see cref="ShipFit.Parse"/> reads them.</summary>
    public string Fit { get; set; } = "1";

    /// <summary>Shows her with the upper works that go with some skins.</summary>
    public bool HasSkinWorks { get; set; }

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

    /// <summary>Shows a ship in place of the one before, whose paint she keeps.</summary>
    public void Show(ShipModel model, Material? material = null)
    {
        foreach (Node old in _nodes)
            old.DestroyNow();
        _nodes.Clear();
        _parts.Clear();
        Model = model;
        Material = material ?? Material;
        Add(Root("Hull"), model.Hull);
        foreach (ModelMount mount in model.Mounts)
            AddMount(mount);
        Add(Root("DeckPlanes"), [.. model.DeckPlanes, null]);
        AddPlanePoints(model.PlanePoints);
        Node dummy = Root("Dummy");
        for (int i = 0; i < model.FirePoints.Length; i++)
            new Node($"fire{i}", dummy) { LocalPosition = model.FirePoints[i] };
        Add(new Node("Dummy_flag", dummy) { LocalPosition = model.FlagAt }, [model.Flag, model.Flag, null]);
        _level = -1;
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
        var yard = Shipyard.Of(Engine);
        if (yard.Model(Ship, ShipFit.Parse(Fit), HasSkinWorks) is { } model)
            Show(model, yard.Patterns.Paint(Pattern, model));
        else
            Engine.Log.Warn($"{Node.Path}: there is no ship {Ship}");
    }

    protected override void OnLateFrame()
    {
        if (Model is null)
            return;
        SetLevel(IsAlwaysNear || Engine.Graphics.MainCamera is not { } camera ? 0 : LevelFor(camera, Model.Box.Size.Z));
    }

    private int LevelFor(Camera camera, float length)
    {
        float away = Vector3.Distance(camera.Node.Position, Node.Position) / length;
        // A telescope brings ships nearer than they are.
        away *= MathF.Tan(camera.FieldOfView * Angles.ToRadians / 2) / 0.577f;
        // What is finer than a pixel costs as much as what is seen, and flickers.
        away *= MathF.Max(Lines / camera.PictureSize.Y, 1);
        if (Engine.Graphics.Quality == QualityLevel.Low)
            away *= 3;
        return away < ToMiddle * (_level == 0 ? Kept : 1) ? 0
            : away < ToFar * (_level == 1 ? Kept : 1) ? 1
            : 2;
    }

    private void AddMount(ModelMount mount)
    {
        Node root = Root(mount.Plan.Name);
        (root.LocalPosition, root.LocalAngles) = (mount.At, new Vector3(0, mount.Plan.Yaw, 0));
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
        Node deck = Root("[carrier plane]");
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

    private Node Root(string name)
    {
        var root = new Node(name, Node);
        _nodes.Add(root);
        return root;
    }

    private void Add(Node node, Mesh?[] levels)
    {
        if (levels[0] is null)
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
