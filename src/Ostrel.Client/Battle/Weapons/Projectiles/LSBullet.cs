using System.Numerics;
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <summary>A gun's shell. After its flight its tracer fades, and it waits in the <see cref="BulletDepot"/> for the next shot.</summary>
public sealed class LSBullet : LSProjectile
{
    /// <summary>Degrees from the normal at which a shell glances off, and within which a face counts as a deck.</summary>
    private const float RicochetAngle = 60,
        DeckAngle = 10;

    private Trail? _head,
        _tail;
    private Node _tracer = null!;
    private float _size = 1;

    /// <summary>Relative to what the calibre gives.</summary>
    public float TracerWidth = 1;

    public bool HE { get; private set; }

    public bool IsSecondary { get; private set; }

    internal bool IsParked { get; set; }

    /// <summary>Degrees between a shell's way and the normal of the face it strikes: 0 is square on. A deck always counts as 0.</summary>
    public static float ImpactAngle(Vector3 direction, Vector3 normal) =>
        Angles.Between(normal, Vector3.UnitY) is < DeckAngle or > 180 - DeckAngle ? 0 : Angles.Between(-normal, direction) % 90;

    public void ReactiveToLaunch(Vector3 position, Quaternion rotation, Vector3 velocity)
    {
        Restart(position, rotation, velocity);
        SetBulletColor();
    }

    internal override void Launch(in SyncLaunchData_t launch)
    {
        (HE, IsSecondary) = (launch.isHE, launch.isSecondary);
        base.Launch(launch);
        if ((IsSecondary ? Owner?.Weapons.SecondaryGuns : Owner?.Weapons.MainGuns) is [var gun, ..])
            _size = BattleEffects.SizeOf(gun.Calibre);
        _tracer.LocalScale = new Vector3(_size * TracerWidth);
        SetBulletColor();
    }

    internal override void Describe(in HullHit hit, UnderAttackPacket report)
    {
        report.AttackType =
            IsSecondary ? BattleAttackType.vice_gun
            : HE ? BattleAttackType.he_gun
            : BattleAttackType.ap_gun;
        report.Data.Add(ImpactAngle(Velocity, hit.Normal));
        report.Data.Add(hit.Ship.Hull.NearestFirePoint(hit.Point));
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _tracer = BattleEffects.Attach(Effect.Tracer, Look);
        (_head, _tail) = (_tracer.Child("head")?.Get<Trail>(), _tracer.Child("tail")?.Get<Trail>());
    }

    /// <summary>The id is assigned after the creation.</summary>
    protected override void OnStarted() => Container.CacheBullet((int)identity.uid, this);

    protected override void OnDestroyed() => Container.RemvoeCachedBullet((int)identity.uid, this);

    protected override void Fly(float seconds)
    {
        if (Position.Y < 0)
        {
            // Made ahead for the depot, or fired under water.
            Remove();
        }
        else if (Sweep(Fall(seconds), out HullHit? hull))
        {
            if (hull is { } hit)
                HitShip(hit);
            End(Effect.Hit);
        }
        else if (Position.Y <= 0)
            End(Effect.Splash);
        else if (Age > LifeTime)
            End(Effect.AirBurst);
    }

    protected override void Remove()
    {
        Node.Active = false;
        // Any client may be given a robot next, but a player's shells are fired only by whoever drives that ship.
        if (OwnerId < 1 || Owner?.identity.isMine == true)
            Container.Depot.RecoverBulletToDepot(this);
    }

    private void HitShip(in HullHit hit)
    {
        if (IsPlayers && ImpactAngle(Velocity, hit.Normal) >= RicochetAngle)
            hit.Ship.Node.SendDown("PlayJumpBombAnimation", hit.Point);
        Strike(hit, BattleManager.Mode == BattleManager.BattleMode.PVP ? null : BattleMedal.BulletHitEnemy);
    }

    private void End(Effect effect)
    {
        BattleEffects.Play(effect, Position, _size);
        Stop();
    }

    private void SetBulletColor()
    {
        (Color head, Color tail) = TracerColors.Of(Owner?.GetPatternMaterial(), isBoosted: !IsSecondary && Owner?.IsDamageUp() == true);
        _head?.Material.Color = head;
        _tail?.Material.Color = tail;
    }
}
