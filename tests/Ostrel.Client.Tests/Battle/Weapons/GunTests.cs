/*
 * Tests the guns from aiming to impact: accuracy, limits of the mount, reported hits, cover, reuse
 * of shells, memory use and pausing. The tests work the mounts of a FiringRange, mostly through
 * its Fire method, which waits for aim and loading and returns while the shells are still in the
 * air. They then play on and look at the shells, or at the hits that the range has recorded.
 */
using System.Numerics;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;
using static Ostrel.Client.Tests.Battle.FiringRange;

namespace Ostrel.Client.Tests.Battle;

public class GunTests
{
    [Theory]
    [InlineData("Fletcher", 0)]
    [InlineData("Takao", 4)]
    [InlineData("Iowa", -4)]
    [InlineData("Gato", 0)]
    public void Shells_fall_where_aimed_at_every_range_also_from_a_heeling_deck(string ship, float heel)
    {
        using var range = new FiringRange(ship);
        GameShip own = range.Battle.Own;
        (own.Body.IsKinematic, own.Body.Rotation) = (true, Angles.ToRotation(0, 0, heel));
        LSTurret gun = range.Weapons.MainGuns[0];
        gun.FiringRate = 0.1f;

        foreach (float part in new[] { 0.06f, 0.3f, 0.7f, 1 })
        {
            // The direction (0.8, 0, 0.6) has length 1, so the aim lies at exactly the given part
            // of the gun's range.
            Vector3 aim = new Vector3(0.8f, 0, 0.6f) * GameUtil.GetGameLengthByWorldLength(own.gunMaxRange) * part;
            range.Fire(gun, Point(aim));
            // The salvo is kept in a list now, because Flying no longer finds a shell once it is
            // inactive.
            List<LSBullet> salvo = Flying<LSBullet>();
            range.Battle.PlayUntil(() => salvo.All(shell => shell.exploding));

            Assert.Equal(gun.WeaponsCount, salvo.Count);
            Assert.InRange(
                Vector3.Distance(aim, salvo.Aggregate(Vector3.Zero, (sum, shell) => sum + shell.Position) / salvo.Count),
                0,
                0.3f
            );
            // Gives the spent shells time to leave, so that the next salvo is counted alone.
            range.Battle.Play(1);
        }
    }

    [Fact]
    public void A_point_out_of_reach_raises_the_barrels_to_their_limit_and_they_come_down_again()
    {
        using var range = new FiringRange("Fletcher");
        LSTurret gun = range.Weapons.MainGuns[0];

        range.Fire(gun, Point(new Vector3(0, 0, 5000)));
        // Nothing can reach 5000 units, so the barrels stop at 45 degrees instead of going on or
        // staying down.
        Assert.Equal(45, gun.Elevation, 0.5f);

        gun.SetTarget(null);
        range.Battle.Play(3);
        Assert.Equal((0, false), (gun.Elevation, gun.IsTargetLocked()));
    }

    [Fact]
    public void A_mount_stops_at_its_limit_and_only_a_full_circle_turns_through_its_back()
    {
        using var range = new FiringRange("Fletcher");
        LSTurret gun = range.Weapons.MainGuns[0];
        // The point bears about 169 degrees, beyond the mount's limit of 145 on that side.
        Node target = Point(new Vector3(20, 0, -100));
        gun.SetTarget(target);
        // The order is given once, while the gun cannot bear. It must wait instead of being lost,
        // for the shot counted at the end of the test comes from this very call.
        gun.Fire();
        range.Battle.Play(10);
        Assert.Equal((145, false), (gun.Yaw, gun.IsTargetLocked()));
        Assert.Empty(Flying<LSBullet>());

        (gun.MinYawRotation, gun.MaxYawRotation) = (-180, 180);
        // The target is now at about -169 degrees. Through the back that is some 46 degrees from
        // 145, and the long way round would be over 300.
        target.Position = new Vector3(-20, 0, -100);

        // PlayUntil returns the seconds it took, so the bounds ask for a turn of 40 to 50 degrees
        // at the mount's speed.
        Assert.InRange(range.Battle.PlayUntil(gun.IsTargetLocked), 40 / gun.YawSpeed, 50 / gun.YawSpeed);
        Assert.Single(Flying<LSBullet>());
    }

    /// <summary>
    /// The second case turns the Iowa by 45 degrees, and the reported angle follows. The third aims
    /// 1.5 up instead of 0.2 and so strikes topBody above the armour.
    /// </summary>
    [Theory]
    [InlineData(true, 0, 0.2f, BattleAttackType.he_gun, BattleShipBodyType.armorBody, 0)]
    [InlineData(false, 45, 0.2f, BattleAttackType.ap_gun, BattleShipBodyType.armorBody, 45)]
    [InlineData(true, 0, 1.5f, BattleAttackType.he_gun, BattleShipBodyType.topBody, 0)]
    public void A_hit_is_reported_once_with_shell_zone_and_angle(
        bool isHE,
        float heading,
        float height,
        BattleAttackType type,
        BattleShipBodyType zone,
        float angle
    )
    {
        using var range = new FiringRange("Fletcher", "Iowa", new Vector3(30, 0, 3.5f), heading);
        GameShip enemy = range.Battle.Enemy;
        LSTurret gun = range.Weapons.MainGuns[0];
        List<PlayerHit> rewards = [];
        ProjectilesContainer.Instance.PlayerHit.Add(rewards.Add);
        gun.HE = isHE;

        range.Fire(gun, Point(enemy.Node.Position + new Vector3(0, height, 0)));
        range.Battle.Play(2);

        UnderAttackPacket hit = Assert.Single(range.Hits);
        Assert.Equal(
            (type, zone, enemy.playerId, range.Battle.Own.playerId),
            (hit.AttackType, hit.Body, hit.UnderAttackPlayerId, hit.AttackPlayerId)
        );
        // The allowance of 5 degrees covers the shell's descent and the gun's place off the centre
        // of the ship.
        Assert.Equal(angle, hit.Data[0], 5.0);
        Assert.Equal([new PlayerHit(enemy, BattleMedal.BulletHitEnemy)], rewards);
        Assert.Same(range.Battle.Own.Node, enemy.Hull.AttackerTranform);
    }

