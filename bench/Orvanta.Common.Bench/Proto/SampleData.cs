/*
 * Builds filled-in game messages for benchmarks to work on. Field values are literals or follow
 * from the loop index, with no randomness and no clock, so two calls with the same count give
 * equal content in separate objects. Items, Ships, Sailors and Shop grow with their count
 * argument, and a count of zero gives an empty list, while Player and Damage have a fixed size.
 * Some ids are repeated by hand across the methods, such as player 10,000,042, who owns the ships
 * and deals the damage, so a change to one has to be made in the others too.
 */
using Orvanta.Common.proto;

namespace Orvanta.Common.Bench.Proto;

/// <summary>Messages as large as the game sends them: a rich player's login, a battle's damage, a full shop.</summary>
internal static class SampleData
{
    /// <summary>
    /// A constant instead of the clock, so that repeated runs put the same timestamps, and so the
    /// same number of bytes, into the messages.
    /// </summary>
    private const long Now = 1_766_700_000_000;

    public static PlayerInfo Player() =>
        new()
        {
            Id = 10_000_042,
            Name = "Kapitän Nemo",
            Nation = "CN",
            CreatedAt = Now,
            FleetName = "海狼",
            FleetId = 77,
            VipExperience = 99_000,
            Experience = 1_234_567,
            PlayerShipId = 9,
            PiShipId = 1_021,
            Merit = 4_200,
            MostMerit = 4_900,
        };

    /// <summary>
    /// Mixes short and long entries: indexes divisible by ten carry the SeasonPass text and the
    /// rest an empty string, so 25 items hold it three times, at 0, 10 and 20. Value is (i * 37) %
    /// 5,000, which wraps for the first time at i = 136, where 5,032 becomes 32.
    /// </summary>
    public static PlayerItems Items(int count)
    {
        var items = new PlayerItems();
        for (int i = 0; i < count; i++)
            items.Items.Add(
                new PlayerItem
                {
                    Id = 1_000 + i,
                    Value = i * 37 % 5_000,
                    Attributes = i % 10 == 0 ? SeasonPass : "",
                }
            );
        return items;
    }

    /// <summary>
    /// The total size is linear in the count, as each ship brings eight fitted and eight researched
    /// components, four consumable slots with their stock, and four sailor slots. The nested ids
    /// depend on k alone, so ships differ only in their own id, their type and their experience.
    /// </summary>
    public static PlayerShips Ships(int count)
    {
        var ships = new PlayerShips();
        for (int i = 0; i < count; i++)
        {
            var ship = new PlayerShip
            {
                Id = 50_000 + i,
                PlayerId = 10_000_042,
                PiShipId = 1_000 + i,
                Experience = i * 1_111,
                CreatedAt = Now,
                Status = ShipStatus.Normal,
                GaindAt = Now,
                Components = new PlayerShipComponents(),
            };
            // Both lists use 7,000 + k, which keeps each fitted component among the researched
            // ones.
            for (int k = 0; k < 8; k++)
            {
                ship.Components.InuseComponents.Add(new PlayerShipComponent { ComponentType = 200 + k, InuseComponentId = 7_000 + k });
                ship.Components.ResearchedComponents.Add(new PlayerShipResearchedComponent { ComponentId = 7_000 + k });
            }
            // Slot k and stock entry k share the id 300 + k, so what a slot refills from is in
            // stock. Stations are cast from k + 1, which gives 1 to 4. The sailors 900 to 903 are
            // the first four that Sailors makes, so it needs a count of at least four for them to
            // exist there.
            for (int k = 0; k < 4; k++)
            {
                ship.ConsumeSlots.Add(
                    new PlayerShipConsumeSlot
                    {
                        Index = k,
                        ConsumeItemId = 300 + k,
                        AutoSupply = true,
                    }
                );
                ship.ConsumeItems.Add(new PlayerShipConsumeItem { ConsumeId = 300 + k, Count = 20 });
                ship.SailorSlots.Add(
                    new PlayerShipSailorSlot
                    {
                        Index = k,
                        StationId = (SailorStationId)(k + 1),
                        PlayerSailorId = 900 + k,
                    }
                );
            }
            ships.Ships.Add(ship);
        }
        return ships;
    }

