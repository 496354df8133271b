using Keel;
using Ostrel.Client.Hub;

namespace Ostrel.Client.Battle;

/// <summary>Runs the player's merit from before a ranking battle to after it, through every league on the way.</summary>
public sealed class MeritChange : Tween<long>
{
    private long _merit;

    public MeritBlock League = null!;
    public Label MeritCount = null!;

    public override long Value
    {
        get => _merit;
        set => League.Show(_merit = value);
    }

    /// <param name="merit">The total after the battle.</param>
    public void Show(long merit, long gained, bool isAnimated)
    {
        MeritCount.Text = Summaries.Signed(gained);
        MeritCount.Color = Engine.Assets.Style.Color(gained < 0 ? "danger" : "accent");
        Value = isAnimated ? merit - gained : merit;
        if (isAnimated)
            Go(merit, Duration);
    }

    protected override long Mix(long from, long to, float t) => from + (long)MathF.Round((to - from) * t);
}
