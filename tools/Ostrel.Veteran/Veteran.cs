/*
 * Makes a server account look like one with long play behind it, mostly through the server's own
 * services. MoveIn ties a data folder to an account by its device id, and Promote then makes its
 * changes to that player within one world.Do call. The order there matters: a ship is equipped
 * before the barracks are filled, because the sailors' nation comes from the equipped ship. What
 * to give is chosen from the world's tables, and Give hands it all out under one common reason.
 */
using System.Security.Cryptography;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Server.Accounts;
using Ostrel.Server.Captains;
using Ostrel.Server.Gear;
using Ostrel.Server.Players;
using Ostrel.Server.World;

namespace Ostrel.Tools;

/// <summary>A player who has been at it for long, for tours, pictures and tests. Neither the game nor the server contains this.</summary>
public static class Veteran
{
    /// <summary>
    /// The reason goes with each grant and with the experience set in RaiseRank. MiddleGrade is
    /// compared with a ship type's stars.
    /// </summary>
    private const ItemChangedReason Reason = ItemChangedReason.ReasonGmOperating;
    private const int MiddleGrade = 5;
    private const int SpareSailors = 14;

    /// <summary>
    /// These names are turned into ids by Tables.ItemId as they are given, so they must be names
    /// the item tables know.
    /// </summary>
    private static readonly (string Item, long Amount)[] s_savings =
    [
        ("gold", 8_500_000),
        ("gold_crate", 10),
        ("accessory_crate", 8),
        ("choose_crate", 1),
        ("nation_crate_7", 1),
        ("ship_pack", 2),
        ("diamond", 24_000),
        ("treasure_wheel", 12),
        ("draw_times", 5),
        ("point", 3_000),
        ("season_pass_point_4", 700),
        ("battle_experience", 360_000),
        ("ship_seats", 15),
        ("supply_pack", 12),
        ("repair_kit_2", 40),
        ("smoke_generator_2", 25),
        ("engine_boost_2", 25),
        ("sailor_vinter", 1),
        ("sailor_book_2", 30),
        ("sailor_book_3", 12),
        ("sailor_book_5", 3),
        ("precision_parts", 320),
        ("item_310001", 150),
    ];

    /// <summary>Makes the player of a game's data folder a veteran on this server. Call it before the game logs in.</summary>
    /// <returns>The player's id.</returns>
    public static long MoveIn(GameWorld world, string dataFolder)
    {
        // A device.id that is already there is kept, so the folder goes on standing for the same
        // device. A new one gets 16 random bytes, which make a device name of 32 hex digits. The
        // login may create the account, so none has to exist beforehand.
        string secret = Path.Combine(dataFolder, "device.id");
        if (!File.Exists(secret))
            File.WriteAllBytes(secret, RandomNumberGenerator.GetBytes(16));
        string device = Convert.ToHexStringLower(File.ReadAllBytes(secret));
        long id = world.Get<AccountOffice>().LogIn(AccountOffice.DeviceDomain, device, mayCreate: () => true);
        Promote(world, id);
        return id;
    }

    /// <summary>Gives a player a name, a high rank, ships of every class with crew and gear, and money.</summary>
    public static void Promote(GameWorld world, long playerId) =>
        world.Do(
            playerId,
            player =>
            {
                // Only the last three digits of the id go into the name: player 12345 becomes
                // Veteran345.
                world.People.Name(player, $"Veteran{playerId % 1000}", "GB");
                // Each step is one bit, placed by its order counted from 1: orders 1, 2 and 3 give
                // 1 + 2 + 4 = 7, all three set. The sum works as a bit mask only while no order
                // occurs twice.
                player.Items.Set("newbie_step", world.Tables.Read("SelectNewbieSteps", row => 1L << ((int)row.GetInt("order") - 1)).Sum());
                player.Items.Set("ladder_battle", 120);
                RaiseRank(player);
                foreach ((string item, long amount) in s_savings)
                    Give(player, world.Tables.ItemId(item), amount);
                // Two of one accessory for each pair of subfamily and quality, on top of those
                // fitted to the ships.
                foreach (Accessory spare in Accessories(world).DistinctBy(kind => (kind.SubFaimilyId, kind.QualityId)))
                    Give(player, spare.Id, 2);
                // Fleet gives one or two types for each class. From stars 3, 6 and 10 it takes 10
                // as the best and 6 as the nearest to MiddleGrade; if both choices fall on one
                // type, Distinct keeps it once. The list is built at once, so all ships exist
                // before one is equipped.
                List<PlayerShip> fleet = [.. Fleet(world).Select(type => Commission(player, type))];
                // First throws if the fleet has no battleship, so the tables must offer one that
                // is enabled and passes Fleet's other conditions.
                world.Harbour.Equip(
                    player,
                    fleet.First(ship => world.Tables.Catalogue.ShipsById[ship.PiShipId].ShipType == "battleship").Id
                );
                FillBarracks(player);
                return true;
            }
        );

