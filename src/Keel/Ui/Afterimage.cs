using System.Numerics;

namespace Keel;

/// <summary>
/// Lets a node that is hidden or destroyed be seen going: its last picture moves away and fades. The node itself is gone at
/// once, so no code has to wait for the motion, and nothing can be pressed during it.
/// </summary>
public sealed class Afterimage : Component
{
    /// <summary>How far the picture moves.</summary>
    public Vector2 By { get; set; }

    public float Seconds { get; set; } = 0.16f;

    protected override void OnHidden()
    {
        if (!IsDestroyed)
            Keep();
    }

    /// <summary>A destroyed node is no longer drawn when its components are hidden, so its destruction calls this itself.</summary>
    internal void Keep()
    {
        if (Node.GetAbove<Screen>() is { IsShown: true } screen)
            Engine.Ui.DrawList.KeepFading(Node, screen, By, Seconds);
    }
}
