/*
 * Checks when sailors' talents and skills take effect and what the settings charge for them. The
 * static manager holds one sailor template, three talents and one skill, and is shared by the
 * tests, while each test gets its own battle. Slot builds a sailor at his station, and Station
 * wraps several of them in ship data without a battle. Tests that use a battle must fill the
 * ship's slots first and then call InitSailorData.
 */
using System.Text.Json.Nodes;
using static Orvanta.Common.Battle.ShipPropertyId;

namespace Ostrel.Rules.Tests;

/// <summary>A gunner whose talent needs 100 proficiency, of which half is enough, and who works only in the fort.</summary>
public sealed class SailorTests
{
    /// <summary>
    /// With 50 here and the 100 that Talent asks for, a proficiency of 49 is too little and 50
    /// suffices.
    /// </summary>
    private const string Settings = """
        {
          "talent_effect_proficiency": 50, "exp_absorb_rate": 0.8, "exp_absorb_quality_factor": [0.5, 1], "reset_title_cost": [10, 20],
          "clean_talent_reset_count_price": { "item_id": 12, "item_value": 200, "notice_reset_count": 5 }
        }
        """;

    /// <summary>
    /// Must stay above s_sailors: static initialisers run in the order of the text, and the manager
    /// would otherwise receive null for this skill.
    /// </summary>
    private static readonly SailorSkill s_aim = new(1, "aim", new SkillEffect(0, MaxVelocity, ValueInfo.Ratio(0.1)))
    {
        LevelValue = [0.2, 0.3],
    };

    private static readonly SailorSkillManager s_sailors = new(
        new Dictionary<int, SailorTemplate>
        {
            [5] = new()
            {
                Id = 5,
                Skills = [s_aim],
                EffectivePositions = new HashSet<SailorStationId> { SailorStationId.FortStation },
            },
        },
        new Dictionary<int, SailorTalentTemplate>
        {
            [1] = Talent(1, "[201, 0, 100, 0, 0, 2]"),
            [2] = Talent(2, "[404, 0, 0, 1, 0.1, 0]"),
            [3] = Talent(3, "[404, 0, 0, 1, 0.2, 0]"),
        },
        new Dictionary<int, SailorSkill> { [1] = s_aim },
        JsonNode.Parse(Settings)!.AsObject()
    );

    private readonly TestBattle _battle = new(s_sailors);

    /// <summary>
    /// Talents 0 and 9 are not in the manager's table, so even full proficiency does not make them
    /// count.
    /// </summary>
    [Theory]
    [InlineData(1, 49, false)]
    [InlineData(1, 50, true)]
    [InlineData(0, 100, false)]
    [InlineData(9, 100, false)]
    public void A_talent_counts_once_it_is_half_known(int talent, int proficiency, bool counts) =>
        Assert.Equal(counts, Station((talent, proficiency)).SailorsByEffectPos.Count > 0);

    [Fact]
    public void A_talent_acts_at_its_moment_with_its_cooldown_and_is_reported()
    {
        // Sailor 8 has the same talent but a proficiency of 10, so sailor 7 alone may act.
        PlayerShipData ship = _battle.Us.With((HeGunDamage, 10), (HeGunPenetration, 0)).ShipData;
        _battle.Them.With((ArmorDepth, 1), (MaxVelocity, 30));
        ship.ShipData.SailorSlots.AddRange([Slot(7, 1, 100), Slot(8, 1, 10)]);
        ship.InitSailorData();

        // Without a list for the effects the hit leaves the talent unused, and its cooldown does
        // not start.
        _battle.Hit(BattleAttackType.he_gun);
        Assert.Equal(0, ship.SailorData!.Sailors[0].TalentInfo!.UsedTimes);

        var results = new AutoBattleEffects();
        // The clock stands still between these two hits, so the cooldown of 10 blocks the second
        // and one effect is reported.
        _battle.Hit(BattleAttackType.he_gun, effects: results);
        _battle.Hit(BattleAttackType.he_gun, effects: results);
        SailorEffect effect = Assert.Single(Assert.Single(results.Effects).SailorEffects);
        Assert.Equal((7, 2), (effect.PlayerSailorId, Assert.Single(effect.HitBuffs).PlayerId));
        Assert.Equal(1, ship.SailorData.Sailors[0].TalentInfo!.UsedTimes);
        // The talent's buff carries -0.1, and 30 less a tenth is 27.
        Assert.Equal(27, _battle.Them.ShipData.GetProertyValue(MaxVelocity), 1e-6);
    }

