/*
 * Turns the rows of SelectConsumableItems into one lookup of battle items by id. The lookup never
 * changes once built, but its items can, so PlayerItemInfo copies an item before a battle alters
 * it.
 */
using System.Collections.Frozen;

namespace Orvanta.Common.Battle;

/// <summary>The battle items of the game.</summary>
public sealed class ItemUseManager(IEnumerable<ConsumableItem> items)
{
    /// <summary>
    /// If two items share an id, the later one replaces the earlier without an error.
    /// </summary>
    private readonly FrozenDictionary<long, ConsumableItem> _allConsumableItems = items
        .Select(item => KeyValuePair.Create(item.ItemId, item))
        .ToFrozenDictionary();

    public IReadOnlyCollection<ConsumableItem> All => _allConsumableItems.Values;

    public static ItemUseManager Read(TableSource rows) =>
        new(
            rows("SelectConsumableItems")
                .Select(row =>
                    ConsumableItem.Parse(row.GetInt("id"), row.GetString("name") ?? "", row.GetInt("ItemType"), row.GetString("effect"))
                )
        );

    /// <summary>
    /// Null for an unknown id; PlayerItemData leaves such items out.
    /// </summary>
    public ConsumableItem? GetItem(long itemId) => _allConsumableItems.GetValueOrDefault(itemId);
}
