/*
 * Runs single effects of talents and items by their type number and checks whom they touch and by
 * how much. The constructor gives both ships the properties that effects read and puts a finished
 * hit of 100 on the attacked one, so an effect can act without a shell being fired. Run looks up
 * the effect and hands it a BuffHook with the ships and the side; the tests then read the
 * statuses, the hit or the returned changes. Some effects find no reason to act yet and wait:
 * later hits, sinkings or ticks of the clock set them off.
 */
using System.Text.Json.Nodes;
using static Orvanta.Common.Battle.BuffEffectPos;
using static Orvanta.Common.Battle.ShipPropertyId;
using static Orvanta.Common.proto.BattleAttackType;
using static Orvanta.Common.proto.BuffStatus;

namespace Ostrel.Rules.Tests;

/// <summary>What the effects of talents and items do to the two ships of <see cref="TestBattle"/>: we attack, they are attacked.</summary>
public sealed class EffectTests
{
    /// <summary>
    /// Short names keep the rows of the theories readable. Other also tells Run to pass no second
    /// ship.
    /// </summary>
    private const HandlingType Atker = HandlingType.HandlingAtker;
    private const HandlingType Atkee = HandlingType.HandlingAtkee;
    private const HandlingType Other = HandlingType.HandlingOther;

    /// <summary>The status that effects give: more speed for ten seconds.</summary>
    private static readonly double[] s_gift = [4002, 10, 0, 0, 0.1];

    private readonly TestBattle _battle = new();

    public EffectTests()
    {
        // Both ships get the same values, as either of them may be the receiver, depending on the
        // effect. MaxVelocity is there for the gift, which raises the speed.
        foreach (PlayerBattleData player in _battle.Players)
        {
            player.With(
                (MaxVelocity, 30),
                (MagazineDamageProbability, 0.1),
                (PowerDamageTime, 8),
                (GunDamageTime, 5),
                (GunDamageProbability, 0.1)
            );
        }
        _battle.Them.UnderDamage.AttackType = he_gun;
        _battle.Them.UnderDamage.Value = 100;
    }

    /// <summary>Who has the gift afterwards, when the effect applies and when it does not.</summary>
    [Theory]
    [InlineData(101, Atker, 3, 0, 0, "us", "nobody")] // none of them has a ship of type 3, one of type 2
    [InlineData(104, Atker, 60, 0, 0, "us", "nobody")]
    [InlineData(107, Atker, 2, 0, 0, "us", "nobody")]
    [InlineData(108, Atker, 0, 0, 0, "us", "us")]
    [InlineData(201, Atker, 1, 60, 2, "them", "nobody")]
    [InlineData(202, Atkee, 2, 60, 0, "them", "nobody")]
    [InlineData(305, Atkee, 12, 60, 2, "us", "nobody")]
    [InlineData(307, Atker, 2003, 60, 0, "us", "nobody")]
    [InlineData(501, Atker, 1, 60, 0, "nobody", "nobody")] // their ship is afloat
    [InlineData(506, Other, 1, 7, 0, "us", "nobody")]
    [InlineData(601, Atkee, 50, 60, 0, "them", "nobody")]
    [InlineData(602, Atkee, 60, 2, 0, "us", "nobody")]
    [InlineData(800, Atker, 60, 0, 0, "us", "nobody")]
    [InlineData(802, Atker, 60, 0, 0, "nobody", "nobody")] // a gun was fired
    [InlineData(801, Atker, 50, 60, 0, "us", "nobody")]
    [InlineData(901, Other, 1, 60, 0, "us", "nobody")]
    [InlineData(1000, Atker, 60, 0, 2, "them", "nobody")]
    [InlineData(1001, Atker, 60, 0, 2, "them", "nobody")]
    public void An_effect_gives_a_status_when_it_applies(
        int type,
        HandlingType side,
        long x,
        long y,
        long s,
        string receiver,
        string otherwise
    )
    {
        // This state gives the effects their reasons to act: a ship of type 2 at half of her
        // durability, a running status, a broken gun and a lost plane. The untouched dice pass the
        // 60 % that many rows use as their chance.
        _battle.Them.ShipData.ShipType = 2;
        _battle.Them.ShipData.Durability = 500;
        _battle.Them.ShipData.AddBuffStatus(_battle.Status(buff_incr_hide_rate, 10));
        _battle.Them.UnderDamage.EffectBuffs.Add(_battle.Status(debuff_gun_breakdown, 10));
        _battle.Them.PlaneUnderDamage.DestroyedPlanes = 1;
        var parameters = new BuffParams(x, y, s) { Buff = s_gift, Z = ValueInfo.Numerical(60) };
        Run(type, side, parameters, [0, 1, 2]);
        Assert.Equal(receiver, HasGift());

        // The same with worse luck, other ships and no reason to act
        _battle.Us.ShipData.ClearAllBuff();
        // Both ships must be cleared, or a gift from the first run would count as one from the
        // second.
        _battle.Them.ShipData.ClearAllBuff();
        _battle.Them.UnderDamage.EffectBuffs.Clear();
        _battle.Them.PlaneUnderDamage.DestroyedPlanes = 0;
        _battle.Them.PlaneUnderDamage.Durability = 1;
        // Type 3 turns both rows about ship types round: 101 with x = 3 now meets such a ship, and
        // 107 with x = 2 no longer finds one.
        _battle.Them.ShipData.ShipType = 3;
        // Just above 60 %, so a chance of 60 fails. Row 108 has no chance to miss and gives its
        // status again.
        _battle.Dice.Rest = 0.61;
        Run(type, side, parameters, [0, 1, 2]);
        Assert.Equal(otherwise, HasGift());
    }

