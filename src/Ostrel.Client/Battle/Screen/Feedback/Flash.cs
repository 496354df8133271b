using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Shows its widget for a moment: it plays the tweens below it, fades at the end and switches itself off.</summary>
public sealed class Flash : Component
{
    /// <summary>In game time, the fading included.</summary>
    public float Seconds = 2;

    public float FadeSeconds = 0.3f;

    private readonly List<Tween> _tweens = [];
    private float _left;

    /// <summary>Starts anew if it is showing.</summary>
    public void Show()
    {
        _left = Seconds;
        Node.Active = true;
        Node.Need<Widget>().Alpha = 1;
        _tweens.Clear();
        Node.CollectBelow(_tweens);
        foreach (Tween tween in _tweens)
            tween.Restart();
    }

    protected override void OnFrame()
    {
        _left -= Engine.Time.Delta;
        Node.Need<Widget>().Alpha = Math.Clamp(_left / FadeSeconds, 0, 1);
        Node.Active = _left > 0;
    }
}
