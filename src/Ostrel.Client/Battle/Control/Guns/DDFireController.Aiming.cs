/*
 * Decides what each weapon points at and sends the aim to the other clients. Changes of lock,
 * auto-aim or telescope all lead to AimGuns, which gives the main guns either the locked ship or
 * the free aim point. SyncAimPoint runs each frame and sends the position of that point while the
 * others need it. The telescope flag is shared by all of these and by the salvo code.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <remarks>What the mounts point at, here and on the other clients.</remarks>
public sealed partial class DDFireController
{
    private const float SniperSpread = 0.8f,
        OpenSpread = 1.2f;
    private const double SyncSeconds = 2;

    private bool _isSniper;
    private double _nextSync;
    private Vector3 _syncedPoint;

    /// <summary>Where shells fired now meet the locked target; zero without a lock.</summary>
    public Vector3 GetPredictionTargetPos() => Ship.Radar.lockTarget is { } target ? Lead.PointFor(Ship, target) : Vector3.Zero;

    private void OnTargetCreated(Node aimPoint)
    {
        // The guns, tubes and racks start on the free aim point without prediction; secondary guns
        // and anti-aircraft mounts are left out, as the former choose targets in SecondaryBattery.
        foreach (LSTurret mount in Ship.Mounts)
        {
            if (mount.IsSecondary || mount.ProjectileType == LSTurret.Projectile_Type.AntiAircraft)
                continue;
            mount.EnablePrediction = false;
            mount.SetTarget(aimPoint);
        }
    }

    private void OnTargetLocked(GameShip target) => AimGuns(target);

    private void OnTargetLost() => AimGuns(null);

    /// <summary>
    /// The value is not needed, because AimGuns reads the setting itself.
    /// </summary>
    private void OnAutoAimChanged(int value) => AimGuns(Ship.Radar.lockTarget);

    private void OnDepthTargetChanged(GameShip? target)
    {
        if (!IsShown)
            return;
        foreach (LSTurret rack in Weapons.DepthChargeRacks)
            rack.SetTarget(target?.Node);
    }

    private void OnSinperModeChange(bool isOpen)
    {
        _isSniper = isOpen;
        Spread(isOpen ? SniperSpread : OpenSpread);
        AimGuns(Ship.Radar.lockTarget);
    }

    /// <summary>The guns have just got the ship's new values, without the telescope's advantage.</summary>
    private void OnShipPropertyChanged()
    {
        if (_isSniper)
            Spread(SniperSpread);
    }

    private void Spread(float factor)
    {
        // Starts from the ship's accuracy and not from the gun's present one, so repeated calls do
        // not add up: 10 becomes 8 in the telescope and 12 after it closes.
        foreach (LSTurret gun in Weapons.MainGuns)
            gun.Accuracy = Weapons.GunAccuracy * factor;
    }

    /// <summary>With auto-aim the guns lead the locked ship by themselves; in the telescope they always follow the crosshair.</summary>
    private void AimGuns(GameShip? locked)
    {
        if (!IsShown)
            return;
        bool followsLock = locked is not null && !_isSniper && (PlayerSettings.AutoAim || GameScene.IsInBattleTutorial());
        Node? target = followsLock ? locked!.Node : Ship.Radar.aimTarget;
        foreach (LSTurret gun in Weapons.MainGuns)
        {
            gun.EnablePrediction = followsLock;
            // Sets a target only when it differs, as this runs on events that often leave it
            // unchanged.
            if (gun.GetTarget() != target)
                gun.SetTarget(target);
        }
        Ship.SendSyncLockTarget(locked is null || _isSniper ? RemoteAim.AimPointId : GameUtil.GetTargetID(locked.Node));
    }

    private void SyncAimPoint()
    {
        if (Engine.Time.Now < _nextSync)
            return;
        // Moved on before the distance test, so a point at rest is looked at again only two
        // seconds later. Small moves still add up, since the distance counts from the last point
        // sent: two steps of 0.6 in one direction pass the limit of 1.
        _nextSync = Engine.Time.Now + SyncSeconds;
        if (
            (_isSniper || Ship.Radar.lockTarget is null)
            && Ship.Radar.aimTarget is { } aim
            && Vector3.Distance(aim.Position, _syncedPoint) > 1
        )
            Ship.SendSyncRemoteAimTargetPosition(_syncedPoint = aim.Position);
    }
}
