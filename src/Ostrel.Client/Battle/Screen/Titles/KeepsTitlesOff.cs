using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Keeps ship titles off its widget while that is shown: for what must stay legible whatever is behind it.</summary>
public sealed class KeepsTitlesOff : Component
{
    private HUDRoot? _titles;
    private Widget _display = null!;

    protected override void OnShown()
    {
        (_titles, _display) = (Engine.Singles.Get<HUDRoot>(), Node.Need<Widget>());
        _titles?.Displays.Add(_display);
    }

    protected override void OnHidden() => _titles?.Displays.Remove(_display);
}
