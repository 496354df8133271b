using Keel;

namespace Ostrel.Client.Battle;

/// <summary>
/// Lets a key work the button at or above this node. The key does nothing while a click could not reach that button: while it is
/// hidden, disabled, locked or covered. Without a button, it works while its node is shown and no panel is open.
/// </summary>
public sealed class Hotkey : Component
{
    private Button? _button;

    public KeyAction Action { get; set; }

    /// <summary>Handlers run in place of the button's click.</summary>
    public Signal Pressed { get; } = new();

    /// <summary>After every press, also when the node is hidden meanwhile.</summary>
    public Signal Released { get; } = new();

    public bool IsHeld { get; private set; }

    private bool IsLive => !IsFadedOut() && (_button is null ? !MouseCapture.IsPanelOpen : CanClick(_button));

    protected override void OnStarted() => _button = Node.GetAbove<Button>();

    protected override void OnFrame()
    {
        if (IsHeld && !Engine.Input.IsDown(Action))
            Release();
        else if (!IsHeld && Engine.Input.WasPressed(Action) && IsLive)
            Press();
    }

    protected override void OnHidden()
    {
        if (IsHeld)
            Release();
    }

    private void Press()
    {
        IsHeld = true;
        _button?.SetState(ButtonState.Pressed);
        if (Pressed.Count > 0)
            Pressed.Raise();
        else
            _button?.Click();
    }

    private void Release()
    {
        IsHeld = false;
        if (_button is { CanPress: true, IsDestroyed: false })
            _button.SetState(ButtonState.Normal);
        Released.Raise();
    }

    private bool IsFadedOut()
    {
        for (Node? node = Node; node is not null; node = node.Parent)
            if (node.Get<Widget>() is { Alpha: <= 0 })
                return true;
        return false;
    }

    private bool CanClick(Button button) =>
        button is { IsShown: true, CanPress: true }
        && button.Node.GetAbove<Screen>() is { } screen
        && Engine.Ui.Pointers.Find(screen.ToWindow(button.Node.Need<Widget>().RectIn(null).Center))?.Node == button.Node;
}
