using System.Numerics;
using Keel;

namespace Ostrel.Client.Ui;

/// <summary>Shows a ripple wherever the screen is pressed. It belongs to the port's scene: a battle has none.</summary>
public sealed class ClickScreenRipple : Component
{
    public Node Ripple = null!;

    protected override void OnShown() => Engine.Ui.Pointers.Pressed.Add(Show);

    protected override void OnHidden() => Engine.Ui.Pointers.Pressed.Remove(Show);

    private void Show(Vector2 pixel)
    {
        Ripple.LocalPosition = new Vector3(Node.Need<Screen>().FromWindow(pixel), 0);
        Ripple.Active = true;
        Ripple.RestartTweens();
    }
}
