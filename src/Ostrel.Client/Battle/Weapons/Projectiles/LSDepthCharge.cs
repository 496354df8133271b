/*
 * Takes a depth charge through two phases told apart by its height: a fall under gravity, then a
 * steady sinking. A hit on the way, the set depth or a ship nearby leads to Blast, which looks up
 * the ships in the radius itself and strikes each.
 */
using System.Numerics;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Models;

namespace Ostrel.Client.Battle;

/// <summary>A depth charge: falls into the sea, sinks, and explodes at its depth or as soon as a ship is within its blast.</summary>
public sealed class LSDepthCharge : LSProjectile
{
    private const float MaxDepth = 150,
        SinkingSpeed = 5;

    private Node _bubbles = null!;
    private float _targetDepth;

    internal override void Launch(in SyncLaunchData_t launch)
    {
        base.Launch(launch);
        // A positive distance below the surface, unlike Position.Y: 60 goes off at a height of
        // -60, and 200 is cut to 150.
        _targetDepth = MathF.Min(launch.targetDepth, MaxDepth);
    }

    internal override void Describe(in HullHit hit, UnderAttackPacket report)
    {
        report.AttackType = BattleAttackType.depth_charge;
        report.Data.Add(GameUtil.GetDepthChargeWorldExplosinDistance(Vector3.Distance(hit.Point, Position)));
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Show(OrdnanceModels.DepthCharge, scale: 2);
        _bubbles = BattleEffects.Attach(Effect.Bubbles, Look);
        _bubbles.Active = false;
    }

    protected override void Fly(float seconds)
    {
        // Taken before the move, so the step that reaches the sea only splashes, and sinking
        // begins with the next one. Sweep must run before IsTriggered, which tests the new
        // Position.
        bool isFalling = Position.Y > 0;
        if (!isFalling)
            Velocity = -Vector3.UnitY * SinkingSpeed;
        if (Sweep(isFalling ? Fall(seconds) : Position + Velocity * seconds, out _) || !isFalling && IsTriggered())
            Blast(BattleMedal.DepthChargeHitEnemy);
        else if (isFalling && Position.Y <= 0)
        {
            BattleEffects.Play(Effect.SmallSplash, Position);
            _bubbles.Active = true;
        }
    }

    private bool IsTriggered() =>
        Position.Y <= -_targetDepth || Container.Queries.ShipsWithin(Position, explosionRadius, OwnerId).Count > 0;
}
