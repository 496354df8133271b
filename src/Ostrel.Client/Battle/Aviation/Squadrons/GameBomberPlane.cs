using System.Numerics;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <summary>Bombers fly straight over their target and scatter their bombs around themselves.</summary>
public sealed class GameBomberPlane : GamePlane
{
    /// <summary>The bombs fall within this distance of the point below the squadron.</summary>
    public float ScatterRadius => GameUtil.GetGameLengthByWorldLength((float)Data.BomberRange / 1000);

    protected override void FireWeapon()
    {
        for (int i = 0; i < Data.CarryBullets * Data.TeamAlivePlanes; i++)
            HWCreater.Create(
                ProjectileKind.Bomb,
                new SyncLaunchData_t
                {
                    ownerId = PlayerId,
                    WeaponLauncherId = PlaneId,
                    position = Body.Position + InsideUnitSphere() * ScatterRadius,
                    rotation = Body.Rotation,
                    velocity = Body.Velocity,
                }
            );
        ReportAttack(BattleAttackType.plane_bomb, Data.BomberDamage);
    }

    private Vector3 InsideUnitSphere()
    {
        Random random = Engine.Random;
        while (true)
        {
            Vector3 point = new Vector3(random.NextSingle(), random.NextSingle(), random.NextSingle()) * 2 - Vector3.One;
            if (point.LengthSquared() <= 1)
                return point;
        }
    }
}

/// <summary>Fighters release one bomb and report nothing. The rules give them no data yet, so no carrier launches any.</summary>
public sealed class GameFighterPlane : GamePlane
{
    protected override void FireWeapon() =>
        HWCreater.Create(
            ProjectileKind.Bomb,
            new SyncLaunchData_t
            {
                ownerId = PlayerId,
                position = Body.Position,
                rotation = Body.Rotation,
            }
        );
}
