/*
 * Tests the weapons of the air war on a FiringRange: bombs that fall on a ship and flak that
 * bursts at planes. The bomb is created directly through HWCreater and judged by the hit that the
 * range records. For flak, a Squadron stands in for real planes: the guns ask it where it will be,
 * and it notes the bursts they report to it.
 */
using System.Numerics;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;
using static Ostrel.Client.Tests.Battle.FiringRange;

namespace Ostrel.Client.Tests.Battle;

public class AirWeaponTests
{
    [Theory]
    [InlineData(0, BattleShipBodyType.armorBody)]
    [InlineData(10, BattleShipBodyType.normalBody)]
    public void A_bomb_counts_on_the_armour_below_where_it_strikes(float along, BattleShipBodyType zone)
    {
        using var range = new FiringRange("Essex", "Iowa", new Vector3(80, 0, 0));

        HWCreater.Create(
            ProjectileKind.Bomb,
            new SyncLaunchData_t
            {
                ownerId = range.Battle.Own.playerId,
                WeaponLauncherId = 7,
                colliderRadius = 0.1f,
                position = new Vector3(80, 20, along),
                rotation = Quaternion.Identity,
            }
        );
        range.Battle.Play(2);

        UnderAttackPacket hit = Assert.Single(range.Hits);
        Assert.Equal((BattleAttackType.plane_bomb, zone, 7), (hit.AttackType, hit.Body, (int)hit.WeaponLauncherId));
        Assert.Empty(Flying<LSBomb>());
    }

    /// <summary>
    /// Guns of different types reach differently far: three types burst at 30, one at 110 and none
    /// at 200. The player's own squadron gets none even at 30.
    /// </summary>
    [Theory]
    [InlineData(30, false, 3)]
    [InlineData(110, false, 1)]
    [InlineData(200, false, 0)]
    [InlineData(30, true, 0)]
    public void Each_calibre_in_range_leads_a_passing_squadron_and_bursts_on_enemies_only(float distance, bool isOwn, int calibres)
    {
        using var range = new FiringRange("Iowa");
        var node = new Node("Squadron") { Position = new Vector3(distance, 20, -20), Layer = range.Battle.Engine.Layers.Number("Plane") };
        node.Add(new Body { UseGravity = false, Velocity = Vector3.UnitZ * 15 });
        node.Add(new SphereCollider { Radius = 2.8f, IsTrigger = true });
        var squadron = new Squadron { PlayerId = (isOwn ? range.Battle.Own : range.Battle.Enemy).playerId };
        node.Add(squadron);

        for (int i = 0; i < 150; i++)
        {
            // The target is set again before each frame, so the test does not depend on what the
            // radar would choose. In 150 frames, or 2.5 seconds, the squadron flies 37.5 units,
            // from z -20 to 17.5, right past the ship.
            range.Battle.Own.Radar.lockTargetPlane = node;
            range.Battle.Play(1.0 / 60);
        }

        Assert.Equal(calibres, squadron.Bursts.Select(burst => burst.Type).Distinct().Count());
        // A shell may burst on the squadron only once, so no pair of shell id and type may occur
        // twice.
        Assert.Equal(squadron.Bursts.Count, squadron.Bursts.Distinct().Count());
    }

    private sealed class Squadron : Component, IFlakTarget
    {
        public long PlayerId { get; init; }

        public List<(uint Shell, BattleAttackType Type)> Bursts { get; } = [];

        /// <summary>
        /// Exact for this squadron, which flies straight at constant speed without gravity.
        /// </summary>
        public Vector3 GetPlanePreditPosition(float seconds) => Node.Position + Node.Need<Body>().Velocity * seconds;

        public void OnFlakBurst(LSAntiAircraftBullet shell) => Bursts.Add((shell.identity.uid, shell.GetAttackType()));
    }
}
