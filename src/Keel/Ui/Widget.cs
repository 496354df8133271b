using System.Numerics;

namespace Keel;

/// <summary>
/// Something with a size on the screen. A plain widget shows nothing: it groups, fades and places what is below it.
/// </summary>
/// <remarks>
/// Widgets are drawn in tree order, children over their parents; <see cref="Depth"/> lifts or lowers one within its panel.
/// </remarks>
public partial class Widget : Component
{
    private Vector2 _size = new(100, 100);
    private Pivot _pivot;
    private Color _color = Color.White;

    public Vector2 Size
    {
        get => _size;
        set
        {
            value = Vector2.Max(value, Vector2.Zero);
            if (_size == value)
                return;
            Vector2 before = _size;
            _size = value;
            Changed();
            OnResized(before);
        }
    }

    public float Width
    {
        get => _size.X;
        set => Size = _size with { X = value };
    }

    public float Height
    {
        get => _size.Y;
        set => Size = _size with { Y = value };
    }

    public Pivot Pivot
    {
        get => _pivot;
        set
        {
            if (_pivot == value)
                return;
            _pivot = value;
            Changed();
        }
    }

    /// <summary>Tints the widget itself. Its alpha, as <see cref="Alpha"/>, also fades everything below.</summary>
    public Color Color
    {
        get => _color;
        set
        {
            if (_color == value)
                return;
            bool tint = _color.WithAlpha(1) != value.WithAlpha(1);
            _color = value;
            if (tint)
                OnTinted();
        }
    }

    public float Alpha
    {
        get => _color.A;
        set => Color = _color.WithAlpha(value);
    }

    /// <summary>Higher ones lie over lower ones of the same panel; equal ones lie as they stand in the tree.</summary>
    public int Depth { get; set; }

    /// <summary>The widget around its node, in the node's own space.</summary>
    public Rect Rect
    {
        get
        {
            Vector2 min = -_pivot.Part() * _size;
            return new Rect(min, min + _size);
        }
    }

    /// <summary>All that the widget paints; larger than <see cref="Rect"/> where shadows reach out.</summary>
    internal virtual Rect PaintedRect => Rect;

    internal virtual bool Paints => false;

    /// <summary>What the painted quads are multiplied with; white where the colour is in them already.</summary>
    internal virtual Color Tint => _color.WithAlpha(1);

    /// <summary>Counts changes of how the widget looks, so that its quads are kept until then.</summary>
    public int LookVersion { get; private set; }

    /// <summary>What the drawing host keeps for this widget.</summary>
    public object? Painted { get; set; }

    /// <summary>Writes the widget's quads. Called again only after <see cref="Changed"/>.</summary>
    public virtual void Paint(Painter painter) { }

    /// <summary>Puts this widget and all below it higher by so much.</summary>
    public void AddDepthBelow(int add)
    {
        foreach (Widget w in Node.AllBelow<Widget>())
            w.Depth += add;
    }

    /// <summary>The widget in the space of another node: for placing one thing beside another.</summary>
    public Rect RectIn(Node? space) => Transfer(Rect, Node, space);

    protected internal void Changed() => LookVersion++;

    protected virtual void OnResized(Vector2 before) { }

    protected virtual void OnTinted() { }

    protected override void OnCreated() => Node.Widget = this;

    protected override void OnShown() => PlaceByAnchors();

    protected override void OnDestroyed()
    {
        if (Node.Widget == this)
            Node.Widget = null;
    }

    internal static Rect Transfer(in Rect rect, Node from, Node? to)
    {
        if (from == to)
            return rect;
        Pose pose = from.WorldPose;
        Pose target = to?.WorldPose ?? Pose.Identity;
        Vector2 a = Move(rect.Min),
            b = Move(new(rect.Max.X, rect.Min.Y)),
            c = Move(rect.Max),
            d = Move(new(rect.Min.X, rect.Max.Y));
        return new Rect(Vector2.Min(Vector2.Min(a, b), Vector2.Min(c, d)), Vector2.Max(Vector2.Max(a, b), Vector2.Max(c, d)));

        Vector2 Move(Vector2 p)
        {
            Vector3 q = target.ToInside(pose.ToOutside(new Vector3(p, 0)));
            return new Vector2(q.X, q.Y);
        }
    }
}

public sealed partial class Node
{
    /// <summary>The widget on this node, kept at hand because every frame asks for it.</summary>
    internal Widget? Widget { get; set; }

    internal Arranger? Arranger { get; set; }

    internal TouchArea? TouchArea { get; set; }
}
