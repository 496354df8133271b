/*
 * Raises the shared BackwardPressed signal with true on press and false on release, from a touch
 * area that it finds on the button's node or adds there.
 */
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Reports when the astern button is pressed and released.</summary>
public sealed class JoystickBackwardKey : Component
{
    public Node BackwardKey = null!;

    public static Signal<bool> On_PressBackward => SteeringSignals.Current.BackwardPressed;

    protected override void OnCreated()
    {
        TouchArea touch = BackwardKey.GetOrAdd<TouchArea>();
        touch.Pressed.Add(static () => On_PressBackward.Raise(true));
        touch.Released.Add(static () => On_PressBackward.Raise(false));
    }
}
