/*
 * Creates the screen marks of one squadron, keeps them in step with it and removes them at its
 * end. OnCreated finds the GamePlane on the same node and subscribes to its visibility, state and
 * durability. The warning is checked in each frame instead, since it also depends on the radar,
 * the own ship and the camera.
 */
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>What the battle screen shows of a squadron: its title and map icon, the way of the player's own, and a warning of an enemy's.</summary>
public sealed class PlaneHud : Component
{
    private GamePlane _plane = null!;
    private PlaneHudTitle? _title;
    private Node? _guideLine,
        _mapIcon,
        _warningMark;

    /// <summary>
    /// A maximum below 1 counts as 1, which avoids a division by zero.
    /// </summary>
    public void RefreshBlood() => _title?.UpdateBlood(_plane.Data.TeamDurability / MathF.Max(_plane.Data.MaxTeamDurability, 1));

    protected override void OnCreated() => CreateTitle();

    protected override void OnFrame() => CheckToShowWarning();

    protected override void OnDestroyed()
    {
        // These marks were made on the HUD and the map, not under the plane's node, so they have
        // to be destroyed one by one.
        _mapIcon?.Destroy();
        _title?.Node.Destroy();
        _guideLine?.Destroy();
        _warningMark?.Destroy();
    }

    private void CreateTitle()
    {
        _plane = Node.Need<GamePlane>();
        if (GameScene.Instance?.HUDRoot is not { } root)
            return;
        PlaneHudTitle title = _title = PlaneHudTitle.Show(root);
        title.SetTarget(Node);
        title.Init(_plane.PlaneType, _plane.Data.TeamPlanes, _plane.Carrier.isAlliance);
        _plane.VisibleChanged.Add(Show);
        _plane.StateChanged.Add(plane => title.SetIconEmpty(plane.AmmunitionExhausted));
        _plane.DurabilityChanged.Add(RefreshBlood);
        if (_plane.Carrier.IsLocalPlayer)
            _guideLine = PlaneGuideLine.Create(_plane, root).Node;
    }

    private void CheckToShowWarning()
    {
        bool warns =
            _plane is { Carrier.isAlliance: false, Lighten: true }
            && GameShip.playerShip is { isSunk: false } own
            && own.Radar.IsScanPlanesContainsPlane(_plane)
            && GameCameraController.Instance is { IsCarrierView: false };
        // Made at the first warning and then only switched on and off.
        if (warns && _warningMark is null)
        {
            _warningMark = BattleInfoManager.Instance?.CreatePlaneWarningIconMark();
            _warningMark?.Need<BearingArrow>().Source = Node;
        }
        _warningMark?.Active = warns;
    }

    private void Show(bool visible)
    {
        _title?.Visible = visible;
        // Made at the first change of visibility, even to hidden, under a name such as
        // "TorpedoPlaneEnemy".
        _mapIcon ??= BattleMap.Instance?.Add($"{_plane.PlaneType}Plane{(_plane.Carrier.isAlliance ? "Alliance" : "Enemy")}", Node).Node;
        _mapIcon?.Active = visible;
    }
}
