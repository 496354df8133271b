namespace Keel;

/// <summary>
/// A switch: a check box, a tab, one of several choices. Of the toggles with the same group number only one is on.
/// </summary>
public sealed class Toggle : Component
{
    private bool _on;

    /// <summary>0 stands alone.</summary>
    public int Group { get; set; }

    /// <summary>Lets a click switch off the group's last one.</summary>
    public bool CanBeNone { get; set; }

    /// <summary>Shows while the toggle is on.</summary>
    public Widget? Mark { get; set; }

    /// <summary>Shows while it is off.</summary>
    public Widget? OffMark { get; set; }

    /// <summary>A text that takes these colours.</summary>
    public Widget? Text { get; set; }

    public Color OnColor { get; set; } = Color.White;

    public Color OffColor { get; set; } = Color.White;

    public Signal<bool> Changed { get; } = new();

    /// <summary>Raised when it goes on, for tabs that open a page.</summary>
    public Signal SwitchedOn { get; } = new();

    public bool IsOn
    {
        get => _on;
        set => Set(value, raise: true);
    }

    public void SetSilently(bool on) => Set(on, raise: false);

    protected override void OnCreated()
    {
        Node.GetOrAdd<TouchArea>().Clicked.Add(Click);
        Show();
    }

    protected override void OnShown()
    {
        Engine.Ui.Toggles.Add(this);
        if (_on)
            SwitchOffOthers(raise: false);
    }

    protected override void OnHidden() => Engine.Ui.Toggles.Remove(this);

    private void Click()
    {
        if (Group != 0 && _on && !CanBeNone)
            return;
        IsOn = !_on;
    }

    private void Set(bool on, bool raise)
    {
        if (_on == on)
            return;
        _on = on;
        if (!IsCreated)
            return;
        Show();
        if (on)
            SwitchOffOthers(raise);
        if (!raise)
            return;
        Changed.Raise(on);
        if (on)
            SwitchedOn.Raise();
    }

    private void SwitchOffOthers(bool raise)
    {
        if (Group == 0)
            return;
        foreach (Toggle other in Engine.Ui.Toggles.ToArray())
            if (other != this && other.Group == Group)
                other.Set(false, raise);
    }

    private void Show()
    {
        if (Mark.Exists())
            Mark.Node.Active = _on;
        if (OffMark.Exists())
            OffMark.Node.Active = !_on;
        if (Text.Exists())
            Text.Color = _on ? OnColor : OffColor;
    }
}
