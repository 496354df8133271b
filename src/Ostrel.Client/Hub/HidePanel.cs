using Keel;

namespace Ostrel.Client.Hub;

/// <summary>The menu that shows nothing but the harbour. While it does, a drag turns the view wherever it begins.</summary>
public sealed class HidePanel : Component
{
    /// <summary>Signs the pictures that players take here.</summary>
    public Node Logo = null!;

    protected override void OnShown()
    {
        Logo.Active = SwitchManager.Instance.IsSwitchOpen(SystemSwitchKey.HideKRCustomized);
        Engine.Input.Gestures.PassesWidgets = true;
    }

    protected override void OnHidden() => Engine.Input.Gestures.PassesWidgets = false;

    private void OnShowButtonClick() => MainUISwitchContrller.Instance.Back();
}
