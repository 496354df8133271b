using Keel;

namespace Ostrel.Client.Ui;

/// <summary>Makes the label on its node count down to an instant of the server's clock.</summary>
public sealed class CountDownLabel : Component
{
    private long _end;
    private long _shownSeconds;
    private bool _isSet;

    public DurationStyle Style = DurationStyle.TwoUnits;

    /// <summary>Optional: a text that has the time in its place {0}.</summary>
    [NameOf("text")]
    public string Format = "";

    /// <summary>Raised once when the time is up, also while the node is hidden.</summary>
    public Signal Ended { get; } = new();

    private long SecondsLeft => Math.Max(0, (_end - OnlineManager.ServerNowTimestamp + 999) / 1000);

    /// <param name="instant">Unix milliseconds.</param>
    public void CountTo(long instant)
    {
        (_end, _isSet) = (instant, true);
        Draw();
        Unschedule(Tick);
        // More often than each second, so that a late frame never skips one.
        Schedule(Tick, after: 0.25, every: 0.25);
    }

    protected override void OnShown() => Draw();

    private void OnLanguageChanged() => Draw();

    private void Tick()
    {
        if (SecondsLeft != _shownSeconds)
            Draw();
        if (_shownSeconds > 0)
            return;
        Unschedule(Tick);
        Ended.Raise();
    }

    private void Draw()
    {
        if (!_isSet)
            return;
        _shownSeconds = SecondsLeft;
        string time = Durations.Format(TimeSpan.FromSeconds(_shownSeconds), Style);
        Node.Need<Label>().Text = Format.Length > 0 ? Localized.Text(Format, time) : time;
    }
}
