/*
 * Keeps the battle statistics of one ship: totals, rows per weapon and rows per effect. The static
 * methods take both ships of an event and book it twice, as dealt for the attacker and as suffered
 * by the victim. CountDamage decides whether the victim was an enemy, and only then do hits,
 * wounds and effects count for the attacker. Weapon types pass through KindOf before they reach a
 * row, so variants of a weapon share one. Rows are created when first written.
 */
using Orvanta.Common.proto;
using Ostrel.Server.World;
using static Orvanta.Common.proto.BattleAttackType;
using Effect = Orvanta.Common.proto.BattleDamageEffect;

namespace Ostrel.Server.Battles;

/// <summary>What one ship did and suffered in a battle.</summary>
public sealed class Tally
{
    /// <summary>
    /// The keys are kinds as KindOf returns them, so he_gun and ap_gun are found under gun.
    /// </summary>
    private static readonly Dictionary<BattleAttackType, Effect> s_hitEffects = new()
    {
        [gun] = Effect.gun_hit,
        [vice_gun] = Effect.gun_hit,
        [torpedo] = Effect.torpedo_hit,
        [mine] = Effect.mine_hit,
        [depth_charge] = Effect.depth_charge_hit,
        [plane_bomb] = Effect.plane_bomb_hit,
    };

    /// <summary>
    /// A status that is missing here still counts as damage, but gets no effect row.
    /// </summary>
    private static readonly Dictionary<BuffStatus, Effect> s_statusEffects = new()
    {
        [BuffStatus.debuff_fire] = Effect.fire,
        [BuffStatus.debuff_water_seepage] = Effect.water_seepage,
        [BuffStatus.debuff_motor_breakdown] = Effect.motor_breakdown,
        [BuffStatus.debuff_rudder_breakdown] = Effect.rudder_breakdown,
        [BuffStatus.debuff_gun_breakdown] = Effect.gun_breakdown,
        [BuffStatus.debuff_torpedo_breakdown] = Effect.torpedo_breakdown,
        [BuffStatus.debuff_depth_charge_breakdown] = Effect.depth_charge_breakdown,
        [BuffStatus.debuff_mine_breakdown] = Effect.mine_breakdown,
        [BuffStatus.debuff_vice_gun_breakdown] = Effect.vice_gun_breakdown,
        [BuffStatus.debuff_antiaircraft_gun_breakdown] = Effect.antiaircraft_gun_breakdown,
    };

    /// <summary>
    /// Sorted, so that Effects lists the rows in the order of the enum whatever happened first.
    /// </summary>
    private readonly SortedDictionary<Effect, BattleEffectInfo> _effects = [];
    /// <summary>
    /// Remembers whom this ship has hit, once per weapon kind and once with null for any weapon.
    /// Two torpedo hits and one gun hit on the same enemy give one wound for each weapon and one in
    /// the totals.
    /// </summary>
    private readonly HashSet<(long Victim, BattleAttackType? Weapon)> _wounded = [];

    public BattleStatisticInfo Totals { get; } = new();

    public IEnumerable<BattleEffectInfo> Effects => _effects.Values;

    /// <summary>Damage to enemies, counted in whole ships: half of a destroyer is worth as much as half of a battleship.</summary>
    public double Hulls { get; private set; }

    /// <summary>The same for the own side.</summary>
    public double FriendlyHulls { get; private set; }

    /// <summary>0 while she is afloat.</summary>
    public long SunkAt { get; private set; }

    /// <summary>Zeros for an effect that never occurred.</summary>
    public BattleEffectInfo this[Effect effect] => _effects.GetValueOrDefault(effect) ?? new BattleEffectInfo { Effect = effect };

    /// <summary>
    /// Plain gun is refused while he_gun and ap_gun pass, because KindOf maps those two to gun,
    /// which has a hit effect. Collision has none and is let in by name; flak has none and stays
    /// out.
    /// </summary>
    internal static bool IsShipWeapon(BattleAttackType type) => type == collision || type != gun && s_hitEffects.ContainsKey(KindOf(type));

