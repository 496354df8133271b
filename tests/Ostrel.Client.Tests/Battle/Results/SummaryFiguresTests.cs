/*
 * Checks the arithmetic behind the result screen without opening it: battle figures, medals and
 * the bonuses beside rewards. Each test builds a small protocol message by hand, passes it to one
 * calculating type and compares the outcome. A TestGame is kept for the length of each test
 * because ship types, items and texts are looked up in the loaded game data.
 */
using Orvanta.Common.proto;
using Ostrel.Client.Battle;
using Ostrel.Client.Tests.Data;
using static Orvanta.Common.proto.BattleDamageEffect;

namespace Ostrel.Client.Tests.Battle;

public sealed class SummaryFiguresTests : IDisposable
{
    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    /// <summary>
    /// Hits of the three gun types make one figure, 1 + 2 + 4 = 7. The magazine's 5 go to
    /// hitArmorBody and not to the modules, which get 1 + 2 = 3 from motor and anti-aircraft guns.
    /// What the player suffered is kept apart under keys ending in "_by".
    /// </summary>
    [Fact]
    public void Figures_add_up_by_weapon_effect_and_kind_of_victim()
    {
        // Victims are counted by their kind: Iowa and Yamato make two battleships, and the unknown
        // id -5 is passed over. Planes of kind 30 count as bombers and also towards sink_plane,
        // giving 2 and 2 + 3 = 5; the nine of kind 29 enter neither figure.
        var own = new BattlePlayerSummarize
        {
            BattleStatistics = new BattleStatisticInfo
            {
                WeaponInfos = { Weapon(BattleAttackType.gun, 1), Weapon(BattleAttackType.vice_gun, 2), Weapon(BattleAttackType.ap_gun, 4) },
            },
            DamageEffects =
            {
                Effect(magazine_breakdown, 5),
                Effect(motor_breakdown, 1, suffered: 3),
                Effect(antiaircraft_gun_breakdown, 2),
                Effect(fire, 0, suffered: 2),
                Victims(sink, (TestGame.TypeOf("Iowa").ShipProtoId, 1), (TestGame.TypeOf("Yamato").ShipProtoId, 1), (-5, 1)),
                Victims(plane_sink, (Plane(kind: 30), 2), (Plane(kind: 28), 3), (Plane(kind: 29), 9)),
            },
        };
        (string Key, long Value)[] expected =
        [
            ("gun_hit", 7),
            ("hitArmorBody", 5),
            ("modularDamaged", 3),
            ("modularDamaged_by", 3),
            ("fireCount_by", 2),
            ("sinkBattleship", 2),
            ("sink_bomber_airplane", 2),
            ("sink_plane", 5),
        ];
        var figures = new BattleFigures(own);
        Assert.Equal(expected, expected.Select(figure => (figure.Key, figures[figure.Key])));

        static WeaponBattleInfo Weapon(BattleAttackType weapon, long hits) => new() { Weapon = weapon, Hits = hits };

        static long Plane(long kind) => ItemManager.ItemDictionaryByKey.Values.First(item => item.SubFaimilyId == kind).Id;

        static BattleEffectInfo Victims(BattleDamageEffect effect, params (long Id, long Count)[] victims)
        {
            // The effect's own count is just the number of entries, 3 for the planes, so the
            // expected 5 can come only from the values of the victims.
            BattleEffectInfo info = Effect(effect, victims.Length);
            info.AttackedPiShips.AddRange(victims.Select(victim => new Option { Id = victim.Id, Value = victim.Count }));
            return info;
        }
    }

    /// <summary>
    /// Order follows the medal and not its count, as 1, 9, 3 shows. The stop and the two motor
    /// breakdowns share one medal and make 3; a fire only suffered and a plain hit earn none.
    /// </summary>
    [Fact]
    public void Only_what_was_earned_is_a_medal_and_the_best_comes_first() =>
        Assert.Equal(
            [(BattleMedal.SinkEnemy, 1), (BattleMedal.BulletHitEnemy, 9), (BattleMedal.MakeEnemyStop, 3)],
            MedalShelf.MedalsOf([
                Effect(stop, 1),
                Effect(gun_hit, 9),
                Effect(fire, 0, suffered: 2),
                Effect(hit, 4),
                Effect(motor_breakdown, 2),
                Effect(sink, 1),
            ])
        );

    [Fact]
    public void Bonuses_stand_beside_their_reward_and_those_of_one_source_add_up()
    {
        var summary = new BattleSummarize { Mode = "ladder", Summarize = new BattlePlayerSummarize() };
        summary.Summarize.BattleAdditions.AddRange(Vip(201, 0.1f), Vip(201, 0.05f), Vip(204, -0.05f));
        // Costs are included because the repair line is checked too. Two bonuses for reward 201
        // add up to 10 + 5 = 15 percent, reward 204 keeps its own minus sign, and a line without
        // bonuses gives an empty text. ToDictionary would throw if two lines had the same key.
        var bonuses = RewardLine.Of(summary, withCosts: true).ToDictionary(line => line.Key, line => line.Bonuses);
        string vip = Localized.Text("AddByVIP");
        Assert.Equal(($"{vip}\u00A0+15%", $"{vip}\u00A0-5%", ""), (bonuses["GetGold"], bonuses["RepairShipGold"], bonuses["GetExp"]));

        static BattleAddition Vip(int reward, float ratio) =>
            new()
            {
                Type = BattleAdditionType.VIP,
                Values =
                {
                    new AdditionValue { PrivilegeId = reward, Value = ratio },
                },
            };
    }

    private static BattleEffectInfo Effect(BattleDamageEffect effect, long count, long suffered = 0) =>
        new()
        {
            Effect = effect,
            Count = count,
            HitsBy = suffered,
        };
}
