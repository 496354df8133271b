/*
 * Turns a granted request into projectiles. TurretUpdate calls RealFire once the mount is locked
 * and not reloading; torpedoes then leave one by one in a coroutine, and the other kinds leave
 * together through FireBarrels. Both paths take a filled launch record from LaunchShoot, which
 * reads the muzzle's pose at that moment, so the mount must have been posed before. The ammunition
 * count taken here decides whether ReloadIfEmpty starts the long reload.
 */
using System.Numerics;
using Hawser;
using Keel;

namespace Ostrel.Client.Battle;

/// <remarks>Which barrels fire in which order, and what leaves them.</remarks>
public sealed partial class LSTurret
{
    private const float TorpedoInterval = 0.2f,
        DefaultChargeDepth = 3,
        HighestSubmarineTube = 0.1f;

    /// <summary>
    /// Used by alternated fire alone; it carries on where the last shot stopped, also after a
    /// reload.
    /// </summary>
    private int _nextBarrel;

    /// <summary>One flash between the muzzles stands for the whole salvo.</summary>
    internal void PlayFireBulletEffect()
    {
        // The barrels are sorted by their X, so the first and the last are the outermost.
        Vector3 between = (_barrels[0].Position + _barrels[^1].Position) / 2;
        BattleEffects.Play(Effect.Muzzle, between, _axis.Rotation, BattleEffects.SizeOf(Calibre));
    }

    /// <summary>The record of a shot that does not move yet.</summary>
    internal SyncLaunchData_t NewLaunch() =>
        new()
        {
            ownerId = Ship.playerId,
            speed = ProjectileSpeed,
            lifeTime = FlyingTime,
            colliderRadius = ProjectileRadius,
            explodeRadius = ExplodeRadius,
            isHE = HE,
            isSecondary = IsSecondary,
            prepareTime = ProjectilePrepareTime,
            targetDepth = TargetDepth,
            torpedoFloatVelocity = TorpedoFloatVelocity,
            AntiAircraftBulletCaliber = AntiAircraftBulletCaliber,
            rotation = Quaternion.Identity,
        };

    private void RealFire()
    {
        // The caller has already cleared the request, so one that comes too early is lost here and
        // does not wait.
        if (Now - _shotAt <= FiringRate)
            return;
        _shotAt = Now;
        if (ProjectileType == Projectile_Type.Torpedo)
            Run(FireTorpedo());
        else
            FireBarrels();
        Report("On_TurretFire");
        ReloadIfEmpty();
    }

    private void FireBarrels()
    {
        bool isGun = ProjectileType == Projectile_Type.Bullet;
        // Never more than the rounds left: the setter of AmmunitionCount stores absolute values,
        // so going to -1 would leave 1.
        int count = Math.Min(AlternatedFire ? 1 : WeaponsCount, AmmunitionCount);
        // Must come before the loop, because the shots take their direction from the muzzles.
        if (ProjectileType == Projectile_Type.AntiAircraft)
            PredictPlanePosition();
        for (int i = 0; i < count; i++)
        {
            AmmunitionCount--;
            // A gun turned to yaw 0 or below fires from its last barrel down: 2, 1, 0 of three.
            // With two rounds left those are 2 and 1.
            Launch(
                AlternatedFire ? NextBarrel()
                : isGun && Yaw <= 0 ? WeaponsCount - 1 - i
                : i
            );
        }
        if (!isGun || count == 0)
            return;
        PlayFireBulletEffect();
        if (!IsSecondary)
            Node.SendUp("FireBulletFinished", "");
    }

    private int NextBarrel()
    {
        // With two barrels the calls return 0, 1, 0 and so on.
        int barrel = _nextBarrel;
        _nextBarrel = (barrel + 1) % WeaponsCount;
        return barrel;
    }

    /// <summary>
    /// Torpedoes don't come here; they leave through LaunchTorpedo, which needs a heading as well.
    /// </summary>
    private void Launch(int barrel)
    {
        SyncLaunchData_t launch = LaunchShoot(barrel);
        switch (ProjectileType)
        {
            case Projectile_Type.Bullet:
                LaunchBullet(launch);
                break;
            // Replaces the mount's own TargetDepth: a target at a height of -7 sets 7, and no
            // target or the crosshair sets 3.
            case Projectile_Type.DepthCharge:
                // The crosshair lies on the surface and says nothing of a depth.
                launch.targetDepth = GetTarget() is { Name: not AimTargetName } target ? MathF.Abs(target.Position.Y) : DefaultChargeDepth;
                HWCreater.Create(ProjectileKind.DepthCharge, launch);
                break;
            case Projectile_Type.Mine:
                HWCreater.Create(ProjectileKind.Mine, launch);
                break;
            case Projectile_Type.AntiAircraft:
                HWCreater.Create(ProjectileKind.AntiAircraftBullet, launch);
                BattleEffects.Play(Effect.FlakMuzzle, _barrels[barrel]);
                break;
        }
    }

