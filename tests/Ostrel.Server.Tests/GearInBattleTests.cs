/*
 * Compares a ship's battle properties with and without each accessory of the catalogue. Within one
 * piece of world work, a ship that suits the accessory is measured, fitted, measured again and
 * stripped. Measure builds the ship's battle data anew each time, so the two readings differ only
 * by what was fitted.
 */
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Server.Battles;
using Ostrel.Server.Captains;
using Ostrel.Server.Gear;
using Ostrel.Server.Players;
using Ostrel.Server.World;

namespace Ostrel.Server.Tests;

/// <summary>Every accessory of the tables, fitted by its owner and measured on his ship as she enters a battle.</summary>
public sealed class GearInBattleTests : IDisposable
{
    private readonly TestServer _server = new();

    private GameWorld World => _server.Server.World;

    public void Dispose() => _server.Dispose();

    [Fact]
    public void Each_accessory_changes_what_its_card_names_by_that_share_and_nothing_else()
    {
        long owner = _server.LogIn().Id;
        World.Do(
            owner,
            player =>
            {
                // One ship for each pair of type and nation, the one with the most stars,
                // commissioned once and used for all accessories that fit her.
                var fleet = World
                    .Tables.Catalogue.Ships.GroupBy(type => (type.ShipType, type.NationId))
                    .Select(types => types.MaxBy(type => type.Stars)!)
                    .Select(type => (Type: type, Record: World.Get<ReadyShips>().Commission(player, type)))
                    .ToList();
                Assert.All(
                    World.Tables.Catalogue.Items.Values.OfType<Accessory>(),
                    kind =>
                    {
                        (ShipProto type, PlayerShip ship) = fleet.First(ship => kind.Fits(ship.Type));
                        Dictionary<long, double> without = Measure(player, type, ship);
                        PlayerAccessory fitted = Fit(player, ship, kind);
                        Dictionary<long, double> with = Measure(player, type, ship);
                        // Names no accessory, which empties the slot. Otherwise the next
                        // accessory's first measurement would already include this one.
                        World.Get<GearOffice>().Fit(player, new SetShipAccessoryRequest { PlayerShipId = ship.Id, Index = (int)kind.Slot });

                        // Adds the fixed properties of the kind to the values rolled for this
                        // piece. A property may occur in both, so a lookup keeps all its shares,
                        // and one that is missing gives an empty list with the sum 0.
                        ILookup<long, double> shares = kind
                            .Properties.Select(one => (one.PropertyId, one.Value))
                            .Concat(fitted.Values.Select(rolled => (rolled.PropertyId, rolled.Value)))
                            .ToLookup(change => change.PropertyId, change => change.Value);
                        Assert.NotEmpty(shares);
                        // Shares of 0.05 and 0.03 must turn 1000 into 1080, give or take 0.1.
                        // Properties the card does not name must stay as they were.
                        Assert.All(
                            without,
                            one => Assert.Equal(one.Value * (1 + shares[one.Key].Sum()), with[one.Key], Math.Abs(one.Value) / 10_000)
                        );
                    }
                );
                return true;
            }
        );
    }

    private PlayerAccessory Fit(Player player, PlayerShip ship, Accessory kind)
    {
        World.Grants.Give(player, new PlayerItem { Id = kind.Id, Value = 1 }, ItemChangedReason.ReasonGmOperating);
        // The accessory just granted is the last in the list, so nothing may be granted between
        // these two lines.
        PlayerAccessory made = player.Get<PlayerAccessories>().Accessories[^1];
        World
            .Get<GearOffice>()
            .Fit(
                player,
                new SetShipAccessoryRequest
                {
                    PlayerShipId = ship.Id,
                    Index = (int)kind.Slot,
                    PlayerAccesoryId = made.Id,
                }
            );
        return made;
    }

    private Dictionary<long, double> Measure(Player player, ShipProto type, PlayerShip ship)
    {
        // The fixed seed gives both measurements the same random numbers.
        var rules = new BattleRules(World.Get<MatchTables>().Rules, World.Clock, new Random(1));
        var afloat = new PlayerShipData(rules, World.Get<BattleShips>().Of(player, ship), type.ShipType, player.Id);
        return World.Tables.Catalogue.Properties.Keys.ToDictionary(id => id, id => afloat.GetProertyValue(id));
    }
}
