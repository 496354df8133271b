/*
 * Checks how a reported hit becomes a DamagePacket, for shells, torpedoes, mines, depth charges
 * and ramming. A test sets the properties of the two ships in TestBattle, loads the dice, sends a
 * hit through Hit or straight to Calculator.CalculateDamage, and compares the packet with numbers
 * worked out by hand. Durability, running statuses, unused dice and the clock carry over from one
 * hit to the next inside a test, so the order of the calls is part of what is checked.
 */
using static Orvanta.Common.Battle.ShipPropertyId;
using static Orvanta.Common.proto.BattleAttackType;
using static Orvanta.Common.proto.BattleShipBodyType;
using static Orvanta.Common.proto.BreakdownType;

namespace Ostrel.Rules.Tests;

public sealed class DamageTests
{
    /// <summary>
    /// xUnit makes a new instance of the class for every fact and every row, so no test sees ships
    /// or dice changed by another.
    /// </summary>
    private readonly TestBattle _battle = new();

    /// <summary>
    /// A shell of 100 damage, drawn in the middle of each range. Its angle counts from 10 degrees on, from 45 it bounces.
    /// </summary>
    [Theory]
    [InlineData(ap_gun, armorBody, 120, 100, 10, 200, Breakdwon, 75)]
    [InlineData(ap_gun, armorBody, 120, 100, 50, 200, NoBreakdown, 7)] // 40 degrees too many cost a fifth of the penetration
    [InlineData(ap_gun, armorBody, 130, 100, 50, 200, Breakdwon, 75)]
    [InlineData(ap_gun, armorBody, 600, 100, 0, 200, Throughout, 15)]
    [InlineData(ap_gun, armorBody, 120, 100, 55, 999, JumpBomb, 0)]
    [InlineData(ap_gun, armorBody, 200, 100, 55, 1000, Breakdwon, 75)] // too thick for this armour to turn away
    [InlineData(he_gun, armorBody, 120, 100, 80, 200, Breakdwon, 75)]
    [InlineData(he_gun, armorBody, 100, 100, 0, 200, NoBreakdown, 30)]
    [InlineData(vice_gun, normalBody, 120, 100, 0, 200, Breakdwon, 65)] // a destroyer at 40 %: just below 0.88 of it
    public void A_shell_meets_armour(
        BattleAttackType weapon,
        BattleShipBodyType body,
        double penetration,
        double armour,
        double angle,
        double calibre,
        BreakdownType result,
        long damage
    )
    {
        // All three guns get the same numbers, so the weapon of the row decides which rules apply,
        // not which values. At 50 degrees 40 count: 120 * 0.8 = 96 stays below the armour of 100,
        // while 130 * 0.8 = 104 pierces it. At 55 degrees 45 count, which already reaches the
        // bouncing limit.
        _battle.Us.With(
            (ApGunDamage, 100),
            (HeGunDamage, 100),
            (ViceGunDamage, 100),
            (ApGunPenetration, penetration),
            (HeGunPenetration, penetration),
            (ViceGunPenetration, penetration),
            (GunMaxLaunchAngle, 45),
            (GunCorrectLaunchAngle, 10),
            (CaliberGuns, calibre)
        );
        _battle.Them.With((ArmorDepth, armour)).ShipData.Durability = 400;

        DamagePacket hit = _battle.Hit(weapon, body, null, angle, 3)!;
        Assert.Equal((result, damage, 400 - damage), (hit.BreakdownType, hit.Value, hit.UnderAttackPlayerBlood));
    }

    /// <summary>
    /// Each hit takes two rolls here, first the damage and then the magazine. The chance is 0.2 and
    /// the roll must be below it: 0.2 leaves the magazine whole, 0.19 sets it off and adds 500 to
    /// the 75.
    /// </summary>
    [Fact]
    public void A_pierced_belt_may_set_off_the_magazine_of_an_enemy()
    {
        _battle.Us.With((HeGunDamage, 100), (HeGunPenetration, 2));
        _battle.Them.With((ArmorDepth, 1), (MagazineDamageProbability, 0.2));
        _battle.Dice.Load(0.5, 0.2, 0.5, 0.19);
        Assert.Equal((75, false), (_battle.Hit(he_gun)!.Value, _battle.Them.UnderDamage.IsMagazineBoomed));
        Assert.Equal((575, true), (_battle.Hit(he_gun)!.Value, _battle.Them.UnderDamage.IsMagazineBoomed));

        // On the same side the roll of 0 would pass any chance above zero, yet the magazine holds
        // and 7 is dealt in place of 75. The flag, true after the hit before, must also be false
        // again; the tuple reads it after Hit has run.
        _battle.Us.Alliance = _battle.Them.Alliance;
        _battle.Dice.Load(0.5, 0);
        Assert.Equal((7, false), (_battle.Hit(he_gun)!.Value, _battle.Them.UnderDamage.IsMagazineBoomed));
    }

