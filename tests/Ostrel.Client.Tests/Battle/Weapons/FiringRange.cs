/*
 * Sets up a battle for the weapon tests and sits between it and its own reports. The constructor
 * installs this object as the battle's Reports and keeps the previous one, so a sent hit is first
 * noted in Hits and then passed on for the battle to act on. Tests aim and shoot with Fire and
 * look up shells in the air with Flying.
 */
using System.Numerics;
using Hawser;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Tests.Battle;

/// <summary>A battle in which the test works the player's mounts by hand, and that records the reported hits.</summary>
internal sealed class FiringRange : IBattleReports, IDisposable
{
    private readonly IBattleReports _rules;

    /// <summary>
    /// Without a position the enemy lies some 1270 units off, out of the way of tests that only
    /// need a battle.
    /// </summary>
    public FiringRange(string own, string enemy = "Iowa", Vector3? enemyAt = null, float enemyHeading = 0)
    {
        Battle = new TestBattle(own, new SkirmishShip(enemy, enemyAt ?? new Vector3(-900, 0, -900), enemyHeading));
        (_rules, Battle.Manager.Reports) = (Battle.Manager.Reports, this);
        TestBattle.TakeHelm(Battle.Own);
        Battle.Play(0.1);
        foreach (LSTurret mount in Battle.Own.Mounts)
        {
            (mount.Accuracy, mount.EnablePrediction) = (0, false);
            mount.ImmediatelyFinishReload(mount.ProjectileType);
        }
        Battle.Play(0.1);
    }

    public TestBattle Battle { get; }

    public ShipWeapons Weapons => Battle.Own.Weapons;

    public List<UnderAttackPacket> Hits { get; } = [];

    /// <summary>
    /// Leaves out inactive shells, which wait in the container to be used again.
    /// </summary>
    public static List<T> Flying<T>()
        where T : LSProjectile => [.. ProjectilesContainer.Instance.Node.AllBelow<T>(withInactive: false)];

    public static Node Point(Vector3 at) => new("Point") { Position = at };

    /// <summary>Waits until the mount has settled on the target and is loaded, and fires it.</summary>
    public void Fire(LSTurret mount, Node? target)
    {
        mount.SetTarget(target);
        // Without a target there is nothing to lock on, so only the loading is awaited.
        Battle.PlayUntil(() => (target is null || mount.IsTargetLocked()) && mount.IsReloadReady(), seconds: 120);
        Battle.Play(0.4);
        mount.Fire();
        // Two short frames bring the shells into the air but leave them near the muzzle, so the
        // caller can still catch them with Flying.
        Battle.Play(0.04, frameLength: 0.02);
    }

    public void Send(HawserPacket.Packet id, WireMessage? message = null)
    {
        if (message is UnderAttackPacket hit)
            Hits.Add(hit);
        _rules.Send(id, message);
    }

    public void SendId(HawserPacket.Packet id, long playerId) => _rules.SendId(id, playerId);

    public void Dispose() => Battle.Dispose();
}
