/*
 * Records where the node has been and turns that into a ribbon from the oldest point to the
 * newest. OnLateFrame drops old points and queues new ones; MeshToDraw rebuilds the ribbon from
 * the queue when first asked in a frame. Width and colour are not stored but follow from each
 * point's age at that time.
 */
using System.Numerics;

namespace Keel;

/// <summary>Draws the way that its node came: tracers, contrails, the path of a torpedo.</summary>
public sealed class Trail : Drawable
{
    private const int MostPoints = 96;

    private readonly Ribbon _ribbon = new();
    private readonly Queue<(Vector3 Place, double Time)> _points = new();
    private Vector3 _last;
    private long _builtFor = -1;
    private Mesh? _mesh;

    public Trail() => Material = Ribbon.NewMaterial();

    /// <summary>Seconds for which a point of the way stays.</summary>
    public float Life { get; set; } = 1;

    public float StartWidth { get; set; } = 0.5f;

    public float EndWidth { get; set; }

    public Color StartColor { get; set; } = Color.White;

    public Color EndColor { get; set; } = Color.White.WithAlpha(0);

    /// <summary>Light of its own, in times its colour: above 1 it dazzles.</summary>
    public float Glow
    {
        get => Material.Values.GetValueOrDefault("glow", Vector4.One).X;
        set => Material.Set("glow", value).Set("soft", 1);
    }

    /// <summary>Points lie at least so far apart.</summary>
    public float Spacing { get; set; } = 0.5f;

    /// <summary>False lets the trail fade where it is.</summary>
    public bool IsGrowing { get; set; } = true;

    internal override bool InWorldSpace => true;

    internal override Mesh? MeshToDraw
    {
        get
        {
            // Several readers in one frame share one build; null is remembered too.
            if (_builtFor == Engine.Time.FrameCount)
                return _mesh;
            _builtFor = Engine.Time.FrameCount;
            _ribbon.Begin();
            foreach ((Vector3 place, double time) in _points)
                Add(place, (float)(Engine.Time.Now - time) / Life);
            // The node itself is the newest end, so the ribbon reaches it even while it is nearer
            // than Spacing to the last queued point.
            if (IsGrowing)
                Add(Node.Position, 0);
            return _mesh = _ribbon.End();
        }
    }

    public void Clear() => _points.Clear();

    protected override void OnHidden()
    {
        base.OnHidden();
        Clear();
    }

    protected override void OnLateFrame()
    {
        if (!Engine.Graphics.IsDrawn)
            return;
        double now = Engine.Time.Now;
        // The queue is in order of time, so looking at its head is enough. This runs even when the
        // trail isn't growing, or it would not fade away.
        while (_points.TryPeek(out (Vector3 Place, double Time) oldest) && (now - oldest.Time > Life || _points.Count > MostPoints))
            _points.Dequeue();
        if (!IsGrowing)
            return;
        Vector3 place = Node.Position;
        // An empty queue takes a point at once, so what _last holds after Clear doesn't matter.
        if (_points.Count > 0 && Vector3.DistanceSquared(place, _last) < Spacing * Spacing)
            return;
        _last = place;
        _points.Enqueue((place, now));
    }

    private void Add(Vector3 place, float age)
    {
        // Past its life a point keeps the end's look. With widths 0.5 and 0 and a life of 1, a
        // point 0.25 seconds old is 0.375 wide, times the node's scale.
        age = MathF.Min(age, 1);
        _ribbon.Add(place, float.Lerp(StartWidth, EndWidth, age) * Node.WorldPose.Scale.Y, Color.Mix(StartColor, EndColor, age));
    }
}
