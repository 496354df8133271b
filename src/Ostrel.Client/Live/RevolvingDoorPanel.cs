using System.Numerics;
using Keel;

namespace Ostrel.Client.Live;

/// <summary>The marquee: shows the lines that wait, one after the other, and is gone in between.</summary>
public sealed class RevolvingDoorPanel : Component
{
    private const float FadeSeconds = 0.3f;

    public TweenAlpha Strip = null!;

    /// <summary>What can be seen of a line.</summary>
    public Widget View = null!;
    public Label Text = null!;

    /// <summary>Seconds for which a line stands still; a long one stands for half of it at each end.</summary>
    public float Stay = 5;

    /// <summary>Units a second by which a long line runs.</summary>
    public float Speed = 140;

    private Routine? _showing;

    protected override void OnCreated() => this.Observe(RevolvingDoorManager.Topic, Begin);

    protected override void OnShown() => Begin();

    protected override void OnHidden() => Strip.Node.Active = false;

    private void Begin()
    {
        if (IsShown && _showing is not { IsDone: false })
            _showing = Run(ShowLines());
    }

    private IEnumerable<Wait> ShowLines()
    {
        // Nobody reads behind the picture that hides a change of scenes.
        yield return Wait.While(static () => MidScene.loadedMidScene);
        while (RevolvingDoorManager.Instace.TakeNext() is { } line)
        {
            Strip.Node.Active = true;
            Strip.Go(0, 1, FadeSeconds);
            Text.Text = line;
            float over = Math.Max(0, Text.PrintedSize.X - View.Width),
                running = over / Speed;
            TweenPosition slide = Text.Node.GetOrAdd<TweenPosition>();
            Vector3 start = new(over / 2, 0, 0);
            slide.Go(start - new Vector3(0, View.Height, 0), start, FadeSeconds);
            yield return Wait.Seconds(Stay / 2);
            if (over > 0)
                slide.Go(start, -start, running);
            yield return Wait.Seconds(running + (Stay / 2));
            Strip.Go(0, FadeSeconds);
            yield return Wait.Seconds(FadeSeconds);
        }
        Strip.Node.Active = false;
    }
}
