using System.Numerics;
using Keel;
using Ostrel.Client.Modes;

namespace Ostrel.Client.Tutorials;

/// <summary>
/// Dims all of the screen but one control, and says what it is for. Who has fought twice can always go to battle instead. While something
/// else lies over the control, such as a message, the panel steps aside.
/// </summary>
public sealed class GuidePanel : Component
{
    private const float FrameMargin = 12,
        BubbleDistance = 40,
        EdgeMargin = 24,
        Shade = 0.56f;

    private const long BattlesLed = 2;

    public Widget Above = null!,
        Below = null!,
        LeftSide = null!,
        RightSide = null!,
        Frame = null!,
        Bubble = null!;
    public Label Text = null!;

    private bool _isAtSide;

    /// <summary>What the player is led to.</summary>
    public Widget? Control { get; private set; }

    /// <summary>The control can be clicked now.</summary>
    public bool IsOpen => Control is not null && Frame.Node.ActiveInTree;

    private Widget[] Sides => field ??= [Above, Below, LeftSide, RightSide];

    /// <summary>A guide only points: the player can do everything else meanwhile.</summary>
    public static bool LeavesChoice =>
        UserData.Instance.BattlesFought >= BattlesLed && MainUISwitchContrller.Instance.CurrentMenu == MainUIMenu.Main;

    private static bool CanPress(Widget control) =>
        control is { IsShown: true, IsDestroyed: false }
        && control.Node.Get<Button>()?.CanPress != false
        && control.Node.GetAbove<Screen>() is { } screen
        && control.Engine is var engine
        && !engine.Ui.Locks.IsLocked
        // An invitation covers only the edge of the port, and somebody waits for the answer.
        && engine.Singles.Get<TeamMessage>() is null
        && IsWithin(engine.Ui.Pointers.Find(screen.ToWindow(control.RectIn(null).Center))?.Node, control.Node);

    public static bool CanClick(Widget? control) => control is not null && CanPress(control);

    /// <param name="atSide">The text goes beside the control even if there is room above or below.</param>
    public void Show(Widget control, [NameOf("text")] string text, bool atSide = false)
    {
        Control = control;
        Text.Key = text;
        _isAtSide = atSide;
        Node.Active = true;
        // A dialog has dimmed the screen already.
        float shade = control.Node.GetAbove<Prompt>() is null ? Shade : 0;
        foreach (Widget side in Sides)
            side.Color = side.Color.WithAlpha(shade);
        Place();
        PointAgain();
    }

    public void Hide() => (Control, Node.Active) = (null, false);

    /// <summary>The ring closes in on the control, also when the player has clicked elsewhere.</summary>
    private void PointAgain() => Frame.Node.RestartTweens();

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
        Frame.Node.Active = Bubble.Node.Active = isOpen;
        foreach (Widget side in Sides)
            side.Node.Active = isOpen && !LeavesChoice;
        if (!isOpen)
            return;
        Screen screen = Node.GetAbove<Screen>()!;
        Vector2 half = screen.Size / 2;
        Rect control = Control!.RectIn(null).Grow(FrameMargin);
        // On whole pixels, or a bright line would show between the parts of the shade.
        var hole = new Rect(OnPixel(control.Min), OnPixel(control.Max));
        Cover(Above, new(-half.X, hole.Max.Y), half);
        Cover(Below, -half, new(half.X, hole.Min.Y));
        Cover(LeftSide, new(-half.X, hole.Min.Y), new(hole.Min.X, hole.Max.Y));
        Cover(RightSide, new(hole.Max.X, hole.Min.Y), new(half.X, hole.Max.Y));
        Cover(Frame, hole.Min, hole.Max);

        Bubble.Node.LocalPosition = new Vector3(BesideOf(hole, half - Bubble.Size / 2 - new Vector2(EdgeMargin)), 0);

        Vector2 OnPixel(Vector2 point) => screen.FromWindow(Vector2.Round(screen.ToWindow(point)));
    }

    /// <summary>Below, if there is room: what a dialog asks stands above its buttons. Else above, or at the side of what is tall.</summary>
    /// <param name="room">How far the bubble can be from the middle of the screen.</param>
    private Vector2 BesideOf(Rect hole, Vector2 room)
    {
        Vector2 way = Bubble.Size / 2 + new Vector2(BubbleDistance),
            low = hole.Min - way,
            high = hole.Max + way,
            side = new(low.X >= -room.X ? low.X : high.X, hole.Center.Y);
        Vector2 place =
            _isAtSide ? side
            : low.Y >= -room.Y ? new(hole.Center.X, low.Y)
            : high.Y <= room.Y ? new(hole.Center.X, high.Y)
            : side;
        return Vector2.Clamp(place, -room, room);
    }

    private static void Cover(Widget part, Vector2 from, Vector2 to)
    {
        part.Size = Vector2.Max(to - from, Vector2.Zero);
        part.Node.LocalPosition = new Vector3((from + to) / 2, 0);
    }
}
