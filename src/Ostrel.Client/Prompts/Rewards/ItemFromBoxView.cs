using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Prompts;

/// <summary>One received item, with a tag if it does not last, and its replacement if the player already had it.</summary>
public sealed class ItemFromBoxView : RewardView
{
    public CaptionedItem Cell = null!;
    public Label Tag = null!;
    public Replacement ReplaceCon = null!;

    protected override void Fill(PlayerItem reward)
    {
        if (ItemManager.GetItemProto(reward.Id) is not { } item)
            return;
        Cell.Show(reward);
        // A pass and its points belong to a season too, but they are not rented.
        bool isRented = item is { SeasonPassExclusive: true, SubFaimilyId: not (63 or 64) };
        Tag.Node.Parent!.Active = isRented || item.IsTimeLimitSupplyBox;
        Tag.Key = isRented ? "RentTag" : "crate_time_limited";
        ReplaceCon.Show(Replacement.For(reward));
    }
}
