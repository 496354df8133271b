using System.Numerics;
using Jitter2;

namespace Keel;

/// <summary>
/// A shape that bodies bump into and queries find, on the layer of its node. It belongs to the nearest <see cref="Keel.Body"/>
/// at or above its node; without one it stands still, and a move of its node counts from the next step or frame.
/// </summary>
public abstract class Collider : Component
{
    private HashSet<Collider>? _ignored;
    private int _placedVersion = -1;
    private bool _isTrigger;

    /// <summary>Pushes nothing and only reports what enters it, to an <see cref="ITriggerListener"/>.</summary>
    public bool IsTrigger
    {
        get => _isTrigger;
        set => Change(ref _isTrigger, value);
    }

    /// <summary>Only rays, casts and overlaps find it: it has no contacts and no share in its body's inertia.</summary>
    public bool QueryOnly { get; set; }

    public Body? Body { get; private set; }

    /// <summary>The upright box around the collider in the world.</summary>
    public Bounds Bounds
    {
        get
        {
            Place();
            return PlacedBounds;
        }
    }

    /// <summary>Orders the two sides of a contact, and names it to the solver.</summary>
    internal ulong Id { get; } = World.RequestId();

    internal bool IsSolid => !IsTrigger && !QueryOnly;

    internal Bounds PlacedBounds { get; private set; }

    internal Bounds BoundsInBody => BoundsAt(PoseInBody() with { Scale = Node.WorldPose.Scale });

    /// <summary>The point of the collider nearest to another; that point itself if it lies inside.</summary>
    public Vector3 ClosestPoint(Vector3 point)
    {
        Place();
        return Nearest(point);
    }

    protected override void OnShown()
    {
        _placedVersion = -1;
        Engine.Physics.Index.Add(this);
        FindBody();
    }

    protected override void OnHidden()
    {
        Engine.Physics.Index.Remove(this);
        FindBody();
    }

    protected override void OnDestroyed()
    {
        if (_ignored is not null)
            foreach (Collider other in _ignored)
                other.SetIgnored(this, false);
    }

    internal void FindBody()
    {
        Body? body = IsShown && Node.GetAbove<Body>() is { Solved: not null } above ? above : null;
        if (body == Body)
            return;
        Body?.Colliders.Remove(this);
        Body?.MarkShapeChanged();
        Body = body;
        body?.Colliders.Add(this);
        MarkChanged();
    }

    internal void SetIgnored(Collider other, bool ignore) => _ = ignore ? (_ignored ??= []).Add(other) : _ignored?.Remove(other);

    internal bool Ignores(Collider other) => _ignored?.Contains(other) == true;

    /// <summary>Brings the shape to its true pose, which below a body is not the pose that is drawn.</summary>
    internal void Place()
    {
        if (Body is null && _placedVersion == Node.PoseVersion)
            return;
        Pose pose = Body is null ? Node.WorldPose : PoseInBody().Within(Body.TruePose);
        _placedVersion = Body is null ? Node.PoseVersion : -1;
        PlacedBounds = PlaceAt(pose);
    }

    internal abstract bool Cast(in Sweep sweep, out RayHit hit);

    internal virtual bool Touches(Vector3 centre, float radius) => Vector3.DistanceSquared(Nearest(centre), centre) <= radius * radius;

    /// <summary>Adds the places where a convex shape comes within <paramref name="margin"/> of this collider.</summary>
    internal abstract void Touch(in Convex other, float margin, List<TouchPoint> points);

    private protected abstract Bounds BoundsAt(in Pose pose);

    private protected abstract Bounds PlaceAt(in Pose pose);

    private protected abstract Vector3 Nearest(Vector3 point);

    private protected void Change<T>(ref T field, T value)
    {
        field = value;
        MarkChanged();
    }

    private void MarkChanged()
    {
        _placedVersion = -1;
        Body?.MarkShapeChanged();
        if (IsShown)
            Engine.Physics.Index.MarkStale();
    }

    private Pose PoseInBody()
    {
        Pose pose = Pose.Identity;
        for (Node? node = Node; node is not null && node != Body!.Node; node = node.Parent)
            pose = pose.Within(node.LocalPose);
        return pose;
    }
}
