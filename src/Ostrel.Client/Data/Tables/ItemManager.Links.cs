namespace Ostrel.Client.Data;

/// <remarks>Where tasks lead.</remarks>
public static partial class ItemManager
{
    /// <summary>
    /// The places by the number that tasks carry: a menu of the hub ("Main.Refit"), a page of the shop ("Shop.buy_sailor"), or
    /// a battle mode (".ladder").
    /// </summary>
    public static IReadOnlyDictionary<long, string> LinkDic { get; } =
        new Dictionary<long, string>
        {
            [10] = "Main.BattleModeSelect",
            [11] = ".regular",
            [12] = ".ladder",
            [13] = "Main.SimulationModeSelect",
            [14] = ".PVESelectMap",
            [15] = "Main.ExpeditionPanel",
            [20] = "Shop.recommend_goods",
            [21] = "Shop.mall_package1",
            [22] = "Shop.buy_package",
            [23] = "Main.buy_supply_box",
            [24] = "Shop.buy_diamond",
            [25] = "Shop.buy_sailor",
            [26] = "Shop.buy_seat",
            [27] = "Main.exchange_gold",
            [28] = "Main.exchange_experience",
            [29] = "Shop.mall_package2",
            [30] = "Main.ShipsTree",
            [31] = "Main.Refit",
            [32] = "Main.AccessoryPanel",
            [33] = "Main.SupplyPanel",
            [34] = "Main.PatternSelect",
            [35] = "Main.SailorPanel",
            [36] = "Main.Fleet",
            [37] = "Main.Friend",
            [38] = "Main.Chat",
            [39] = "Main.Archives",
            [40] = "Main.VipPrefab",
            [41] = "Main.SeasonTicketPanel",
            [42] = "Main.SeasonTicketShop",
            [50] = ".ranking",
        };
}
