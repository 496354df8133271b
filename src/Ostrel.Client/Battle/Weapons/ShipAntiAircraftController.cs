using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Fires the anti-aircraft guns by themselves, on the ship's owner's client, at the plane that her radar has locked.</summary>
public sealed class ShipAntiAircraftController : ShipComponent
{
    private const float Submerged = -0.5f;

    protected override void OnFrame()
    {
        if (Ship.Radar.lockTargetPlane is not { IsDestroyed: false } plane || !identity.isMine)
            return;
        if (Ship.stopFire || Node.Position.Y <= Submerged || Ship.IsAntiaircraftDamaged)
            return;
        float distance = Vector3.Distance(Node.Position, plane.Position);
        foreach (LSTurret gun in Ship.Weapons.AntiAircraftGuns)
        {
            if (distance >= gun.ProjectileSpeed * gun.FlyingTime || !gun.IsReloadReady())
                continue;
            gun.SetTarget(plane);
            gun.Fire();
        }
    }
}
