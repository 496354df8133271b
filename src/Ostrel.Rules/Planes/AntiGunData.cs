/*
 * Gives a ship's anti-aircraft guns of one size as a view on its battle properties.
 * CreateAntiGunData picks the property ids for the size, and each value is then looked up in the
 * ship when it is read, so nothing is stored here that could go stale.
 */
using static Orvanta.Common.Battle.ShipPropertyId;

namespace Orvanta.Common.Battle;

public enum AntiGunType
{
    None = 0,
    SmallAntiGun = 1,
    MedianAntiGun = 2,
    LargeAntiGun = 3,
}

/// <summary>A ship's anti-aircraft guns of one size.</summary>
public sealed class AntiGunData
{
    /// <summary>
    /// Radius, range, damage, firing rate, collider radius and boom radius sit at offsets 0 to 5
    /// from this id, so for large guns Damage reads LAntigunRedius + 2. Renumbering those ids
    /// breaks the getters silently.
    /// </summary>
    private readonly long _first;
    /// <summary>
    /// Passed separately because the velocity is not read by an offset from the first id.
    /// </summary>
    private readonly long _velocity;

    /// <param name="first">The ship properties of a size follow each other from this one.</param>
    private AntiGunData(AntiGunType type, PlayerShipData ship, long first, long velocity)
    {
        Type = type;
        Ship = ship;
        _first = first;
        _velocity = velocity;
    }

    public AntiGunType Type { get; }

    public PlayerShipData Ship { get; }

    /// <summary>How far shots spread at full range.</summary>
    public double Redius => Ship.GetBattlePropertyVal(_first);

    public double Range => Ship.GetBattlePropertyVal(_first + 1);

    public double Damage => Ship.GetBattlePropertyVal(_first + 2);

    /// <summary>Shots a minute.</summary>
    public double FiringRrate => Ship.GetBattlePropertyVal(_first + 3);

    public double ColliderRadius => Ship.GetBattlePropertyVal(_first + 4);

    public double BoomRadius => Ship.GetBattlePropertyVal(_first + 5);

    public double Velocity => Ship.GetBattlePropertyVal(_velocity);

    /// <summary>
    /// Null for None or an undefined type, so callers must check.
    /// </summary>
    public static AntiGunData? CreateAntiGunData(AntiGunType type, PlayerShipData ship) =>
        type switch
        {
            AntiGunType.SmallAntiGun => new(type, ship, SAntigunRedius, SLAntigunBulletVelocity),
            AntiGunType.MedianAntiGun => new(type, ship, MAntigunRedius, MLAntigunBulletVelocity),
            AntiGunType.LargeAntiGun => new(type, ship, LAntigunRedius, LAntigunBulletVelocity),
            _ => null,
        };
}
