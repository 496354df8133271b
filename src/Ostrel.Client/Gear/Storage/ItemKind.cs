/*
 * Describes the kinds of items and, for each, the filters that turn an item into the texts it can
 * be matched by. All is the table; GameItemFilter offers its kinds, then their filters, then the
 * values found. OfShip, OfSailor and OfAccessory first find the more specific record behind an
 * item, so that the table's functions need not deal with a missing one. A filter may give several
 * values for one item, which then matches each of them.
 */
using Orvanta.Common.Battle;
using Ostrel.Client.Crew;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Gear;

/// <summary>A way to narrow a list of items.</summary>
/// <param name="Key">The key of its name's text.</param>
/// <param name="ValuesOf">The values that an item has, in the player's language.</param>
public sealed record ItemFilter(string Key, Func<Item, IEnumerable<string>> ValuesOf);

/// <summary>A kind of item, with the filters that apply to it.</summary>
public sealed record ItemKind(string Key, Func<Item, bool> Includes, IReadOnlyList<ItemFilter> Filters)
{
    /// <summary>
    /// Each read builds new objects. The Filters lists compare by reference, so a kind from one
    /// read does not equal the same kind from another: keep the instance that was chosen instead of
    /// looking it up again.
    /// </summary>
    public static IReadOnlyList<ItemKind> All =>
        [
            new(
                "战舰",
                item => item.IsShip,
                [
                    OfShip("国籍", ship => ship.ShipNation.Name),
                    OfShip("等级", ship => $"{ship.Stars}"),
                    OfShip("类型", ship => ship.ShipTypeFamily.LocalName),
                ]
            ),
            new(
                "部件",
                item => item.IsComponent,
                [
                    new("所属战舰", item => item.EquipTargetShips.Select(id => GameTables.Catalogue.ShipsById[id].Name)),
                    new("等级", Quality),
                    new("类型", item => [item.SubFamilie.LocalName]),
                ]
            ),
            new(
                "水兵",
                item => item.IsSailor,
                [
                    OfSailor("国籍", sailor => [CrewTexts.Nation(sailor.NationId)]),
                    OfSailor("职位", sailor => JobOf(sailor) is { } job ? [job.Name()] : []),
                    OfSailor("水兵战位", Stations),
                    OfSailor(
                        "技能",
                        sailor => [Localized.Text(SailorManager.Rules.Talents.GetValueOrDefault(sailor.TalentId)?.I18NName ?? "")]
                    ),
                    OfSailor("属性", BornProperties),
                    OfSailor("品质", sailor => [Localized.Text($"sqilorQuality{sailor.Quality}")]),
                ]
            ),
            new(
                "配件",
                item => item.IsAccessories,
                [
                    new("品质", Quality),
                    OfAccessory("国籍", kind => kind.LimitShipNationList.Select(id => ItemManager.ShipNationDictionary[id].Name)),
                    OfAccessory("用途", kind => kind.LimitShipTypeList.Select(id => ItemManager.SubFamilieDictionary[id].LocalName)),
                    OfAccessory("类型", kind => [kind.SubFamilie.LocalName]),
                    OfAccessory("效果", kind => kind.Properties.Select(one => one.Property.Name)),
                ]
            ),
        ];

    /// <summary>
    /// The item's id is also the key of the ship. An item without a ship's record has no values, so
    /// it matches no choice of this filter.
    /// </summary>
    private static ItemFilter OfShip(string key, Func<ShipProto, string> value) =>
        new(key, item => GameTables.Catalogue.ShipsById.GetValueOrDefault(item.Id) is { } ship ? [value(ship)] : []);

    /// <summary>
    /// Sailors' items are numbered from FirstSailor on, and the difference is the key of the career
    /// record: the item FirstSailor + 5 belongs to record 5. No record means no values.
    /// </summary>
    private static ItemFilter OfSailor(string key, Func<SailorInfoPrototype, IEnumerable<string>> values) =>
        new(
            key,
            item =>
                SailorManager.Careers.Records.GetValueOrDefault((int)(item.Id - FixedItemIds.FirstSailor)) is { } sailor
                    ? values(sailor)
                    : []
        );

    /// <summary>
    /// The accessory's data is in the item object itself, so a type test replaces the lookup.
    /// </summary>
    private static ItemFilter OfAccessory(string key, Func<Accessory, IEnumerable<string>> values) =>
        new(key, item => item is Accessory kind ? values(kind) : []);

    /// <summary>
    /// Gives exactly one entry, even for an item without a quality.
    /// </summary>
    private static IEnumerable<string> Quality(Item item) => [Localized.Text(item.Qualitie?.Name ?? "")];

    /// <summary>
    /// Null if the sailor's profession has no template; the job filter then gives no value, while
    /// Stations falls back to a general text.
    /// </summary>
    private static SailorTemplate? JobOf(SailorInfoPrototype sailor) => SailorManager.Rules.Templates.GetValueOrDefault(sailor.PrefessinId);

    /// <summary>
    /// A newcomer, or a sailor without a template, gets the single text "AllPosTips" in place of a
    /// list of stations.
    /// </summary>
    private static IEnumerable<string> Stations(SailorInfoPrototype sailor) =>
        JobOf(sailor) is { Id: not SailorCareers.Newcomer } job
            ? job.EffectivePositions.Select(station => station.Name())
            : [Localized.Text("AllPosTips")];

    /// <summary>
    /// A skill without a record is skipped, so three ids of which one is unknown give two names. A
    /// skill whose property is unknown gives an empty name, which GameItemFilter leaves out of its
    /// choices. Two skills can give the same name.
    /// </summary>
    private static IEnumerable<string> BornProperties(SailorInfoPrototype sailor) =>
        from id in sailor.BornSkills
        let skill = SailorManager.Rules.Skills.GetValueOrDefault((int)id)
        where skill is not null
        select ItemManager.ShipPropertyDictionary.GetValueOrDefault(skill.Effect.ShipProperyId)?.Name ?? "";
}
