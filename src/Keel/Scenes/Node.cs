using System.Diagnostics.CodeAnalysis;

namespace Keel;

/// <summary>
/// One named object of a scene: a place in the tree, a pose, and the components that give it behaviour.
/// </summary>
/// <remarks>
/// A node that was destroyed is gone for everybody at once, though its fields stay readable until the frame ends.
/// Ask <see cref="Existence.Exists"/> before using a reference that was kept.
/// </remarks>
public sealed partial class Node
{
    private readonly List<Node> _children = [];
    private readonly List<Component> _components = [];
    private bool _active;

    public Node(string name, Node? parent = null, bool active = true)
        : this(Engine.Current, name, parent, active, null) { }

    internal Node(Engine engine, string name, Node? parent, bool active, Scene? scene)
    {
        Engine = engine;
        Name = name;
        _active = active;
        if (parent is not null)
        {
            Parent = parent;
            Scene = parent.Scene;
            Layer = parent.Layer;
            parent._children.Add(this);
        }
        else
        {
            Scene = scene ?? engine.Scenes.Main;
            Scene.Add(this);
        }
        ActiveInTree = active && (parent?.ActiveInTree ?? true);
    }

    public Engine Engine { get; }

    /// <summary>Names are data: code writes ids into them and finds rows by them.</summary>
    public string Name { get; set; }

    public string Tag { get; set; } = "";

    /// <summary>Decides which cameras see the node and what it collides with. New children take their parent's.</summary>
    public int Layer { get; set; }

    public Scene Scene { get; private set; }

    public Node? Parent { get; private set; }

    public IReadOnlyList<Node> Children => _children;

    public IReadOnlyList<Component> Components => _components;

    /// <summary>True from the call of <see cref="Destroy()"/> on.</summary>
    public bool IsDestroyed { get; private set; }

    /// <summary>The node's own switch; it shows only while all its parents are on as well.</summary>
    public bool Active
    {
        get => _active;
        set
        {
            if (_active == value || IsDestroyed)
                return;
            _active = value;
            RefreshActive();
        }
    }

    public bool ActiveInTree { get; private set; }

    /// <summary>The node's place among its siblings.</summary>
    public int Index
    {
        get => Siblings.IndexOf(this);
        set
        {
            List<Node> siblings = Siblings;
            siblings.Remove(this);
            siblings.Insert(Math.Clamp(value, 0, siblings.Count), this);
        }
    }

    private List<Node> Siblings => Parent?._children ?? Scene.RootList;

    public override string ToString() => Path;

    /// <summary>"Root/Menu/Button": for logs.</summary>
    public string Path => Parent is null ? Name : $"{Parent.Path}/{Name}";

    /// <summary>Moves the node below another one, or to the top of its scene.</summary>
    public void SetParent(Node? parent, bool keepWorldPose = true)
    {
        if (IsDestroyed || parent == Parent)
            return;
        for (Node? n = parent; n is not null; n = n.Parent)
            if (n == this)
                throw new InvalidOperationException($"{Path} can't go below its own child {parent!.Path}");

        Pose world = WorldPose;
        Leave();
        Parent = parent;
        SetScene(parent?.Scene ?? Scene);
        Siblings.Add(this);
        if (keepWorldPose)
            WorldPose = world;
        else
            MarkPoseChanged();
        RefreshActive();
    }

    /// <summary>The node and all below it outlive the scene they are in.</summary>
    public void KeepAcrossScenes()
    {
        if (Parent is not null)
            SetParent(null);
        Scene.RootList.Remove(this);
        SetScene(Engine.Scenes.Persistent);
        Scene.RootList.Add(this);
    }

    /// <summary>Takes the node out of the game, with all below it. Its resources are released when the frame ends.</summary>
    public void Destroy()
    {
        if (IsDestroyed)
            return;
        if (Widget is not null && Get<Afterimage>() is { IsShown: true } afterimage)
            afterimage.Keep();
        MarkDestroyed();
        Leave();
        Engine.Scheduler.Bury(this);
    }

    /// <summary>Destroys the node after some seconds of game time.</summary>
    public void Destroy(float afterSeconds) => Engine.Scheduler.DestroyLater(this, afterSeconds);

    /// <summary>Destroys the node and releases it before the call returns.</summary>
    public void DestroyNow()
    {
        if (IsDestroyed)
            return;
        Destroy();
        Engine.Scheduler.BuryNow(this);
    }

    public void DestroyChildren()
    {
        for (int i = _children.Count - 1; i >= 0; i--)
            _children[i].Destroy();
    }

    private void Leave() => Siblings.Remove(this);

    private void SetScene(Scene scene)
    {
        Scene = scene;
        foreach (Node child in _children)
            child.SetScene(scene);
    }

    private void MarkDestroyed()
    {
        IsDestroyed = true;
        foreach (Component c in _components)
            c.MarkDestroyed();
        foreach (Node child in _children)
            child.MarkDestroyed();
    }

    /// <summary>The last step of destruction: all components are hidden, then destroyed.</summary>
    internal void Release()
    {
        SetActiveInTree(false);
        ReleaseComponents();
        LetGo();
    }

    /// <summary>Whoever still holds one part of a destroyed scene must not hold all of it.</summary>
    private void LetGo()
    {
        foreach (Node child in _children)
            child.LetGo();
        _children.Clear();
        _components.Clear();
    }

    private void ReleaseComponents()
    {
        for (int i = 0; i < _components.Count; i++)
            _components[i].Release();
        for (int i = 0; i < _children.Count; i++)
            _children[i].ReleaseComponents();
    }
}

public static class Existence
{
    /// <summary>False for null and for what was destroyed: the test to make before using a reference that was kept.</summary>
    public static bool Exists([NotNullWhen(true)] this Node? node) => node is { IsDestroyed: false };

    /// <inheritdoc cref="Exists(Node?)"/>
    public static bool Exists([NotNullWhen(true)] this Component? component) => component is { IsDestroyed: false };
}
