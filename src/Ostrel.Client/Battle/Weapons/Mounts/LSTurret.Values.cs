namespace Ostrel.Client.Battle;

/// <remarks>
/// What a mount can do, in degrees, seconds of game time and scene units. <see cref="ShipWeapons"/> sets the limits from the ship's
/// model and the rest from her properties.
/// </remarks>
public sealed partial class LSTurret
{
    public Projectile_Type ProjectileType { get; set; }

    /// <summary>The place in <see cref="ShipWeapons.Mounts"/>, which is the same on every client.</summary>
    public int TurretId { get; set; }

    public bool IsSecondary
    {
        get => field && ProjectileType == Projectile_Type.Bullet;
        set;
    }

    /// <summary>Loads high-explosive shells, else armour-piercing ones.</summary>
    public bool HE { get; set; } = true;

    /// <summary>Of a gun in millimetres: sizes its flash, tracer and splash.</summary>
    public float Calibre { get; set; }

    public AntiAircraftBulletCaliber AntiAircraftBulletCaliber { get; set; }

    public float YawSpeed
    {
        get;
        set => field = MathF.Abs(value);
    } = 50;

    public float PitchSpeed
    {
        get;
        set => field = MathF.Abs(value);
    } = 25;

    /// <summary>-180 together with a maximum of 180 is a full circle.</summary>
    public float MinYawRotation
    {
        get;
        set => field = -Within(value, 0, 180);
    } = -90;

    public float MaxYawRotation
    {
        get;
        set => field = Within(value, 0, 180);
    } = 90;

    public float MinPitchRotation
    {
        get;
        set => field = -Within(value, 0, 90);
    }

    public float MaxPitchRotation
    {
        get;
        set => field = Within(value, 0, 90);
    } = 90;

    /// <summary>Locks only inside the firing sector, which is mirrored for both sides.</summary>
    public bool EnableTargetSector { get; set; }

    public float MinTargetYawRotation
    {
        get;
        set => field = Within(value, 0, 90);
    }

    public float MaxTargetYawRotation
    {
        get;
        set => field = Within(value, 90, 180);
    }

    /// <summary>The largest error of yaw and pitch that still counts as locked.</summary>
    public float TargetingTolerance { get; set; } = 2;

    /// <summary>Leads the target by its velocity.</summary>
    public bool EnablePrediction { get; set; }

    public float PredictionFactor { get; set; } = 1;

    /// <summary>Updates in every physics step, else in every frame. Only the player's own mounts do.</summary>
    public bool TargetPhysic { get; set; } = true;

    /// <summary>The elevation follows the arc of a falling shell.</summary>
    public bool EnableGravity { get; set; }

    /// <summary>One barrel a shot, in turn, instead of all.</summary>
    public bool AlternatedFire { get; set; }

    /// <summary>The largest deviation of a shot in pitch and in yaw.</summary>
    public float Accuracy
    {
        get;
        set => field = MathF.Abs(value);
    }

    /// <summary>Seconds between two shots.</summary>
    public float FiringRate
    {
        get;
        set => field = MathF.Abs(value);
    } = 0.5f;

    /// <summary>Seconds to fill the empty magazine.</summary>
    public float ReloadTime
    {
        get;
        set => field = MathF.Abs(value);
    }

    public bool AutoReload { get; set; } = true;

    public int DefaultAmmunitionCount
    {
        get;
        set => field = Math.Abs(value);
    } = 100;

    public float FlyingTime
    {
        get;
        set => field = MathF.Abs(value);
    } = 5;

    public float ProjectileSpeed
    {
        get;
        set => field = MathF.Abs(value);
    } = 10;

    public float ProjectileRadius
    {
        get;
        set => field = MathF.Abs(value);
    } = 0.02f;

    public float ExplodeRadius
    {
        get;
        set => field = MathF.Abs(value);
    } = 0.02f;

    /// <summary>Only for attack reports: the rules decide the damage of a hit.</summary>
    public float ProjectileDamagePower
    {
        get;
        set => field = MathF.Abs(value);
    } = 100;

    public float ProjectileDamageDiviation
    {
        get;
        set => field = MathF.Abs(value);
    } = 0.1f;

    public float Penetration
    {
        get;
        set => field = MathF.Abs(value);
    }

    /// <summary>Seconds until a mine is armed.</summary>
    public float ProjectilePrepareTime { get; set; }

    /// <summary>The height at which torpedoes run: 0 or below.</summary>
    public float TargetDepth { get; set; }

    public float TorpedoFloatVelocity { get; set; }

    /// <summary>How wide a salvo of torpedoes fans out.</summary>
    public float SectorRegionAngle => WeaponsCount + 3;

    private static float Within(float value, float least, float most) => Math.Clamp(MathF.Abs(value), least, most);
}
