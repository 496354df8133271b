using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>
/// Shells that have landed, waiting for their next shot. Each is a networked object that all clients have, so relaunching one costs
/// neither a creation nor a round trip to the relay.
/// </summary>
public sealed class BulletDepot
{
    private static readonly Vector3 s_outOfSight = new(-10_000);

    private readonly Dictionary<Sort, Queue<LSBullet>> _parked = [];

    public static BulletDepot Instance => ProjectilesContainer.Instance.Depot;

    /// <summary>Makes a high-explosive shell for each gun, so that the first shots need not wait for the relay.</summary>
    public void PrecreatedBullets(GameShip ship)
    {
        foreach (LSTurret gun in ship.Mounts)
            if (gun.ProjectileType == LSTurret.Projectile_Type.Bullet)
                HWCreater.Create(ProjectileKind.Bullet, gun.NewLaunch() with { isHE = true, position = s_outOfSight });
    }

    /// <summary>The shell of that sort that has waited longest, or null.</summary>
    public LSBullet? GetBulletFromDepot(long playerId, bool isSecondary, bool isAP)
    {
        Queue<LSBullet>? queue = _parked.GetValueOrDefault(new Sort(playerId, isSecondary, isAP));
        while (queue is not null && queue.TryDequeue(out LSBullet? shell))
        {
            shell.IsParked = false;
            // The ship's former owner may have fired it again.
            if (shell.Exists() && !shell.Node.Active)
                return shell;
        }
        return null;
    }

    public void RecoverBulletToDepot(LSBullet shell)
    {
        if (shell.IsParked)
            return;
        var sort = new Sort(shell.OwnerId, shell.IsSecondary, !shell.HE);
        if (!_parked.TryGetValue(sort, out Queue<LSBullet>? queue))
            _parked[sort] = queue = new();
        queue.Enqueue(shell);
        shell.IsParked = true;
    }

    public void DestroyPlayerBullets(long playerId)
    {
        foreach ((Sort sort, Queue<LSBullet> queue) in _parked)
            while (sort.PlayerId == playerId && queue.TryDequeue(out LSBullet? shell))
                if (shell.Exists())
                    shell.DestroySelf();
    }

    private readonly record struct Sort(long PlayerId, bool IsSecondary, bool IsAP);
}