    [Fact]
    public void Charges_deviate_and_lose_to_distance_and_protection()
    {
        _battle.Us.With(
            (TorpedoDamage, 200),
            (TorpedoDamageDeviation, 0.1),
            (MineDamage, 200),
            (MineReduceDamageRatio, 0.5),
            (DepthChargeDamage, 200),
            (DepthExplosionRadius, 10)
        );
        // The roll of 0.5 gives the middle of the damage range, a factor of 0.75, and the roll of
        // 1 the full deviation of 0.1. The product is 123.75 and its fraction is dropped.
        _battle.Them.With((TorpedoReductionDamageRatio, 0.25));
        _battle.Dice.Load(0.5, 1);
        Assert.Equal(123, _battle.Hit(torpedo)!.Value); // 0.75 * 200 * 1.1 * 0.75
        Assert.Equal(75, _battle.Hit(mine)!.Value);
        // With a radius of 10 the charge does full damage at 0 and at 5, half at 10 and none at
        // 15. The hits add up on one ship, so keep their sum below its durability, as a packet's
        // value is cut to what is left.
        Assert.Equal([150, 150, 75, 0], new double[] { 0, 5, 10, 15 }.Select(distance => _battle.Hit(depth_charge, data: distance)!.Value));
        // Too far away is still a valid report: it yields a packet of 0, not null.
        Assert.Equal(0, _battle.Hit(depth_charge, data: 99)!.Value);
    }

    /// <summary>
    /// At 2 for each unit of speed, as in the middle row, speed 5 would give 10 and speed 100 would
    /// give 200. The rows expect 20 and 120 instead, which are 5 % and 30 % of the durability of
    /// 400.
    /// </summary>
    [Theory]
    [InlineData(5, 20)]
    [InlineData(30, 60)]
    [InlineData(100, 120)]
    public void Ramming_hurts_by_mass_and_speed_and_then_grinds(long speed, long damage)
    {
        _battle.Us.With((Mass, 1));
        _battle.Them.With((WaterPenetrationTime, 10), (WaterDamagePerSecond, 0.01)).ShipData.SetProperty(Durability, 400);
        var report = new UnderAttackPacket
        {
            AttackType = collision,
            AttackPlayerId = 1,
            UnderAttackPlayerId = 2,
            RelativeVelocity = speed,
        };
        DamagePacket hit = _battle.Rules.Calculator.CalculateDamage(report, _battle.Us, _battle.Them, null)!;
        Assert.Equal(damage, hit.Value);
        // Flooding comes only with 30 % of the durability.
        BuffStatus[] expected =
            damage >= 120 ? [BuffStatus.debuff_collision, BuffStatus.debuff_water_seepage] : [BuffStatus.debuff_collision];
        Assert.Equal(expected, hit.EffectBuffs.Select(b => b.BuffStatus));
        // The grinding amount in the last place is 20 in all three rows, whatever the speed was.
        Assert.Equal([1.0, 1000, 1, 20], hit.EffectBuffs[0].Data);
        // The same report with no time passed gives no packet, so one contact is not charged
        // twice.
        Assert.Null(_battle.Rules.Calculator.CalculateDamage(report, _battle.Us, _battle.Them, null));
    }

    /// <summary>
    /// A report waits for its counterpart, with the two ships swapped, for at most 1500 on the
    /// clock given as second argument. At 3001 the report from 0 is stale, but the one from 1501 is
    /// exactly 1500 old and is handed out.
    /// </summary>
    [Fact]
    public void Both_reports_of_a_ramming_are_needed_and_stale_ones_do_not_hide_fresh_ones()
    {
        var pairs = new CollisionManager();
        var mine = new UnderAttackPacket
        {
            AttackType = collision,
            AttackPlayerId = 1,
            UnderAttackPlayerId = 2,
        };
        var theirs = new UnderAttackPacket
        {
            AttackType = collision,
            AttackPlayerId = 2,
            UnderAttackPlayerId = 1,
        };
        Assert.Null(pairs.GetCachedPkg(mine, 0));
        Assert.Null(pairs.GetCachedPkg(mine, 1501));
        Assert.Same(mine, pairs.GetCachedPkg(theirs, 3001));
        // The match used up the waiting report, so the same question finds nothing now.
        Assert.Null(pairs.GetCachedPkg(theirs, 3001));
        // 4502 is 1501 after the last report of the other side, one too many.
        Assert.Null(pairs.GetCachedPkg(mine, 4502));
    }

