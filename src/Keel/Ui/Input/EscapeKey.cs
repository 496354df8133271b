using System.Numerics;

namespace Keel;

/// <summary>
/// Takes the Escape key while its node is the foremost on the screen that does. Where none does, and nothing covers the whole
/// window, the key goes to <see cref="Ui.Escaped"/>.
/// </summary>
public sealed class EscapeKey : Component
{
    /// <summary>
    /// Names of buttons below that lead out. The first that can be pressed is clicked; a dialog that has none insists on an answer.
    /// </summary>
    public List<string> Buttons { get; set; } = [];

    public Signal Pressed { get; } = new();

    internal static void Route(Ui ui)
    {
        var window = new Rect(Vector2.Zero, ui.WindowSize);
        ReadOnlySpan<DrawItem> items = ui.DrawList.Items;
        for (int i = items.Length - 1; i >= 0; i--)
        {
            Widget widget = items[i].Widget;
            if (!widget.IsShown || !widget.Node.Exists())
                continue;
            if (Above(widget.Node) is { } key)
            {
                key.Press();
                return;
            }
            if (widget.Node.TouchArea is { IsShown: true } && items[i].Placement.Apply(widget.Rect).Grow(1).Covers(window))
                return;
        }
        ui.Escaped.Raise();
    }

    /// <summary>The button does nothing but what the key does.</summary>
    internal static bool Clicks(Node button) => Above(button)?.Buttons.Contains(button.Name) == true;

    private static EscapeKey? Above(Node? node)
    {
        for (; node is not null; node = node.Parent)
            if (node.Get<EscapeKey>() is { IsShown: true } key)
                return key;
        return null;
    }

    private void Press()
    {
        Buttons
            .SelectMany(name => Node.AllBelow<Button>().Where(button => button.Node.Name == name))
            .FirstOrDefault(static button => button is { IsShown: true, CanPress: true, Clicked.Count: > 0 })
            ?.Click();
        Pressed.Raise();
    }
}
