using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Shop;

/// <summary>What the game's tables know about goods.</summary>
internal static class ShopTables
{
    private static readonly FromTables<ILookup<long, ItemDetail>> s_contents = new(() =>
        GameTables
            .Rows("item_package_list")
            .ToLookup(
                row => row.GetInt("target_item_id"),
                row => new ItemDetail(row.GetInt("item_id"), row.GetInt("item_value"), row.GetString("item_duration") ?? "")
            )
    );

    public static IReadOnlyList<ItemDetail> ContentsOf(long package) => [.. s_contents.Value[package]];

    /// <summary>
    /// What the player can choose from a package: no ship that he has for ever, and only components that he can fit on a ship of his.
    /// </summary>
    public static IReadOnlyList<ItemDetail> ChoicesIn(long package) =>
        [.. ContentsOf(package).Where(one => !Replacement.IsOwned(one.Id) && CanFit(ItemManager.GetItemProto(one.Id)))];

    /// <summary>What a draw of an entry gives. Only the tables know how long it stays.</summary>
    public static PlayerItem OfferOf(long package, LotteriesConfigItem entry) =>
        new()
        {
            Id = entry.BaseConfig!.ItemId,
            Value = entry.Amount,
            Duration = ContentsOf(package).ElementAtOrDefault((int)entry.BaseConfig.Order - 1)?.ToItem().Duration ?? 0,
            IsReplacedSilver = Replacement.IsOwned(entry.BaseConfig.ItemId),
        };

    /// <summary>The season pass that an item stands for; null for any other item.</summary>
    public static SeasonPassProto? PassOf(long item) =>
        GameTables.Catalogue.SeasonPasses.FirstOrDefault(pass => pass.SeasonPassItemID == item);

    /// <summary>Such sailors are hired by the handful.</summary>
    public static bool IsSailorOfNoNation(long item) => SailorGood.Find(item) is { Nation: 0 };

    /// <summary>0 for a sailor who serves any nation, and for all other items.</summary>
    public static long NationOfSailor(long item) => SailorGood.Find(item)?.Nation ?? 0;

    /// <summary>False for a component that is fitted only after others, which the ship lacks.</summary>
    private static bool CanFit(Item? item) =>
        item is not { IsComponent: true }
        || item.EquipTargetShips.Any(type => UserData.HasPreComponentItem(UserData.Instance.GetShipByProto(type), item.Id));
}