    [Fact]
    public void A_hit_sets_fire_where_it_struck_and_a_second_one_feeds_it()
    {
        _battle.Us.With((HeGunDamage, 10), (HeGunPenetration, 2), (HeGunMakeFireProbability, 0.8));
        _battle.Them.With(
            (ArmorDepth, 9),
            (FireProbability, 0.5),
            (FireTime, 5),
            (FireDamagePerSecond, 0.01),
            (GunDamageProbability, 1),
            (GunDamageTime, 5)
        );
        // The chance of fire is the product of both ships' values, 0.8 * 0.5 = 0.4. The rolls go
        // in pairs of damage and fire: 0.4 is not below the chance, 0.39 is.
        _battle.Dice.Load(0.5, 0.4, 0.5, 0.39);
        Assert.Empty(_battle.Hit(he_gun)!.EffectBuffs);
        BuffStatusInfo fire = Assert.Single(_battle.Hit(he_gun)!.EffectBuffs); // the guns are behind armour that held
        Assert.Equal([3.0, 1000, 1, 10], fire.Data);

        // Once the loaded rolls are gone the dice give Rest, and 0 lets each of the next hits
        // start a fire.
        _battle.Dice.Rest = 0;
        _battle.Hit(he_gun);
        _battle.Hit(he_gun, data: [0, 4]);
        List<BuffStatusInfo> fires = _battle.Them.ShipData.HitShipBuffDict[BuffStatus.debuff_fire];
        // The hit in the same place lengthens the first fire from 5 to 10 seconds; the one with
        // other data gets a fire of its own.
        Assert.Equal([10000, 5000], fires.Select(f => f.ExpiredAt - f.CreatedAt));

        _battle.Them.ShipData.AddBuffStatus(_battle.Status(BuffStatus.buff_immune_debuff_1, 5));
        Assert.Empty(_battle.Hit(he_gun, data: [0, 5])!.EffectBuffs);
    }

    [Fact]
    public void Shells_of_a_sunk_ship_count_for_a_while_and_wrecks_take_no_damage()
    {
        _battle.Us.With((HeGunDamage, 10), (HeGunPenetration, 2), (TorpedoDamage, 9000)).ShipData.Durability = 0;
        _battle.Us.SunkAt = _battle.Rules.Now;
        _battle.Them.With((ArmorDepth, 1));
        // Exactly 15 seconds after the sinking a shell still counts, at 16 it does not, while a
        // torpedo still does.
        _battle.Pass(15);
        Assert.NotNull(_battle.Hit(he_gun));
        _battle.Pass(1);
        Assert.Null(_battle.Hit(he_gun));
        DamagePacket last = _battle.Hit(torpedo)!;
        // The shell took 7 (10 * 0.75, fraction dropped), so 993 of 1000 were left and the 9000 of
        // the torpedo are cut to that.
        Assert.Equal((true, 993, 0, _battle.Rules.Now), (last.Sunk, last.Value, last.UnderAttackPlayerBlood, _battle.Them.SunkAt));
        Assert.Null(_battle.Hit(torpedo));
    }

    [Fact]
    public void A_report_that_cannot_be_right_is_refused_with_a_line()
    {
        var lines = new List<string>();
        using IDisposable _ = Log.RedirectTo((_, line) => lines.Add(line));
        // Armour, torpedo damage and explosion radius are left out on purpose: the calls below
        // rely on their absence.
        _battle.Us.With((HeGunDamage, 10), (HeGunPenetration, 2), (DepthChargeDamage, 5));
        var report = new UnderAttackPacket
        {
            AttackType = he_gun,
            AttackPlayerId = 1,
            UnderAttackPlayerId = 7,
        };

        Assert.Null(_battle.Rules.Calculator.CalculateDamage(report, _battle.Us, null, null));
        // The report names player 7, who is not the ship handed in.
        Assert.Null(_battle.Rules.Calculator.CalculateDamage(report, _battle.Us, _battle.Them, null));
        Assert.Null(_battle.Hit(he_gun)); // no armour property
        Assert.Null(_battle.Hit(he_gun, topBody)); // no rules for that part
        Assert.Null(_battle.Hit(torpedo)); // no torpedoes
        Assert.Null(_battle.Hit(he_gun, data: double.NaN));
        Assert.Null(_battle.Hit(depth_charge)); // no radius
        Assert.Equal(0, _battle.Hit(gun)!.Value);
        // Eight calls must give eight lines, so a refusal without a line or with two would show.
        // The durability proves that none of them did damage.
        Assert.Equal((8, 1000), (lines.Count, _battle.Them.ShipData.Durability));
    }
}
