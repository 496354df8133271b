using System.Numerics;
using Keel;

namespace Ostrel.Client.Tutorials;

/// <summary>
/// Dims all of the screen but one control, and says what it is for. While something else lies over the control, such as a message, the
/// panel steps aside.
/// </summary>
public sealed class GuidePanel : Component
{
    private const float FrameMargin = 12,
        BubbleDistance = 40,
        EdgeMargin = 24;

    public Widget Above = null!,
        Below = null!,
        LeftSide = null!,
        RightSide = null!,
        Frame = null!,
        Bubble = null!;
    public Label Text = null!;

    /// <summary>What the player is led to.</summary>
    public Widget? Control { get; private set; }

    /// <summary>The control can be clicked now.</summary>
    public bool IsOpen => Control is not null && Above.Node.ActiveInTree;

    private static bool CanPress(Widget control) =>
        control is { IsShown: true, IsDestroyed: false }
        && control.Node.Get<Button>()?.CanPress != false
        && control.Node.GetAbove<Screen>() is { } screen
        && control.Engine is var engine
        && !engine.Ui.Locks.IsLocked
        && IsWithin(engine.Ui.Pointers.Find(screen.ToWindow(control.RectIn(null).Center))?.Node, control.Node);

    public static bool CanClick(Widget? control) => control is not null && CanPress(control);

    public void Show(Widget control, [NameOf("text")] string text)
    {
        (Control, Text.Key, Node.Active) = (control, text, true);
        Place();
    }

    public void Hide() => (Control, Node.Active) = (null, false);

    private static void Postpone() => GameGuideManager.Instance?.Postpone();

    protected override void OnLateFrame() => Place();

    private static bool IsWithin(Node? node, Node control)
    {
        while (node is not null && node != control)
            node = node.Parent;
        return node is not null;
    }

    private void Place()
    {
        bool isOpen = CanClick(Control);
        foreach (Widget part in (ReadOnlySpan<Widget>)[Above, Below, LeftSide, RightSide, Frame, Bubble])
            part.Node.Active = isOpen;
        if (!isOpen)
            return;
        Vector2 half = Node.GetAbove<Screen>()!.Size / 2;
        Rect hole = Control!.RectIn(null).Grow(FrameMargin);
        Cover(Above, new(-half.X, hole.Max.Y), half);
        Cover(Below, -half, new(half.X, hole.Min.Y));
        Cover(LeftSide, new(-half.X, hole.Min.Y), new(hole.Min.X, hole.Max.Y));
        Cover(RightSide, new(hole.Max.X, hole.Min.Y), new(half.X, hole.Max.Y));
        Cover(Frame, hole.Min, hole.Max);

        bool isBelow = hole.Center.Y > 0;
        Vector2 room = half - Bubble.Size / 2 - new Vector2(EdgeMargin);
        float y = isBelow ? hole.Min.Y - BubbleDistance - Bubble.Height / 2 : hole.Max.Y + BubbleDistance + Bubble.Height / 2;
        Bubble.Node.LocalPosition = new Vector3(Vector2.Clamp(new Vector2(hole.Center.X, y), -room, room), 0);
    }

    private static void Cover(Widget part, Vector2 from, Vector2 to)
    {
        part.Size = Vector2.Max(to - from, Vector2.Zero);
        part.Node.LocalPosition = new Vector3((from + to) / 2, 0);
    }
}
