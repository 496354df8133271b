using System.Numerics;

namespace Keel;

/// <summary>
/// Makes the widget on the same node feel the mouse and fingers, and keeps them from what lies below. Switched off, touches
/// go through. All lengths are in units of the screen.
/// </summary>
public sealed class TouchArea : Component
{
    /// <summary>How far the area reaches beyond the widget: small things are easier to hit.</summary>
    public float Margin { get; set; }

    public Signal Pressed { get; } = new();

    /// <summary>After every press, wherever the pointer is by then.</summary>
    public Signal Released { get; } = new();

    /// <summary>Pressed and released here, without a scroll view having moved in between.</summary>
    public Signal Clicked { get; } = new();

    public Signal DragStarted { get; } = new();

    /// <summary>
    /// How far the pointer moved. An area with handlers here is dragged itself; without any, the scroll view around it is.
    /// </summary>
    public Signal<Vector2> Dragged { get; } = new();

    public Signal DragEnded { get; } = new();

    /// <summary>The pointer left the area while it was held down.</summary>
    public Signal DraggedOut { get; } = new();

    public Signal<bool> Hovered { get; } = new();

    public bool IsPressed { get; internal set; }

    public bool IsHovered { get; internal set; }

    /// <summary>Where the pointer is or was last, in the widget's space.</summary>
    public Vector2 PointerAt { get; internal set; }

    internal bool TakesDrags => Dragged.Count > 0 || DragStarted.Count > 0;

    protected override void OnCreated() => Node.TouchArea = this;

    protected override void OnHidden()
    {
        // Handlers look at the state to choose how the button looks.
        (bool wasPressed, bool wasHovered) = (IsPressed, IsHovered);
        IsPressed = IsHovered = false;
        if (wasPressed)
            Released.Raise();
        if (wasHovered)
            Hovered.Raise(false);
    }

    protected override void OnDestroyed()
    {
        if (Node.TouchArea == this)
            Node.TouchArea = null;
    }
}