    [Fact]
    public void Talents_that_set_off_magazines_are_pooled_on_their_ship_only()
    {
        // The first sailor's override takes the sum 0.1 + 0.2 and the second's drops to 0. The
        // talents themselves must keep their own values, because the manager that holds them is
        // shared.
        TalentUseInfo[] talents = Station((2, 100), (3, 100)).Sailors.Select(s => s.TalentInfo!).ToArray();
        Assert.Equal([0.3, 0], talents.Select(t => Math.Round(t.OverrideTalentEffects![0].EffectParams.Z.Value, 6)));
        Assert.Equal([0.1, 0.2], talents.Select(t => Math.Round(t.Talent.Effects[0].EffectParams.Z.Value, 6)));
    }

    [Fact]
    public void Skills_change_the_ship_when_the_sailor_works_at_his_station()
    {
        PlayerShipData ship = _battle.Us.With((MaxVelocity, 30)).ShipData;
        (PlayerShipSailorSlot atWork, PlayerShipSailorSlot elsewhere) = (Slot(7, 1, 100), Slot(8, 1, 100));
        elsewhere.StationId = SailorStationId.AidStation;
        // Level 2 picks the second entry of LevelValue, 0.3, in place of the effect's own 0.1: 30
        // * 1.3 = 39. ResetProperty gives 39 too, so the skill has moved the base value.
        atWork.SailorInfo!.Level = 2;
        ship.ShipData.SailorSlots.AddRange([atWork, elsewhere]);
        ship.InitSailorData();
        var results = new AutoBattleEffects();
        _battle.Rules.Buffs.AutoUseSailorSkills(_battle.Us, results);
        Assert.Equal((39, 39), (ship.GetProertyValue(MaxVelocity), ship.ResetProperty(MaxVelocity)));
        Assert.Single(results.Effects);
    }

    [Fact]
    public void Settings_price_what_is_done_with_sailors()
    {
        // 800 is 1000 times the absorb rate of 0.8.
        Assert.Equal((2128, 800), (s_sailors.CalculatebsorbExp(1000, 1), s_sailors.CalculatebsorbExp(1000, 5)));
        Assert.Equal(
            (20, 200, 5),
            (s_sailors.SailorResetTitleCost, s_sailors.CleanTalentResetCountPrice!.Value, s_sailors.SailorTalentNoticeResetCount)
        );
    }

    /// <summary>
    /// Builds a talent with a single level. In the raw string doubled braces insert the effect,
    /// while single ones are plain JSON.
    /// </summary>
    private static SailorTalentTemplate Talent(int id, string effect) =>
        new()
        {
            Id = id,
            Levels =
            [
                new SailorTalentLevel
                {
                    TalentId = id,
                    Level = 1,
                    UpgradeRequiredProficiency = 100,
                    SkillInfo = ConsumableItem.Parse(
                        id,
                        "talent",
                        0,
                        $$"""{"cd": 10, "effects": [{"eff": {{effect}}, "buff": [4002, 60, 0, 0, -0.1]}]}"""
                    ),
                },
            ],
        };

    /// <summary>
    /// Title 5 and talent level 1 must match what the manager and Talent define, or the sailor
    /// would have no template or level to refer to.
    /// </summary>
    private static PlayerShipSailorSlot Slot(long id, int talent, int proficiency) =>
        new()
        {
            StationId = SailorStationId.FortStation,
            SailorInfo = new PlayerSailor
            {
                PlayerSailorId = id,
                SailorTitleId = 5,
                Proficiency = proficiency,
                Talent = new SailorTalent { Id = talent, Level = 1 },
            },
        };

    private static ShipSailorData Station(params (int Talent, int Proficiency)[] sailors) =>
        new(s_sailors, sailors.Select((s, i) => Slot(i, s.Talent, s.Proficiency)));
}
