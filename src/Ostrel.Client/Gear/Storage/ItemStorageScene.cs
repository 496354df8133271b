using Keel;
using Ostrel.Rules.Catalogue;
using Ostrel.Rules.Items;

namespace Ostrel.Client.Gear;

/// <summary>The components, materials and other goods that the player holds, with what the chosen one is for.</summary>
public sealed class ItemStorageScene : PopupPanelView
{
    private const int Components = 0,
        Materials = 1;

    public TabRow Tabs = null!;
    public Node Grid = null!,
        Empty = null!;
    public Template Cell = null!;
    public StorageItemInfoPanel ItemInfoPanel = null!;

    protected override void OnStarted()
    {
        foreach ((int tab, Node button) in Tabs.Node.Children.Index())
            button.Active = tab == Materials || GetItemsByTabIndex(tab).Count > 0;
        Tabs.Current = Tabs.Node.Children.ToList().FindIndex(static button => button.Active);
        UpdateItems();
    }

    private static List<Item> GetItemsByTabIndex(int tab)
    {
        var held = (UserData.Instance.PlayerItems?.Items ?? [])
            .Where(item => item.Value > 0)
            .Select(item => ItemManager.GetItemProto(item.Id))
            .OfType<Item>()
            .Where(item => TabOf(item) == tab);
        return tab == Components
            ? [.. held.OrderByDescending(item => item.QualityId).ThenBy(OrderOf)]
            : [.. held.OrderByDescending(OrderOf).ThenByDescending(item => item.QualityId)];
    }

    private static int TabOf(Item item) =>
        item.SubFamilie.KeyName switch
        {
            "material" or "part" or "blueprint" => Materials,
            BonusCard.Family => 2,
            _ => item.IsComponent ? Components : -1,
        };

    private static int OrderOf(Item item) => Enum.TryParse(item.SubFamilie.KeyName, out SubFamilyKeyName order) ? (int)order : int.MaxValue;

    private void UpdateItems()
    {
        List<Item> items = GetItemsByTabIndex(Tabs.Current);
        Grid.FillRows(Cell, items, Fill, Empty);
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
