/*
 * Checks which ships count as the player's, how expired rentals are found and given back, and what
 * research, guns and robot ships report. Rentals carry the text of Lent, which reads the clock
 * each time it is used and runs for one day, so a test lets them expire by advancing the clock by
 * a day. The test on giving back also starts a TestServer with the two nested services and runs it
 * until the player's lists have shrunk and the observers have been told.
 */
using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;

namespace Ostrel.Client.Tests.Data;

public sealed class PlayerShipTests : IDisposable
{
    private readonly TestGame _game = new();

    private UserData Player => _game.Player;

    /// <summary>A rental that ends a day after the game begins.</summary>
    private string Lent => $$"""{"type":"season_pass","time":"{{_game.Time.GetLocalNow():yyyy-MM-dd HH:mm:ss}}","valid_days":1}""";

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_ship_is_the_players_until_it_expires()
    {
        PlayerShip ship = Player.GetShip(TestGame.FirstShip)!;
        // A sold ship of the same type, put first in the list, so that a search which took the
        // first match would find it. GetShipByProto has to pass over it, while
        // GetResearchedPlayerShip returns it.
        Player.Ships!.Ships.Insert(
            0,
            new PlayerShip
            {
                Id = 9,
                PiShipId = ship.PiShipId,
                Status = ShipStatus.Sold,
            }
        );
        // One millisecond ahead, so the ship still counts now and stops counting at the very
        // moment the clock reaches this value.
        ship.ExpiredAt = Util.Clock.UnixNow + 1;
        Assert.Same(ship, Player.GetShipByProto(ship.PiShipId));
        // Two ships are available, this one and the cruiser, as the sold one does not count. Just
        // the cruiser is permanent, because this one now has an end.
        Assert.Equal((9, 2, 1), (Player.GetResearchedPlayerShip(ship.PiShipId)!.Id, Player.AvailableShipCount, Player.PermanentShipCount));
        _game.Time.Advance(TimeSpan.FromMilliseconds(1));
        Assert.Null(Player.GetShipByProto(ship.PiShipId));
    }

    [Fact]
    public void Several_new_ships_are_told_as_one_change()
    {
        var told = new List<long>();
        NotificationCenter.DefaultCenter.AddObserver(this, PlayerTopics.ShipRecordChanged, news => told.Add(((PlayerShip)news[0]!).Id));
        // Ship 1 is already the player's and ship 8 is not, so 8 alone is told. The known ship is
        // replaced and moves behind ship 2 in the list.
        var ships = new PlayerShips
        {
            Ships = { TestGame.NewShip(TestGame.FirstShip, TestGame.TypeOf("Erie")), TestGame.NewShip(8, TestGame.TypeOf("Sampson")) },
        };
        Player.UpdatePlayerShips(ships);
        Assert.Equal([8], told);
        Assert.Equal([TestGame.SecondShip, TestGame.FirstShip, 8], Player.Ships!.Ships.Select(ship => ship.Id));
        // NewShip leaves this time unset, so the value comes from taking the ship in.
        Assert.Equal(Util.Clock.UnixNow, Player.GetShip(8)!.GaindAt);
    }

    [Fact]
    public void A_ship_is_bought_when_its_component_is_researched_on_the_ship_before()
    {
        // Picks a ship whose single unlock condition names the Erie, which is the type of the
        // player's first ship.
        Rules.Catalogue.ShipProto next = GameDataManager.ShareManager.AllShipProtos.First(ship =>
            ship.UnlockInfos is [{ UnlockByShip.KeyName: "Erie" }]
        );
        long component = next.UnlockInfos[0].UnlockByItemId;
        List<PlayerShipResearchedComponent> researched = Player.GetShip(TestGame.FirstShip)!.Components!.ResearchedComponents;
        // Takes the component out first, in case the ship has it from the start; otherwise the
        // first check could not fail to unlock.
        researched.RemoveAll(known => known.ComponentId == component);
        Assert.False(GameDataManager.ShareManager.CanBuyShip(next.ShipProtoId));

        // A component that is merely lent unlocks the next ship too, but no longer than it is
        // lent.
        researched.Add(new PlayerShipResearchedComponent { ComponentId = component, Attributes = Lent });
        Assert.True(GameDataManager.ShareManager.CanBuyShip(next.ShipProtoId) && UserData.CanResearchShip(next.ShipProtoId));
        _game.Time.Advance(TimeSpan.FromDays(1));
        Assert.False(GameDataManager.ShareManager.CanBuyShip(next.ShipProtoId) || UserData.CanResearchShip(next.ShipProtoId));
    }

    [Fact]
    public void What_is_lent_is_found_on_a_ship_when_its_time_has_run_out()
    {
        PlayerShip ship = Player.GetShip(TestGame.FirstShip)!;
        ship.Attributes = Lent;
        // The second slot holds no accessory. It must neither break the search nor be counted, so
        // one expired accessory is expected below.
        ship.Accessories.AddRange([
            new PlayerShipAccessory
            {
                Accessory = new PlayerAccessory { Id = 31, Attributes = Lent },
            },
            new PlayerShipAccessory { Index = 1 },
        ]);
        // This sailor is found through the ship's station, where the login placed him.
        Player.PlayerSailors[TestGame.StationedSailor].Attributes = Lent;
        ship.Components!.ResearchedComponents[0].Attributes = Lent;
        Assert.False(Player.HasExpiredRentItemInUse(ship, out _));

        _game.Time.Advance(TimeSpan.FromDays(1));
        Assert.True(Player.HasExpiredRentItemInUse(ship, out ExpiredRentals? expired));
        Assert.Equal((true, 1, 1, 1), (expired.Ship, expired.Accessories.Count, expired.Sailors.Count, expired.Components.Count));
    }

