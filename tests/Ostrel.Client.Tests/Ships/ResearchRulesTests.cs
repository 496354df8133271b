/*
 * Checks the layout of the research tree, the refit ratings, the wording of property changes and
 * the prices during events. The first two tests walk through all ship types in the static
 * GameDataManager, so a new ship in the tables is covered without a change here. The others pick
 * ships by name, or give made-up numbers to the rule they test. xUnit creates the class anew for
 * each test, so each has its own TestGame, which Dispose ends.
 */
using System.Numerics;
using Orvanta.Common.proto;
using Ostrel.Client.Ships;
using Ostrel.Client.Tests.Data;
using Ostrel.Rules.Catalogue;
using Ostrel.Rules.Ships;
using Ostrel.Rules.Shop;

namespace Ostrel.Client.Tests;

public sealed class ResearchRulesTests : IDisposable
{
    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Every_ship_has_a_cell_of_her_own_and_no_line_runs_through_another_ship()
    {
        // Each nation is laid out as a tree of its own, so cells need to differ only within one
        // nation.
        foreach (IGrouping<long, ShipProto> nation in GameDataManager.ShareManager.AllShipProtos.GroupBy(ship => ship.FamilyNationId))
        {
            var layout = new TreeLayout([.. nation]);
            Assert.Equal(nation.Count(), layout.Cells.Values.Distinct().Count());
            foreach (
                (ShipProto earlier, ShipProto later) in nation.SelectMany(ship => ship.PreShipProtos, (ship, before) => (before, ship))
            )
            {
                // The route is a list of points from the earlier ship to the later one; pairing it
                // with itself shifted by one gives its straight pieces.
                Vector2[] route = layout.Route(earlier, later);
                // A ship lies on a piece when the way through her cell is no longer than the piece
                // itself. On a piece of length 2, a cell halfway gives 1 + 1 < 2.001 and fails,
                // while a cell one unit beside the middle gives about 2.83 and passes. The two
                // ships at the ends are left out, since the line must touch them.
                foreach ((Vector2 from, Vector2 to) in route.Zip(route.Skip(1)))
                    Assert.DoesNotContain(
                        nation.Except([earlier, later]),
                        ship =>
                            Vector2.Distance(from, layout.Cells[ship]) + Vector2.Distance(layout.Cells[ship], to)
                            < Vector2.Distance(from, to) + 0.001f
                    );
            }
        }
    }

    [Fact]
    public void Every_component_that_needs_research_has_a_column_and_a_rating_in_the_refit_menu()
    {
        foreach (ShipProto type in GameDataManager.ShareManager.AllShipProtos)
        {
            // What a ship carries by default needs no research, so only the remaining components
            // count.
            HashSet<string> kinds = [.. type.CanEquipItemList.Except(type.DefualtEquipItemList).Select(item => item.SubFamilie.KeyName)];
            IReadOnlyDictionary<string, double> values = UserData.GetShipBasePropertyNameDict(type, null);

            // Superset takes the required kinds first: the menu may hold more columns than these,
            // but must not lack one.
            Assert.Superset(kinds, ShipRefitTree.GetSubFamiliyKeyNames(type).ToHashSet());
            Assert.Superset(kinds, ShipRating.ByComponent(type, values, values).Select(rating => rating.Attribute.ToString()).ToHashSet());
        }
    }

    [Fact]
    public void A_weapon_that_the_next_ship_lacks_is_a_loss()
    {
        (ShipProto own, ShipProto next) = (PlayedPort.TypeOf("Northampton"), PlayedPort.TypeOf("New Orleans"));

        List<ShipRating> ratings = ShipRating.Compare(
            own,
            own.GetInitalProperties().ToDictionary(),
            next,
            next.GetInitalProperties().ToDictionary()
        );

        ShipRating torpedoes = Assert.Single(ratings, rating => rating.Attribute == SynthesizedAttributeName.torpedo);
        Assert.True(torpedoes.Value > 0);
        // The next ship has no torpedoes, so the whole rating is lost: a value of 30 would show a
        // change of -30.
        Assert.Equal(-torpedoes.Value, torpedoes.Change);
    }

