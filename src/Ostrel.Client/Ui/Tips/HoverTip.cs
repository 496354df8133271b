using System.Numerics;
using Keel;

namespace Ostrel.Client.Ui;

/// <summary>Explains a widget once the mouse has rested on it, or while it is held down.</summary>
public sealed class HoverTip : Component
{
    private const float RestSeconds = 0.45f;

    private TouchArea _touch = null!;
    private float _rested;

    /// <summary>
    /// Where the mouse lay when the widget came to light under it, as when a dialog closes: it asks nothing until it moves.
    /// </summary>
    private Vector2? _idleAt;
    private bool _isTelling;

    /// <summary>A fixed text, for templates.</summary>
    [NameOf("text")]
    public string Key = "";

    /// <summary>Shows a tip of its own, in place of the text.</summary>
    public Action? Tell { get; set; }

    protected override void OnCreated()
    {
        _touch = Node.GetOrAdd<TouchArea>();
        _touch.Clicked.Add(StayOff);
    }

    protected override void OnFrame()
    {
        if (!_touch.IsHovered && !_touch.IsPressed)
        {
            Hide();
            _idleAt = Engine.Ui.Pointers.Last;
            return;
        }
        if (_idleAt == Engine.Ui.Pointers.Last && !_touch.IsPressed)
            return;
        _idleAt = null;
        _rested += Engine.Time.RealDelta;
        if (_isTelling || _rested < RestSeconds)
            return;
        _isTelling = true;
        if (Tell is null)
            TipsManmager.ShowSailorContentTips(Localized.Text(Key), Node.Need<Widget>());
        else
            Tell();
    }

    protected override void OnShown() => _idleAt = Engine.Ui.Pointers.Last;

    protected override void OnHidden() => Hide();

    /// <summary>After a click the tip would only be in the way: it stays off until the mouse comes back.</summary>
    private void StayOff()
    {
        Hide();
        _rested = float.NegativeInfinity;
    }

    private void Hide()
    {
        if (_isTelling)
            TipsManmager.HideTips();
        (_isTelling, _rested) = (false, 0);
    }
}
