/*
 * Turns an accessory's limits, fixed effects and rolled values into text for players. Fixed and
 * Amounts bring both sources to the same pairs of property and value; MergeSameProperty adds them
 * up where totals or differences are wanted, and Lines sorts them and has each written by Line or
 * a variant of it. Ranges still to be rolled go through RangeLine instead. Percent writes the
 * numbers for both paths. The class keeps no state: each call reads the catalogue and the game
 * tables anew.
 */
using System.Globalization;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Rules.Gear;
using ShipProperty = Ostrel.Rules.Catalogue.ShipProperty;

namespace Ostrel.Client.Data;

/// <summary>What players read about accessories, in their language.</summary>
public static class AccessoryTexts
{
    extension(Accessory accessory)
    {
        public string NationLimit =>
            Limit(accessory.LimitShipNationList, ItemManager.ShipNationDictionary.Count, id => ItemManager.ShipNationDictionary[id].Name);

        // "All" here means as many as the "ship" family has sub-families. That family must exist
        // in the catalogue, since its lookup is not checked for null.
        public string TypeLimit =>
            Limit(
                accessory.LimitShipTypeList,
                ItemManager.GetItemFamilyByKeyName("ship")!.SublFamilies.Count,
                id => ItemManager.SubFamilieDictionary[id].LocalName
            );

        /// <summary>One line for each property.</summary>
        /// <param name="values">What it rolled; without any, what all of its kind have.</param>
        public string GetAccessoryInfo(IReadOnlyList<PropertyValue>? values = null) =>
            Lines(values is { Count: > 0 } ? Amounts(values) : Fixed(accessory), Line);

        /// <summary>All that the accessory does, under headings: its fixed effect, and what it rolled or will roll.</summary>
        /// <param name="before">The values before an upgrade; gains follow in brackets.</param>
        public string Describe(IReadOnlyList<PropertyValue> values, IReadOnlyList<PropertyValue>? before = null)
        {
            // Called without values, GetAccessoryInfo falls back to the fixed properties, so this
            // section stays the same whatever was rolled.
            string effect = Section("Effect", accessory.GetAccessoryInfo());
            // Without rolled values, an accessory that has a main pool gets a sentence on what it
            // will roll. One without such a pool goes on below, where both rolled sections come
            // out empty.
            if (values.Count == 0 && GameTables.Accessories.Rolls.GetValueOrDefault(accessory.Id) is { MajorPool.Count: > 0 } roll)
            {
                // No more secondary properties can come than the pool holds: a pool of 3 with
                // possible counts 1, 2 and 4 gives 3. DefaultIfEmpty makes the maximum 0 where no
                // counts are listed, as Max alone would throw.
                long most = Math.Min(roll.MinorPool.Count, roll.MinorCounts.Select(count => count.Value).DefaultIfEmpty().Max());
                return effect + "\n" + Localized.Text("随机1条主属性和随机1~{0}条副属性", most);
            }
            // Rolled compares main values only with earlier main values and secondary with
            // secondary, so a property that occurs as both does not get the other's gain.
            string[] sections = [effect, Section("gear_main_property", Rolled(true)), Section("SecondProp", Rolled(false))];
            return string.Join('\n', sections.Where(section => section.Length > 0));

            string Rolled(bool isMain) =>
                GetUpgradeCompareInfos([.. values.Where(value => value.IsMain == isMain)], before?.Where(value => value.IsMain == isMain));
        }
    }

    /// <summary>What changes for a ship that takes one accessory in place of another. Fixed and rolled values both count.</summary>
    public static string GetComparedAccessoryPropertiesInfo(PlayerAccessory candidate, PlayerAccessory fitted)
    {
        // The fitted accessory's values are negated, so each sum is candidate minus fitted: 0.08
        // against 0.05 leaves 0.03, and a property that only the fitted one has shows as a loss.
        // The filter works on the written number, which also drops differences too small to show,
        // such as remainders of floating-point sums.
        List<(ShipProperty Property, double Value)> changes = MergeSameProperty(
                AllOf(candidate).Concat(AllOf(fitted).Select(one => (one.Property, -one.Value)))
            )
            .FindAll(one => Percent(one.Value) != "0");
        return changes.Count == 0 ? Localized.Text("NoChange") : Lines(changes, Line);
    }

    /// <summary>What some accessories do together.</summary>
    public static string Total(IEnumerable<PlayerAccessory> accessories) => Lines(MergeSameProperty(accessories.SelectMany(AllOf)), Line);

    /// <summary>The fixed and the rolled values of an accessory.</summary>
    public static IEnumerable<(ShipProperty Property, double Value)> AllOf(PlayerAccessory accessory) =>
        Fixed(GameTables.Accessories.KindOf(accessory)).Concat(Amounts(accessory.Values));

    /// <summary>A property with the range that it is rolled from.</summary>
    public static string RangeOf(AccessoryPropertyPool pool) => RangeLine(pool.PropertyId, [pool.CreateWeights]);

    /// <summary>The least and the most that each value can gain on the way to a level.</summary>
    public static string GrowthOf(PlayerAccessory accessory, long target) =>
        string.Join(
            '\n',
            from value in accessory.Values
            from level in Enumerable.Range((int)accessory.Level + 1, (int)(target - accessory.Level))
            let draw = GameTables.Accessories.GrowthAt(accessory, value, level)
            where draw is not null
            group draw by value.PropertyId into draws
            select RangeLine(draws.Key, [.. draws])
        );

