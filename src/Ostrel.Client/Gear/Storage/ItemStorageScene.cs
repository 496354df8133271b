/*
 * Lists the player's goods under tabs. OnStarted hides the tabs that have nothing, selects the
 * first that is left and calls UpdateItems, which fills the grid and shows the first item in
 * ItemInfoPanel. A click on a cell shows that item there instead. The goods are read from UserData
 * for each tab and not kept.
 */
using Keel;
using Ostrel.Rules.Catalogue;
using Ostrel.Rules.Items;

namespace Ostrel.Client.Gear;

/// <summary>
/// The goods that the player holds, with what the chosen one is for. Those with a menu of their own, such as crates and paint,
/// are only there.
/// </summary>
public sealed class ItemStorageScene : PopupPanelView
{
    /// <summary>
    /// These are positions among the children of Tabs, so the order of the buttons must match.
    /// </summary>
    private const int Supplies = 0,
        Materials = 1,
        Cards = 2;

    public TabRow Tabs = null!;
    public Node Grid = null!,
        Empty = null!;
    public Template Cell = null!;
    public StorageItemInfoPanel ItemInfoPanel = null!;

    protected override void OnStarted()
    {
        List<Node> buttons = [.. Tabs.Node.Children];
        foreach ((int tab, Node button) in buttons.Index())
            button.Active = GetItemsByTabIndex(tab).Count > 0;
        // With no tab left FindIndex gives -1, which becomes 0: the first tab with an empty grid.
        Tabs.Current = Math.Max(0, buttons.FindIndex(static button => button.Active));
        UpdateItems();
    }

    private static List<Item> GetItemsByTabIndex(int tab) =>
        [
            .. (UserData.Instance.PlayerItems?.Items ?? [])
                .Where(item => item.Value > 0)
                .Select(item => ItemManager.GetItemProto(item.Id))
                .OfType<Item>()
                .Where(item => TabOf(item) == tab)
                .OrderByDescending(item => item.QualityId)
                .ThenBy(item => item.Id),
        ];

    /// <summary>
    /// The family is tested before IsSupply. An item that gets -1 is on no tab.
    /// </summary>
    private static int TabOf(Item item) =>
        item.SubFamilie.KeyName switch
        {
            "material" or "part" or "blueprint" => Materials,
            BonusCard.Family => Cards,
            _ => item.IsSupply ? Supplies : -1,
        };

    private void UpdateItems()
    {
        List<Item> items = GetItemsByTabIndex(Tabs.Current);
        Grid.FillRows(Cell, items, Fill, Empty);
        // An empty tab passes null, which hides the panel.
        ItemInfoPanel.Show(items.FirstOrDefault());
    }

    private void Fill(Node cell, Item item)
    {
        cell.Name = item.KeyName;
        CaptionedItem view = cell.Need<CaptionedItem>();
        view.Show(item.Id, UserData.Instance.GetItem(item.Id), item.NameKey);
        view.Item.Node.Need<Button>().Clicked.Set(() => ItemInfoPanel.Show(item));
    }
}
