/*
 * Builds a finished battle's summary as the server would send it, for tests that need known
 * figures without playing a match. It takes the ship from the logged-in player, the battle id from
 * the prototype tables and item ids from ItemManager, so all three must be loaded first.
 */
using Orvanta.Common.proto;

namespace Ostrel.Client.Tests;

internal static class SampleSummary
{
    /// <summary>A victory of the equipped ship, second of three: 900 gold before 300 of costs, and 250 ship experience.</summary>
    public static BattleSummarize Of(long id, string mode = "ladder")
    {
        UserData player = UserData.Instance;
        PlayerShip ship = player.GetShip(player.EquipedShipId)!;
        using Orvanta.Db.DbQuery? battle = DB.Get()
            .ReadOne(
                "SELECT b.id FROM battle_prototypes b JOIN battle_mode_prototypes m ON m.id = b.battle_mode_id WHERE m.keyname = ?",
                mode
            );
        // The mode must have a battle prototype, or reading the id fails on a null row. The gold
        // item holds the net sum, 600, which is 900 less 200 for repairs and 100 for supplies.
        return new BattleSummarize
        {
            BattleInstanceId = id,
            BattleId = battle!.GetInt("id"),
            Mode = mode,
            EndAt = 500,
            Summarize = new BattlePlayerSummarize
            {
                Alliance = 1,
                PlayerShipId = ship.Id,
                PiShipId = ship.PiShipId,
                Result = BattleResult.capture_win,
                Rewards = new PlayerSummarizeRewards
                {
                    Items = { Item("gold", 600) },
                    RepairShipGold = 200,
                    SailorSupplyGold = 100,
                    ShipExperience = 250,
                },
            },
            BriefSummrizes =
            {
                Line(player.Info!.Id, side: 1, place: 1, damage: 700),
                Line(-1, side: 2, place: 2, damage: 0),
                Line(-2, side: 1, place: 0, damage: 500),
            },
        };

        // Every line shares the player's ship and one name, so rows differ only by id, side, place
        // and damage. Places count from zero.
        BriefBattlePlayerSummarize Line(long playerId, long side, long place, long damage) =>
            new()
            {
                PlayerId = playerId,
                PlayerName = "robot_Voss",
                PiShipId = ship.PiShipId,
                Alliance = side,
                Score = place,
                Damage = damage,
            };
    }

    /// <summary>
    /// An unknown key throws here, so a misspelt item cannot slip into a summary unnoticed.
    /// </summary>
    public static PlayerItem Item(string key, long count) => new() { Id = ItemManager.ItemDictionaryByKey[key].Id, Value = count };
}