    /// <summary>Values of the attacked ship, or of the hit, before and after.</summary>
    [Theory]
    [InlineData(203, Atker, 60, GunDamageProbability, 0, 0.5, GunDamageProbability, 0.6)]
    [InlineData(204, Atker, 60, 0, 0, 0, GunDamageProbability, 1000.1)]
    [InlineData(303, Atkee, 40, 0, 0, 0, GunDamageProbability, 1000.1)]
    [InlineData(401, Atker, 1, 0, 60, 0.5, 0, 100)] // adds less than a whole unit
    [InlineData(401, Atker, 2, 0, 60, -30.7, 0, 70)]
    [InlineData(401, Atker, 5, 0, 60, -30.7, 0, 100)]
    [InlineData(402, Atker, 5, 4, 0, 20, 0, 120)]
    [InlineData(402, Atker, 2, 4, 0, 20, 0, 100)]
    [InlineData(403, Atkee, 4, 5, 0, 20, 0, 120)]
    [InlineData(404, Atker, 0, 0, 0, 1, 0, 600)]
    [InlineData(404, Atker, 0, 0, 0, 0.4, 0, 100)]
    public void An_effect_changes_the_hit(int type, HandlingType side, long x, long y, long s, double z, long property, double value)
    {
        // Effects 402 and 403 take nations as bits, nation n being 1 << (n - 1). Nation 1 is bit 1
        // and nation 3 is bit 4, so a mask of 5 holds both, and x = 2 shuts out our ship.
        _battle.Us.ShipData.ShipNation = 1;
        _battle.Them.ShipData.ShipNation = 3;
        _battle.Them.UnderDamage.BreakdownType = BreakdownType.Breakdwon;
        Run(type, side, new BuffParams(x, y, s) { Z = ValueInfo.Numerical(z) }, [0, 1, 2]);
        // Property 0 stands for the damage of the hit; other numbers are read from the attacked
        // ship. The change is cut to a whole number before it is added: -30.7 takes 30 and leaves
        // 70, not 69. The last argument is the number of decimals compared.
        Assert.Equal(value, property == 0 ? _battle.Them.UnderDamage.Value : _battle.Them.GetBattlePropertyVal(property), 6);
    }

