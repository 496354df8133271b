using System.Numerics;

namespace Ostrel.Client.Battle;

public enum ProjectileKind
{
    Bullet = 0,
    Torpedo = 1,
    DepthCharge = 2,
    Mine = 3,
    Bomb = 4,
    AntiAircraftBullet = 5,
}

/// <summary>What a projectile starts with, in scene units. Each kind reads only some of it.</summary>
public struct SyncLaunchData_t
{
    /// <summary>The player whose ship fired.</summary>
    public long ownerId;
    public float speed,
        lifeTime,
        colliderRadius,
        explodeRadius;

    /// <summary>The heading that a torpedo turns to.</summary>
    public Vector3 targetEuler;

    /// <summary>A torpedo's running height, 0 or below; a depth charge's depth, positive.</summary>
    public float targetDepth;
    public bool isSecondary,
        isHE;

    /// <summary>Seconds until a mine is armed.</summary>
    public float prepareTime;
    public Vector3 position,
        velocity;
    public Quaternion rotation;
    public float torpedoFloatVelocity;

    /// <summary>The squadron that dropped a torpedo or bomb; 0 for a ship's mount.</summary>
    public int WeaponLauncherId;
    public AntiAircraftBulletCaliber AntiAircraftBulletCaliber;
}
