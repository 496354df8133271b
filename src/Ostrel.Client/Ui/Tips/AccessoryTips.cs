using Keel;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Ui;

/// <summary>Tells what an accessory changes, and which ships it fits.</summary>
public sealed class AccessoryTips : PictureTip
{
    public Label LimitNation = null!;
    public Label LimitType = null!;
    public Label AccessoryLevelLable = null!;

    /// <summary>How long a rented one stays.</summary>
    public Label TopRightTag = null!;

    /// <param name="values">What it rolled; without any, what all of its kind have.</param>
    /// <param name="playerAccessory">The player's own.</param>
    public void SetAccessory(Accessory accessory, IReadOnlyList<PropertyValue>? values, long level, PlayerAccessory? playerAccessory = null)
    {
        ShowHead(accessory);
        InfoLabel.Text = accessory.GetAccessoryInfo(values);
        AccessoryLevelLable.Text = Localized.Text("accessory_level", level);
        AccessoryLevelLable.Node.Active = level > 0;

        IEnumerable<long> nations = accessory.EquipInfos.Select(info => info.ShipFamilyNationId).Distinct();
        IEnumerable<long> types = accessory.EquipInfos.Select(info => info.ShipSubFamilyId).Distinct();
        LimitNation.Text = Limit(nations, ItemManager.ShipNationDictionary.Count, id => ItemManager.ShipNationDictionary[id].Name);
        LimitType.Text = Limit(
            types,
            ItemManager.GetItemFamilyByKeyName("ship")!.SublFamilies.Count,
            id => ItemManager.SubFamilieDictionary[id].LocalName
        );

        TopRightTag.Node.Active = accessory.SeasonPassExclusive;
        TopRightTag.Text = playerAccessory is null
            ? Localized.Text("RentTag")
            : GameUtil.CountDownTimeFormatStringForSeasonItem(true, playerAccessory.LeaseExpirationTime, isStopTime: true, hardMode: false);
    }

    private static string Limit(IEnumerable<long> allowed, int all, Func<long, string> name)
    {
        string[] names = [.. allowed.Select(name)];
        return names.Length == 0 || names.Length >= all
            ? Localized.Text("NoLimit")
            : string.Join(Localized.Text("LocalizeString303"), names);
    }
}