    private SyncLaunchData_t LaunchShoot(int barrel)
    {
        Node muzzle = _barrels[barrel];
        Node.Send("On_TurretShot", muzzle);
        SyncLaunchData_t launch = NewLaunch();
        launch.position = muzzle.Position;
        // The stray is multiplied on the right, so it tilts the shot in the muzzle's own frame.
        // The velocity is built from this rotation and must follow it.
        launch.rotation = Accuracy > 0 ? muzzle.Rotation * Angles.ToRotation(Stray(), Stray()) : muzzle.Rotation;
        launch.velocity = Vector3.Transform(Vector3.UnitZ, launch.rotation) * ProjectileSpeed;
        return launch;
    }

    /// <summary>
    /// The random number from 0 to 1 is stretched to -1 to 1: with an Accuracy of 2, a draw of 0.75
    /// gives 1.
    /// </summary>
    private float Stray() => (Engine.Random.NextSingle() * 2 - 1) * Accuracy;

    private void LaunchBullet(in SyncLaunchData_t launch)
    {
        // On other clients' mounts the flash and the messages still run, but no shell is made
        // here.
        if (!identity.isMine)
            return;
        // A shell waiting in the depot is reused and announced by its uid with the same pose and
        // velocity; if there is none, a new one is created.
        if (BulletDepot.Instance.GetBulletFromDepot(Ship.playerId, IsSecondary, isAP: !HE) is not { } shell)
        {
            HWCreater.Create(ProjectileKind.Bullet, launch);
            return;
        }
        shell.ReactiveToLaunch(launch.position, launch.rotation, launch.velocity);
        Ship.Weapons.RemoteFire.OnGunTurretFired(
            new CustomBulletPacket((int)shell.identity.uid, launch.position, launch.rotation, launch.velocity, HE ? 1 : 0, TurretId)
        );
    }

    /// <summary>The whole magazine is one salvo, fanned out around the aim at its start.</summary>
    private IEnumerable<Wait> FireTorpedo()
    {
        // Fixed before the first wait, so the whole fan keeps one centre while ship and target
        // move on. The muzzle positions are read anew for each torpedo.
        Vector3 heading = Angles.FromRotation(Angles.LookAlong(TargetPosition - _body.Position));
        int count = Math.Min(AlternatedFire ? 1 : WeaponsCount, AmmunitionCount);
        // Taken in full before the first wait, so that later tubes don't eat into a magazine
        // refilled meanwhile.
        AmmunitionCount = AlternatedFire ? AmmunitionCount - count : 0;
        bool toPort = Vector3.Dot(_body.Forward, Ship.Node.Right) < 0;
        // Four tubes fan over 7 degrees, 7 / 3 or about 2.33 apart. Fewer than two would divide by
        // zero or less.
        float apart = AlternatedFire || WeaponsCount < 2 ? 0 : SectorRegionAngle / (WeaponsCount - 1);
        for (int i = 0; i < count; i++)
        {
            if (i > 0)
                yield return Wait.Seconds(TorpedoInterval);
            int tube =
                AlternatedFire ? NextBarrel()
                : toPort ? i
                : count - 1 - i;
            // The angle depends on the tube and not on its turn, centred on the middle: four tubes
            // get -3.5, -1.17, 1.17 and 3.5.
            LaunchTorpedo(tube, heading with { Y = heading.Y + apart * (tube - (WeaponsCount - 1) / 2f) });
        }
    }

    private void LaunchTorpedo(int tube, Vector3 heading)
    {
        SyncLaunchData_t launch = LaunchShoot(tube);
        launch.targetEuler = heading;
        // Lowers a tube above 0.1 to that height; deeper ones stay where they are.
        if (Ship.ShipType == GameShip.GameShipType.Submarine)
            launch.position.Y = MathF.Min(launch.position.Y, HighestSubmarineTube);
        HWCreater.Create(ProjectileKind.Torpedo, launch);
        if (Ship.Visible)
            BattleEffects.Play(Effect.TorpedoLaunch, _barrels[tube]);
    }
}
