using Orvanta.Common.Battle;
using Ostrel.Rules.Ships;

namespace Ostrel.Content.Tables.Ships;

/// <summary>
/// Guns. A class has a power, which is damage a second at grade I; the calibre says how it is spread:
/// heavy guns fire rarely, far and deep, light ones often.
/// </summary>
internal static class GunValues
{
    /// <summary>Turrets of every model reach at least this elevation, in degrees.</summary>
    public const double LeastElevation = 30;

    private const double Gravity = 9.81;
    private const double SceneUnitsPerKilometre = 30;
    private const double SceneSpeedOfWorldSpeed = 0.08;

    /// <summary>Of a shell at the least elevation: its range in scene units over the square of its speed.</summary>
    private static readonly double s_reachOfSpeed = Math.Sin(2 * LeastElevation * Math.PI / 180) / Gravity;

    public static Values MainGuns(Ship ship, double refit)
    {
        int barrels = ship.Turrets.Sum(t => t.Barrels);
        // A refit's gain goes half into the shell and half into the reload.
        double gain = Math.Sqrt(refit);
        double reload = ReloadSeconds(ship.Calibre) / gain;
        double power = ship.Class.GunPower * ship.Grade.Strength * ship.Trait("guns") * gain;
        double damage = Math.Round(power * ReloadSeconds(ship.Calibre) / barrels);
        double range = Range(ship.Class.GunRange, ship.Calibre, ship.Grade.Grade);
        double penetration = Penetration(ship.Calibre) * (0.9 + (ship.Grade.Grade * 0.02));
        return new Values
        {
            ["gun_count"] = ship.Turrets.Length,
            ["gun_number"] = barrels,
            ["caliber_guns"] = ship.Calibre,
            ["gun_damage"] = damage,
            ["gun_penetration"] = penetration,
            ["gun_damage_deviation"] = 0.1,
            ["ap_gun_damage"] = Math.Round(damage * 1.35),
            ["ap_gun_penetration"] = penetration,
            ["ap_gun_make_fire_probability"] = 0.02,
            ["he_gun_damage"] = damage,
            ["he_gun_penetration"] = ship.Calibre * 0.22,
            ["he_gun_make_fire_probability"] = Math.Min(0.5, 0.03 + (ship.Calibre * 0.0009)),
            ["gun_max_launch_angle"] = 50,
            ["gun_correct_launch_angle"] = 10,
            ["gun_firing_rate"] = 60 / reload,
            ["gun_max_range"] = range,
            ["gun_bullet_velocity"] = ShellSpeed(range),
            ["projectile_velocity"] = ShellSpeed(range),
            ["gun_spread_radius"] = (40 + (ship.Calibre * 0.22)) / refit,
            ["turret_speed"] = 3200 / ship.Calibre * refit,
            ["max_gun_accuracy"] = 0.6,
            ["min_gun_accuracy"] = 0.4,
            ["gun_damage_probability"] = 0.05 / refit,
            ["gun_damage_time"] = 12 / refit,
        };
    }

    public static Values SecondaryGuns(Ship ship, double refit)
    {
        int barrels = ship.SecondaryMounts * ship.SecondaryBarrels;
        double reload = ReloadSeconds(ship.SecondaryCalibre);
        double range = 3.5 + (ship.Grade.Grade * 0.25);
        return new Values
        {
            ["vice_gun_count"] = barrels,
            ["auxiliary_guns_caliber"] = ship.SecondaryCalibre,
            ["vice_gun_damage"] = Math.Round(ship.Class.SecondaryPower * ship.Grade.Strength * reload / barrels * refit, 1),
            ["vice_gun_damage_deviation"] = 0.1,
            ["vice_gun_penetration"] = ship.SecondaryCalibre * 0.22,
            ["vice_gun_make_fire_probability"] = 0.06,
            ["vice_gun_fire_probability"] = 0.5,
            ["vice_gun_firing_rate"] = 60 / reload,
            ["vice_gun_max_range"] = range,
            ["vice_gun_bullet_velocity"] = ShellSpeed(range),
            ["vice_gun_spread_radius"] = 60 / refit,
            ["vice_turret_speed"] = 30,
            ["max_vice_gun_accuracy"] = 1,
            ["min_vice_gun_accuracy"] = 0.6,
            ["vice_gun_damage_probability"] = 0.05 / refit,
            ["vice_gun_damage_time"] = 12 / refit,
        };
    }

    /// <summary>The radii are in scene units: a squadron is about 6 wide.</summary>
    public static Values AirDefence(Ship ship, double refit)
    {
        double power = ship.Class.AirDefence * ship.Grade.Strength * ship.Trait("air_defence") * refit;
        var values = new Values
        {
            ["antigun_damage_probability"] = 0.05 / refit,
            ["antigun_damage_time"] = 12 / refit,
            ["m_antigun_bullet_velocity"] = 900,
        };
        int mounts = 0;
        Add("s", AntiGunType.SmallAntiGun, power * 0.3, 50, 1.6);
        Add("m", AntiGunType.MedianAntiGun, power * 0.35, 30, 2.6);
        Add("l", AntiGunType.LargeAntiGun, power * 0.35, 15, 4.5);
        if (values.ContainsKey("l_antigun_range"))
            values["l_antigun_bullet_velocity"] = 900;
        values["antigun_count"] = mounts;
        return values;

        void Add(string size, AntiGunType type, double damageEachSecond, double shotsEachMinute, double range)
        {
            int count = AirDefenceMounts.Count(type, ship.Grade.Grade, ship.Year, ship.IsSubmarine);
            if (count == 0)
                return;
            mounts += count;
            values[$"{size}_antigun_count"] = count;
            values[$"{size}_antigun_damage"] = Math.Round(damageEachSecond * 60 / shotsEachMinute / count, 2);
            values[$"{size}_antigun_firing_rate"] = shotsEachMinute;
            values[$"{size}_antigun_range"] = range;
            values[$"{size}_antigun_redius"] = 60 / refit;
            values[$"{size}_antigun_collider_radius"] = 2;
            values[$"{size}_antigun_boom_radius"] = 4;
        }
    }

    /// <summary>5 s for a 127 mm gun, 10 s for 203 mm, 30 s for 406 mm; small ones fire bursts every 2 s.</summary>
    private static double ReloadSeconds(double calibre) => Math.Max(2, 5 * Math.Pow(calibre / 127, 1.55));

    /// <summary>Millimetres of armour: 85 for a 127 mm gun, 180 for 203 mm, 540 for 406 mm.</summary>
    private static double Penetration(double calibre) => 0.0384 * Math.Pow(calibre, 1.59);

    private static double Range(double classRange, double calibre, int grade) => classRange + (calibre * 0.02) + (grade * 0.25);

    /// <summary>The shell speed that carries just over the range at the least elevation.</summary>
    private static double ShellSpeed(double range) =>
        1.01 * Math.Sqrt(SceneUnitsPerKilometre * range / s_reachOfSpeed) / SceneSpeedOfWorldSpeed;

    /// <summary>Kilometres that a shell flies at the least elevation.</summary>
    public static double Reach(double shellSpeed) =>
        Math.Pow(shellSpeed * SceneSpeedOfWorldSpeed, 2) * s_reachOfSpeed / SceneUnitsPerKilometre;
}
