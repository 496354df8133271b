/*
 * Loads the small catalogue of SmallCatalogue and checks what the loader makes of its rows:
 * components and their best values, prices, skins, research and rewards. Tests that need other
 * rows change _tables before they load; the rest call Load without tables and get fresh ones.
 * CatalogueLoader is also driven step by step to see when its result appears.
 */
using Ostrel.Rules.Catalogue;
using static Ostrel.Rules.Tests.Catalogue.SmallCatalogue;

namespace Ostrel.Rules.Tests.Catalogue;

public class CatalogueTests
{
    private readonly TextTables _tables = Tables();

    [Fact]
    public void Ships_know_their_components_and_what_those_can_give()
    {
        ItemCatalogue catalogue = Load();
        ShipProto ship = catalogue.ShipsById[Albany];
        Assert.Equal([Engine], ship.DefualtEquipItemList.Select(item => item.Id));
        Assert.Equal([Engine, BetterEngine], ship.CanEquipItemList.Select(item => item.Id));
        // The unlock row says 2 by 1, and these are ids of equip rows: row 2 is the better engine
        // on Albany, row 1 the plain engine. Bristol has no row for the better engine, so the list
        // is empty there.
        Assert.Equal([Engine], catalogue.Items[BetterEngine].PreComponentItems(Albany).Select(item => item.Id));
        Assert.Empty(catalogue.Items[BetterEngine].PreComponentItems(Bristol));

        // Of or_speed less is better: it has no best value, and a 0 is not its worst.
        Assert.Equal(("max_velocity", 36.5), Assert.Single(ship.MaxValues.Select(best => (best.Key, best.Value))));
        // The or_speed values are 0 and 9. The 0 is passed over, which leaves 9 as the worst.
        Assert.Equal([("max_velocity", 30.0), ("or_speed", 9.0)], ship.MinValues.Select(worst => (worst.Key, worst.Value)));
        Assert.Equal(36.5 * 1.5, ship.GetShipMaxPropertyValue("max_velocity", isAdd: true));
    }

    [Fact]
    public void Prices_say_how_a_ship_or_a_component_is_had()
    {
        ItemCatalogue catalogue = Load();
        ShipProto ship = catalogue.ShipsById[Albany];
        // The price is 250 of item 12, the diamond, so it can be bought by diamond and not by
        // crystal. Bristol has an empty bundle id and therefore no price.
        Assert.Equal(
            (250, true, false, "GradeGold_1"),
            (ship.PriceValue, ship.CanBuyByDiamond, ship.CanBuyByCrystal, ship.GradeSpriteName)
        );
        Assert.Null(catalogue.ShipsById[Bristol].BuyPrice);
        Item engine = catalogue.Items[BetterEngine];
        // The exchange rows ask for 700 of item 9 and 40 of item 11. Item 9 is battle experience
        // and is told apart as research experience, so gold remains as the single cost.
        Assert.Equal(700, catalogue.GetResearchExperience(engine));
        Assert.Equal(
            (FixedItemIds.Gold, 40L),
            Assert.Single(catalogue.GetResearchCosts(engine).Select(price => (price.ItemId, price.PriceValue)))
        );
        Assert.Equal([BetterEngine], catalogue.Items[FixedItemIds.Gold].ExchangeTargetList);
    }

    [Fact]
    public void Skins_are_for_all_ships_or_for_one()
    {
        ItemCatalogue catalogue = Load();
        Pattern stripes = catalogue.Patterns[Skin];
        // The extend cell 2 becomes the postfix 02, and recycle_items [[11,50]] becomes 50 gold.
        Assert.Equal(
            (DecorationType.ExclusiveDecoration, Albany, "02", 50L),
            (stripes.Type, stripes.ExclusiveShipId, stripes.Postfix, stripes.RecycleItems[0].Value)
        );
        // Skin 301 names no ship and so fits both; 300 is exclusive to Albany.
        Assert.Equal([300, 301], catalogue.PatternsFor(Albany).Select(skin => skin.Id));
        Assert.Equal([301], catalogue.PatternsFor(Bristol).Select(skin => skin.Id));
    }

    [Theory]
    [InlineData("ShipProtoId|UnlockByComponentId\n101|2", "not same famil Bristol  Albany")]
    [InlineData("ShipProtoId|UnlockByComponentId\n101|77", "Bristol 77")]
    public void Research_that_cannot_be_is_told_and_left_out(string unlocks, string complaint)
    {
        // Bristol is to be unlocked by Albany, a ship of another nation, or by 77, which is no
        // ship of the tables. Loading goes on in both cases.
        _tables["SelecShipUnlokInfo"] = unlocks;
        var lines = new List<string>();
        using (Log.RedirectTo((_, line) => lines.Add(line)))
            Assert.Empty(Load(_tables).ShipsById[Bristol].UnlockInfos);
        Assert.Equal(complaint, Assert.Single(lines));
    }

    [Fact]
    public void There_is_no_catalogue_before_all_of_it_is_read()
    {
        var loader = new CatalogueLoader(_tables.Rows);
        // The steps run as the loop asks for them, and Result must stay null until the step that
        // reports 100.
        foreach (int done in loader.Steps())
            Assert.Equal(done == 100, loader.Result is not null);
        Assert.NotNull(loader.Result);

        // The new table repeats Id 1 and has no Status column. Last runs the steps through, and
        // which exception comes does not matter, as long as no half-read catalogue is left in
        // Result.
        _tables["SelectAllItemEquipInfo"] = "Id|ShipProtoId|ItemProtoId\n1|100|200\n1|100|201";
        var broken = new CatalogueLoader(_tables.Rows);
        Assert.ThrowsAny<Exception>(() => broken.Steps().Last());
        Assert.Null(broken.Result);
    }

    [Theory]
    [InlineData("""{"item":"gold","count":"500","duration":"1d"}""", 500, 86_400_000)]
    [InlineData("""[{"item":"gold","count":"5"},{"item":"unknown","count":"1"},{"item":"gold","count":"7"}]""", 12, 0)]
    [InlineData("""[[11,5],[11,7,"1d"]]""", 12, 0)]
    public void Rewards_are_read_from_their_text(string text, long count, long duration)
    {
        // All entries for gold are joined: 5 and 7 make 12, and the unknown item is dropped. A
        // duration of 1d is 86,400,000 milliseconds; in the last case the joined reward has 0,
        // although its second entry says 1d.
        PlayerItem reward = Assert.Single(Load().ParseRewards(text).Values);
        Assert.Equal((FixedItemIds.Gold, count, duration), (reward.Id, reward.Value, reward.Duration));
    }
}
