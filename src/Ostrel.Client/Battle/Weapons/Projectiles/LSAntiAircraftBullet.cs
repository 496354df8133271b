/*
 * Moves a flak shell in a straight line and searches each step's way for enemy squadrons. The
 * first one met, or an Age past LifeTime, leads to Burst, which stops the shell and runs Linger at
 * once. The base class then repeats Linger until explodingTime is up and calls Remove.
 */
using System.Numerics;
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <summary>A flak shell: flies straight, bursts near an enemy squadron or at its range, and harms the planes that enter the burst.</summary>
public sealed class LSAntiAircraftBullet : LSProjectile
{
    /// <summary>
    /// The squadrons this burst has already told, so that one staying inside it for several steps
    /// is hit once.
    /// </summary>
    private readonly List<IFlakTarget> _struck = [];

    public AntiAircraftBulletCaliber caliber;

    /// <summary>Of the burst as it is drawn.</summary>
    public float BurstSize = 1;

    public BattleAttackType GetAttackType() =>
        caliber switch
        {
            AntiAircraftBulletCaliber.Large => BattleAttackType.l_antiaircraft_gun,
            AntiAircraftBulletCaliber.Medium => BattleAttackType.m_antiaircraft_gun,
            _ => BattleAttackType.s_antiaircraft_gun,
        };

    protected override void OnCreated()
    {
        base.OnCreated();
        BattleEffects.Attach(Effect.FlakTracer, Look);
    }

    protected override void Fly(float seconds)
    {
        Vector3 to = Position + Velocity * seconds;
        foreach (RayHit hit in Container.Queries.PlanesAlong(Position, to, colliderRadius))
        {
            if (EnemyOf(hit) is null)
                continue;
            MoveTo(Position + Vector3.Normalize(Velocity) * hit.Distance);
            // Linger, called from Burst, refills the very list this loop walks, so the method must
            // return straight after. The move comes first because Burst zeroes Velocity.
            Burst();
            return;
        }
        MoveTo(to);
        if (Age > LifeTime)
            Burst();
    }

    protected override void Linger()
    {
        // Entries below this index were told in earlier steps. New ones are told after the query
        // loop, because a query made from OnFlakBurst would change the shared list.
        int known = _struck.Count;
        foreach (RayHit hit in Container.Queries.PlanesAlong(Position, Position, explosionRadius))
            if (EnemyOf(hit) is { } plane && !_struck.Contains(plane))
                _struck.Add(plane);
        for (int i = known; i < _struck.Count; i++)
            _struck[i].OnFlakBurst(this);
    }

    protected override void Remove()
    {
        // The shell is reused, and a squadron left here would be spared by its next burst.
        _struck.Clear();
        ReturnToPool();
    }

    private IFlakTarget? EnemyOf(in RayHit hit) =>
        hit.Node.GetAbove<IFlakTarget>() is { } plane && !Battle.IsPlayersTheSameAlliance(plane.PlayerId, OwnerId) ? plane : null;

    private void Burst()
    {
        BattleEffects.Play(Effect.Flak, Position, BurstSize);
        Stop();
        Linger();
    }
}
