using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Keeps the aim point under the middle of the screen, and chooses the enemy to lock after each scan of the radar.</summary>
/// <remarks>It sends <c>OnTargetCreated(Node)</c>, <c>OnTargetLocked(GameShip)</c> and <c>OnTargetLost</c> to the ship.</remarks>
public sealed class PlayerAim() : ShipControl(ShipDriver.Player)
{
    private const float GunLockAngle = 30,
        TorpedoLockAngle = 60,
        SniperNarrowing = 4;

    /// <summary>Another ship takes the lock only when she is this many degrees nearer to the middle, and not twice within the time.</summary>
    private const float AngleBias = 1,
        MinRelockTime = 1;

    /// <summary>The lock holds while the telescope swings onto its ship, through angles that would lose it.</summary>
    private const float SwingSeconds = 0.25f;

    private uint _enemiesAndLand,
        _enemiesAndSea;
    private bool _isSniper,
        _isAnnounced;
    private double _relockAt,
        _holdUntil;
    private GameShip? _locked;

    private ShipRadar Radar => Ship.Radar;

    private float LockAngle => (Radar.IsTorpedoMode ? TorpedoLockAngle : GunLockAngle) / (_isSniper ? SniperNarrowing : 1);

    private float AimRange =>
        GameUtil.GetGameLengthByWorldLength(
            Ship.ShipType == GameShip.GameShipType.Carrier ? Ship.viceGunMaxRange
            : Ship.ShipType == GameShip.GameShipType.Submarine || Radar.IsTorpedoMode ? Ship.torpedoRange
            : Ship.gunMaxRange
        );

    protected override void OnCreated()
    {
        _enemiesAndLand = Engine.Layers.Mask("EnemyShip", "Terrain", "rock");
        _enemiesAndSea = Engine.Layers.Mask("EnemyShip", "Water");
        if (!Ship.IsLocalPlayer)
            return;
        Radar.Scanned.Add(UpdateLock);
        this.Observe(DDControlPanel.On_AttackModeChange, On_AttackModeChange);
        this.Observe(SniperTopics.ModeChanged, args => (_isSniper, _holdUntil) = ((bool)args[0]!, Engine.Time.Now + SwingSeconds));
    }

    protected override void OnLateFrame()
    {
        if (Engine.Graphics.MainCamera is not { Node: var eye })
            return;
        Radar.aimTarget ??= new Node(LSTurret.AimTargetName);
        Vector3 from = eye.Position,
            forward = eye.Forward;
        // The range counts from the ship, and the camera stands behind her.
        float reach = AimRange + Vector3.Dot(Node.Position - from, forward);
        // With a lock the aim passes through land, so that shells can be lobbed over an island.
        uint layers = Radar.lockTarget is null ? _enemiesAndSea | _enemiesAndLand : _enemiesAndSea;
        Radar.AimDistance = Engine.Physics.Raycast(from, forward, out RayHit hit, reach, layers) ? hit.Distance : reach;
        Radar.aimTarget.Position = from + forward * Radar.AimDistance;
        if (_isAnnounced)
            return;
        _isAnnounced = true;
        Node.Send("OnTargetCreated", Radar.aimTarget);
    }

    protected override void OnHidden()
    {
        _isAnnounced = false;
        Radar.ScanTargets.Clear();
        if (!IsDestroyed)
            Lock(null);
    }

    /// <summary>A ship that goes in the frame of her spawning has neither started nor an aim point.</summary>
    protected override void OnDestroyed()
    {
        if (Ship.IsLoaded)
            Radar.aimTarget?.Destroy();
    }

    private static float AngleTo(GameShip target, Node eye) => Angles.Between(eye.Forward, target.Node.Position - eye.Position);

    private void On_AttackModeChange(DDControlPanel.AttackMode mode)
    {
        Radar.IsTorpedoMode = mode == DDControlPanel.AttackMode.B_Torpedo;
        UpdateLock();
    }

    private void UpdateLock()
    {
        if (!IsShown || !_isAnnounced || Engine.Graphics.MainCamera is not { Node: var eye })
            return;
        Radar.ScanTargets.Clear();
        float range = AimRange;
        foreach (GameShip other in Ship.Battle.GetAllShips())
            if (
                other.IsAlive()
                && other.Lighten
                && other.IsEnemyOf(Ship)
                && (!other.IsDeep || Ship.ShipType == GameShip.GameShipType.Submarine)
                && Vector3.Distance(Node.Position, other.Node.Position) <= range
                && Radar.CanSee(eye.Position, other)
            )
                Radar.ScanTargets.Add(other);
        Lock(Choose(eye));
    }

    private GameShip? Choose(Node eye)
    {
        GameCameraController? rig = GameCameraController.Instance;
        GameShip? current = _locked is not null && Radar.ScanTargets.Contains(_locked) ? _locked : null;
        if (current is not null && rig is { StayLocking: true } && AngleTo(current, eye) < LockAngle)
            return current;
        if (current is not null && _isSniper && Engine.Time.Now < _holdUntil)
            return current;
        if (UnderCrosshair(eye, isLevel: rig?.IsAutoAim() == true) is { } aimedAt)
            return aimedAt;

        GameShip? nearest = null;
        float nearestAngle = LockAngle;
        foreach (GameShip candidate in Radar.ScanTargets)
            if (AngleTo(candidate, eye) is var angle && angle <= nearestAngle)
                (nearest, nearestAngle) = (candidate, angle);
        if (nearest is null)
            _relockAt = 0;
        if (nearest is null || current is null || current == nearest)
            return nearest;
        if (Engine.Time.Now < _relockAt || nearestAngle > AngleTo(current, eye) - AngleBias)
            return current;
        _relockAt = Engine.Time.Now + MinRelockTime;
        return nearest;
    }

    /// <param name="isLevel">Looks along the water from the ship, where the camera's own ray would pass over every hull.</param>
    private GameShip? UnderCrosshair(Node eye, bool isLevel)
    {
        (Vector3 from, Vector3 direction) = isLevel
            ? (Node.Position, Vector3.Normalize(eye.Forward with { Y = 0 }))
            : (eye.Position, eye.Forward);
        return
            Engine.Physics.Raycast(from, direction, out RayHit hit, AimRange, _enemiesAndLand)
            && hit.Node.GetAbove<GameShip>() is { } ship
            && Radar.ScanTargets.Contains(ship)
            ? ship
            : null;
    }

    private void Lock(GameShip? target)
    {
        if (target == _locked)
            return;
        Radar.lockTarget = _locked = target;
        if (target is null)
            Node.Send("OnTargetLost");
        else
            Node.Send("OnTargetLocked", target);
        Ship.Battle.LockShip(target);
    }
}
