using Raylib_cs;

namespace Keel.Desktop;

/// <summary>
/// The left mouse button. The window library keeps only how a button stands at the end of a frame, and so would lose a tap on a
/// touchpad, or any click in a slow frame.
/// </summary>
/// <remarks>
/// The library copies each real press and release into the state of the first finger, and calls the button down while either of
/// them is. That finger is put down before each frame: when it is found lifted, the button was released meanwhile.
/// </remarks>
internal sealed class WindowButton
{
    private const uint FingerUp = 14,
        FingerDown = 15;

    private bool _wasDown;

    public WindowButton() => Pretend(FingerDown);

    /// <summary>Once a frame. A click between two frames is down in this one.</summary>
    public bool Read()
    {
        bool wasReleased = !Raylib.IsMouseButtonDown(MouseButton.Left);
        Pretend(FingerUp);
        bool isDown = Raylib.IsMouseButtonDown(MouseButton.Left);
        Pretend(FingerDown);
        bool wasClicked = wasReleased && !_wasDown;
        _wasDown = isDown;
        return isDown || wasClicked;
    }

    private static void Pretend(uint happening) => Raylib.PlayAutomationEvent(new AutomationEvent { Type = happening });
}
