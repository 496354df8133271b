using System.Numerics;
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <summary>A circle around the player's ship on the mini-map. It fades in and out, and is gone once she has sunk.</summary>
public abstract class OwnShipOverlay : Component
{
    private float? _fullAlpha;

    /// <summary>In scene units.</summary>
    protected virtual float RadiusOf(GameShip ship) => ship.WeaponRange;

    protected virtual bool ShowsFor(GameShip ship) => true;

    protected override void OnFrame()
    {
        Widget widget = Node.Need<Widget>();
        if (_fullAlpha is null)
            (_fullAlpha, widget.Alpha) = (widget.Alpha, 0);
        float change = -Engine.Time.Delta;
        if (GameShip.playerShip is { isSunk: false } ship && ShowsFor(ship))
        {
            MapIcon icon = Node.Need<MapIcon>();
            (icon.Place, icon.Radius, change) = (ship.Node.Position, RadiusOf(ship), -change);
        }
        widget.Alpha = Math.Clamp(widget.Alpha + change, 0, _fullAlpha.Value);
    }
}

/// <summary>How far the guns reach, or a submarine's torpedoes.</summary>
public sealed class WeaponRangeInMiniMap : OwnShipOverlay;

/// <summary>How far the ship sees: by radar, or by sonar when she is deep.</summary>
public sealed class ScanRangeInMiniMap : OwnShipOverlay
{
    protected override float RadiusOf(GameShip ship) =>
        GameUtil.GetGameLengthByWorldLength(ship.IsDeep ? ship.sonarScanRange : ship.radarScanRange);
}

/// <summary>Turns with the camera: a cone as long as the weapon range.</summary>
public class GameShipViewInMiniMapController : OwnShipOverlay
{
    protected override void OnLateFrame()
    {
        if (Engine.Graphics.MainCamera?.Node.Right is { } right)
            Node.LocalAngles = new Vector3(0, 0, MathF.Atan2(right.Z, right.X) * Angles.ToDegrees);
    }
}

/// <summary>The line along which the camera looks, reaching beyond what the ship can see.</summary>
public sealed class GameShipLineViewInMiniMapController : GameShipViewInMiniMapController
{
    private const float Beyond = 120;

    protected override float RadiusOf(GameShip ship) => GameUtil.GetGameLengthByWorldLength(ship.radarScanRange) + Beyond;
}

/// <summary>Sweeps while the ship's radar reaches farther than usual.</summary>
public sealed class GameShipRadarScanRangeInMiniMap : OwnShipOverlay
{
    protected override bool ShowsFor(GameShip ship) => ship.CountStatus(BuffStatus.buff_change_ship_property_27) > 0;
}

/// <summary>Sweeps while the ship's sonar reaches farther than usual.</summary>
public sealed class GameShipSonarScanRangeInMiniMap : OwnShipOverlay
{
    protected override bool ShowsFor(GameShip ship) => ship.CountStatus(BuffStatus.buff_change_ship_property_28) > 0;
}
