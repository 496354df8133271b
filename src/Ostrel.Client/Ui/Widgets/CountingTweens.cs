using Keel;

namespace Ostrel.Client.Ui;

/// <summary>Counts a label's number in whole steps, and ticks while it does.</summary>
public sealed class TweenLabelValue : TweenNumber
{
    private readonly Ticker _ticker = new("Roll2");

    public bool playSound = true;

    protected override double Mix(double from, double to, float t) => Math.Truncate(base.Mix(from, to, t));

    protected override void OnFrame()
    {
        base.OnFrame();
        if (playSound)
            _ticker.Follow(this);
    }
}

/// <summary>Fills a bar once for each whole unit on its way, as experience does over several levels, and ticks while it does.</summary>
public sealed class TweenSliderValue : TweenFill
{
    private readonly Ticker _ticker = new("Roll1");

    public bool IsPlaySound = true;

    public override float Value
    {
        get => base.Value;
        set => base.Value = value > 1 && value % 1 < 0.001f ? 1 : value - MathF.Floor(value);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (IsPlaySound)
            _ticker.Follow(this);
    }
}

/// <summary>Counts up for as long as the way deserves.</summary>
public static class CountingTweens
{
    /// <param name="format">How the number is written, as in "+{0}".</param>
    public static void PlayTween(this Label label, long from, long to, string format = "", float delay = 0)
    {
        TweenLabelValue tween = label.Node.GetOrAdd<TweenLabelValue>();
        (tween.Format, tween.Delay) = (string.IsNullOrWhiteSpace(format) ? "{0}" : format, delay);
        tween.Go(from, to, Seconds((to - from) * 0.006f));
    }

    /// <summary>Counts from 0, with the digits in groups. A 0 is shown without a sound.</summary>
    public static void CountUp(this Label label, long to, float delay = 0)
    {
        label.Text = "0";
        if (to != 0)
            label.PlayTween(0, to, "{0:N0}", delay);
    }

    public static void PlayTween(this ProgressBar bar, float from, float to, float delay = 0, bool playSound = true)
    {
        TweenSliderValue tween = bar.Node.GetOrAdd<TweenSliderValue>();
        (tween.IsPlaySound, tween.Delay) = (playSound, delay);
        tween.Go(from, to, Seconds((to - from) * 0.7f));
    }

    private static float Seconds(float deserved) => Math.Clamp(deserved, 1, 2.5f);
}

/// <summary>Plays a short sound again and again while a tween moves.</summary>
internal sealed class Ticker(string sound)
{
    /// <summary>Faster ticks run together into a buzz.</summary>
    private const double Pace = 0.05;

    private double _next;

    public void Follow(Tween tween)
    {
        Engine engine = tween.Engine;
        if (tween.Progress is 0 or 1 || engine.Time.RealNow < _next)
            return;
        _next = engine.Time.RealNow + Pace;
        engine.Sound.Play(sound);
    }
}
