using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>On the water around the chosen tubes: their firing sectors, their fan, which grows as they load, and the lead on the lock.</summary>
public sealed class TorpedoRange : Component
{
    private const float SectorRadius = 10,
        FanStart = 1,
        TimeDistance = 4.2f;

    /// <summary>On the battle screen: the seconds until the tubes are loaded.</summary>
    public Numerals Time = null!;

    private WaterShapes _shapes = null!;

    /// <summary>The course on which a torpedo meets a target that holds hers; square across her path if she is too fast.</summary>
    public static float LeadYaw(Vector3 from, GameShip target, float speed)
    {
        float bearing = Angles.YawOf(target.Node.Position - from),
            across = Vector3.Dot(target.Body.Velocity, WaterShapes.Along(bearing + 90));
        return bearing + MathF.Asin(Math.Clamp(across / MathF.Max(speed, 1e-3f), -1, 1)) * Angles.ToDegrees;
    }

    protected override void OnCreated() => _shapes = Node.GetOrAdd<WaterShapes>();

    protected override void OnHidden() => Time.Show("");

    protected override void OnLateFrame()
    {
        _shapes.Begin();
        if (GameShip.playerShip is { isSunk: false } ship && ship.Node.Get<DDFireController>()?.CurrentTorpedoTurret is { } tubes)
            Draw(ship, tubes);
        _shapes.End();
    }

    private void Draw(GameShip ship, LSTurret tubes)
    {
        Node.Position = tubes.Node.Position with { Y = WaterShapes.Lift };
        float rest = Angles.YawOf(tubes.Node.Forward);
        DrawSector(tubes.MinTargetYawRotation, tubes.MaxTargetYawRotation);
        DrawSector(-tubes.MaxTargetYawRotation, -tubes.MinTargetYawRotation);

        float range = GameUtil.GetGameLengthByWorldLength(ship.torpedoRange),
            fan = Math.Max(tubes.WeaponsCount - 1, 1) + tubes.SectorRegionAngle,
            yaw = Angles.YawOf(tubes.BodyAxis.Forward),
            loaded = Math.Clamp(tubes.ReloadProgressValue, 0, 1);
        if (ship.Radar.lockTarget is { } target)
            _shapes.Lane(LeadYaw(Node.Position, target, tubes.ProjectileSpeed), fan, FanStart, range, MarkColors.Lead);
        if (!tubes.IsInTargetSector())
            _shapes.Ray(yaw, FanStart, range, MarkColors.OutOfSector);
        else if (loaded < 1)
            _shapes.Lane(yaw, fan, FanStart, float.Lerp(TimeDistance, range, loaded), MarkColors.Busy.WithAlpha(0.7f));
        else
            _shapes.Lane(yaw, fan, FanStart, range, MarkColors.Ready.WithAlpha(0.85f));
        ShowTime(tubes.RestReloadTime, Node.Position + WaterShapes.Along(yaw) * TimeDistance);

        // Tubes on a ship's side cannot be trained across her deck.
        void DrawSector(float from, float to) =>
            _shapes.Sector(
                Vector3.Zero,
                rest + MathF.Max(from, tubes.MinYawRotation),
                rest + MathF.Min(to, tubes.MaxYawRotation),
                SectorRadius,
                MarkColors.Sector
            );
    }

    private void ShowTime(float seconds, Vector3 at)
    {
        var point = HudPoint.Of(at);
        Time.Node.LocalPosition = new Vector3(point.Position, 0);
        if (seconds > 0 && point.IsInFront)
            Time.ShowNumber(seconds, "0.0", "miaoLab");
        else
            Time.Show("");
    }
}