    internal static void CountHit(Seat attacker, Seat victim, DamagePacket damage)
    {
        (Tally dealt, Tally taken, BattleAttackType kind) = (attacker.Tally, victim.Tally, KindOf(damage.AttackType));
        // The victim's weapon rows are filled before the sides are compared, so they include hits
        // from her own side.
        taken.Weapon(kind).HitsBy++;
        taken.Weapon(kind).DamageBy += damage.Value;
        if (!CountDamage(attacker, victim, damage.Value))
        {
            dealt.Totals.AllianceWounds++;
            return;
        }

        // Attacks are raised to the number of hits where they lag behind. With 3 attacks and a
        // fourth hit, one attack is added; with 10 attacks, none. CountAttack finds this same row,
        // since KindOf leaves a kind that it has already mapped unchanged.
        WeaponBattleInfo weapon = dealt.Weapon(kind);
        (weapon.Hits, weapon.Damage) = (weapon.Hits + 1, weapon.Damage + damage.Value);
        // Single shots are not reported.
        dealt.CountAttack(kind, Math.Max(0, weapon.Hits - weapon.Attacks));
        dealt.Totals.Hits++;
        weapon.Wounds += dealt._wounded.Add((victim.Id, kind)) ? 1 : 0;
        dealt.Totals.Wounds += dealt._wounded.Add((victim.Id, null)) ? 1 : 0;

        // The damage is booked under the hit effect alone. The effects below pass 0, or the same
        // damage would appear in several rows.
        if (s_hitEffects.TryGetValue(kind, out Effect hit))
            Count(dealt, taken, hit, times: 1, damage.Value);
        if (damage.IsMagazineBoomed)
            Count(dealt, taken, Effect.magazine_boom, times: 1, 0);
        // The results show this effect as a hit in the citadel.
        if (damage is { Body: BattleShipBodyType.armorBody, BreakdownType: BreakdownType.Breakdwon })
            Count(dealt, taken, Effect.magazine_breakdown, times: 1, 0);
        // Counts the outbreak of a fire or a breakdown once. What it costs over time comes later
        // through CountBurn.
        foreach (BuffStatusInfo status in damage.EffectBuffs)
            if (s_statusEffects.TryGetValue(status.BuffStatus, out Effect caused))
                Count(dealt, taken, caused, times: 1, 0);
    }

    /// <summary>Damage by fire, flooding or grinding hulls.</summary>
    internal static void CountBurn(Seat attacker, Seat victim, BuffStatusInfo status)
    {
        // CountDamage stands first because it must run for every status, even one without a row.
        // The count is 0 times, as only damage is added here and the outbreak is no new event.
        if (CountDamage(attacker, victim, status.Damage) && s_statusEffects.TryGetValue(status.BuffStatus, out Effect effect))
            Count(attacker.Tally, victim.Tally, effect, times: 0, status.Damage);
    }

    /// <summary>
    /// The wreck's own record is written first, so a ship sunk by her own side or by herself is
    /// still marked as sunk, though nobody is credited.
    /// </summary>
    internal static void CountSinking(Seat sinker, Seat wreck, BattleAttackType? weapon, BuffStatus? status, long now, bool isFirstBlood)
    {
        (wreck.Tally.SunkAt, wreck.Tally.Totals.Sunks) = (now, 1);
        if (sinker.Side == wreck.Side)
            return;
        Tally tally = sinker.Tally;
        tally.Totals.Sinks++;
        tally.Totals.FirstBlood += isFirstBlood ? 1 : 0;
        tally.CountDowned(Effect.sink, wreck.Type.ShipProtoId, 1);
        // A weapon takes precedence over a status. If there is neither, or the status is not fire
        // or flooding, the sinking appears only in the totals and under the sink effect.
        if (weapon is { } kind)
            tally.Weapon(KindOf(kind)).Sinks++;
        else if (status is BuffStatus.debuff_fire or BuffStatus.debuff_water_seepage)
            tally.Open(status == BuffStatus.debuff_fire ? Effect.fire_sink : Effect.water_seepage_sink).Count++;
    }

    /// <summary>
    /// Accepts raw types, so shots with he_gun and ap_gun add up in the gun row.
    /// </summary>
    internal void CountAttack(BattleAttackType type, long count)
    {
        Weapon(KindOf(type)).Attacks += count;
        Totals.Attacks += count;
    }

