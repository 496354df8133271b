using Keel;

namespace Ostrel.Client.Battle;

/// <summary>
/// One weapon mount: a gun turret, torpedo launcher, depth-charge rack, mine layer or anti-aircraft gun. It turns towards its target,
/// fires when asked and reloads. It chooses no targets: fire control and robots call <see cref="SetTarget"/> and <see cref="Fire"/>.
/// </summary>
/// <remarks>
/// Except for secondary guns it sends <c>On_TurretFire</c>, <c>On_TurretReload</c> and <c>On_TurretReloaded</c> up to the ship, with
/// its node. Its node needs "[BodyAxis]/[CanonAxis]" and there a "[Weapon]" for each muzzle.
/// </remarks>
public sealed partial class LSTurret : ShipComponent
{
    /// <summary>The name of the node that follows the player's crosshair.</summary>
    public const string AimTargetName = "aimTarget";

    private Node _body = null!,
        _axis = null!;
    private Node[] _barrels = [];
    private Node? _target;
    private bool _mustTrack,
        _isLocked,
        _fireRequested;

    public enum Projectile_Type
    {
        Bullet = 0,
        Torpedo = 1,
        DepthCharge = 2,
        Mine = 3,
        AntiAircraft = 4,
    }

    public int WeaponsCount => _barrels.Length;

    /// <summary>The part that turns: its forward direction is where a torpedo fan goes.</summary>
    public Node BodyAxis => _body;

    /// <summary>Always true for a depth-charge rack.</summary>
    public bool IsTargetLocked() => ProjectileType == Projectile_Type.DepthCharge || _isLocked && _target.Exists();

    public Node? GetTarget() => _target.Exists() ? _target : null;

    /// <summary>Without a target the mount turns back to its rest.</summary>
    public void SetTarget(Node? target)
    {
        if (_target.Exists())
        {
            _target.SendUp("On_TurretUnLock", Node);
            Node.Send("On_TargetUnLock", _target);
        }
        bool turns = ProjectileType is Projectile_Type.Bullet or Projectile_Type.Torpedo or Projectile_Type.DepthCharge;
        // The lock was on the old target: firing on it before the next update would send the shot there.
        if (turns && target != _target && ProjectileType != Projectile_Type.DepthCharge)
            _isLocked = false;
        _target = target;
        if (!target.Exists())
            return;
        (_lastTargetPosition, _targetBody) = (target.Position, target.Get<Body>());
        _mustTrack |= turns;
        target.SendUp("On_TurretLock", Node);
        Node.Send("On_TargetLock", target);
    }

    /// <summary>
    /// Asks for a shot at the next update. The request waits for the lock and for a long reload, but is dropped between two shots.
    /// </summary>
    public void Fire() => _fireRequested = true;

    /// <summary>How far a shell flies over level ground.</summary>
    /// <param name="pitch">Elevation in degrees.</param>
    public static float CalculateMaxRange(float pitch, float speed) =>
        speed * speed * MathF.Sin(2 * pitch * Angles.ToRadians) / -Engine.Current.Physics.Gravity.Y;

    protected override void OnCreated()
    {
        _body = Node.Child("[BodyAxis]") ?? throw new InvalidOperationException($"{Node} has no [BodyAxis]");
        _axis = _body.Child("[CanonAxis]") ?? throw new InvalidOperationException($"{Node} has no [CanonAxis]");
        _barrels = [.. _axis.Children.Where(static child => child.Name == "[Weapon]").OrderBy(static barrel => barrel.LocalPosition.X)];
        _shotAt = Now;
        AmmunitionCount = DefaultAmmunitionCount;
        _mustTrack = ProjectileType == Projectile_Type.DepthCharge;
        _isLocked = ProjectileType is Projectile_Type.DepthCharge or Projectile_Type.Mine or Projectile_Type.AntiAircraft;
        TargetPhysic &= Ship.IsLocalPlayer;
    }

    protected override void OnStep()
    {
        if (!TargetPhysic)
            return;
        _previousAngles = _angles;
        ShowAngles(_angles);
        TurretUpdate();
    }

    protected override void OnFrame()
    {
        if (TargetPhysic)
            ShowAnglesBetweenSteps();
        else
            TurretUpdate();
    }

    private void TurretUpdate()
    {
        if (_mustTrack)
            TrackTarget(Engine.Time.Delta);
        if (_fireRequested && _isLocked && !_isReloading)
        {
            _fireRequested = false;
            RealFire();
        }
        if (_isReloading && Now - _reloadAt >= ReloadTime)
            Reload();
    }

    private void Report([NameOf("method")] string message)
    {
        if (!IsSecondary)
            Node.SendUp(message, Node);
    }

    /// <summary>Lets the weapon panel show the new values.</summary>
    private void OnShipPropertyChanged() => Node.SendUp("On_TurretFire", Node);

    private void OnShipSink() => Enabled = false;
}
