using System.Text.Json.Nodes;

namespace Ostrel.Content.Tables.Ships;

/// <summary>
/// Fires every weapon of every ship once at every ship, straight at its hull, and refuses a weapon that lacks a value it needs
/// or that harms nobody. It follows the battle rules without their chances.
/// </summary>
public sealed class FireTrial
{
    private static readonly Weapon[] _weapons =
    [
        new("ap_gun", "ap_gun_damage", "ap_gun_penetration", "gun"),
        new("he_gun", "he_gun_damage", "he_gun_penetration", "gun"),
        new("vice_gun", "vice_gun_damage", "vice_gun_penetration", "gun"),
        new("torpedo", "torpedo_damage", "", "torpedo"),
        new("depth_charge", "depth_charge_damage", "", "torpedo"),
        new("mine", "mine_damage", "", "torpedo"),
        new("plane_torpedo", "torpedo_airplane_damage", "", "torpedo"),
        new("plane_bomb", "bomber_airplane_damage", "bomber_penetration", "torpedo"),
    ];

    private static readonly string[] _bodies = ["armorBody", "normalBody", "topBody"];

    private readonly Source _rules;
    private readonly JsonNode _weaponRules;
    private readonly Dictionary<string, string> _properties;
    private readonly Report _report;

    /// <param name="data">Holds the option with the hit rules and the ship properties by id.</param>
    public FireTrial(Dataset data, Report report)
    {
        var options = data["common_string_option"];
        var rules = options.Rows.Find(r => options.Get(r, "keyname") == "BattleCalculateConfigs");
        _rules = rules?.At ?? new Source("content/tables/options", 0);
        _weaponRules = JsonNode.Parse(rules is null ? "{}" : options.Get(rules, "value"))!;
        _properties = data["ship_property"].Rows.ToDictionary(
            r => data["ship_property"].Get(r, "id"), r => data["ship_property"].Get(r, "keyname"));
        _report = report;
    }

    public void Run(IReadOnlyCollection<(Ship Ship, Values Values)> ships)
    {
        foreach (var weapon in _weapons)
        {
            if (BodyRules(weapon) is not { } bodies)
            {
                _report.Error(_rules, $"the hit rules of {weapon.Name} are incomplete");
                continue;
            }

            foreach (var (ship, values) in ships.Where(s => s.Values.ContainsKey(weapon.Damage)))
            {
                if (weapon.Penetration.Length > 0 && !values.ContainsKey(weapon.Penetration))
                    _report.Error(ship.At, $"{ship.Key}: {weapon.Name} has no {weapon.Penetration}");
                else if (!ships.Any(target => bodies.Any(body => Hit(weapon, values, body, target.Values) >= 1)))
                    _report.Error(ship.At, $"{ship.Key}: its {weapon.Name} harms no ship");
            }

            foreach (var armour in bodies.Select(b => b.Armour).Where(a => a.Length > 0))
            {
                foreach (var (ship, values) in ships.Where(s => !s.Values.ContainsKey(armour)))
                    _report.Error(ship.At, $"{ship.Key} has no {armour} against {weapon.Name}");
            }
        }
    }

    private static double Hit(Weapon weapon, Values attacker, BodyRule body, Values target)
    {
        var damage = attacker[weapon.Damage] * body.Share;
        if (weapon.Penetration.Length == 0) return damage * (1 - target.GetValueOrDefault("torpedo_reduction_damage_ratio"));
        return attacker[weapon.Penetration] > target.GetValueOrDefault(body.Armour) ? damage : damage * (weapon.Name == "ap_gun" ? 0.05 : 0.2);
    }

    /// <summary>The rules of a weapon, or of the kind that stands in for it.</summary>
    private List<BodyRule>? BodyRules(Weapon weapon)
    {
        if ((_weaponRules[weapon.Name] ?? _weaponRules[weapon.Fallback]) is not { } rule) return null;
        var bodies = new List<BodyRule>();
        foreach (var body in _bodies)
        {
            if (rule[body]?["bodyCoeff"] is not JsonArray { Count: 2 } share) return null;
            var armour = _properties.GetValueOrDefault($"{rule[body]!["armorPropertyId"]}", "");
            if (armour.Length == 0 && weapon.Penetration.Length > 0) return null;
            bodies.Add(new BodyRule(share[0]!.GetValue<double>(), armour));
        }

        return bodies;
    }

    private readonly record struct Weapon(string Name, string Damage, string Penetration, string Fallback);

    private readonly record struct BodyRule(double Share, string Armour);
}
