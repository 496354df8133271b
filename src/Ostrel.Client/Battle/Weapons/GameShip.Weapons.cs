using Keel;

namespace Ostrel.Client.Battle;

public sealed partial class GameShip
{
    private bool _isBodyHidden;

    public ShipWeapons Weapons => field ??= Node.Need<ShipWeapons>();

    /// <summary>All weapon mounts from bow to stern. Do not change the list.</summary>
    public List<LSTurret> Mounts => Weapons.Mounts;

    /// <summary>Turns her guns to a networked object on the other clients.</summary>
    /// <param name="targetId"><see cref="RemoteAim.AimPointId"/> stands for the aim point.</param>
    public void SendSyncLockTarget(uint targetId) => Node.Need<RemoteAim>().SendLock(targetId);

    public void SendSyncRemoteAimTargetPosition(System.Numerics.Vector3 point) => Node.Need<RemoteAim>().SendPoint(point);

    /// <summary>The sniper view hides the player's own ship, so that she is not in the way.</summary>
    public void SetShipBodyMeshVisible(bool isVisible)
    {
        _isBodyHidden = !isVisible;
        OnShipVisible(Visible);
    }

    // A wreck is no secret: her explosion shows anyway, and would hang over empty water.
    private void OnShipVisible(bool isVisible) => View.IsHidden = _isBodyHidden || !(isVisible || isSunk);

    private void OnShipSink() => OnShipVisible(Visible);
}
