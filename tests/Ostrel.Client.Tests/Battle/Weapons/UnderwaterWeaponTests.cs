/*
 * Plays torpedoes, mines and depth charges on a firing range with the player's ship at the centre.
 * A test places the ships, fires one launcher, lets battle time run and then reads the projectiles
 * in flight, the reported hits and the launcher's ammunition. Times and ranges are mostly compared
 * with the ship's own properties, so the expectations follow her data.
 */
using System.Numerics;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;
using static Ostrel.Client.Tests.Battle.FiringRange;

namespace Ostrel.Client.Tests.Battle;

public class UnderwaterWeaponTests
{
    [Fact]
    public void A_launcher_fires_only_abeam_in_a_fan_and_then_reloads()
    {
        using var range = new FiringRange("Fletcher");
        LSTurret tubes = range.Weapons.TorpedoTubes[0];
        // The point lies almost dead ahead, 10 along x against 100 along z, so the tubes must not
        // report a lock even after three seconds of turning.
        tubes.SetTarget(Point(new Vector3(10, 0, 100)));
        range.Battle.Play(3);
        Assert.False(tubes.IsTargetLocked());

        range.Fire(tubes, Point(tubes.Node.Position + new Vector3(100, 0, 0)));
        range.Battle.Play(3);

        // Five torpedoes spread by 2 degrees around 90, the bearing of the target along x: 86, 88,
        // 90, 92 and 94.
        Assert.Equal([86, 88, 90, 92, 94], Flying<LSTorpedo>().Select(t => MathF.Round(t.Node.LocalAngles.Y)).Order());
        Assert.All(Flying<LSTorpedo>(), torpedo => Assert.Equal(0, torpedo.Position.Y));
        // Three seconds of the reload were played above, so PlayUntil should need the reload time
        // less those three.
        Assert.Equal(tubes.ReloadTime - 3, range.Battle.PlayUntil(tubes.IsReloadReady, seconds: 120), 0.1);
        Assert.Equal(5, tubes.AmmunitionCount);
        Assert.Empty(Flying<LSTorpedo>());
    }

    [Theory]
    [InlineData(60, 5)]
    [InlineData(12, 0)]
    public void Torpedoes_are_reported_once_each_but_are_duds_close_to_the_launcher(float distance, int hits)
    {
        // The same salvo of five is fired at both distances: at 60 all five count, at 12 none
        // does, and in both cases no torpedo may be left afterwards.
        using var range = new FiringRange("Fletcher", "Yamato", new Vector3(distance, 0, 0));

        range.Fire(range.Weapons.TorpedoTubes[0], range.Battle.Enemy.Node);
        range.Battle.Play(12);

        Assert.Equal(Enumerable.Repeat(BattleAttackType.torpedo, hits), range.Hits.Select(hit => hit.AttackType));
        Assert.Empty(Flying<LSTorpedo>());
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(-6, 1)]
    public void A_submarine_fires_one_torpedo_that_hits_only_at_the_depth_it_was_set_to(float depth, int hits)
    {
        using var range = new FiringRange("Gato", "Gato", new Vector3(0, 0, 60), enemyHeading: 90);
        Dive(range.Battle.Enemy, -6);
        LSTurret tube = range.Weapons.BowTubes[0];
        tube.TargetDepth = depth;

        range.Fire(tube, range.Battle.Enemy.Node);
        range.Battle.Play(3);
        // Looked at after three seconds, while the torpedo is still running; the six seconds that
        // follow give it time to reach the target.
        Assert.Equal(depth, Assert.Single(Flying<LSTorpedo>()).Position.Y);
        range.Battle.Play(6);

        Assert.Equal(hits, range.Hits.Count);
    }

    [Fact]
    public void An_enemy_torpedo_shows_and_warns_only_within_detection_range()
    {
        using var range = new FiringRange("Iowa", "Fletcher", new Vector3(120, 0, 0));
        range.Fire(range.Battle.Enemy.Weapons.TorpedoTubes[0], range.Battle.Own.Node);
        LSTorpedo torpedo = Flying<LSTorpedo>()[0];
        Assert.False(torpedo.ShowsMarker);

        range.Battle.PlayUntil(() => torpedo.IsThreat);

        // The scan range is converted to game units and cut to nine tenths. PlayUntil stops once
        // the threat shows, so the distance to the ship at the origin should lie at most 5 below
        // that limit.
        float detection = GameUtil.GetGameLengthByWorldLength(range.Battle.Own.torpedoScanRange) * 0.9f;
        Assert.InRange(torpedo.Position.Length(), detection - 5, detection);
        Assert.True(torpedo.ShowsMarker);
    }

    [Fact]
    public void A_mine_spares_its_layer_and_anybody_until_it_is_armed()
    {
        using var range = new FiringRange("Gato", "Iowa", new Vector3(4, 0, -8));

        range.Fire(range.Weapons.MineLayers[0], null);
        double seconds = range.Battle.PlayUntil(() => range.Hits.Count > 0);
        range.Battle.Play(3);

        // The enemy is close from the start, so the time to the first hit measures the arming
        // delay and not her approach.
        Assert.Equal(range.Battle.Own.minePrepareTime, seconds, 0.3);
        UnderAttackPacket hit = Assert.Single(range.Hits);
        Assert.Equal((BattleAttackType.mine, range.Battle.Enemy.playerId), (hit.AttackType, hit.UnderAttackPlayerId));
        Assert.Empty(ProjectilesContainer.Instance.OtherProjectilesContainer.Children);
    }

    [Fact]
    public void A_depth_charge_sinks_until_a_submarine_is_within_its_blast()
    {
        using var range = new FiringRange("Fletcher", "Gato", new Vector3(0, 0, -10));
        Dive(range.Battle.Enemy, -9);

        range.Fire(range.Weapons.DepthChargeRacks[0], range.Battle.Enemy.Node);
        range.Battle.Play(5);

        UnderAttackPacket hit = Assert.Single(range.Hits);
        Assert.Equal(BattleAttackType.depth_charge, hit.AttackType);
        // The first value of the hit's data should come within 1.5 of the blast radius, as the
        // charge goes off on nearing the submarine and not on touching her.
        Assert.Equal(range.Battle.Own.depthExplosionRadius, hit.Data[0], 1.5);
        Assert.True(range.Battle.Enemy.DurabilityRate < 1);
    }

    [Fact]
    public void Only_a_finished_reload_refills_a_rack_and_leaves_it_ready()
    {
        using var range = new FiringRange("Fletcher");
        LSTurret rack = range.Weapons.DepthChargeRacks[0];
        range.Fire(rack, null);

        // A change of the ship's properties must not refill the rack, so the count stays one below
        // full.
        range.Battle.Own.Node.SendDown("OnShipPropertyChanged");
        Assert.Equal(range.Battle.Own.depthChargeCount - 1, rack.AmmunitionCount);

        // The finished reload is announced by message, and a short step of play comes before count
        // and readiness are read together.
        range.Battle.Own.Node.SendDown("ImmediatelyFinishReload", LSTurret.Projectile_Type.DepthCharge);
        range.Battle.Play(0.05);
        Assert.Equal((range.Battle.Own.depthChargeCount, true), (rack.AmmunitionCount, rack.IsReloadReady()));
    }

    /// <summary>
    /// The body is made kinematic first, so that physics does not move the submarine from her
    /// depth; x and z stay as they are.
    /// </summary>
    private static void Dive(GameShip submarine, float depth) =>
        (submarine.Body.IsKinematic, submarine.Body.Position) = (true, submarine.Body.Position with { Y = depth });
}