    [Fact]
    public void No_bonus_lifts_a_rating_above_that_of_the_best_ship()
    {
        ShipProto type = PlayedPort.TypeOf("Montana");
        // Doubling the ship's own maximum stands for a bonus far beyond what the scale allows, so
        // the rating has to be capped at Best.
        IReadOnlyDictionary<string, double> plain = type.MaxValues,
            whole = plain.ToDictionary(value => value.Key, value => value.Value * 2);

        Assert.All(ShipRating.ByComponent(type, plain, whole), rating => Assert.InRange(rating.Value, rating.Base, rating.Best));
    }

    /// <summary>
    /// Whether a change is good depends on the property: a smaller spread is a gain, a smaller
    /// damage a loss. Probabilities are told in percent, so 0.1 to 0.15 reads +5%. A step from
    /// 6000.2 to 6000.9 gives no text and does not count as better.
    /// </summary>
    [Theory]
    [InlineData("gun_spread_radius", 60, 59.7, "-0.3", true)]
    [InlineData("he_gun_damage", 400, 380, "-20", false)]
    [InlineData("he_gun_make_fire_probability", 0.1, 0.15, "+5%", true)]
    [InlineData("durability", 6000.2, 6000.9, "", false)]
    public void A_change_is_told_as_a_gain_or_a_loss(string key, double before, double after, string change, bool isBetter)
    {
        var line = PropertyLine.Of(
            key,
            new Dictionary<string, double> { [key] = after },
            new Dictionary<string, double> { [key] = before }
        );

        Assert.Equal((change, isBetter), (line.Change, line.IsBetter));
    }

    [Fact]
    public void Events_discount_only_the_ship_or_the_cost_that_they_name()
    {
        ShipProto hood = PlayedPort.TypeOf("Hood");
        Item guns = ItemManager.ItemDictionaryByKey["Hood_gun_2"];
        var cost = new Price { ItemId = FixedItemIds.Gold, PriceValue = 999 };
        var prices = new ShipPrices(
            new EventOffers(
                [
                    Event(ShipPrices.ShipDiscount, 50, hood.ShipProtoId),
                    Event(ShipPrices.ComponentDiscount, 80, guns.Id, 2),
                    Event(ShipPrices.ShipAllComponentDiscount, 40, 1, hood.ShipProtoId),
                ],
                now: 1,
                joinedAt: 0
            )
        );

        ShipProto other = PlayedPort.TypeOf("Atlanta");
        // The event's 50 percent and the loan ratio of 0.7 multiply to 35 percent of the price;
        // the ship that no event names keeps her full price.
        Assert.Equal((hood.PriceValue * 35 / 100, other.PriceValue), (prices.Purchase(hood, loanRatio: 0.7), prices.Purchase(other)));
        // The percentage is what remains to be paid: 999 * 80 / 100 is 799.2, cut to 799. The same
        // component costs the full 999 when the last argument is 0.
        Assert.Equal((999, 799), (prices.Research(hood.ShipProtoId, guns, cost, 0), prices.Research(hood.ShipProtoId, guns, cost, 1)));

        var crystals = new Price { ItemId = FixedItemIds.Crystal, PriceValue = 100 };
        // The discount on all components takes 100 crystals down to 40 for the ship it names, but
        // left the gold price above at 999.
        Assert.Equal(
            (40, 100),
            (prices.Research(hood.ShipProtoId, guns, crystals, 0), prices.Research(other.ShipProtoId, guns, crystals, 0))
        );

        static Activity Event(long type, int percent, params long[] targets)
        {
            var activity = new Activity { Type = (int)type, Levels = { new ActivityLevel { TargetValue = percent } } };
            activity.Levels[0].Target.AddRange(targets);
            return activity;
        }
    }
}
