using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Shop;

/// <summary>Something that a VIP level brings once: its contents, and the button that gets them.</summary>
public sealed class VipOffer : Component
{
    public RewardShelf Contents = null!;
    public Button Get = null!;

    /// <summary>Takes the button's place once the player has it.</summary>
    public Node Done = null!;

    /// <summary>Takes the button's place until the level is reached.</summary>
    public Label Locked = null!;
    public PriceLabel? Price;

    public void Show(IReadOnlyList<PlayerItem> items, VipLevel level, bool isReached, bool isDone)
    {
        Contents.Show(items);
        Get.Node.Active = isReached && !isDone;
        Done.Active = isDone;
        Locked.Node.Active = !isReached;
        Locked.Text = Localized.Text("vip_from_level", level.Level);
    }
}
