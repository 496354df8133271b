using System.Numerics;
using Hawser;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>
/// Tells the other clients how far the ship's weapons have reloaded and what is left in their magazines. Whoever runs her next goes on
/// from there, also a player who has restarted his game.
/// </summary>
public sealed class RemoteReload : ShipComponent
{
    private const byte RecordsCall = 116;

    /// <summary>Secondary and anti-aircraft guns are ready again before anybody could take over.</summary>
    private LSTurret[] _mounts = [];
    private Vector4[] _records = [];
    private bool _hasNews;

    protected override void OnCreated()
    {
        _mounts =
        [
            .. Ship.Weapons.Mounts.Where(static mount =>
                !mount.IsSecondary && mount.ProjectileType != LSTurret.Projectile_Type.AntiAircraft
            ),
        ];
        _records = new Vector4[_mounts.Length];
        identity.On<object[], long>(RecordsCall, SyncRecords);
    }

    protected override void OnLateFrame()
    {
        if (!_hasNews)
            return;
        _hasNews = false;
        if (!identity.isMine || !HWManager.isConnected)
            return;
        for (int i = 0; i < _mounts.Length; i++)
            _records[i] = _mounts[i].Record;
        identity.SendBatched(RecordsCall, Target.OthersSaved, _records, OnlineManager.ServerNowTimestamp);
    }

    private void SyncRecords(object[] records, long timestamp)
    {
        if (identity.isMine)
            return;
        float age = MathF.Max((OnlineManager.ServerNowTimestamp - timestamp) / 1000f, 0);
        Ship.WhenLoaded(() =>
        {
            foreach (Vector4 record in records.OfType<Vector4>())
                if (Ship.Weapons.Mounts.ElementAtOrDefault((int)record.X) is { } mount)
                {
                    mount.Resume(record, age);
                    // Only the player's own ship has a weapon panel, which shows what is left.
                    if (Ship.IsLocalPlayer)
                        mount.Node.SendUp("On_TurretFire", mount.Node);
                }
        });
    }

    private void On_TurretFire(Node turret) => _hasNews = true;

    private void On_TurretReload(Node turret) => _hasNews = true;

    private void On_TurretReloaded(Node turret) => _hasNews = true;
}
