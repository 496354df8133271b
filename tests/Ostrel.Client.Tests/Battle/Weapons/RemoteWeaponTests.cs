/*
 * Checks how an enemy ship's weapons behave here when remote calls drive them. HandOver gives the
 * enemy to controller 99; the tests then deliver numbered calls straight to her identity and play
 * the battle before they look at shells, hits and gun yaw.
 */
using System.Numerics;
using Hawser;
using Keel;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Tests.Battle;

/// <summary>The enemy belongs to another client, whose calls the tests deliver.</summary>
public class RemoteWeaponTests
{
    private const byte FireCall = 114,
        PointCall = 122,
        LockCall = 125;

    [Fact]
    public void Her_shells_are_replaced_once_then_relaunched_and_only_her_own_client_reports_their_hits()
    {
        using var range = new FiringRange("Iowa", "Fletcher", new Vector3(30, 0, 0));
        GameShip enemy = HandOver(range);
        range.Battle.Logged.Expect("Can not find bullet #77");
        var packet = new CustomBulletsPacket();
        packet.Bullets.Add(
            new(77, new Vector3(28, 1, 0), Quaternion.Identity, new Vector3(-70, 1, 0), 1, enemy.Weapons.MainGuns[0].TurretId)
        );
        packet.Bullets.Add(packet.Bullets[0] with { uid = 78, turretId = 999 });

        for (int i = 0; i < 2; i++)
        {
            // Cleared on both passes, so that the assertion below proves that this delivery named
            // the attacker and not the one before it.
            range.Battle.Own.Hull.AttackerTranform = null;
            enemy.identity.Execute(FireCall, [packet]);
            range.Battle.Play(2);
            Assert.Same(enemy.Node, range.Battle.Own.Hull.AttackerTranform);
        }

        // Two deliveries of two bullets leave one shell: uid 77 was replaced rather than doubled,
        // and uid 78, which names turret 999, has none.
        Assert.Equal(77u, Assert.Single(ProjectilesContainer.Instance.Node.AllBelow<LSBullet>()).identity.uid);
        Assert.Empty(range.Hits);
    }

    [Fact]
    public void Her_guns_follow_the_locked_ship_and_then_the_aim_point()
    {
        using var range = new FiringRange("Iowa", "Fletcher", new Vector3(100, 0, 0));
        GameShip enemy = HandOver(range);
        LSTurret gun = enemy.Weapons.MainGuns[0];

        enemy.identity.Execute(LockCall, [range.Battle.Own.identity.uid]);
        range.Battle.Play(10);
        Assert.Equal(-92, gun.Yaw, 2f);

        enemy.identity.Execute(PointCall, [new Vector3(200, 0, 100)]);
        range.Battle.Play(10);
        // From (100, 0, 0) the point lies 100 along x and 100 along z, a bearing of 45 degrees,
        // which the tolerance of 2 around 46 takes in.
        Assert.Equal(46, gun.Yaw, 2f);
    }

    private static GameShip HandOver(FiringRange range)
    {
        GameShip enemy = range.Battle.Enemy;
        range.Battle.Manager.SetShipController(enemy.playerId, controlledBy: 99);
        return enemy;
    }
}
