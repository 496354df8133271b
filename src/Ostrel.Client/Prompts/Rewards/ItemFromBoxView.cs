using Orvanta.Common.proto;

namespace Ostrel.Client.Prompts;

/// <summary>One received item, and its replacement if the player already had it.</summary>
public sealed class ItemFromBoxView : RewardView
{
    public CaptionedItem Cell = null!;
    public Replacement ReplaceCon = null!;

    protected override void Fill(PlayerItem reward)
    {
        Cell.Show(reward);
        ReplaceCon.Show(Replacement.For(reward));
    }
}
