using System.Numerics;
using Keel;

namespace Ostrel.Client.Ui;

/// <summary>Frames the control that has the keys, for a player who has left the mouse alone.</summary>
public sealed class KeyboardFrame : Component
{
    private const float Gap = 8;

    public Widget Frame = null!;

    protected override void OnCreated() => Node.KeepAcrossScenes();

    protected override void OnLateFrame()
    {
        Rect? place = Engine.Ui.Keyboard.Place;
        Frame.Node.Active = place is not null;
        if (place is not { } rect)
            return;
        Screen screen = Node.Need<Screen>();
        Frame.Node.LocalPosition = new Vector3(screen.FromWindow(rect.Center), 0);
        Frame.Size = (rect.Size / screen.Scale) + new Vector2(2 * Gap);
    }
}