    /// <summary>The last rank but one, so that screens still have progress to show.</summary>
    private static void RaiseRank(Player player)
    {
        (long level, long experience) = player.World.Tables.Read(
            "SelectRanks",
            row => (row.GetInt("level"), row.GetInt("required_experience"))
        )[^2];
        // Level and experience come from the last row but one, so the query must return at least
        // two ranks, lowest first. The experience is just what that rank requires.
        player.Items.Set("experience", experience, Reason);
        player.World.Get<Ranks>().Rise(player, level);
    }

    /// <summary>Of each class the best ship that can be researched, and one of a middle grade.</summary>
    private static IEnumerable<ShipProto> Fleet(GameWorld world) =>
        world
            .Tables.Catalogue.Ships.Where(type => type is { IsEnabled: true, NotPurchase: false, CanBuyByDiamond: false })
            .GroupBy(type => type.ShipType)
            .SelectMany(types => new[] { types.MaxBy(type => type.Stars)!, types.MinBy(type => Math.Abs(type.Stars - MiddleGrade))! })
            .Distinct();

    private static PlayerShip Commission(Player player, ShipProto type)
    {
        // The experience grows with the grade: a ship of 10 stars gets 40,000 on top of what she
        // has.
        PlayerShip ship = player.World.Get<ReadyShips>().Commission(player, type);
        ship.Experience += 4000 * type.Stars;
        FitGear(player, ship, type);
        return ship;
    }

    /// <summary>Spare sailors of the equipped ship's nation, its great ones among them.</summary>
    private static void FillBarracks(Player player)
    {
        // Each career record of the nation is enlisted once; the SpareSailors called up afterwards
        // come on top of these.
        GameWorld world = player.World;
        long nation = world.Tables.Catalogue.ShipsById[player.Info.PiShipId].NationId;
        foreach (
            Orvanta.Common.Battle.SailorInfoPrototype great in world.Tables.Careers.Records.Values.Where(record =>
                record.NationId == nation
            )
        )
            world.Crew.Enlist(player, great, nation);
        for (int i = 0; i < SpareSailors; i++)
            world.Crew.CallUp(player, nation, SailorStationId.InvalidStation);
    }

    private static void FitGear(Player player, PlayerShip ship, ShipProto type)
    {
        // For each position below the type's limit the fitting accessory of the highest quality is
        // taken. Where none fits, MaxBy gives null and the position is left as it is.
        GearOffice gear = player.World.Get<GearOffice>();
        for (int position = 0; position < type.AccessoryLimit; position++)
        {
            if (
                Accessories(player.World).Where(kind => (int)kind.Slot == position && kind.Fits(type)).MaxBy(kind => kind.QualityId)
                is not { } best
            )
                continue;
            // Each position gets an accessory of its own, so ships never share one.
            Give(player, best.Id, 1);
            // Give returns nothing, so the id is read from the end of the player's list. This
            // relies on new accessories being added last, and on nothing else being given in
            // between.
            long made = player.Get<PlayerAccessories>().Accessories[^1].Id;
            gear.Fit(
                player,
                new SetShipAccessoryRequest
                {
                    PlayerShipId = ship.Id,
                    Index = position,
                    PlayerAccesoryId = made,
                }
            );
        }
    }

    /// <summary>
    /// This is a lazy query that goes through the catalogue anew on each use, once for every
    /// position in FitGear. Leaving out season pass exclusives here keeps them from both the spares
    /// and the fitted gear.
    /// </summary>
    private static IEnumerable<Accessory> Accessories(GameWorld world) =>
        world.Tables.Catalogue.Items.Values.OfType<Accessory>().Where(kind => !kind.SeasonPassExclusive);

    private static void Give(Player player, long item, long amount) =>
        player.World.Grants.Give(player, new PlayerItem { Id = item, Value = amount }, Reason);
}
