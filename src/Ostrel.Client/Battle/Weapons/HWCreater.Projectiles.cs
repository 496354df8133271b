/*
 * Sends the launch of a projectile to the clients and rebuilds it there. Create packs the launch
 * data into an argument array under a creation id, and CreateProjectile matches that id together
 * with the number, order and types of the arguments. The two lists must therefore change together:
 * an array that fits no pattern gives null and no projectile. Shells, depth charges and mines are
 * spawned from a template, while torpedoes, bombs and flak come from the pool. Both ways end in
 * Launch, which sets the owner and starts the projectile.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <remarks>Projectiles: each kind's arguments on the wire, and the handler that reads them back on every client.</remarks>
public static partial class HWCreater
{
    /// <summary>
    /// These ids travel on the wire, so clients that play together must agree on them, and each
    /// must be different for the match in CreateProjectile to tell the kinds apart.
    /// </summary>
    private const byte BulletCreation = 10,
        TorpedoCreation = 11,
        DepthChargeCreation = 12,
        MineCreation = 13,
        BombCreation = 15,
        FlakCreation = 16;
    private const string Folder = "Common/prefab/",
        Shell = Folder + "Bullet",
        ApShell = Shell + "_AP",
        DepthCharge = Folder + "DepthCharge",
        Mine = Folder + "Mine";
    /// <summary>
    /// Bare names, unlike the full paths above: the pool is asked for them as they stand, and
    /// Create puts the folder in front when it sends them.
    /// </summary>
    private const string Torpedo = "Torpedo01",
        Bomb = "Bomb";

    /// <summary>Launches a projectile on every client.</summary>
    public static void Create(ProjectileKind kind, in SyncLaunchData_t d)
    {
        // A kind without a case sends nothing. In the arrays, a field's type is part of the
        // format: a float that became a double would no longer match the reader's pattern.
        switch (kind)
        {
            case ProjectileKind.Bullet:
                HWManager.CreateEx(
                    BulletCreation,
                    true,
                    d.isHE ? Shell : ApShell,
                    [d.position, d.rotation, d.velocity, d.ownerId, d.speed, d.lifeTime, d.colliderRadius, d.isSecondary, d.isHE]
                );
                break;
            // The float velocity is matched by the reader but not used. Its slot still has to be
            // filled, or the launcher id after it would be out of place.
            case ProjectileKind.Torpedo:
                HWManager.CreateEx(
                    TorpedoCreation,
                    false,
                    Folder + Torpedo,
                    [
                        d.position,
                        d.rotation,
                        d.targetEuler,
                        d.velocity,
                        d.ownerId,
                        d.speed,
                        d.lifeTime,
                        d.colliderRadius,
                        d.targetDepth,
                        d.torpedoFloatVelocity,
                        d.WeaponLauncherId,
                    ]
                );
                break;
            // The speed is sent but the reader passes over it; the charge starts with the velocity
            // alone.
            case ProjectileKind.DepthCharge:
                HWManager.CreateEx(
                    DepthChargeCreation,
                    false,
                    DepthCharge,
                    [d.position, d.rotation, d.velocity, d.ownerId, d.speed, d.explodeRadius, d.targetDepth]
                );
                break;
            // The velocity sent here is not used on arrival. The reader builds one that points
            // straight up from the speed, so a speed of 3 gives (0, 3, 0).
            case ProjectileKind.Mine:
                HWManager.CreateEx(
                    MineCreation,
                    true,
                    Mine,
                    [d.position, d.rotation, d.velocity, d.ownerId, d.speed, d.colliderRadius, d.explodeRadius, d.prepareTime]
                );
                break;
            case ProjectileKind.Bomb:
                HWManager.CreateEx(
                    BombCreation,
                    false,
                    Folder + Bomb,
                    [d.position, d.rotation, d.velocity, d.ownerId, d.speed, d.colliderRadius, d.WeaponLauncherId]
                );
                break;
            // The calibre is cast because the reader's pattern asks for an int, which a boxed enum
            // value does not match. On arrival it only chooses the template and is not copied into
            // the launch data.
            case ProjectileKind.AntiAircraftBullet:
                HWManager.CreateEx(
                    FlakCreation,
                    false,
                    Folder + FlakShell(d.AntiAircraftBulletCaliber),
                    [
                        d.position,
                        d.rotation,
                        d.velocity,
                        d.ownerId,
                        d.lifeTime,
                        d.colliderRadius,
                        d.explodeRadius,
                        (int)d.AntiAircraftBulletCaliber,
                    ]
                );
                break;
        }
    }

    /// <summary>
    /// Shells hang under a container of their owner's instead of the common one for mines and depth
    /// charges. The cast requires that both shell templates carry an LSBullet; any other projectile
    /// there would throw.
    /// </summary>
    internal static LSBullet CreateBullet(in SyncLaunchData_t launch) =>
        (LSBullet)Spawn(launch.isHE ? Shell : ApShell, ProjectilesContainer.Instance.GetPlayerBulletsConatiner(launch.ownerId), launch);

    /// <summary>Null if the arguments fit no projectile. The template follows from them: a path that a peer sent is never loaded.</summary>
    private static LSProjectile? CreateProjectile(byte creationId, object?[] arguments) =>
        (creationId, arguments) switch
        {
            (
                BulletCreation,
                [
                    Vector3 at,
                    Quaternion turn,
                    Vector3 velocity,
                    long owner,
                    float speed,
                    float life,
                    float radius,
                    bool isSecondary,
                    bool isHE,
                ]
            ) => CreateBullet(
                Start(at, turn, velocity, owner) with
                {
                    speed = speed,
                    lifeTime = life,
                    colliderRadius = radius,
                    isSecondary = isSecondary,
                    isHE = isHE,
                }
            ),
            (
                TorpedoCreation,
                [
                    Vector3 at,
                    Quaternion turn,
                    Vector3 heading,
                    Vector3 velocity,
                    long owner,
                    float speed,
                    float life,
                    float radius,
                    float depth,
                    float,
                    int launcher,
                ]
            ) => TakeFromPool(
                Torpedo,
                Start(at, turn, velocity, owner) with
                {
                    targetEuler = heading,
                    speed = speed,
                    lifeTime = life,
                    colliderRadius = radius,
                    targetDepth = depth,
                    WeaponLauncherId = launcher,
                }
            ),
            (DepthChargeCreation, [Vector3 at, Quaternion turn, Vector3 velocity, long owner, float, float blast, float depth]) => Spawn(
                DepthCharge,
                ProjectilesContainer.Instance.OtherProjectilesContainer,
                Start(at, turn, velocity, owner) with
                {
                    explodeRadius = blast,
                    targetDepth = depth,
                }
            ),
            (MineCreation, [Vector3 at, Quaternion turn, Vector3, long owner, float speed, float radius, float blast, float prepare]) =>
                Spawn(
                    Mine,
                    ProjectilesContainer.Instance.OtherProjectilesContainer,
                    Start(at, turn, Vector3.UnitY * speed, owner) with
                    {
                        colliderRadius = radius,
                        explodeRadius = blast,
                        prepareTime = prepare,
                    }
                ),
            (BombCreation, [Vector3 at, Quaternion turn, Vector3 velocity, long owner, float speed, float radius, int plane]) =>
                TakeFromPool(
                    Bomb,
                    Start(at, turn, velocity, owner) with
                    {
                        speed = speed,
                        colliderRadius = radius,
                        WeaponLauncherId = plane,
                    }
                ),
            (
                FlakCreation,
                [Vector3 at, Quaternion turn, Vector3 velocity, long owner, float life, float radius, float blast, int caliber]
            ) => TakeFromPool(
                FlakShell((AntiAircraftBulletCaliber)caliber),
                Start(at, turn, velocity, owner) with
                {
                    lifeTime = life,
                    colliderRadius = radius,
                    explodeRadius = blast,
                }
            ),
            _ => null,
        };

    /// <summary>
    /// Holds the four values that every kind has. Each caller adds the rest of what it received
    /// using a with expression, and fields that it does not name stay as a new struct has them.
    /// </summary>
    private static SyncLaunchData_t Start(Vector3 position, Quaternion rotation, Vector3 velocity, long ownerId) =>
        new()
        {
            position = position,
            rotation = rotation,
            velocity = velocity,
            ownerId = ownerId,
        };

    /// <summary>
    /// Values out of range fall to the last name: 0 gives AntiAircraftBullet0, 1 gives
    /// AntiAircraftBullet1, and 2 or 7 gives AntiAircraftBullet2. A number read from the wire thus
    /// always leads to one of three known names.
    /// </summary>
    private static string FlakShell(AntiAircraftBulletCaliber caliber) =>
        caliber switch
        {
            AntiAircraftBulletCaliber.Large => "AntiAircraftBullet0",
            AntiAircraftBulletCaliber.Medium => "AntiAircraftBullet1",
            _ => "AntiAircraftBullet2",
        };

    /// <summary>
    /// The template has to exist, since a null one would throw here. Callers pass only the
    /// constants above, so a renamed asset means a changed constant.
    /// </summary>
    private static LSProjectile Spawn(string template, Node parent, in SyncLaunchData_t launch) =>
        Launch(parent.Engine.Assets.Template(template)!.Spawn(parent), launch);

    private static LSProjectile TakeFromPool(string kind, in SyncLaunchData_t launch)
    {
        Node node = ProjectilesContainer.Instance.Pool.Take(kind)!;
        // Set on every take and before the launch, because a pooled node is used again and may
        // carry the value from its last use. Spawned nodes keep what their template gives them.
        node.Need<HWObject>().destroyLocalObject = false;
        return Launch(node, launch);
    }

    private static LSProjectile Launch(Node node, in SyncLaunchData_t launch)
    {
        LSProjectile projectile = node.Need<LSProjectile>();
        // This owner comes from the network manager's current value and not from the arguments,
        // whose ownerId is the player who fired. It is set first so that the projectile's own
        // Launch can already rely on it.
        projectile.identity.ownerID = HWManager.objectOwnerID;
        projectile.Launch(launch);
        return projectile;
    }
}
