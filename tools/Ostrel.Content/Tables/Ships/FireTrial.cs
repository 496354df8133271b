/*
 * Tries out the finished ship values in the battle code itself, so that missing or useless values
 * show up as content errors. Run reads the hit rules, launches every ship twice, as attacker and
 * as target, and lets each attacker use the weapons it has on all targets. Fire handles hits on
 * ships and FireAtPlanes bursts at squadrons; both ask the same calculator and say only whether
 * there was damage. Faults inside the battle code arrive through the log, which Run redirects
 * while a weapon is tried.
 */
using System.Globalization;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;

namespace Ostrel.Content.Tables.Ships;

/// <summary>
/// Fires every weapon of every ship once at every ship, by the rules of the game's battles, and lets them ram each other.
/// Anti-aircraft guns fire at the planes of the others. Refuses a weapon that lacks a value it needs or that harms nobody.
/// </summary>
public sealed class FireTrial
{
    /// <summary>
    /// These numbers are both the ids under which LaunchPlanes adds the squadrons and the launcher
    /// ids in the shots, so the two uses must agree. Weapons that need no squadron have 0.
    /// </summary>
    private const int TorpedoPlanes = 1;
    private const int Bombers = 2;

    /// <summary>Each weapon with the property that a ship has when it carries it.</summary>
    private static readonly (BattleAttackType Kind, long Damage, int Planes)[] s_weapons =
    [
        (BattleAttackType.ap_gun, ShipPropertyId.ApGunDamage, 0),
        (BattleAttackType.he_gun, ShipPropertyId.HeGunDamage, 0),
        (BattleAttackType.vice_gun, ShipPropertyId.ViceGunDamage, 0),
        (BattleAttackType.torpedo, ShipPropertyId.TorpedoDamage, 0),
        (BattleAttackType.mine, ShipPropertyId.MineDamage, 0),
        (BattleAttackType.depth_charge, ShipPropertyId.DepthChargeDamage, 0),
        (BattleAttackType.plane_torpedo, ShipPropertyId.TplaneDamage, TorpedoPlanes),
        (BattleAttackType.plane_bomb, ShipPropertyId.BDamage, Bombers),
        (BattleAttackType.collision, ShipPropertyId.Mass, 0),
        (BattleAttackType.s_antiaircraft_gun, ShipPropertyId.SAntigunDamage, 0),
        (BattleAttackType.m_antiaircraft_gun, ShipPropertyId.MAntigunDamage, 0),
        (BattleAttackType.l_antiaircraft_gun, ShipPropertyId.LAntigunDamage, 0),
    ];

    private static readonly BattleShipBodyType[] s_bodies = Enum.GetValues<BattleShipBodyType>();

    private readonly Dataset _data;
    private readonly Report _report;

    /// <param name="data">Holds the option with the hit rules and the ship properties by id.</param>
    public FireTrial(Dataset data, Report report) => (_data, _report) = (data, report);

    /// <summary>
    /// The number of shots grows with the square of the number of ships. Each ship also meets her
    /// own copy, so even a single ship has a target.
    /// </summary>
    public void Run(IReadOnlyCollection<(Ship Ship, Values Values)> ships)
    {
        // ReadRules has already reported why there are no rules.
        if (ReadRules() is not { } rules)
            return;
        // Attackers and targets are separate objects in different alliances, so resetting a target
        // between shots leaves the attacker of the same ship alone.
        var attackers = ships.Select(s => (s.Ship, Player: Launch(s.Ship, s.Values, rules, alliance: 1))).ToList();
        var targets = ships.Select(s => (s.Ship, Player: Launch(s.Ship, s.Values, rules, alliance: 2))).ToList();
        // Shared by all attackers and weapons: a fault text is reported for the first pair that
        // meets it and then kept quiet.
        var faults = new HashSet<string>();
        foreach ((int number, (Ship ship, PlayerBattleData attacker)) in attackers.Index())
        {
            // A weapon counts as carried when its damage property exists, whatever its value; one
            // that is there but does nothing is caught by the check after the loop.
            foreach ((BattleAttackType weapon, _, int planes) in s_weapons.Where(w => attacker.ShipData.PropertyExist(w.Damage)))
            {
                // Filled by the log redirection below, which keeps what follows the last ": " of a
                // line: "Battle: hit: no armour" becomes "no armour". It stays set for the
                // remaining targets, and the redirection ends with the weapon.
                string? fault = null;
                bool harmed = false;
                using IDisposable log = Log.RedirectTo((_, line) => fault = line[(line.LastIndexOf(": ", StringComparison.Ordinal) + 2)..]);
                for (int i = 0; i < targets.Count; i++)
                {
                    // Together the attackers hit each target everywhere.
                    BattleShipBodyType body = s_bodies[(number + i) % s_bodies.Length];
                    // The range test relies on the three anti-aircraft types standing together in
                    // the enum, small first and large last. The |= evaluates its right side even
                    // after a hit, so every target is tried and its faults are found.
                    harmed |= weapon is >= BattleAttackType.s_antiaircraft_gun and <= BattleAttackType.l_antiaircraft_gun
                        ? FireAtPlanes(rules, weapon, attacker, targets[i].Player)
                        : Fire(rules, weapon, planes, attacker, targets[i].Player, body);
                    // A fault of one target stops all attackers, but is told once.
                    if (fault is not null && faults.Add(fault))
                        _report.Error(ship.At, $"{ship.Key}: its {weapon} fails on {targets[i].Ship.Key}: {fault}");
                }

                // A weapon with a fault is left out here, since the fault already explains why it
                // may do no harm.
                if (!harmed && fault is null)
                    _report.Error(ship.At, $"{ship.Key}: its {weapon} harms no ship");
            }
        }
    }

