namespace Orvanta.Common.Battle;

/// <summary>The battle items that a ship carries.</summary>
public sealed class PlayerItemData
{
    public PlayerItemData() { }

    public PlayerItemData(ItemUseManager items, IEnumerable<PlayerShipConsumeSlot> slots)
        : this(items, slots.Select(slot => slot.ConsumeItemId)) { }

    public PlayerItemData(ItemUseManager items, IEnumerable<PlayerItem> carried)
        : this(items, carried.Select(item => item.Id)) { }

    private PlayerItemData(ItemUseManager items, IEnumerable<long> ids)
    {
        foreach (long id in ids)
        {
            if (items.GetItem(id) is { } item)
                UsedItems[id] = new PlayerItemInfo(item);
        }
    }

    /// <summary>By item id.</summary>
    public Dictionary<long, PlayerItemInfo> UsedItems { get; } = [];

    public PlayerItemInfo? GetPlayerItem(long itemId) => UsedItems.GetValueOrDefault(itemId);
}

/// <summary>The use of one item, or talent, in a battle.</summary>
public class PlayerItemInfo(ConsumableItem item)
{
    /// <summary>The ship's own copy: what changes it leaves other ships alone.</summary>
    public ConsumableItem Item { get; } = item with { };

    public long UsedTimes { get; private set; }

    public DateTime LastUsedAt { get; private set; }

    /// <param name="error">Why not: a code that is also the key of the text shown.</param>
    public bool CanUse(DateTime usedAt, out string error)
    {
        error =
            Item.UsageTimes != -1 && UsedTimes >= Item.UsageTimes ? Constants.ConsumeItemReachUseLimit
            : ReadyIn(usedAt) > 0 ? Constants.ConsumeItemNotReady
            : "";
        return error.Length == 0;
    }

    /// <summary>The seconds that are left of the cooldown.</summary>
    public double ReadyIn(DateTime now) => Math.Max(0, Item.CdTime - (now - LastUsedAt).TotalSeconds);

    /// <summary>Goes on from another record of the same item.</summary>
    public void Resume(long usedTimes, double readyIn, DateTime now) =>
        (UsedTimes, LastUsedAt) = (usedTimes, now.AddSeconds(readyIn - Item.CdTime));

    public void Use(DateTime usedAt)
    {
        UsedTimes++;
        LastUsedAt = usedAt;
    }

    /// <summary>Ends the cooldown at once.</summary>
    public void MakeReady() => LastUsedAt = default;
}