    /// <summary>
    /// The effects carry no duration, so the 8 seconds must come from PowerDamageTime, set in the
    /// constructor.
    /// </summary>
    [Theory]
    [InlineData(207, 10, debuff_motor_breakdown, 8)]
    [InlineData(306, 60, debuff_motor_breakdown, 8)]
    public void An_effect_breaks_the_engine_for_as_long_as_the_ship_needs(int type, long x, BuffStatus debuff, long seconds)
    {
        _battle.Them.With((PowerDamageProbability, 0.2));
        ShipChangedInfo change = Run(type, Atker, new BuffParams(x), [])!;
        BuffStatusInfo status = Assert.Single(_battle.Them.ShipData.HitShipBuffDict[debuff]);
        Assert.Equal(seconds * 1000, status.ExpiredAt - status.CreatedAt);
        // Our own ship is unchanged, so the status must be reported under the other player, or the
        // change would be shown on the wrong ship.
        Assert.Empty(change.ChgBuffStatus);
        Assert.Equal(_battle.Them.OwnerPlayerId, Assert.Single(change.OtherPlayerBuffs).PlayerId);
    }

    /// <summary>
    /// The x of 100 is the chance in percent, which makes the outcome independent of the dice.
    /// </summary>
    [Fact]
    public void A_sinking_ship_breaks_the_guns_of_her_attacker()
    {
        _battle.Them.ShipData.Durability = 0;
        Run(507, Atkee, new BuffParams(100), []);
        Assert.True(_battle.Us.ShipData.HasBuff(debuff_gun_breakdown));
    }

    [Fact]
    public void The_last_ship_of_a_side_starts_her_repair_at_the_hit_that_takes_her_low_enough()
    {
        // A wreck on side 2 makes the attacked ship the last one of her side.
        _battle.AddPlayer(3, alliance: 2).ShipData.Durability = 0;
        // Our own durability is set far off so that a share taken from the wrong ship shows: 0.02
        // of 50,000 would be 1000, not the expected 20.
        _battle.Us.With((Durability, 50_000), (TorpedoDamage, 400), (TorpedoDamageDeviation, 0));
        var effect = new BattleEffect(BuffManager.GetEffect((BuffType)509), new BuffParams(30, 5) { Z = ValueInfo.Ratio(0.02) });
        // At full durability the effect cannot start the repair yet. It has to stay with the ship
        // and be looked at again at each hit.
        effect.Run(new BuffHook(_battle.Them, null, Other, [0, 3, 1, 0, 0]));

        // The threshold is 30 % of 1000. Each torpedo takes 0.75 * 400 = 300, so the ship goes
        // from 1000 over 700 and 400 to 100, and the repair must be missing before each of the
        // three hits.
        while (_battle.Them.ShipData.Durability > 300)
        {
            Assert.False(_battle.Them.ShipData.HasBuff(buff_incr_durability));
            Assert.True(_battle.Hit(torpedo, effects: new AutoBattleEffects())!.Value > 0);
        }

        Assert.Equal(20, Assert.Single(_battle.Them.ShipData.HitShipBuffDict[buff_incr_durability]).Data[3]);
    }

    /// <summary>
    /// Ten payments of 0.02 * 1000 = 20 lift the ship from 100 to 300, wherever the start lies
    /// between two ticks.
    /// </summary>
    [Fact]
    public void A_repair_pays_every_trigger_wherever_in_a_second_it_starts()
    {
        for (int offset = 0; offset < 50; offset++)
        {
            // One round lasts 0.02 + 0.11 + 54 * 0.2 + 0.09 = 11.02 seconds, so each start lies
            // 0.02 further into the second and 50 rounds cover all of it. Changing one of these
            // times breaks that.
            _battle.Pass(0.02);
            _battle.Us.ShipData.Durability = 100;
            Run(5, Atker, new BuffParams(10, 1) { Z = ValueInfo.Ratio(0.02) }, []);
            _battle.Pass(0.11);
            // The last tick comes 10.71 seconds after the start, when the ten seconds of the
            // repair are over.
            for (int tick = 0; tick < 54; tick++)
            {
                _battle.Us.ProcessShipBuffs([]);
                _battle.Pass(0.2);
            }
            _battle.Pass(0.09);
            Assert.Equal(300, _battle.Us.ShipData.Durability);
        }
    }

