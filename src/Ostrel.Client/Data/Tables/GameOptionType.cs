/*
 * Ties the options that code knows by name to the key names of their rows in the options table.
 * GameDataManager.GetGameOption passes a member through Keyname and looks the result up in
 * GameOptions, giving the caller's default, -1 unless stated, when no row has that key.
 */
namespace Ostrel.Client.Data;

/// <summary>The game's whole-number options that code knows by name.</summary>
public enum GameOptionType
{
    FillFuelDiamond = 0,
    RankListShowLimit = 1,
    FuelIncreaseSecond = 2,
    VIPExperiencePerDay = 3,
    FleetRecentMessages = 4,
    WorldRecentMessages = 5,

    /// <summary>How long a borrowed ship of a friend rests.</summary>
    RemovmFriendShipCooldown = 6,

    /// <summary>What ending that rest costs.</summary>
    RemovmFriendShipCooldownPrice = 7,
    CreateFleetGold = 8,
    ShipSellRate = 9,
    AccessoryRecoverRate = 10,
    ExchangeGoldRate = 11,
    ShipExchangeBtlexpRate = 12,
}

public static class GameOptionTypeExtension
{
    /// <summary>
    /// The key names are spelled out because they don't all follow from the member names:
    /// RemovmFriendShipCooldown reads "friend_ship_cooldown", while its price reads
    /// "remove_friend_ship_cooldown". A member without an arm falls through to its own C# name, so
    /// add an arm along with each new member.
    /// </summary>
    public static string Keyname(this GameOptionType option) =>
        option switch
        {
            GameOptionType.FillFuelDiamond => "fill_fuel_diamond",
            GameOptionType.RankListShowLimit => "ranklist_show_limit",
            GameOptionType.FuelIncreaseSecond => "fuel_increase_second",
            GameOptionType.VIPExperiencePerDay => "vip_experience_per_day",
            GameOptionType.FleetRecentMessages => "fleet_recent_messages",
            GameOptionType.WorldRecentMessages => "world_recent_messages",
            GameOptionType.RemovmFriendShipCooldown => "friend_ship_cooldown",
            GameOptionType.RemovmFriendShipCooldownPrice => "remove_friend_ship_cooldown",
            GameOptionType.CreateFleetGold => "create_fleet_gold",
            GameOptionType.ShipSellRate => "ship_sell_rate",
            GameOptionType.AccessoryRecoverRate => "accessory_recover_rate",
            GameOptionType.ExchangeGoldRate => "exchange_gold_rate",
            GameOptionType.ShipExchangeBtlexpRate => "ship_exchange_btlexp_rate",
            _ => option.ToString(),
        };
}
