/*
 * Drops a bomb whose velocity Launch builds from the plane's direction and a fixed dive. Fly lets
 * it fall until Sweep meets land or a hull, or until Fall stops it at the sea. It then goes back
 * to the pool within the same step, without waiting for Linger or Remove.
 */
using System.Numerics;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Models;

namespace Ostrel.Client.Battle;

/// <summary>A dive bomber's bomb: thrown steeply down along the plane's direction.</summary>
public sealed class LSBomb : LSProjectile
{
    private const float DiveSpeed = 40,
        PiercingDepth = 5,
        SplashSize = 1.3f;

    /// <summary>The squadron that dropped it.</summary>
    public int planeId { get; private set; }

    internal override void Launch(in SyncLaunchData_t launch)
    {
        base.Launch(launch);
        planeId = launch.WeaponLauncherId;
        // Needs the rotation that base.Launch has just set, and replaces the launch velocity. A
        // level plane at speed 30 gives a speed of 50, about 53 degrees below the horizon.
        Velocity = Node.Forward * launch.speed - Vector3.UnitY * DiveSpeed;
        Node.Rotation = Angles.LookAlong(Velocity);
    }

    /// <summary>A bomb goes through the houses: armour anywhere below it counts.</summary>
    internal override void Describe(in HullHit hit, UnderAttackPacket report)
    {
        (report.AttackType, report.WeaponLauncherId) = (BattleAttackType.plane_bomb, planeId);
        // Starts 1 above the point of impact, so the ray ends 4 below it.
        foreach (RayHit below in Container.Queries.ZonesAlong(Position + Vector3.UnitY, -Vector3.UnitY, PiercingDepth))
            if (ProjectileQueries.ZoneOf(below.Collider).BodyType == BattleShipBodyType.armorBody)
                report.Body = BattleShipBodyType.armorBody;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Show(OrdnanceModels.Bomb, scale: 2.5f);
    }

    protected override void Fly(float seconds)
    {
        bool isHit = Sweep(Fall(seconds), out HullHit? hull);
        if (!isHit && Position.Y > 0)
            return;
        // A hit on land leaves hull null: it explodes but strikes nobody.
        if (hull is { } hit)
            Strike(hit, BattleMedal.MakeEnemyBoom);
        BattleEffects.Play(isHit ? Effect.Explosion : Effect.Splash, Position, isHit ? 1 : SplashSize);
        Stop();
        ReturnToPool();
    }
}
