using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Where a submarine's torpedoes will run to, with the reload of the tubes that bear.</summary>
public sealed class SSCrosshair : Component
{
    public Node Crosshair = null!;
    public Sprite Foreground = null!;
    public Color ReadyColor,
        LoadingColor;

    private Vector3 _point;
    private bool _isVisible;

    /// <param name="progress">Of the reload, 0 to 1.</param>
    public void SetWorldPosition(Vector3 point, float progress, bool visible)
    {
        (_point, _isVisible) = (point, visible);
        (Foreground.Fill, Foreground.Color) = (progress, progress >= 1 ? ReadyColor : LoadingColor);
    }

    protected override void OnLateFrame()
    {
        var seen = HudPoint.Of(_point);
        Crosshair.Active = _isVisible && seen.IsInFront && GameShip.playerShip is { isSunk: false };
        Crosshair.Position = new Vector3(seen.Position, 0);
    }
}
