using System.Numerics;

namespace Keel;

/// <summary>
/// Plans the way from its node to a destination and never moves anything: whoever steers reads <see cref="DesiredVelocity"/>.
/// Without a <see cref="NavSurface"/> in the scene the way is a straight line.
/// </summary>
public sealed class NavAgent : Component
{
    /// <summary>A path serves until one of its ends has moved this far, so the destination may be set in every step.</summary>
    private const float ReplanDistance = 3;

    private const float ArrivalDistance = 0.5f;

    /// <summary>Start, corners and goal of the current path; empty without a destination.</summary>
    private readonly List<Vector3> _corners = new(32);
    private (NavMesh? Mesh, Vector3 From, Vector3 To) _planned;

    /// <summary>Null while it has nowhere to go.</summary>
    public Vector3? Destination { get; set; }

    /// <summary>The distance to keep from obstacles.</summary>
    public float Radius { get; set; } = 1;

    public float Speed { get; set; } = 1;

    /// <summary>It aims at the point this far along the path, so that something with a wide turning circle starts its turns in time.</summary>
    public float LookAhead { get; set; } = 20;

    public NavMesh? Mesh => Engine.Singles.Get<NavSurface>()?.MeshFor?.Invoke(Radius);

    /// <summary>Level, and as long as <see cref="Speed"/>; zero at the destination and without one.</summary>
    public Vector3 DesiredVelocity
    {
        get
        {
            Plan();
            if (_corners.Count == 0)
                return Vector3.Zero;
            Vector3 way = PointAhead() - Node.Position with { Y = 0 };
            return way.Length() < ArrivalDistance ? Vector3.Zero : Vector3.Normalize(way) * Speed;
        }
    }

    private void Plan()
    {
        if (Destination is not { } destination)
        {
            _corners.Clear();
            return;
        }
        (NavMesh? mesh, Vector3 from, Vector3 to) = (Mesh, Node.Position with { Y = 0 }, destination with { Y = 0 });
        bool moved = Vector3.Distance(from, _planned.From) > ReplanDistance || Vector3.Distance(to, _planned.To) > ReplanDistance;
        if (_corners.Count > 0 && mesh == _planned.Mesh && !moved)
            return;
        _planned = (mesh, from, to);
        if (mesh?.FindPath(from, to, _corners) == true)
            return;
        _corners.Clear();
        _corners.Add(from);
        _corners.Add(to);
    }

    private Vector3 PointAhead()
    {
        float left = LookAhead;
        for (int i = 1; i < _corners.Count; i++)
        {
            float leg = Vector3.Distance(_corners[i - 1], _corners[i]);
            if (leg > left)
                return Vector3.Lerp(_corners[i - 1], _corners[i], left / leg);
            left -= leg;
        }
        return _corners[^1];
    }
}
