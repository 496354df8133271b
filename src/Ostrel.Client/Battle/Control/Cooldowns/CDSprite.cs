using Keel;

namespace Ostrel.Client.Battle;

/// <summary>A button's cooldown: a fill that grows or shrinks in game time, also while the button is hidden, and a count.</summary>
public class CDSprite : Component
{
    /// <summary>Carries the filled sprite.</summary>
    public Node Target = null!;

    public bool increase = true;

    /// <summary>The node is switched off when the cooldown ends.</summary>
    public bool autoDeactive = true;

    public float TIME_INTERVAL = 0.03f;

    private float _countdown;
    private double _lastTick;

    public Sprite sprite => field ??= Target.Need<Sprite>();

    public Label? count => field ??= Node.Child("Count")?.Get<Label>();

    public int Count => int.TryParse(count?.Text, out int number) ? number : 0;

    public float Duration { get; private set; }

    public float PassedTime => Duration - _countdown;

    public bool CDFinished { get; private set; } = true;

    public bool Pause
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            if (value)
                Unschedule(TickFill);
            else if (!CDFinished)
                StartTicking();
        }
    }

    public void ShowCDAnimation(float time, int count)
    {
        ShowCount(count);
        Begin(time, passedTime: 0);
    }

    /// <summary>A duration of 0 only shows the fill at its end.</summary>
    public void ShowCDAnimation(float duration, float passedTime, int count)
    {
        ShowCount(count);
        if (duration == 0)
            ShowProgress(1);
        else
            Begin(duration, passedTime);
    }

    public void CancelCDAnimation()
    {
        Unschedule(TickFill);
        (CDFinished, _countdown) = (true, 0);
    }

    /// <summary>Shows nothing for 0.</summary>
    public void ShowCount(int number) => count?.Text = number == 0 ? "" : number.ToString();

    protected override void OnCreated()
    {
        if (CDFinished)
            sprite.Fill = 0;
    }

    private void Begin(float duration, float passedTime)
    {
        (Duration, _countdown, CDFinished) = (duration, duration - passedTime, false);
        ShowProgress(duration > 0 ? passedTime / duration : 0);
        StartTicking();
    }

    private void StartTicking()
    {
        _lastTick = Engine.Time.Now;
        Unschedule(TickFill);
        Schedule(TickFill, after: TIME_INTERVAL, every: TIME_INTERVAL);
    }

    private void TickFill()
    {
        // A slow frame holds several intervals but runs one tick.
        _countdown -= (float)(Engine.Time.Now - _lastTick);
        _lastTick = Engine.Time.Now;
        if (_countdown > 0)
        {
            ShowProgress(PassedTime / Duration);
            return;
        }
        CancelCDAnimation();
        ShowProgress(1);
        if (autoDeactive)
            Node.Active = false;
    }

    private void ShowProgress(float progress) => sprite.Fill = increase ? progress : 1 - progress;
}
