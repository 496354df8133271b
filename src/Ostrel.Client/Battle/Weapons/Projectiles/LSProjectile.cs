using System.Numerics;
using Hawser;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Models;

namespace Ostrel.Client.Battle;

/// <summary>
/// Whatever a ship or plane fires. Every client flies its own copy from the launch values. A projectile is no rigid body: in each
/// step it sweeps its way, so it passes through nothing and pushes no ship. It deals no damage either: the struck hull reports it.
/// </summary>
public abstract class LSProjectile : HWBehaviour
{
    /// <summary>From this height down a blast also shows under water.</summary>
    private const float DeepBlast = -5;

    private Vector3 _previousPosition;
    private float _spentFor;

    /// <summary>Seconds from the explosion until the projectile is removed.</summary>
    public float explodingTime = 2;

    /// <summary>The player whose ship fired.</summary>
    public long OwnerId { get; private set; }

    /// <summary>Null once her wreck is gone.</summary>
    public GameShip? Owner
    {
        get => field.Exists() ? field : null;
        private set;
    }

    /// <summary>The true position; the node shows one between the last two steps.</summary>
    public Vector3 Position { get; private set; }

    public Vector3 Velocity { get; protected set; }

    public float colliderRadius { get; private set; }

    public float explosionRadius { get; private set; }

    /// <summary>It has struck, burst or sunk, and waits to be removed.</summary>
    public bool exploding { get; private set; }

    /// <summary>Seconds of game time since the launch.</summary>
    protected float Age { get; set; }

    protected float LifeTime { get; private set; }

    protected ProjectilesContainer Container { get; private set; } = null!;

    protected BattleManager Battle { get; private set; } = null!;

    protected bool IsPlayers => OwnerId == Battle.LocalPlayerId;

    /// <summary>What is switched off at the explosion: the model and whatever trails it.</summary>
    protected Node Look => field ??= new Node("Look", Node);

    internal virtual void Launch(in SyncLaunchData_t launch)
    {
        (OwnerId, Owner) = (launch.ownerId, Battle.GetGameShip(launch.ownerId));
        (LifeTime, colliderRadius, explosionRadius) = (launch.lifeTime, launch.colliderRadius, launch.explodeRadius);
        Restart(launch.position, launch.rotation, launch.velocity);
    }

    /// <summary>Fills in the weapon and what else the rules need to know of a hit.</summary>
    internal virtual void Describe(in HullHit hit, UnderAttackPacket report) => report.AttackType = BattleAttackType.he_gun;

    /// <summary>One step of the flight.</summary>
    protected abstract void Fly(float seconds);

    /// <summary>One step between the explosion and the removal.</summary>
    protected virtual void Linger() { }

    protected override void OnCreated()
    {
        (Container, Battle) = (ProjectilesContainer.Instance, BattleManager.Current);
        identity.Released.Add(ReturnToPool);
    }

    protected sealed override void OnStep()
    {
        float seconds = Engine.Time.Delta;
        _previousPosition = Position;
        if (!exploding)
        {
            Age += seconds;
            Fly(seconds);
        }
        else if ((_spentFor += seconds) < explodingTime)
            Linger();
        else
            Remove();
    }

    protected override void OnFrame() => Node.Position = Vector3.Lerp(_previousPosition, Position, Engine.Time.StepFraction);

    protected void Restart(Vector3 position, Quaternion rotation, Vector3 velocity)
    {
        // Switching off clears the trails of the last flight.
        Node.Active = false;
        (Position, _previousPosition, Velocity) = (position, position, velocity);
        (Node.Position, Node.Rotation) = (position, rotation);
        (Age, _spentFor, exploding) = (0, 0, false);
        Look.Active = Node.Active = true;
    }

    protected void Show(Mesh mesh, float scale) =>
        new Node("Model", Look) { LocalScale = new Vector3(scale) }.Add(new MeshView { Mesh = mesh, Material = ShipSkin.Plain });

    /// <summary>Accelerates by gravity and returns where the step ends. Exact for a parabola, and cut off at the sea.</summary>
    protected Vector3 Fall(float seconds)
    {
        Vector3 gravity = Engine.Physics.Gravity,
            to = Position + (Velocity + gravity * (seconds / 2)) * seconds;
        Velocity += gravity * seconds;
        if (to.Y >= 0)
            return to;
        return Position.Y <= 0 ? Position : Vector3.Lerp(Position, to, Position.Y / (Position.Y - to.Y)) with { Y = 0 };
    }

    protected void MoveTo(Vector3 position) => Position = position;

    /// <summary>Moves up to the first land or foreign hull on the way, and returns whether there was one.</summary>
    /// <param name="hull">Null for land.</param>
    protected bool Sweep(Vector3 to, out HullHit? hull)
    {
        bool isHit = Container.Queries.Sweep(Position, to, colliderRadius, OwnerId, out RayHit hit);
        hull = isHit && hit.Node.Get<ShipBodyForProjectileHit>() is { } zone ? new HullHit(zone, hit.Point, hit.Normal) : null;
        Position = isHit ? hit.Point : to;
        return isHit;
    }

    /// <summary>Lets the hull report the hit, and rewards the player for one on a living enemy.</summary>
    protected void Strike(in HullHit hit, BattleMedal? medal)
    {
        if (IsPlayers && hit.Ship is { isAlliance: false, isSunk: false })
            Container.PlayerHit.Raise(new PlayerHit(hit.Ship, medal));
        hit.Ship.Hull.ProcessHit(this, hit);
    }

    /// <summary>The explosion of a mine or depth charge: it strikes every ship within its radius but the owner's.</summary>
    protected void Blast(BattleMedal medal)
    {
        ExplodeInWater();
        foreach (HullHit hit in Container.Queries.ShipsWithin(Position, explosionRadius, OwnerId))
            Strike(hit, medal);
    }

    protected void ExplodeInWater()
    {
        if (Position.Y < DeepBlast)
            BattleEffects.Play(Effect.UnderwaterExplosion, Position);
        BattleEffects.Play(Effect.WaterExplosion, Position with { Y = 0.1f });
        Stop();
        Look.Active = false;
    }

    protected void Stop() => (exploding, Velocity) = (true, Vector3.Zero);

    /// <summary>
    /// The client that launched it destroys the object for everybody, or whoever runs the ship by then; a pooled one also goes back by
    /// itself on each client.
    /// </summary>
    protected virtual void Remove()
    {
        if (identity.isMine || Owner?.identity.isMine == true)
            identity.DestroySelf(batched: true);
        ReturnToPool();
        Node.Active = false;
    }

    protected void ReturnToPool()
    {
        if (Container.Pool.Return(Node))
            identity.Unregister();
    }

    private void OnNetworkBattleEnd()
    {
        // One that rests in the pool is known to nobody else.
        if (identity.isMine && (identity.destroyLocalObject || Node.Active))
            DestroySelf();
    }

    /// <summary>After a lost link the relay repeats the shells and mines that there are. Torpedoes that others have under way run on.</summary>
    private void OnNetworkJoinChannel()
    {
        if (identity.destroyLocalObject || identity.isMine && Node.Active)
            identity.DestroyLocally();
    }
}