    /// <summary>
    /// The remainders make some fields repeat while ids and names stay unique. Since % binds
    /// tighter than +, sailor 57 gets title 30 + 17 = 47, level 57, second born skill 12 + 2 = 14
    /// and "avatar_7", but the name "sailor_name_57". BornSkills is filled through a collection
    /// initializer, which adds to the list that the message already has.
    /// </summary>
    public static PlayerSailors Sailors(int count)
    {
        var sailors = new PlayerSailors();
        for (int i = 0; i < count; i++)
        {
            sailors.Sailors.Add(
                new PlayerSailor
                {
                    PlayerSailorId = 900 + i,
                    I18nName = "sailor_name_" + i,
                    SailorTitleId = 30 + i % 40,
                    Level = i % 60,
                    Formation = 100,
                    Experience = i * 501,
                    Talent = new SailorTalent { Id = i % 9, Level = 2 },
                    BornSkills = { 11, 12 + i % 5 },
                    EquippedPos = -1,
                    CreatedAt = Now,
                    Nation = 1,
                    SailorTemplateId = 4_000 + i,
                    Avatar = "avatar_" + i % 50,
                    Type = NewbieSailorType.GreatSailor,
                    Count = 1,
                }
            );
        }
        return sailors;
    }

    /// <summary>
    /// One hit with one buff and one sailor entry, so both nested lists are present in the message.
    /// The attacker is the player of Player(), and sailor 901 is the second that Sailors makes.
    /// </summary>
    public static DamagePacket Damage() =>
        new()
        {
            AttackPlayerId = 10_000_042,
            UnderAttackPlayerId = 10_000_043,
            UnderAttackPlayerBlood = 41_250,
            Body = BattleShipBodyType.normalBody,
            AttackType = BattleAttackType.he_gun,
            Value = 1_320,
            At = Now,
            BreakdownType = BreakdownType.Breakdwon,
            AlivePlayerCount = 21,
            EffectBuffs =
            {
                new BuffStatusInfo
                {
                    // The three times are kept in order as offsets from Now: created, triggered
                    // 1,000 later, expired 30,000 later.
                    BuffStatus = BuffStatus.debuff_fire,
                    CreatedAt = Now,
                    ExpiredAt = Now + 30_000,
                    TriggerAt = Now + 1_000,
                    Data = { 0.003, 30 },
                    AtkPlayerId = 10_000_042,
                },
            },
            SailorInfos =
            {
                new SailorBattleInfo { PlayerSailorId = 901, LossFormation = 3 },
            },
        };

    /// <summary>
    /// Each good carries two prices in the same item, 250 and 500, and a condition on good 60,000,
    /// the first in the list. Texts are unique for each good, while categories repeat after 12 and
    /// icons after 80: good 95 is in category 11 and has "icon_15".
    /// </summary>
    public static GetShopDatasResponse Shop(int count)
    {
        var config = new ShopConfig { Version = "20251226.1" };
        for (int i = 0; i < count; i++)
        {
            config.ShopGoods.Add(
                new ShopGood
                {
                    GoodId = 60_000 + i,
                    Name = "good_" + i,
                    ShopCategoryId = i % 12,
                    BuyCount = -1,
                    BeginTime = Now,
                    Duration = 86_400_000,
                    I18nName = "shop_good_name_" + i,
                    I18nDetail = "shop_good_detail_" + i,
                    Icon = "icon_" + i % 80,
                    ItemId = 1_000 + i,
                    ItemValue = 10,
                    GoodPrice =
                    {
                        new PlayerItem { Id = 12, Value = 250 },
                        new PlayerItem
                        {
                            Id = 12,
                            Value = 500,
                            Order = 2,
                        },
                    },
                    PreGoods =
                    {
                        new BuyGoodCondition { GoodId = 60_000, Count = 1 },
                    },
                }
            );
        }
        return new GetShopDatasResponse { Config = config };
    }

    /// <summary>
    /// A raw string literal, so the quotes of the JSON stand unescaped and the text has no line
    /// break.
    /// </summary>
    private const string SeasonPass =
        """{"type":"season_pass","id":3,"number":1,"time":"2025-12-01 00:00:00","valid_days":60,"exp":1200}""";
}