    /// <summary>Times, risks, spreads and consumption: the ship is better for having less of them.</summary>
    public static bool IsLessBetter(ShipProperty property) =>
        property.KeyName
            is "gun_spread_radius"
                or "max_acceleration"
                or "water_penetration_probability"
                or "water_penetration_time"
                or "fire_probability"
                or "fire_time"
                or "torpedo_airplane_loading"
                or "torpedo_supply_time"
                or "bomber_supply_time"
                or "bomber_airplane_loading"
                or "bomber_airplane_range"
                or "oxygen_consumption"
        || property.KeyName.EndsWith("_damage_probability", StringComparison.Ordinal)
        || property.KeyName.EndsWith("_damage_time", StringComparison.Ordinal);

    /// <summary>What some draws can add up to, the weaker end first.</summary>
    private static string RangeLine(long propertyId, List<List<PropertyValueWeight>> draws)
    {
        // Each draw yields one value from one of its ranges, so the ends are the sums of the
        // lowest minima and of the highest maxima: draws of 0.01 to 0.03 and 0.02 to 0.04 make
        // 0.03 and 0.07. Every draw needs at least one range, or Min throws.
        double[] ends = [draws.Sum(draw => draw.Min(range => range.MinValue)), draws.Sum(draw => draw.Max(range => range.MaxValue))];
        (string weak, string strong) = (Percent(ends.MinBy(Math.Abs)), Percent(ends.MaxBy(Math.Abs)));
        // The ends are ordered by size without sign, so -0.05 to -0.02 reads "-2~5": the first
        // number carries the sign for both. Ends that look equal once rounded are written as one
        // number.
        string range = weak == strong ? weak : $"{weak}~{strong.TrimStart('+', '-')}";
        return Localized.Text("accessory_property", ItemManager.ShipPropertyDictionary[propertyId].Name, range);
    }

    /// <summary>
    /// The gain is null when there is no earlier list or the property was not in it, and then no
    /// bracket follows. A value of 0.08 that was 0.05 gets "(+3%)" after its line.
    /// </summary>
    private static string GetUpgradeCompareInfos(List<PropertyValue> values, IEnumerable<PropertyValue>? before) =>
        Lines(
            Amounts(values),
            (property, value) =>
                value - before?.FirstOrDefault(old => old.PropertyId == property.Id)?.Value is { } gain and not 0
                    ? $"{Line(property, value)} [FFB547]({Percent(gain)}%)[-]"
                    : Line(property, value)
        );

    /// <summary>
    /// Pairs merge only if their ShipProperty keys compare equal, so Fixed and Amounts must give
    /// equal keys for the same property.
    /// </summary>
    private static List<(ShipProperty Property, double Value)> MergeSameProperty(IEnumerable<(ShipProperty Property, double Value)> all) =>
        [.. all.GroupBy(one => one.Property).Select(same => (same.Key, same.Sum(one => one.Value)))];

    private static IEnumerable<(ShipProperty Property, double Value)> Fixed(Accessory kind) =>
        kind.Properties.Select(property => (property.Property, property.Value));

    /// <summary>
    /// Values whose property the catalogue lacks are dropped without notice, so one unknown id does
    /// not spoil the whole text.
    /// </summary>
    private static IEnumerable<(ShipProperty Property, double Value)> Amounts(IEnumerable<PropertyValue> values) =>
        from value in values
        where ItemManager.ShipPropertyDictionary.ContainsKey(value.PropertyId)
        select (ItemManager.ShipPropertyDictionary[value.PropertyId], value.Value);

    /// <summary>
    /// The sort is stable: entries with equal Order keep the order they came in. No entries give an
    /// empty string, on which Section relies.
    /// </summary>
    private static string Lines(IEnumerable<(ShipProperty Property, double Value)> all, Func<ShipProperty, double, string> line) =>
        string.Join('\n', all.OrderBy(one => one.Property.Order).Select(one => line(one.Property, one.Value)));

    /// <summary>
    /// A change is good if it falls where less is better or does not fall elsewhere: -0.1 on
    /// "fire_time" takes the normal text, +0.1 the "worse" one.
    /// </summary>
    private static string Line(ShipProperty property, double value) =>
        Localized.Text(value < 0 == IsLessBetter(property) ? "accessory_property" : "gear_property_worse", property.Name, Percent(value));

    /// <summary>
    /// An empty body gives no heading either, and Describe then leaves the section out.
    /// </summary>
    private static string Section([NameOf("text")] string title, string lines) =>
        lines.Length == 0 ? "" : $"[6C8398]{Localized.Text(title)}[-]\n{lines}";

    /// <summary>
    /// Only the counts are compared, not the ids: with 8 in all, a list of 8 reads as no limit and
    /// a list of 3 gives three names.
    /// </summary>
    private static string Limit(IReadOnlyList<long> allowed, int all, Func<long, string> name) =>
        allowed.Count >= all ? Localized.Text("NoLimit") : string.Join(Localized.Text("LocalizeString303"), allowed.Select(name));

    /// <summary>
    /// 0.125 becomes "+12.5" and -0.05 becomes "-5". What rounds to nothing, such as 0.00004,
    /// becomes a plain "0", the very text that the comparison of two accessories filters out. The
    /// percent sign is not included.
    /// </summary>
    private static string Percent(double value) => (value * 100).ToString("+0.##;-0.##;0", CultureInfo.InvariantCulture);
}
