using Keel;

namespace Ostrel.Client.Crew;

/// <summary>Explains a widget once the mouse has rested on it, or while it is held down.</summary>
public sealed class HoverText : Component
{
    private const float RestSeconds = 0.45f;

    private TouchArea _touch = null!;
    private float _rested;
    private bool _isTelling;

    /// <summary>A fixed text, for templates.</summary>
    [NameOf("text")]
    public string Key = "";

    /// <summary>Asked each time the tip appears, in place of the key. An empty text shows nothing.</summary>
    public Func<string>? Text { get; set; }

    protected override void OnCreated()
    {
        _touch = Node.GetOrAdd<TouchArea>();
        _touch.Clicked.Add(OnClicked);
    }

    protected override void OnFrame()
    {
        if (!_touch.IsHovered && !_touch.IsPressed)
        {
            Hide();
            return;
        }
        _rested += Engine.Time.RealDelta;
        if (_isTelling || _rested < RestSeconds)
            return;
        _isTelling = true;
        if ((Text?.Invoke() ?? Localized.Text(Key)) is { Length: > 0 } text)
            TipsManmager.ShowSailorContentTips(text);
    }

    protected override void OnHidden() => Hide();

    /// <summary>After a click the tip would only be in the way: it stays off until the mouse comes back.</summary>
    private void OnClicked()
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
