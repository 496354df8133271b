/*
 * Holds the built gear tables against the ships, the battle code and the English item texts. One
 * test goes through every accessory and collects wrong signs and useless properties. The others
 * take consumables by key: Carrying puts the item into a fitting ship in battle, UseItem starts
 * the effect, Pass moves the clock and processes the buffs, and NumberIn reads from the
 * description what to expect. The battle's clock is built on the time of the shared TestGame,
 * which is what Pass advances.
 */
using System.Text.RegularExpressions;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Client.Gear;
using Ostrel.Client.Tests.Data;
using Ostrel.Rules.Catalogue;
using static Orvanta.Common.Battle.ShipPropertyId;

namespace Ostrel.Client.Tests.Gear;

/// <summary>Holds the gear tables against the ships and the battle rules.</summary>
public sealed class GearTableTests : IDisposable
{
    private readonly TestGame _game = new();

    private static IEnumerable<ShipProto> Ships => GameTables.Catalogue.ShipsById.Values;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Whatever_an_accessory_has_or_rolls_improves_ships_of_every_class_that_it_fits()
    {
        var bases = Ships.ToDictionary(type => type, type => UserData.GetShipBasePropertyDict(type, null));
        // A change is at fault when its sign is wrong, or when no fitting ship of the class has a
        // base value above zero. Where less is better, -5 passes (true != true is false) and 5 is
        // a fault; where more is better it is the other way round. Both ends of a range are tried,
        // so whatever lies between them has the right sign, too. An accessory without a roll still
        // has its fixed properties checked.
        IEnumerable<string> faults =
            from kind in ItemManager.ItemDictionary.Values.OfType<Accessory>()
            let roll = GameTables.Accessories.Rolls.GetValueOrDefault(kind.Id)
            let rolled = from entry in roll is null ? [] : roll.MajorPool.Concat(roll.MinorPool)
            let pool = GameTables.Accessories.Pools[entry.Value]
            from range in pool.CreateWeights.Concat(pool.UpgradeWeights)
            from value in new[] { range.MinValue, range.MaxValue }
            select (pool.PropertyId, Value: value)
            from change in kind.Properties.Select(one => (one.PropertyId, one.Value)).Concat(rolled)
            let property = ItemManager.ShipPropertyDictionary[change.PropertyId]
            from shipClass in kind.LimitShipTypeList
            where
                change.Value < 0 != AccessoryTexts.IsLessBetter(property)
                || !Ships.Any(type =>
                    type.ShipTypeFamily.Id == shipClass && kind.Fits(type) && bases[type].GetValueOrDefault(property.Id) > 0
                )
            select $"{kind.NameKey}: {property.KeyName} on class {shipClass}";
        Assert.Equal("", string.Join('\n', faults.Distinct()));
    }

    [Theory]
    [InlineData("repair_kit", Durability)]
    [InlineData("oxygen_tank", OxygenCapability)]
    [InlineData("engine_boost", MaxVelocity)]
    [InlineData("quick_loader", GunFiringRate)]
    [InlineData("quick_torpedoes", TorpedoLongLoading)]
    [InlineData("air_alarm", SAntigunFiringRate)]
    public void A_consumable_gives_the_share_that_its_text_names_for_as_long_as_it_says(string key, long property)
    {
        foreach (Item item in new[] { TestGame.ItemOf(key), TestGame.ItemOf($"{key}_2") })
        {
            PlayerBattleData player = Carrying(item);
            PlayerShipData ship = player.ShipData;
            (double share, double seconds) = (NumberIn(item, "%") / 100, NumberIn(item, " seconds"));
            // Read before the item is used, as the whole of which the share is taken. The next
            // line then lowers durability and oxygen, to leave room for what is restored.
            double full = ship.GetProertyValue(property);
            (ship.Durability, ship.Oxygen) = (1, 0);
            Assert.NotNull(player.UseItem(item.Id, out _));
            double during = ship.GetProertyValue(property);
            // One second before the end the value must still hold; the two seconds after that lead
            // one second past it.
            Pass(player, seconds - 1);
            Assert.Equal(during, ship.GetProertyValue(property));
            Pass(player, 2);

            // Durability and oxygen fill up over time, so the total is divided by the seconds: 300
            // gained in 30 s with a full value of 1000 is a share of 0.01, or 1% in the text.
            // Other properties are measured by what is lost when the effect ends.
            double gained = property switch
            {
                Durability => (ship.Durability - 1) / seconds,
                OxygenCapability => ship.Oxygen / seconds,
                _ => during - ship.GetProertyValue(property),
            };
            Assert.Equal(share, gained / full, tolerance: 0.001);
            Assert.Equal(seconds, SupplyManager.GetSupplyProtoByName(item, "duration"));
        }
    }

    [Theory]
    [InlineData("smoke_generator", BuffStatus.buff_incr_hide_rate)]
    [InlineData("smoke_generator_2", BuffStatus.buff_incr_hide_rate)]
    [InlineData("damage_control_2", BuffStatus.buff_immune_debuff)]
    public void A_consumable_protects_for_as_long_as_its_text_says(string key, BuffStatus status)
    {
        Item item = TestGame.ItemOf(key);
        PlayerBattleData player = Carrying(item);
        player.ShipData.HitShipBuffDict[BuffStatus.debuff_rudder_breakdown] = [new() { BuffStatus = BuffStatus.debuff_rudder_breakdown }];
        Assert.NotNull(player.UseItem(item.Id, out _));
        Pass(player, NumberIn(item, " seconds") - 1);
        Assert.True(player.ShipData.HasBuff(status));
        Pass(player, 2);
        Assert.False(player.ShipData.HasBuff(status));
    }

    /// <summary>The number before a unit in the item's English description.</summary>
    private static double NumberIn(Item item, string unit)
    {
        // The tab keeps a key from matching a longer one that begins with it. Single throws if no
        // row matches, or more than one.
        string row = Directory
            .EnumerateFiles(Path.Combine(BuiltTables.Folder, "../../content/texts"), "*.tsv")
            .SelectMany(File.ReadLines)
            .Single(line => line.StartsWith(item.Detail + '\t', StringComparison.Ordinal));
        // Takes the first digits directly before the unit in the third column; a text without them
        // fails in Parse.
        return int.Parse(Regex.Match(row.Split('\t')[2], $@"(\d+){unit}").Groups[1].Value);
    }

    private void Pass(PlayerBattleData player, double seconds)
    {
        _game.Time.Advance(TimeSpan.FromSeconds(seconds));
        player.ProcessShipBuffs([]);
    }

    /// <summary>The best ship whose slots accept the item, in battle.</summary>
    private PlayerBattleData Carrying(Item item)
    {
        // The sort is stable, so among ships with equal stars the first in the catalogue is taken.
        // First throws if no ship accepts the item.
        ShipProto type = Ships
            .OrderByDescending(one => one.Stars)
            .First(one => SupplyManager.GetShipSupplyItems(one.ShipProtoId).Exists(slot => slot.Exists(offered => offered.Id == item.Id)));
        var rules = new BattleRules(GameTables.Rules, new ZonedClock(_game.Time), new Random(1));
        PlayerShip record = TestGame.NewShip(9, type);
        var ship = new BattlePlayerShip { PlayerShip = record, ShipProperties = UserData.GetPlayerShipProperties(record) };
        return new PlayerBattleData
        {
            AllChannelPlayers = [],
            ShipData = new PlayerShipData(rules, ship, type.ShipType, 1),
            ItemData = new PlayerItemData(rules.Tables.Items, [new PlayerShipConsumeSlot { ConsumeItemId = item.Id }]),
        };
    }
}