    [Fact]
    public void Waiting_effects_act_when_the_last_ship_of_a_type_is_gone()
    {
        PlayerBattleData third = _battle.AddPlayer(3, alliance: 2);
        (_battle.Them.ShipData.ShipType, third.ShipData.ShipType) = (32, 16);
        Run(101, Atker, new BuffParams(32) { Buff = s_gift }, []);
        Run(107, Atker, new BuffParams(16) { Buff = s_gift }, []);
        Assert.Equal("nobody", HasGift());

        var results = new AutoBattleEffects();
        // Asking while nobody has sunk must change nothing and leave no entry in the results.
        _battle.Rules.Buffs.OtherAutoEffectBuffStatus(_battle.Us, BuffEffPosSink, null, results);
        Assert.Equal(("nobody", 0), (HasGift(), results.Effects.Count));
        _battle.Them.ShipData.Durability = 0;
        _battle.Rules.Buffs.OtherAutoEffectBuffStatus(_battle.Us, BuffEffPosSink, null, results);
        // One sinking fulfils both conditions at once. The two effects are reported together in a
        // single entry for the ship.
        Assert.Equal(("us", 2), (HasGift(), Assert.Single(results.Effects).SailorEffects.Count));
    }

    [Fact]
    public void The_last_ship_of_a_side_is_repaired_until_it_is_fit_again()
    {
        _battle.Them.ShipData.Durability = 300;
        // Starts at 30 % and is to stop at 50 %, with 0.1 * 1000 = 100 for each payment.
        Run(606, Atkee, new BuffParams(30, 50) { Z = ValueInfo.Ratio(0.1) }, []);
        for (int i = 0; i < 40; i++)
        {
            _battle.Pass(0.2);
            _battle.Them.ProcessShipBuffs([]);
        }
        // The tolerance is one payment, as the repair may stop just before or just after the
        // limit. That the status is gone shows that it ended by itself.
        Assert.Equal(500, _battle.Them.ShipData.Durability, 100.0);
        Assert.False(_battle.Them.ShipData.HasBuff(buff_incr_durability));
    }

    [Fact]
    public void Losses_of_planes_heat_the_guns_up_to_a_limit()
    {
        _battle.Us.With((LAntigunDamage, 10));
        _battle.Them.PlaneUnderDamage.DestroyedPlanes = 1;
        var guns = new List<double>();
        for (int i = 0; i < 4; i++)
        {
            Run(1003, Atker, new BuffParams(3, 10) { Z = ValueInfo.Numerical(2) }, []);
            guns.Add(_battle.Us.ShipData.GetProertyValue(LAntigunDamage));
        }
        // Each loss adds 2 to the 10 until x = 3 steps are reached; the fourth changes nothing.
        Assert.Equal([12, 14, 16, 16], guns);
    }

