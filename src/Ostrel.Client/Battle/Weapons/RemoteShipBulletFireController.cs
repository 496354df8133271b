/*
 * Carries gunfire from the ship's owner to the other clients in one packet a frame. On the owner's
 * side OnGunTurretFired gathers shots and OnLateFrame sends and empties the packet. On the
 * receiving side RemoteFireBullets looks each shell up by uid in ProjectilesContainer and launches
 * it again, or lets Replace build it.
 */
using Hawser;

namespace Ostrel.Client.Battle;

/// <summary>
/// Shows a ship's gunfire on the other clients. Her owner sends the shots of a frame in one call; the others relaunch the same shells.
/// </summary>
public sealed class RemoteShipBulletFireController : ShipComponent
{
    private const byte FireCall = 114;

    private readonly CustomBulletsPacket _packet = new();

    public void OnGunTurretFired(in CustomBulletPacket shot)
    {
        // Shots fired while disconnected are dropped, not queued for later.
        if (HWManager.isConnected)
            _packet.Bullets.Add(shot);
    }

    protected override void OnCreated() => identity.On<CustomBulletsPacket>(FireCall, RemoteFireBullets);

    protected override void OnLateFrame()
    {
        if (_packet.Bullets.Count == 0)
            return;
        identity.SendBatched(FireCall, Target.Others, _packet);
        _packet.Bullets.Clear();
    }

    private void RemoteFireBullets(CustomBulletsPacket packet)
    {
        LSTurret? flashed = null;
        foreach (CustomBulletPacket shot in packet.Bullets)
        {
            // A turretId out of range, or of another kind of mount, gives null: a known shell
            // still flies, an unknown one is skipped.
            LSTurret? gun = Ship.Mounts.ElementAtOrDefault(shot.turretId) is { ProjectileType: LSTurret.Projectile_Type.Bullet } known
                ? known
                : null;
            if (ProjectilesContainer.Instance.GetBullet(shot.uid) is { } shell)
                shell.ReactiveToLaunch(shot.pos, shot.rot, shot.vel);
            else if (gun is not null)
                Replace(shot, gun);
            // Flashes once per run of shots from one gun: turrets 0, 0, 1 give two flashes.
            if (gun != flashed)
                (flashed = gun)?.PlayFireBulletEffect();
        }
    }

    /// <summary>A client that joined late has missed the shell's creation.</summary>
    private static void Replace(in CustomBulletPacket shot, LSTurret gun)
    {
        Log.Default.ErrorFormat("Can not find bullet #{0} and will create new one", shot.uid);
        SyncLaunchData_t launch = gun.NewLaunch() with
        {
            isHE = shot.isHE == 1,
            position = shot.pos,
            rotation = shot.rot,
            velocity = shot.vel,
        };
        LSBullet shell = HWCreater.CreateBullet(launch);
        shell.identity.Assign((uint)shot.uid);
        shell.identity.Unregister();
        // From now on GetBullet finds this shell, so its next shot relaunches it.
        ProjectilesContainer.Instance.CacheBullet(shot.uid, shell);
    }
}
