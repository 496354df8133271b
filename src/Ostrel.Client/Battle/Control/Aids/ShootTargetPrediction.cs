/*
 * Each late frame tries to place the marker and the line from target to lead, and shows them only
 * if that succeeds and the aim aid is on. The lead point itself comes from the ship's
 * DDFireController, so a ship without one gets no marker.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>The lead marker: where a gun ship must aim to hit the locked target, joined to the target by a line.</summary>
public sealed class ShootTargetPrediction : Component
{
    public Node PlacementIcon = null!;
    public Widget LineSprite = null!;

    private bool _aimAuto;

    public void OnAimAutoChanged(int value) => _aimAuto = value == 1;

    /// <summary>
    /// Reads the setting again at each showing; in between, OnAimAutoChanged keeps it current.
    /// </summary>
    protected override void OnShown() => _aimAuto = PlayerSettings.SecondaryAim;

    protected override void OnStarted()
    {
        // In ranked battles against players a system switch must be open for the marker to stay.
        if (
            BattleManager.Mode == BattleManager.BattleMode.PVP
            && PVPBattleController.PVPMode == PVPBattleController.Mode.Ranking
            && !SwitchManager.Instance.IsSwitchOpen(SystemSwitchKey.ShootTargetPrediction)
        )
            Node.Active = false;
    }

    protected override void OnLateFrame() => Node.Need<Widget>().Alpha = _aimAuto && TryPlace() ? 1 : 0;

    private bool TryPlace()
    {
        if (
            GameShip.playerShip is not { isSunk: false, Radar: { IsTorpedoMode: false, lockTarget: { InSmoke: false } target } } ship
            || ship.Node.Get<DDFireController>() is not { } guns
        )
            return false;
        HudPoint lead = HudPoint.Of(guns.GetPredictionTargetPos()),
            from = HudPoint.Of(target.Node.Position);
        Vector2 way = lead.Position - from.Position;
        PlacementIcon.LocalPosition = new Vector3(lead.Position, 0);
        LineSprite.Node.LocalPosition = new Vector3(from.Position, 0);
        // The line starts at the target and is turned and stretched to the lead: a way of (30, 40)
        // gives a width of 50 at about 53 degrees.
        LineSprite.Node.LocalAngles = new Vector3(0, 0, MathF.Atan2(way.Y, way.X) * Angles.ToDegrees);
        LineSprite.Width = way.Length();
        // With either end behind the camera the line would mislead, so everything is hidden.
        return lead.IsInFront && from.IsInFront;
    }
}
