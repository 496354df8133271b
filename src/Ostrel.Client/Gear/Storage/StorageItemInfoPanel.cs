using Keel;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Gear;

/// <summary>Tells what a stored item is, how many the player has, and what it pays for.</summary>
public sealed class StorageItemInfoPanel : Component
{
    public ItemHead Head = null!;
    public Label InfoLabel = null!;

    public void Show(Item? item)
    {
        Node.Active = item is not null;
        if (item is null)
            return;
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
}
