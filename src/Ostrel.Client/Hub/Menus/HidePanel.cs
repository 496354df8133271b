using Keel;

namespace Ostrel.Client.Hub;

/// <summary>The menu that shows nothing but the harbour. While it does, a drag turns the view wherever it begins.</summary>
public sealed class HidePanel : Component
{
    protected override void OnShown() => Engine.Input.Gestures.PassesWidgets = true;

    protected override void OnHidden() => Engine.Input.Gestures.PassesWidgets = false;

    private void OnShowButtonClick() => MainUISwitchContrller.Instance.Back();
}
