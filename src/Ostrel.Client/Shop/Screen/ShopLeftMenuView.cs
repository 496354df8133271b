/*
 * Builds the column of tabs and headings, and shows which tab is current. CreatLeftMenu only
 * spawns the rows; folding, arrows, marks and news dots are set by SetLeftMenuFocus, so that has
 * to be called after each rebuild. A click changes nothing here directly: it goes to the
 * ShopControl above, which picks the category and calls SetLeftMenuFocus in turn.
 */
using Keel;

namespace Ostrel.Client.Shop;

/// <summary>The shop's tabs. Those of a group fold away below its heading, and one group is open at a time.</summary>
public sealed class ShopLeftMenuView : Component
{
    private readonly List<(Node Row, ShopCategoryInfo Category)> _tabs = [];
    private readonly Dictionary<string, Node> _groups = [];
    private ShopCategoryInfo? _current;

    public Node List = null!;
    public Template TagMenuItem = null!;
    public Template ParentTagMenuItem = null!;
    public Template SubTagMenuItem = null!;

    public void CreatLeftMenu(IEnumerable<ShopCategoryInfo> categories)
    {
        List.DestroyChildren();
        _tabs.Clear();
        _groups.Clear();
        foreach (ShopCategoryInfo category in categories)
        {
            // A heading is spawned just before the first tab of its group, and rows are appended
            // in the order given. Categories of one group must therefore be adjacent: in the order
            // A, B, A the last tab would stand below B's heading.
            if (GroupOf(category) is { Length: > 0 } group && !_groups.ContainsKey(group))
                AddGroup(category);
            AddTab(category);
        }
    }

    /// <summary>Marks a tab, and unfolds its group.</summary>
    public void SetLeftMenuFocus(ShopCategoryInfo category)
    {
        _current = category;
        RefreshLeftMenus();
    }

    /// <summary>The tabs of a season pass are a shop of their own, which needs no heading.</summary>
    private static string GroupOf(ShopCategoryInfo category) =>
        ItemManager.GetSeasonPassShopList().Contains(category.Group) ? "" : category.Group;

    private void AddGroup(ShopCategoryInfo first)
    {
        Node heading = ParentTagMenuItem.Spawn(List);
        heading.Name = first.Group;
        heading.Part<Label>("Text").Key = first.Group;
        // A click on a heading opens the group at its first listed category.
        heading.Part<Button>("Body").Clicked.Add(() => Choose(first));
        _groups[first.Group] = heading;
    }

    private void AddTab(ShopCategoryInfo category)
    {
        Node tab = (GroupOf(category).Length > 0 ? SubTagMenuItem : TagMenuItem).Spawn(List);
        tab.Name = category.KeyName;
        tab.Part<Label>("Text").Key = category.I18nName;
        tab.Part<Sprite>("Icon").Name = category.Icon;
        tab.Part<Button>("Body").Clicked.Add(() => Choose(category));
        _tabs.Add((tab, category));
    }

    private void Choose(ShopCategoryInfo category) => Node.GetAbove<ShopControl>()!.SetShopCategoryFocus(category.KeyName);

    private void RefreshLeftMenus()
    {
        foreach ((Node row, ShopCategoryInfo category) in _tabs)
        {
            // Tabs without a heading always show. The others show only with the current group, so
            // all of them are folded while nothing is current.
            row.Active = GroupOf(category).Length == 0 || category.Group == _current?.Group;
            row.Child("Body/On")!.Active = category == _current;
            row.Child("Body/Tips")!.Active = ShopNews.ShopHasNewSale(category);
        }
        foreach ((string group, Node heading) in _groups)
        {
            heading.Part<Sprite>("Arrow").Name = group == _current?.Group ? "icon-up" : "icon-down";
            // Tabs of a folded group are hidden, so the heading carries the dot for them.
            heading.Child("Body/Tips")!.Active = _tabs.Exists(tab => tab.Category.Group == group && ShopNews.ShopHasNewSale(tab.Category));
        }
    }
}
