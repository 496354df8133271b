using Keel;
using Ostrel.Client.Hub;
using Ostrel.Client.Live;
using Ostrel.Client.Ships;
using Ostrel.Rules.Catalogue;
using Ostrel.Rules.Items;

namespace Ostrel.Client.Gear;

/// <summary>Tells what a stored item is, how many the player has, and what it pays for, and leads to where it is used.</summary>
public sealed class StorageItemInfoPanel : Component
{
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
        List<string> lines =
        [
            item.GetItemInfo(),
            .. item.ComponentProperties.Values.Select(one => $"{one.Property.Name}  {one.Value:0.##}"),
        ];
        if (item.ExchangeTargetList.Count > 0)
        {
            var names = item.ExchangeTargetList.Select(id => Localized.Text(ItemManager.GetItemName(id))).Distinct();
            lines.Add($"{Localized.Text("forReserch")}: {string.Join(Localized.Text("LocalizeString303"), names)}");
        }
        InfoLabel.Text = string.Join('\n', lines);
    }

    private void OnUse()
    {
        Node.GetAbove<ItemStorageScene>()!.Node.Destroy();
        if (_item.IsComponent)
            RefitPanel.Open(GameTables.Catalogue.ShipsById[_item.EquipTargetShips[0]]);
        else if (BonusCard.Of(_item) is not null)
            ActivityPanel.Open(activityId: ActivityManager.Instance.MonthCardPage);
        else if (!MainSceneData.Instance.IsCurrentShipLocked())
            MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.AccessoryPanel);
    }
}