    [Fact]
    public void Only_what_lies_unused_is_given_back()
    {
        using var server = new TestServer(new SailorService(), new PlayerService());
        // Both sailors are lent, so what saves one of them later is his station and not his
        // attributes.
        foreach (PlayerSailor sailor in Player.PlayerSailors.Values)
            sailor.Attributes = Lent;
        var fitted = new PlayerAccessory { Id = 32, Attributes = Lent };
        Player.Ships!.Ships[0].Accessories.Add(new PlayerShipAccessory { Accessory = fitted });
        // The fitted accessory is the same object in the ship's slot and in the player's list, and
        // so counts as in use; number 31 is in the list alone.
        Player.PlayerAccessories!.Accessories.AddRange([new PlayerAccessory { Id = 31, Attributes = Lent }, fitted]);
        // Nothing has expired yet, so nothing is given back and both counts are 0.
        Assert.Equal((0, 0), (Player.DeleteUnusedExpiredSailors(), Player.DeleteUnusedExpiredAccessories()));
        _game.Time.Advance(TimeSpan.FromDays(1));
        var told = new List<string>();
        foreach (string topic in (string[])[PlayerTopics.SailorsChanged, PlayerTopics.AccessoriesChanged])
            NotificationCenter.DefaultCenter.AddObserver(this, topic, _ => told.Add(topic));
        Assert.Equal((1, 1), (Player.DeleteUnusedExpiredSailors(), Player.DeleteUnusedExpiredAccessories()));
        // The counts above are there at once, but the answers have to come in from the server, so
        // this waits for both lists to be down to one entry and both topics to be told.
        server.RunUntil(() => Player.PlayerAccessories.Accessories.Count == 1 && Player.PlayerSailors.Count == 1 && told.Count == 2);
        NotificationCenter.DefaultCenter.RemoveObserver(this);
        Assert.Equal((fitted, TestGame.StationedSailor), (Player.PlayerAccessories.Accessories[0], Player.PlayerSailors.Keys.Single()));
    }

    [Fact]
    public void Guns_reach_no_further_than_the_mounts_on_display_let_them()
    {
        const long range = 48;
        PlayerShip ship = Player.GetShip(TestGame.FirstShip)!;
        // Has to be read before the limit is set, as it is the measure for both checks below.
        double full = UserData.GetPlayerShipPropertiesDict(ship)[range].Value;
        // The limit is asked with a speed and gives null for 0 or less; for a positive one it
        // halves the reach.
        UserData.GunReachOnDisplay = speed => speed > 0 ? full / 2 : null;
        try
        {
            Assert.Equal(full / 2, UserData.GetPlayerShipPropertiesDict(ship)[range].Value);
            // The theoretical range ignores the limit even while it is set.
            Assert.Equal(full, UserData.TheoreticalRange);
        }
        finally
        {
            // The limit is static and would otherwise cut the range in tests that run later, also
            // when a check above fails.
            UserData.GunReachOnDisplay = null;
        }
    }

    [Fact]
    public void Research_has_its_prices()
    {
        Rules.Catalogue.ShipProto sampson = TestGame.TypeOf("Sampson");
        (PlayerItem price, string type) = UserData.GetResearchPrice(ResearchType.ship, sampson.ShipProtoId)!.Value;
        Assert.Equal((sampson.BuyPrice!.ItemId, sampson.PriceValue, "normal"), (price.Id, price.Value, type));
        // A ship without a price gives null, while a kind of research that has no price bundle
        // throws and names that kind in the message.
        Assert.Null(UserData.GetResearchPrice(ResearchType.ship, 1));
        Assert.Contains("accessory", Assert.Throws<ArgumentException>(() => UserData.GetPriceBundleId(ResearchType.accessory, 1)).Message);
    }

    [Fact]
    public void Robots_take_from_their_template_what_they_do_not_set()
    {
        // Reading robot -5 at the end is reported in the log and gives null.
        _game.Logged.Expect("RobotShip -5");
        RobotShip robot = RobotShips.ReadRobotShip(900001)!;
        RobotShip template = RobotShips.ReadRobotShip(robot.TemplateRobotShipId)!;
        // Both have the same property ids although some values differ, which shows that the
        // robot's gaps are filled from its template.
        Assert.Equal(
            template.Properties.Items.Select(property => property.Id).Order(),
            robot.Properties.Items.Select(property => property.Id).Order()
        );
        Assert.NotEqual(Values(template), Values(robot));
        Assert.True(robot.BattlePlayerShip.Durability > 0);
        Assert.Null(RobotShips.ReadRobotShip(-5));

        // Sorted pairs, so a mere difference in order cannot make the two robots look unequal.
        static IEnumerable<(long, double)> Values(RobotShip ship) =>
            ship.Properties.Items.Select(property => (property.Id, property.Value)).Order();
    }

    private sealed class SailorService
    {
        /// <summary>
        /// Succeeds for exactly one id, so a request that also named the stationed sailor would be
        /// refused and the wait in the test would not end well.
        /// </summary>
        [BeforeLogin]
        public SailorRecoverResponse SailorRecover(SailorRecoverRequest request) => new() { Success = request.SailorIds.Count == 1 };
    }

    private sealed class PlayerService
    {
        [BeforeLogin]
        public SimpleResponse RecoverAccessory(Ints ids) => new() { Success = ids.Values.Count == 1 };
    }
}
