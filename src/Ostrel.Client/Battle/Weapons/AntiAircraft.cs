using System.Numerics;
using Orvanta.Common.Battle;

namespace Ostrel.Client.Battle;

public enum AntiAircraftBulletCaliber
{
    Large = 0,
    Medium = 1,
    Small = 2,
}

/// <summary>A squadron as anti-aircraft guns see it: a component beside a trigger collider on the layer Plane.</summary>
public interface IFlakTarget
{
    /// <summary>Shells pass the planes of their own side.</summary>
    long PlayerId { get; }

    Vector3 GetPlanePreditPosition(float seconds);

    /// <summary>A shell burst within reach; called once for each shell, on every client.</summary>
    void OnFlakBurst(LSAntiAircraftBullet shell);
}

/// <summary>Converts between the calibre class on the wire and the gun type of the rules, which count in opposite directions.</summary>
public static class AntiAircraft
{
    public static AntiGunType Proto(AntiAircraftBulletCaliber caliber) =>
        caliber switch
        {
            AntiAircraftBulletCaliber.Large => AntiGunType.LargeAntiGun,
            AntiAircraftBulletCaliber.Medium => AntiGunType.MedianAntiGun,
            _ => AntiGunType.SmallAntiGun,
        };

    public static AntiAircraftBulletCaliber Caliber(AntiGunType type) =>
        type switch
        {
            AntiGunType.LargeAntiGun => AntiAircraftBulletCaliber.Large,
            AntiGunType.MedianAntiGun => AntiAircraftBulletCaliber.Medium,
            _ => AntiAircraftBulletCaliber.Small,
        };
}
