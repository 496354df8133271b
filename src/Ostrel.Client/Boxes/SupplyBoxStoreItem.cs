/*
 * Draws one held crate and, on a click, marks it as seen and announces its id, whereupon
 * SupplyBoxContorl opens the tip.
 */
using Keel;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Boxes;

/// <summary>The card of a crate that the player holds.</summary>
public sealed class SupplyBoxStoreItem : Component
{
    private long _itemId;

    public Node RedPoint = null!;
    public Node LimitedTimeTag = null!;

    public void Refresh(Item itemInfo, long itemCount)
    {
        _itemId = itemInfo.Id;
        Node.Name = $"{_itemId}";
        Node.Need<CrateFace>().Show(itemInfo, itemCount);
        LimitedTimeTag.Active = itemInfo.IsTimeLimitSupplyBox;
        RedPoint.Active = UserData.Instance.IsUnseenBagItem(_itemId);
    }

    public void OnClick()
    {
        UserData.Instance.SeeBagItem(_itemId);
        // Puts the dot out at once, without waiting for the next Refresh of the card.
        RedPoint.Active = false;
        NotificationCenter.DefaultCenter.Announce(BoxTopics.ShowOpenTip, _itemId);
    }
}
