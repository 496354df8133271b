/*
 * Turns the key names of well-known items into their ids by way of the shared catalogue. Nothing
 * is stored here: each property looks its id up again at every access, so it follows a catalogue
 * that was read anew. The named properties treat a missing item as an error, whereas Get answers
 * 0.
 */
namespace Ostrel.Client.Data;

/// <summary>The ids of the items that code knows by name. How many the player has is asked by key: <c>GetItem("gold")</c>.</summary>
public static class ItemId
{
    public static long FleetRoomCard => Need("fleet_room_card");

    public static long RegularBattle => Need("regular_battle");

    public static long Fuel => Need("fuel");

    public static long FuelMax => Need("fuel_max");

    public static long FuelBonus => Need("fuel_bonus");

    public static long Experience => Need("experience");

    public static long BattleExperience => Need("battle_experience");

    public static long VipExperice => Need("vip_experience");

    public static long Gold => Need("gold");

    public static long Diamond => Need("diamond");

    public static long Merit => Need("merit");

    public static long NewbieStep => Need("newbie_step");

    public static long Rank => Need("rank");

    public static long ShipSeats => Need("ship_seats");

    public static long ShipExperience => Need("ship_experience");

    public static long DayRemainPvpEnergy => Need("day_remain_pvp_energy");

    public static long DrawTimes => Need("draw_times");

    public static long RenameCard => Need("renamed_card");

    public static long FleetRenameCard => Need("fleet_renamed_card");

    public static long Point => Need("point");

    /// <summary>
    /// This item's key name has a number in it, but the id still comes from the catalogue; don't
    /// take it from the key.
    /// </summary>
    public static long CommonPart => Need("item_310001");

    public static long Crystal => Need("crystal");

    public static long PrecisionParts => Need("precision_parts");

    /// <summary>The id of any item by its key name; 0 when there is none.</summary>
    public static long Get([ItemKey] string keyname) => GameTables.Catalogue.ItemsByKey.GetValueOrDefault(keyname)?.Id ?? 0;

    /// <summary>
    /// Matches the exact key names of passes 1 to 4; a fifth pass would have to be added here and
    /// in IsSeasonPassCard.
    /// </summary>
    public static bool IsSeasonPassExp(string keyname) =>
        keyname is "season_pass_exp_1" or "season_pass_exp_2" or "season_pass_exp_3" or "season_pass_exp_4";

    public static bool IsSeasonPassCard(string keyname) =>
        keyname is "season_pass_1" or "season_pass_2" or "season_pass_3" or "season_pass_4";

    /// <summary>
    /// Throws KeyNotFoundException when the catalogue lacks the key, so a missing item shows up at
    /// once instead of passing on as id 0.
    /// </summary>
    private static long Need([ItemKey] string keyname) => GameTables.Catalogue.ItemsByKey[keyname].Id;
}