    private static bool Fire(
        BattleRules rules,
        BattleAttackType weapon,
        int planes,
        PlayerBattleData attacker,
        PlayerBattleData target,
        BattleShipBodyType body
    )
    {
        // Each shot meets a whole ship without buffs, so the result does not depend on the shots
        // before it.
        target.ShipData.Durability = target.ShipData.MaxDurability;
        target.ShipData.ClearAllBuff();
        var shot = new UnderAttackPacket
        {
            AttackPlayerId = attacker.OwnerPlayerId,
            UnderAttackPlayerId = target.OwnerPlayerId,
            AttackType = weapon,
            Body = body,
            WeaponLauncherId = planes,
        };
        shot.Data.AddRange([0, 0]);
        // No result from the calculator counts as no harm, just like a damage of zero.
        return rules.Calculator.CalculateDamage(shot, attacker, target, null) is { Value: > 0 };
    }

    private static bool FireAtPlanes(BattleRules rules, BattleAttackType guns, PlayerBattleData attacker, PlayerBattleData target)
    {
        // Squadrons are launched anew for each burst, so losses from earlier bursts do not count.
        // The burst is aimed at the bombers only.
        LaunchPlanes(target);
        var burst = new PlaneUnderAttack
        {
            AttackPlayerId = attacker.OwnerPlayerId,
            UnderAttackPlayerId = target.OwnerPlayerId,
            AttackType = guns,
            UnderAttackObjectId = Bombers,
        };
        burst.Data.Add(0);
        return rules.Calculator.CalculatePlaneDamage(burst, attacker, target, null) is { Value: > 0 };
    }

    /// <summary>Gives a ship fresh squadrons; without planes of its own they are empty.</summary>
    private static void LaunchPlanes(PlayerBattleData player)
    {
        foreach ((int id, PlaneType type) in new[] { (TorpedoPlanes, PlaneType.Torpedo), (Bombers, PlaneType.Bomber) })
            player.AddPlane(PlaneData.Create(id, type, player.ShipData)!);
    }

    private BattleRules? ReadRules()
    {
        Table options = _data["common_string_option"];
        Row? option = options.Rows.Find(r => options.Get(r, "keyname") == "BattleCalculateConfigs");
        try
        {
            // A missing option goes to the parser as null; a FormatException from it becomes a
            // report instead of ending the run.
            var config = BattleCalculateConfig.Parse(option is null ? null : options.Get(option, "value"));
            var tables = new RuleTables(config, new ItemUseManager([]), SailorSkillManager.None);
            // The fixed seed repeats the same random numbers on every run, so a fault does not
            // come and go by chance. Items and sailor skills stay out of the trial.
            return new BattleRules(tables, new ZonedClock(TimeProvider.System), new Random(1));
        }
        catch (FormatException fault)
        {
            _report.Error(option?.At ?? new Source("content/tables/options", 0), fault.Message);
            return null;
        }
    }

    private PlayerBattleData Launch(Ship ship, Values values, BattleRules rules, long alliance)
    {
        Table properties = _data["ship_property"];
        var record = new BattlePlayerShip
        {
            PlayerShip = new PlayerShip { Id = ship.Id, PiShipId = ship.Id },
            ShipProperties = new ShipProperties(),
        };
        // The values are keyed by property name, while the battle code wants ids; a name without
        // an id is added under 0.
        foreach ((string key, double value) in values)
            record.ShipProperties.Items.Add(new ShipProperty { Id = properties.FindId(key) ?? 0, InitialValue = value });
        var player = new PlayerBattleData { Alliance = alliance, ShipData = new PlayerShipData(rules, record, ship.Class.Name, ship.Id) };
        // Comes last because the squadrons are made from the ship data set just above.
        LaunchPlanes(player);
        return player;
    }
}
