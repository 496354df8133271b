using Keel;

namespace Ostrel.Client.Hub;

/// <summary>Names a feature that has opened, for a few seconds or until it is clicked away.</summary>
public sealed class SystemUnlockPanel : PopupPanelView
{
    private const double Seconds = 3;

    public Label Title = null!,
        Detail = null!;
    public Sprite Icon = null!;

    private Action? _closed;

    public static SystemUnlockPanel? Show() => UiRoot.Open<SystemUnlockPanel>("SystemUnlockPanel");

    /// <param name="callback">Runs when it closes.</param>
    public void SetData(string keyName, Action? callback)
    {
        _closed = callback;
        (Title.Key, Detail.Key, Icon.Name) = ($"{keyName}_Open", $"{keyName}_Desc", UnlockItem.IconOf(keyName));
        Engine.Sound.Play("FeatureOpened");
        Schedule(Close, after: Seconds);
    }

    private void Close()
    {
        if (!this.Exists())
            return;
        Node.Destroy();
        _closed?.Invoke();
    }
}