    /// <summary>
    /// The totals so far; a client that was started anew knows the last part only. They earn nothing, so it is enough that they can be shown.
    /// </summary>
    internal void CountVoyage(long kilometres, long topSpeed = 0) =>
        (Totals.DriveDistance, Totals.MaxSpeed) = (
            Math.Clamp(kilometres, Totals.DriveDistance, 999_999),
            Math.Clamp(topSpeed, Totals.MaxSpeed, 999)
        );

    /// <summary>
    /// Each packet counts as one attack and one hit. The totals of the ship are left alone, so flak
    /// shows only in its weapon row and, for planes shot down, under plane_sink.
    /// </summary>
    internal void CountFlak(PlaneDamagePacket damage, long planeItemId)
    {
        WeaponBattleInfo flak = Weapon(antiaircraft_gun);
        (flak.Attacks, flak.Hits, flak.Damage) = (flak.Attacks + 1, flak.Hits + 1, flak.Damage + damage.Value);
        if (damage.DestroyedPlanes > 0)
            CountDowned(Effect.plane_sink, planeItemId, damage.DestroyedPlanes);
    }

    /// <summary>The kinds that the result screens have rows for.</summary>
    private static BattleAttackType KindOf(BattleAttackType type) =>
        type switch
        {
            he_gun or ap_gun => gun,
            plane_torpedo => torpedo,
            s_antiaircraft_gun or m_antiaircraft_gun or l_antiaircraft_gun => antiaircraft_gun,
            _ => type,
        };

    /// <returns>False for damage to the own side.</returns>
    private static bool CountDamage(Seat attacker, Seat victim, long damage)
    {
        // The victim's total grows whoever fired. The cast to double comes before the division,
        // which would otherwise cut the share to whole numbers: 5,000 damage to a ship of 20,000
        // gives 0.25 hulls. Damage to oneself is not held against the attacker as friendly damage.
        victim.Tally.Totals.DamageBy += damage;
        (Tally tally, double hulls) = (attacker.Tally, (double)damage / victim.Ship.MaxDurability);
        if (attacker.Side != victim.Side)
            (tally.Totals.Damage, tally.Hulls) = (tally.Totals.Damage + damage, tally.Hulls + hulls);
        // Whoever runs the ship of an absent player could make her fire at her own side.
        else if (attacker != victim && attacker.Runner == attacker)
            (tally.Totals.AllianceDamge, tally.FriendlyHulls) = (tally.Totals.AllianceDamge + damage, tally.FriendlyHulls + hulls);
        return attacker.Side != victim.Side;
    }

    /// <summary>
    /// Writes both sides of one effect: Count and Damage for the one who caused it, HitsBy and
    /// DamageBy for the one who suffered it.
    /// </summary>
    private static void Count(Tally dealt, Tally taken, Effect effect, int times, long damage)
    {
        (BattleEffectInfo caused, BattleEffectInfo suffered) = (dealt.Open(effect), taken.Open(effect));
        (caused.Count, caused.Damage) = (caused.Count + times, caused.Damage + damage);
        (suffered.HitsBy, suffered.DamageBy) = (suffered.HitsBy + times, suffered.DamageBy + damage);
    }

    /// <summary>
    /// Keeps the sum and a breakdown by kind: two ships of one type and one of another give a count
    /// of 3 and options with 2 and 1.
    /// </summary>
    private void CountDowned(Effect effect, long kindId, int count)
    {
        BattleEffectInfo info = Open(effect);
        info.Count += count;
        info.AttackedPiShips.FindOrAdd(kind => kind.Id == kindId, () => new Option { Id = kindId }).Value += count;
    }

    /// <summary>
    /// The indexer returns a new row for an unknown effect without storing it. Storing it here is
    /// what makes later additions last, while mere reading leaves no empty rows.
    /// </summary>
    private BattleEffectInfo Open(Effect effect) => _effects[effect] = this[effect];

    /// <summary>
    /// Expects a kind that has been through KindOf; a raw type would get a row of its own.
    /// </summary>
    private WeaponBattleInfo Weapon(BattleAttackType kind) =>
        Totals.WeaponInfos.FindOrAdd(known => known.Weapon == kind, () => new WeaponBattleInfo { Weapon = kind });
}
