using System.Globalization;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>How far away the aimed point is, and how long a shell takes to it; for a submarine, a torpedo.</summary>
public sealed class SniperTargetMoveInfo : Component
{
    /// <summary>Often enough to follow the mouse, and seldom enough to be read.</summary>
    private const double RefreshSeconds = 0.1;

    public Label TimeLabel = null!,
        DistanceLabel = null!;

    private double _refreshAt;
    private (float Seconds, float Kilometres) _shown = (-1, -1);

    protected override void OnLateFrame()
    {
        if (Engine.Time.RealNow < _refreshAt || GameShip.playerShip is not { } ship)
            return;
        _refreshAt = Engine.Time.RealNow + RefreshSeconds;
        float distance = ship.Radar.AimDistance,
            seconds = MathF.Round(TimeTo(ship, distance), 2),
            kilometres = MathF.Round(GameUtil.GetWorldLengthByGameLength(distance), 1);
        if (seconds != _shown.Seconds)
            TimeLabel.Text = Localized.Text("miaoLab", seconds.ToString("0.00", CultureInfo.InvariantCulture));
        if (kilometres != _shown.Kilometres)
            DistanceLabel.Text = Localized.Text("sniper_km", kilometres.ToString("0.0", CultureInfo.InvariantCulture));
        _shown = (seconds, kilometres);
    }

    private static float TimeTo(GameShip ship, float distance) =>
        ship is { ShipType: GameShip.GameShipType.Submarine, torpedoVelocity: > 0 }
            ? distance / GameUtil.GetTorpedoMpsByKt(ship.torpedoVelocity)
            : Lead.FlightTime(ship, distance);
}
