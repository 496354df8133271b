using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Rules.Ships;

namespace Ostrel.Client.Tests.Data;

/// <summary>Walks through the game's real tables: what a screen may read of an item or a ship can be read of all of them.</summary>
public sealed class CatalogueTests
{
    private static readonly SailorSkillManager s_noSailors = new(
        new Dictionary<int, SailorTemplate>(),
        new Dictionary<int, SailorTalentTemplate>(),
        new Dictionary<int, SailorSkill>(),
        null
    );

    private readonly ItemCatalogue _catalogue = BuiltTables.Catalogue;

    [Fact]
    public void The_tables_load_without_a_complaint()
    {
        var lines = new List<string>();
        using (Log.RedirectTo((type, line) => lines.Add($"{type} {line}")))
            BuiltTables.LoadCatalogue();
        Assert.Empty(lines);
    }

    [Fact]
    public void Every_ship_can_be_built_sailed_and_researched()
    {
        var calculator = new ShipCalculator(_catalogue, s_noSailors, TimeProvider.System, _ => null);
        Assert.NotEmpty(_catalogue.Ships);
        Assert.All(
            _catalogue.Ships,
            ship =>
            {
                List<SubFamily> places = ship.DefualtEquipItemList.ConvertAll(item => item.SubFamilie);
                Assert.Distinct(places);
                Assert.Subset(_catalogue.ComponentTypes[ship.ShipTypeFamily.Id].ToHashSet(), places.ToHashSet());
                Assert.All(ship.DefualtEquipItemList, item => Assert.Empty(item.PreComponentItems(ship.ShipProtoId)));
                Assert.NotEmpty(ship.SailorStaions);
                Assert.True(
                    ship.PriceValue > 0 || ship.NotPurchase || ship.PreShipProtos.Any() || !ship.CanShow,
                    "nobody can get the ship"
                );

                var afloat = new PlayerShip { PiShipId = ship.ShipProtoId, Components = ship.GetInitialComponents() };
                PropertySums values = calculator.Calculate(afloat, withCrew: true).Values;
                Assert.True(values[ShipPropertyId.Durability] > 0 && values[ShipPropertyId.MaxVelocity] > 0);
                Assert.Equal(values, calculator.BaseOf(ship, null));
                Assert.All(
                    ship.MaxValues,
                    best => Assert.True(best.Value <= _catalogue.PropertiesByKey[best.Key].MaxValue * 1.0001, best.Key)
                );
            }
        );
    }

    [Fact]
    public void Every_item_can_be_read()
    {
        Assert.All(
            _catalogue.Items.Values,
            item =>
            {
                Assert.Same(item, _catalogue.ItemsByKey[item.KeyName]);
                Assert.Equal(item.IsAccessories, item is Accessory);
                Assert.NotNull(item.Attributes);
                Assert.InRange(item.GetProfitCardType(), 0, 2);
                Assert.All(item.SyntheticPrices, price => Assert.Contains(price.ItemId, _catalogue.Items));
                Assert.All(item.RecoveryDictionary, gain => Assert.Contains(gain.Key, _catalogue.Items));
            }
        );
        Assert.All(_catalogue.Qualities.Values, quality => Assert.Equal(1, quality.QualitieColor.W));
        Assert.All(_catalogue.Achievements.Values, achievement => Assert.All(achievement.list, level => Assert.NotEmpty(level.dic)));
    }
}
