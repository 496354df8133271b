/*
 * Shows the player's gun aim: a centre mark, and one GunMarker spawned for each main turret.
 * SetData binds the markers to a ship; OnLateFrame calls it by itself once a player ship exists.
 * Two observed topics keep the weapon mode and the telescope flag, from which each late frame
 * decides what is visible.
 */
using Keel;
using AttackMode = Ostrel.Client.Battle.DDControlPanel.AttackMode;

namespace Ostrel.Client.Battle;

/// <summary>The middle of the screen, and a marker for each main turret of the player's ship while the guns are the chosen weapon.</summary>
public sealed class GunCrosshair : Component
{
    public Template GunCrosshairProto = null!;

    /// <summary>The telescope has a reticle of its own.</summary>
    public Node Centre = null!;

    private readonly List<GunMarker> _markers = [];
    private GameShip? _ship;
    private AttackMode _mode = AttackMode.B_Fire;
    private bool _isSniper;

    public void SetData(GameShip ship)
    {
        foreach (GunMarker marker in _markers)
            marker.Node.Destroy();
        _markers.Clear();
        _ship = ship;
        // A carrier is remembered but gets no markers, so the loops over them do nothing for her.
        if (ship.ShipType == GameShip.GameShipType.Carrier)
            return;
        foreach (LSTurret turret in ship.Weapons.MainGuns)
        {
            GunMarker marker = GunCrosshairProto.Spawn(Node).Need<GunMarker>();
            _markers.Add(marker);
            // Counted after the add, so numbers start at 1.
            marker.Bind(turret, number: _markers.Count);
        }
    }

    protected override void OnCreated()
    {
        this.Observe(DDControlPanel.On_AttackModeChange, mode => _mode = mode);
        this.Observe(SniperTopics.ModeChanged, args => _isSniper = (bool)args[0]!);
    }

    protected override void OnLateFrame()
    {
        if (_ship is null && GameShip.playerShip is { } own)
            SetData(own);
        bool isAfloat = _ship is { isSunk: false, IsDestroyed: false };
        Centre.Active = isAfloat && !_isSniper && _mode != AttackMode.B_Depthcharge;
        for (int i = 0; i < _markers.Count; i++)
        {
            _markers[i].Refresh(isWanted: isAfloat && _mode == AttackMode.B_Fire, isInTelescope: _isSniper);
            // Only earlier markers are compared, and they are already settled for this frame, so
            // of two overlapping numbers the lower one stays.
            for (int earlier = 0; earlier < i; earlier++)
                _markers[i].ClearNumberOf(_markers[earlier]);
        }
    }
}
