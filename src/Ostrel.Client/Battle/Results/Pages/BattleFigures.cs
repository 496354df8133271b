/*
 * Flattens one player's battle summary into a dictionary of named totals, filled once in the
 * constructor and only read afterwards. Overall statistics, damage effects and weapon records all
 * pass through Add, so entries that share a key are summed. Keys are partly built from enum names
 * and ship types, so renaming one of those changes the keys that readers must ask for.
 */
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <summary>A player's statistics of one battle by key, such as "torpedo_hit" or "fireDamage_by". An unknown key counts 0.</summary>
public sealed class BattleFigures
{
    private const long TorpedoPlanes = 28,
        Bombers = 30;

    private readonly Dictionary<string, long> _values = [];

    public BattleFigures(BattlePlayerSummarize summarize)
    {
        // Missing statistics are replaced by an empty record, so the totals are still written and
        // there are no weapons to add; the damage effects are counted regardless.
        BattleStatisticInfo all = summarize.BattleStatistics ?? new BattleStatisticInfo();
        Add("damage", all.Damage);
        Add("sink", all.Sinks);
        Add("damage_by", all.DamageBy);
        Add("damage_alliance", all.AllianceDamge);
        Add("hit_alliance", all.AllianceWounds);
        Add("time", all.BattleTime);
        Add("distance", all.DriveDistance);
        summarize.DamageEffects.ForEach(AddEffect);
        all.WeaponInfos.ForEach(AddWeapon);
    }

    public long this[string key] => _values.GetValueOrDefault(key);

    /// <summary>
    /// Adds to what the key already holds, starting from 0 through the indexer.
    /// </summary>
    private void Add(string key, long value) => _values[key] = this[key] + value;

    /// <summary>
    /// Effects without a case here are dropped. Sinkings ignore the effect's own count and go by
    /// the list of ships or planes attacked.
    /// </summary>
    private void AddEffect(BattleEffectInfo info)
    {
        switch (info.Effect)
        {
            case BattleDamageEffect.fire or BattleDamageEffect.water_seepage:
                string status = info.Effect == BattleDamageEffect.fire ? "fire" : "waterSeepage";
                Count(status + "Count");
                Add(status + "Damage", info.Damage);
                Add(status + "Damage_by", info.DamageBy);
                break;
            case BattleDamageEffect.magazine_breakdown:
                Count("hitArmorBody");
                break;
            case BattleDamageEffect.magazine_boom:
                Count("magazineDamaged");
                break;
            // A range over the enum's numeric order: a value inserted between these two would be
            // counted as module damage too.
            case >= BattleDamageEffect.motor_breakdown and <= BattleDamageEffect.antiaircraft_gun_breakdown:
                Count("modularDamaged");
                break;
            case BattleDamageEffect.sink:
                info.AttackedPiShips.ForEach(AddSunkShips);
                break;
            case BattleDamageEffect.plane_sink:
                info.AttackedPiShips.ForEach(AddDownedPlanes);
                break;
        }

        // Writes a pair: what the player inflicted under the key, what he suffered under the key
        // with _by. Three fires set and one received give fireCount 3 and fireCount_by 1.
        void Count(string key)
        {
            Add(key, info.Count);
            Add(key + "_by", info.HitsBy);
        }
    }

    private void AddSunkShips(Option sunk)
    {
        // The pattern needs at least one character, so an unknown ship or an empty type is
        // skipped. A type "cruiser" sunk twice adds 2 to sinkCruiser.
        if (GameDataManager.ShareManager.GetShipProto(sunk.Id)?.ShipType is [var initial, .. var rest])
            Add($"sink{char.ToUpperInvariant(initial)}{rest}", sunk.Value);
    }

    /// <summary>Fighters are not counted.</summary>
    private void AddDownedPlanes(Option downed)
    {
        // An unknown item yields null, matches neither kind and is left out as well.
        if (ItemManager.GetItemProto(downed.Id)?.SubFaimilyId is not ((Bombers or TorpedoPlanes) and var kind))
            return;
        // Each plane counts under its kind and in the sum: 3 bombers add 3 to sink_bomber_airplane
        // and 3 to sink_plane.
        Add(kind == Bombers ? "sink_bomber_airplane" : "sink_torpedo_airplane", downed.Value);
        Add("sink_plane", downed.Value);
    }

    private void AddWeapon(WeaponBattleInfo info)
    {
        // These three gun types share the key prefix "gun", so 300 damage from ap_gun and 200 from
        // he_gun give gun_damage 500. Other weapons use their enum name.
        string weapon = info.Weapon is BattleAttackType.vice_gun or BattleAttackType.he_gun or BattleAttackType.ap_gun
            ? nameof(BattleAttackType.gun)
            : info.Weapon.ToString();
        Add(weapon + "_damage", info.Damage);
        Add(weapon + "_hit", info.Hits);
        Add(weapon + "_attack", info.Attacks);
        Add(weapon + "_damage_by", info.DamageBy);
        // Keys are case-sensitive, and this one ends in a capital _By, unlike the _by of the
        // damage above.
        Add(weapon + "_hits_By", info.HitsBy);
    }
}
