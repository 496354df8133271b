/*
 * Builds the game's content, reads the rule tables and ships back from the finished database and
 * lets RandomBattle fight a thousand battles with them. Inspect is handed to each battle and
 * checks the ranges after every second, while the test itself looks at the end of the battle:
 * finite properties, a repeatable result and enough winners.
 */
using System.Xml.Linq;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Orvanta.Db;
using Ostrel.Content.Tables;

namespace Ostrel.Content.Tests;

public sealed class RandomBattleTests
{
    [Fact]
    public void A_thousand_battles_between_ships_of_the_game_end_and_keep_all_values_in_range()
    {
        using var content = new ContentFolder();
        Assert.Empty(content.Build().Report.Errors);
        var database = new DB(new DbConfig("battles", Path.Combine(content.Output, TablesStep.DatabaseFile)));
        var statements = new SqlFile("battles", XElement.Load(Path.Combine(content.Output, TablesStep.StatementsFile)));
        var options = OptionTable.Read(database, statements);
        var tables = RuleTables.Read(name => database.Rows(statements[name]), key => options[key]);
        List<(string Type, ShipProperties Properties)> ships = ReadShips(database);
        database.Destory();

        using IDisposable log = Log.RedirectTo((_, _) => { });
        int wins = 0;
        for (int seed = 0; seed < 1000; seed++)
        {
            var battle = new RandomBattle(seed, tables, ships);
            string result = battle.Fight(Inspect);
            // A battle without a winner has 0 or -1 here and does not count.
            if (battle.Winner > 0)
                wins++;
            Assert.All(
                battle.Players,
                player => Assert.All(player.ShipData.CurrentConfigProperties.Values, value => Assert.True(double.IsFinite(value)))
            );
            // Seeds 0, 50 and so on up to 950 are fought a second time, which makes twenty
            // replays; a draw or a clock outside the seed would show as another text.
            if (seed % 50 == 0)
                Assert.Equal(result, new RandomBattle(seed, tables, ships).Fight(Inspect));
        }

        // Up to a hundred battles may run out of time or sink everyone.
        Assert.InRange(wins, 900, 1000);
    }

    private static List<(string Type, ShipProperties Properties)> ReadShips(DB database)
    {
        var ships = new Dictionary<long, (string Type, ShipProperties Properties)>();
        // Gives one row for each property of a ship, so a ship's type is repeated on all its rows.
        const string Query = """
            select r.id, f.keyname as type, p.ship_property_id, p.value from robot_ship_prototypes r
            join player_item_prototypes i on i.id = r.pi_ship_id join item_sub_family_prototypes f on f.id = i.sub_family_id
            join robot_ship_property_prototypes p on p.robot_ship_id = r.id where r.id = r.pi_ship_id
            """;
        foreach (IRow row in database.Rows(Query))
        {
            long id = row.GetInt("id");
            // The first row of a ship makes its entry. The tuple is a copy, but its Properties is
            // the same object as in the dictionary, so later rows add to the stored ship.
            if (!ships.TryGetValue(id, out (string Type, ShipProperties Properties) ship))
                ships[id] = ship = (row.GetString("type")!, new ShipProperties());
            ship.Properties.Items.Add(new ShipProperty { Id = row.GetInt("ship_property_id"), InitialValue = row.GetDouble("value") });
        }

        return [.. ships.Values];
    }

    private static void Inspect(PlayerBattleData player)
    {
        PlayerShipData ship = player.ShipData;
        Assert.InRange(ship.Durability, 0, ship.MaxDurability);
        // Without the Max, a capability below 0 would put the upper bound under the lower one, and
        // even an oxygen of 0 would fail.
        Assert.InRange(ship.Oxygen, 0, Math.Max(0, ship.OxygenCapability));
        Assert.InRange(player.UnderDamage.Value, 0, ship.MaxDurability);
        foreach (PlaneData plane in player.AllPlanes.Values)
            Assert.InRange(plane.TeamDurability, 0, plane.MaxTeamDurability);
    }
}
