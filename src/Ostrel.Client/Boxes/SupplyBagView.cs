/*
 * Lists the held crates by joining the counts in the player's bag with the item table, narrowed by
 * the name typed in. RefreshBagPanel builds the list from the current state each time, and
 * SupplyBoxContorl calls it after every change that it observes.
 */
using Keel;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Boxes;

/// <summary>The page of crates that the player holds: new ones first, then the best.</summary>
public sealed class SupplyBagView : Component
{
    public Node Grid = null!;

    /// <summary>A <see cref="SupplyBoxStoreItem"/>.</summary>
    public Template Entry = null!;
    public TextInput FilterInput = null!;
    public Node Clear = null!;
    public Label FilterNoneResultTips = null!;

    /// <summary>
    /// Passes over used-up entries, ids without an item, and items marked as hidden. It ignores the
    /// filter, so the dot on the tab does not depend on what is typed.
    /// </summary>
    public static IEnumerable<Item> Held =>
        UserData
            .Instance.mBagItems.Where(held => held.Value > 0)
            .Select(held => ItemManager.GetItemProto(held.Key))
            .OfType<Item>()
            .Where(crate => crate.hideItem == 0);

    public void ClearFilters() => FilterInput.Text = "";

    public void RefreshBagPanel()
    {
        UserData player = UserData.Instance;
        string filter = FilterInput.Text;
        Clear.Active = filter.Length > 0;
        // Compares with the translated name regardless of case, so "gold" finds "Golden Crate".
        // Descending order puts true first, hence unseen crates lead.
        IEnumerable<Item> shown = Held.Where(crate => Localized.Text(crate.NameKey).Contains(filter, StringComparison.OrdinalIgnoreCase))
            .OrderByDescending(crate => player.IsUnseenBagItem(crate.Id))
            .ThenByDescending(crate => crate.QualityId);
        Grid.FillRows(
            Entry,
            shown,
            (entry, crate) => entry.Need<SupplyBoxStoreItem>().Refresh(crate, player.mBagItems[crate.Id]),
            empty: FilterNoneResultTips.Node
        );
        FilterNoneResultTips.Text = filter.Length > 0 ? Localized.Text("没有包含\"{0}\"名称的礼包", filter) : Localized.Text("crate_none");
    }
}