    [Fact]
    public void Effects_can_be_given_to_whole_sides_but_not_to_wrecks()
    {
        PlayerBattleData friend = _battle.AddPlayer(3, alliance: 1).With((MaxVelocity, 30));
        PlayerBattleData wreck = _battle.AddPlayer(4, alliance: 2);
        wreck.ShipData.Durability = 0;
        // A gift to the own side needs the second ship, while the one to the enemy side below does
        // without it.
        Assert.Null(_battle.Rules.Buffs.AddBuff(_battle.Us, null, BuffHandler.SelfAlliance, s_gift));
        ShipChangedInfo own = _battle.Rules.Buffs.AddBuff(_battle.Us, _battle.Them, BuffHandler.SelfAlliance, s_gift)!;
        ShipChangedInfo theirs = _battle.Rules.Buffs.AddBuff(_battle.Us, null, BuffHandler.EnemyAlliance, s_gift)!;
        // The list holds the others who received the status: the friend here, and below the enemy
        // who is afloat but not the wreck.
        Assert.Equal(friend.OwnerPlayerId, Assert.Single(own.OtherPlayerBuffs).PlayerId);
        Assert.Equal(_battle.Them.OwnerPlayerId, Assert.Single(theirs.OtherPlayerBuffs).PlayerId);
    }

    [Theory]
    [InlineData("""{"effects": {}}""", "")]
    [InlineData("""{"effects": [{"eff": [5, 10, 1, 0, 0.5, 3], "buff": [1, 2]}]}""", "5 [x=10,Y=1，z=Ratio,0.5, S=3 1,2")]
    [InlineData("""{"effects": [{"eff": [5, 10, 1, 0, 0, 3]}]}""", "5 [x=10,Y=1，z=Numerical,0, S=3 ")]
    [InlineData(
        """{"effects": [{"effect": 201, "params": {"y": 7, "z": {"type": "ratio", "value": 5}}}]}""",
        "201 [x=0,Y=7，z=Ratio,5, S=0 "
    )]
    [InlineData("""{"effects": [{"effect": 999, "params": {}}, {"eff": [999, 0, 0, 0, 0, 0]}]}""", " [x=0,Y=0，z=Numerical,0, S=0 ")]
    [InlineData("""{"effects": [{"eff": [605, 16777217, 0, 0, 0, 0]}]}""", "605 [x=16777217,Y=0，z=Numerical,0, S=0 ")]
    public void Effects_are_read_in_both_forms(string json, string effects)
    {
        using IDisposable _ = Log.RedirectTo((_, _) => { });
        // The short form is a row of type, x, y, an entry not visible in the text, z and s; the
        // long form has names, and what is left out becomes 0. A z of 0 is read as a number, not
        // as a ratio. Of the two effects of unknown type one is left, without an Effect. 16777217
        // is the first whole number a float cannot hold, so x must not pass through one.
        List<BattleEffect> read = BattleEffect.ParseEffects(JsonNode.Parse(json)!.AsObject());
        IEnumerable<string> texts = read.Select(e => $"{(int?)e.Effect?.Type} {e.EffectParams} {string.Join(",", e.EffectParams.Buff)}");
        Assert.Equal(effects, string.Join(";", texts));
    }

    /// <summary>
    /// An unknown type is let through, but missing numbers or missing params throw as soon as the
    /// item is parsed, not when a player uses it.
    /// </summary>
    [Theory]
    [InlineData("""{"effects": [{"eff": [5, 10]}]}""")]
    [InlineData("""{"effects": [{"effect": 5}]}""")]
    public void An_incomplete_effect_is_told_while_the_tables_load(string json) =>
        Assert.Throws<FormatException>(() => ConsumableItem.Parse(1, "pump", 0, json));

    /// <summary>
    /// The type must be known to BuffManager. The result is what changed for the ships, or null.
    /// </summary>
    private ShipChangedInfo? Run(int type, HandlingType side, BuffParams parameters, List<long> told)
    {
        BuffConfig effect = BuffManager.GetEffect((BuffType)type)!;
        return new BattleEffect(effect, parameters).Run(new BuffHook(_battle.Us, side == Other ? null : _battle.Them, side, told));
    }

    /// <summary>
    /// Our ship is asked first, so a gift to both would read as "us".
    /// </summary>
    private string HasGift() =>
        _battle.Us.ShipData.HasBuff(4002) ? "us"
        : _battle.Them.ShipData.HasBuff(4002) ? "them"
        : "nobody";
}
