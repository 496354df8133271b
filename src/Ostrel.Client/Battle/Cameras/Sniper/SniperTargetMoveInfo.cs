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
            TimeLabel.Text = FormattableString.Invariant($"{seconds:0.00}s");
        if (kilometres != _shown.Kilometres)
            DistanceLabel.Text = FormattableString.Invariant($"{kilometres:0.0}km");
        _shown = (seconds, kilometres);
    }

    private static float TimeTo(GameShip ship, float distance) =>
        ship is { ShipType: GameShip.GameShipType.Submarine, torpedoVelocity: > 0 }
            ? distance / GameUtil.GetTorpedoMpsByKt(ship.torpedoVelocity)
            : Lead.FlightTime(ship, distance);
}
