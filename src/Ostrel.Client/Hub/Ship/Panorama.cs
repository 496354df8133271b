using Keel;

namespace Ostrel.Client.Hub;

/// <summary>On buttons that clear the screen for a look at ship and harbour.</summary>
public sealed class Panorama : Component
{
    private void HideUIInScene() => MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.Hide);
}
