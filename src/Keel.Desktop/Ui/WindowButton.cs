using Raylib_cs;

namespace Keel.Desktop;

/// <summary>
/// A mouse button. The window library keeps only how a button stands at the end of a frame, and so would lose a tap on a
/// touchpad, or any click in a slow frame.
/// </summary>
/// <remarks>
/// The library copies each real press and release into the state of the finger with its number, and calls the button down while either of
/// them is. That finger is put down before each frame: when it is found lifted, the button was released meanwhile.
/// </remarks>
internal sealed class WindowButton
{
    private const uint FingerUp = 14,
        FingerDown = 15;

    private readonly MouseButton _button;
    private bool _wasDown;

    public WindowButton(MouseButton button)
    {
        _button = button;
        Pretend(FingerDown);
    }

    /// <summary>Once a frame. A click between two frames is down in this one.</summary>
    public bool Read()
    {
        bool wasReleased = !Raylib.IsMouseButtonDown(_button);
        Pretend(FingerUp);
        bool isDown = Raylib.IsMouseButtonDown(_button);
        Pretend(FingerDown);
        bool wasClicked = wasReleased && !_wasDown;
        _wasDown = isDown;
        return isDown || wasClicked;
    }

    private unsafe void Pretend(uint happening)
    {
        var pretended = new AutomationEvent { Type = happening };
        pretended.Params[0] = (int)_button;
        Raylib.PlayAutomationEvent(pretended);
    }
}
