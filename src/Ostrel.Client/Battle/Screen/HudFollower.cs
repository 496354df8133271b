using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Keeps its widget over a node of the world. The widget must have no anchors.</summary>
public sealed class HudFollower : Component
{
    /// <summary>Out of sight the widget is parked here, which leaves its alpha and its active flag to its owner.</summary>
    private static readonly Vector3 s_parked = new(0, -100_000, 0);

    public Node? Target;

    /// <summary>Added to the target's position, along the world's axes.</summary>
    public Vector3 WorldOffset;

    /// <summary>Added on the screen, in canvas units.</summary>
    public Vector2 ScreenOffset;

    /// <summary>With the target out of view the widget waits at the edge instead of going.</summary>
    public bool StaysAtEdge;

    /// <summary>About half the widget's size: how far inside the edge it waits, or how far outside it still shows.</summary>
    public float Margin = 200;

    /// <summary>Where the target was last seen.</summary>
    public HudPoint Point { get; private set; }

    /// <summary>Runs in every late frame. Call it yourself to read the widget's place in yours.</summary>
    public void Place()
    {
        Point = Target.Exists() ? HudPoint.Of(Target.Position + WorldOffset) : default;
        if (StaysAtEdge && Target.Exists())
            Node.Position = new Vector3(Point.AtEdge(Margin) + ScreenOffset, 0);
        else
            Node.Position = Point.IsOnScreen(-Margin) ? new Vector3(Point.Position + ScreenOffset, 0) : s_parked;
    }

    protected override void OnShown() => Place();

    protected override void OnLateFrame() => Place();
}
