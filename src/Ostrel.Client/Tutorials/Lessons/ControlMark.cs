using System.Numerics;
using Keel;

namespace Ostrel.Client.Tutorials;

/// <summary>A frame that lies around a control of the same canvas, wherever that moves, and is gone while the control is.</summary>
public sealed class ControlMark : Component
{
    public Widget Frame = null!;
    public float Margin = 14;

    public Widget? Control { get; private set; }

    public void Show(Widget? control)
    {
        Control = control;
        Place();
    }

    protected override void OnLateFrame() => Place();

    private void Place()
    {
        bool isThere = Control is { IsShown: true, IsDestroyed: false };
        Frame.Node.Active = isThere;
        if (!isThere)
            return;
        Rect place = Control!.RectIn(Node);
        Frame.Node.LocalPosition = new Vector3(place.Center, 0);
        (Frame.Width, Frame.Height) = (place.Size.X + 2 * Margin, place.Size.Y + 2 * Margin);
    }
}
