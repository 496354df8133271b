using System.Numerics;

namespace Keel;

/// <summary>Stands for something of the world on the <see cref="MapView"/> above it. Its widget must have no anchors.</summary>
public sealed class MapIcon : Component
{
    private MapView? _map;

    /// <summary>The icon is destroyed with it. Set null to leave the icon where it is.</summary>
    public Node? Target { get; set; }

    /// <summary>In the world; it follows the target while there is one.</summary>
    public Vector3 Place { get; set; }

    /// <summary>The icon, or a part of it, that turns with the target. It is drawn pointing up.</summary>
    public Node? Turning { get; set; }

    /// <summary>In world units, for a range or an area. At 0 the widget keeps its size.</summary>
    public float Radius { get; set; }

    /// <summary>Out of view the icon waits at the map's edge.</summary>
    public bool StaysAtEdge { get; set; }

    protected override void OnShown() => Move();

    protected override void OnLateFrame() => Move();

    private void Move()
    {
        if (Target is { IsDestroyed: true })
        {
            Node.Destroy();
            return;
        }
        if ((_map ??= Node.GetAbove<MapView>()) is not { } map)
            return;
        if (Target is not null)
        {
            Place = Target.Position;
            Turning?.LocalAngles = new Vector3(0, 0, -Angles.YawOf(Target.Forward));
        }
        if (Radius > 0)
            Node.Widget?.Size = new Vector2(MathF.Round(Radius * 2 * map.Scale));
        Vector2 at = map.ToMap(Place);
        if (StaysAtEdge)
        {
            Vector2 room = Vector2.Max(map.Size - (Node.Widget?.Size ?? Vector2.Zero), Vector2.Zero) / 2;
            at = Vector2.Clamp(at, -room, room);
        }
        Node.LocalPosition = new Vector3(at, 0);
    }
}