    [Fact]
    public void Land_stops_a_shell()
    {
        using var range = new FiringRange("Fletcher", "Iowa", new Vector3(60, 0, 0));
        var cliff = new Node("Cliff") { Position = new Vector3(30, 0, 0), Layer = range.Battle.Engine.Layers.Number("Terrain") };
        cliff.Add(new BoxCollider { Size = new Vector3(0.1f, 20, 20) });

        range.Fire(range.Weapons.MainGuns[0], range.Battle.Enemy.Node);
        LSBullet shell = Assert.Single(Flying<LSBullet>());
        range.Battle.Play(2);

        // The wall is 0.1 thick around x 30, so its near face is at 29.95. The shell must stop
        // there and not inside or behind the wall.
        Assert.Equal(29.95f, shell.Position.X, 0.01f);
        Assert.Empty(range.Hits);
    }

    [Fact]
    public void A_reused_shell_hits_again_however_soon()
    {
        using var range = new FiringRange("Fletcher", "Iowa", new Vector3(20, 0, 0));
        LSTurret gun = range.Weapons.MainGuns[0];
        gun.FiringRate = 1;

        for (int i = 0; i < 4; i++)
            range.Fire(gun, range.Battle.Enemy.Node);
        range.Battle.Play(1);

        Assert.Equal(4, range.Hits.Count);
        // Four hits came from one shell object that was used again each time. If it kept the
        // memory of its last victim, the later hits on the same ship would be missed.
        Assert.Single(ProjectilesContainer.Instance.Node.AllBelow<LSBullet>());
        Assert.True(range.Battle.Enemy.DurabilityRate < 1);
    }

    [Fact]
    public void Turning_firing_and_flying_allocate_nothing_once_the_depot_is_stocked()
    {
        using var range = new FiringRange("Iowa");
        Node aim = Point(new Vector3(120, 0, 0));
        List<LSTurret> guns = [.. range.Weapons.MainGuns, .. range.Weapons.SecondaryGuns];
        guns.ForEach(gun =>
        {
            gun.FiringRate = 1;
            gun.SetTarget(aim);
        });
        // The aim creeps along so that the mounts keep turning, and the order to fire is repeated
        // every frame so that they shoot as soon as they are loaded.
        void Fight(int frames)
        {
            for (int i = 0; i < frames; i++)
            {
                aim.Position += Vector3.UnitZ * 0.005f;
                foreach (LSTurret gun in guns)
                    gun.Fire();
                range.Battle.Play(1.0 / 60);
            }
        }
        // Thirty seconds of fire fill the pools before anything is measured.
        Fight(1800);

        // The pools may still grow once, and the compiler may still be at work; what a shot allocates shows in every run.
        long fighting = Allocations.Least(runs: 25, () => Fight(90));
        // Makes sure that the guns really were shooting, since a silent run would allocate nothing
        // either.
        Assert.InRange(Flying<LSBullet>().Count, 25, 200);
        // An object takes at least 24 bytes in a 64-bit process, so one allocation per gun would
        // reach this sum. It has to be worked out before the list is cleared.
        long smallestOfEachShot = 24 * guns.Count;
        // Fight loops over this same list, so the guns get no more orders from here on. The ten
        // seconds that follow let the last shells come down.
        guns.Clear();
        Fight(600);

        // The battle's clock allocates about the same each second, with or without gunfire.
        long resting = Allocations.Least(runs: 10, () => Fight(90));
        // The upper bound is one byte below one smallest object per gun, so even that much would
        // fail the test.
        Assert.InRange(fighting - resting, -smallestOfEachShot, smallestOfEachShot - 1);
    }

    [Fact]
    public void Shells_do_not_age_while_the_battle_is_paused()
    {
        using var range = new FiringRange("Fletcher");
        range.Fire(range.Weapons.MainGuns[0], Point(new Vector3(0, 0, 200)));

        range.Battle.Engine.Time.Scale = 0;
        // At scale 0 these 60 frames of a second each add no battle time. A shell that aged by
        // frame length would have gone off long before.
        range.Battle.Play(60, frameLength: 1);
        range.Battle.Engine.Time.Scale = 1;
        range.Battle.Play(0.5);

        Assert.False(Assert.Single(Flying<LSBullet>()).exploding);
    }
}
