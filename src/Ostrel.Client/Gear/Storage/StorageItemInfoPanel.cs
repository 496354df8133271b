/*
 * Describes the chosen item and leads to where it is used. Show fills the head and the text and
 * remembers the item; OnUse then picks the menu by the item's sort and closes the storage scene.
 * Show must have had an item before OnUse runs.
 */
using Keel;
using Ostrel.Client.Hub;
using Ostrel.Client.Live;
using Ostrel.Rules.Catalogue;
using Ostrel.Rules.Items;

namespace Ostrel.Client.Gear;

/// <summary>Shows what a stored item is, how many the player has, and what it pays for, and leads to where it is used.</summary>
public sealed class StorageItemInfoPanel : Component
{
    /// <summary>
    /// Keeps the last item shown; a null only hides the panel.
    /// </summary>
    private Item _item = null!;

    public ItemHead Head = null!;
    public Label InfoLabel = null!;

    public void Show(Item? item)
    {
        Node.Active = item is not null;
        if (item is null)
            return;
        _item = item;
        Head.Show(item, Localized.Text("gear_stock", UserData.Instance.GetItem(item.Id)));
        List<string> lines = [item.GetItemInfo()];
        if (item.IsSupply)
            AddLine("accessory_ships", SupplyManager.ClassesFor(item).Select(type => type.LocalName));
        // Distinct works on the translated names, so targets that share a name are listed once.
        if (item.ExchangeTargetList.Count > 0)
            AddLine("forReserch", item.ExchangeTargetList.Select(id => Localized.Text(ItemManager.GetItemName(id))).Distinct());
        InfoLabel.Text = string.Join('\n', lines);

        void AddLine([NameOf("text")] string title, IEnumerable<string> names) =>
            lines.Add($"\n[6C8398]{Localized.Text(title)}[-]\n{string.Join(Localized.Text("LocalizeString303"), names)}");
    }

    private void OnUse()
    {
        Node storage = Node.GetAbove<ItemStorageScene>()!.Node;
        if (_item.IsSupply)
        {
            // Without a ship that can load it, OpenFor shows a message and the storage stays open.
            if (SupplyManager.OpenFor(_item))
                storage.Destroy();
            return;
        }
        storage.Destroy();
        // Whatever is neither a consumable nor a bonus card leads to the accessories.
        if (BonusCard.Of(_item) is null)
            MainScene.OpenForShipInPort(MainUIMenu.AccessoryPanel);
        else
            ActivityPanel.Open(activityId: ActivityManager.Instance.MonthCardPage);
    }
}
