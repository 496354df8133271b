/*
 * Brings the mount round to its target and decides when it is locked. While _mustTrack is set,
 * TurretUpdate calls TrackTarget, which takes a led point, turns it into angles in the mount's
 * frame, moves _angles towards them at limited speed and sets _isLocked, for which a requested
 * shot waits. _angles holds the simulated pose, and _previousAngles the one before the current
 * step, so that frames can draw between the two. Anti-aircraft guns skip this path: FireBarrels
 * has PredictPlanePosition point them just before they fire.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <remarks>Turning and elevating. Angles are relative to the mount's rest; elevation is positive upwards.</remarks>
public sealed partial class LSTurret
{
    private const float RestPointDistance = 10,
        Submerged = -0.5f;

    /// <summary>A rack turns only to a target within so many blast radii.</summary>
    private const float RackReach = 5;

    /// <summary>
    /// _shownAngles is what the nodes were last given. It lets ShowAngles skip unchanged rotations,
    /// so the two nodes must be turned only through there.
    /// </summary>
    private Aim _angles,
        _previousAngles,
        _shownAngles;
    private Vector3 _lastTargetPosition;
    private Body? _targetBody;

    public float Yaw => _angles.Yaw;

    public float Elevation => _angles.Elevation;

    /// <summary>Where the mount aims, with the lead.</summary>
    public Vector3 TargetPosition { get; private set; }

    /// <summary>How far the mount is turned from the beam.</summary>
    public float AngleToTarget => MathF.Abs(MathF.Abs(Yaw) - 90);

    public bool IsRightSide => Yaw > 0;

    private bool TurnsFullCircle => MinYawRotation <= -180 && MaxYawRotation >= 180;

    /// <summary>
    /// The absolute yaw mirrors the sector: with limits of 30 and 150, a yaw of -90 passes and one
    /// of 10 does not.
    /// </summary>
    public bool IsInTargetSector() => !EnableTargetSector || MathF.Abs(Yaw) > MinTargetYawRotation && MathF.Abs(Yaw) < MaxTargetYawRotation;

    /// <summary>Whether the mount could turn to a ship; never to a submerged one.</summary>
    public bool IsTargetInYawSector(GameShip? ship)
    {
        if (!ship.Exists() || ship.Node.Position.Y < Submerged)
            return false;
        float yaw = GameUtil.SignedAngle(Node.Forward, (ship.Node.Position - Node.Position) with { Y = 0 });
        return yaw > MinYawRotation && yaw < MaxYawRotation;
    }

    /// <summary>Whether the barrels could point straight at a point.</summary>
    public bool TargetInRange(Vector3 point, out float sqrDistance, out float yaw)
    {
        // "with" binds tighter than the minus: the way starts on the mount's own upright, at the
        // height of the barrel axis.
        Vector3 way = point - Node.Position with { Y = _axis.Position.Y };
        Aim aim = AimAlong(way);
        (sqrDistance, yaw) = (way.LengthSquared(), aim.Yaw);
        return CanTurnTo(yaw) && aim.Elevation >= MinPitchRotation && aim.Elevation <= MaxPitchRotation;
    }

    /// <summary>
    /// A rack whose target is too far keeps its angles. The test for seconds also protects Lead,
    /// which divides by them.
    /// </summary>
    private void TrackTarget(float seconds)
    {
        Node? target = GetTarget();
        bool isRack = ProjectileType == Projectile_Type.DepthCharge;
        if (seconds <= 0 || isRack && target is not null && !IsInRackReach(target))
            return;

        // The default aim is the rest, so a mount without a target turns back to 0, 0.
        Aim wanted = default;
        TargetPosition = target is null ? _axis.Position + Node.Forward * RestPointDistance : Lead(target, seconds);
        if (target is not null)
            wanted = AimAlong(DirectionTo(TargetPosition));

        float yawError = Turn(wanted.Yaw, seconds),
            pitchError = 0;
        // Only guns elevate. A yaw beyond the limits must rule out a lock by itself: with a limit
        // of 90, a wanted yaw of 91 and a tolerance of 2, the yaw error of 1 alone would pass.
        if (ProjectileType == Projectile_Type.Bullet)
            pitchError = CanTurnTo(wanted.Yaw) ? Elevate(wanted.Elevation, seconds) : float.MaxValue;
        ShowAngles(_angles);

        bool isOnTarget = MathF.Max(yawError, pitchError) < TargetingTolerance;
        _isLocked = isRack || isOnTarget && target is not null && IsInTargetSector();
        // The exact comparison works because Turn and Elevate land on the wanted value itself in
        // their last step. SetTarget starts the tracking again.
        if (target is null && _angles == default)
            _mustTrack = false;
    }

    private bool IsInRackReach(Node target) =>
        target.Name != AimTargetName
        && Vector3.Distance(target.Position, Node.Position)
            <= RackReach * GameUtil.GetDepthChargeGameRadiusByWorld(Ship.depthExplosionRadius);

    /// <summary>
    /// Without a body the velocity comes from the last two positions, so the position is stored
    /// even when no lead is wanted. The flight time is taken once, from the present distance: at
    /// 100 units, a speed of 50 and a factor of 1, a target moving at 3 is led by 6.
    /// </summary>
    private Vector3 Lead(Node target, float seconds)
    {
        Vector3 position = target.Position;
        Vector3 velocity = _targetBody.Exists() ? _targetBody.Velocity with { Y = 0 } : (position - _lastTargetPosition) / seconds;
        _lastTargetPosition = position;
        if (!EnablePrediction || ProjectileSpeed == 0)
            return position;
        return position + velocity * (Vector3.Distance(Node.Position, position) / ProjectileSpeed * PredictionFactor);
    }

    /// <summary>The arc is solved in the world and from the muzzle: solved on the deck, a heel of 3 degrees misses by a ship's length.</summary>
    private Vector3 DirectionTo(Vector3 point)
    {
        if (ProjectileType != Projectile_Type.Bullet)
            return point - Node.Position;
        Vector3 pivot = Node.WorldPose.ToOutside(Vector3.UnitY * _axis.LocalPosition.Y),
            way = point - pivot;
        if (!EnableGravity)
            return way;
        // Ballistics takes gravity as a positive number, while the engine's points down the Y
        // axis.
        float gravity = -Engine.Physics.Gravity.Y,
            trunnion = _axis.LocalPosition.Z,
            barrel = _barrels[0].LocalPosition.Z;
        Vector3 rough = Ballistics.Direction(way, ProjectileSpeed, gravity),
            level = way with { Y = 0 };
        // Close in, the offset of the muzzle is large against the way and would swing the second
        // solution. With a trunnion at 0.5 and a barrel of 1.5 the first one is kept below 4
        // units.
        if (level.Length() < 2 * (trunnion + barrel))
            return rough;
        // The second pass starts where the muzzle would be if the barrel already lay along the
        // first solution.
        return Ballistics.Direction(point - _axis.Position - rough * barrel, ProjectileSpeed, gravity);
    }

    /// <summary>
    /// The conjugate of the mount's rotation brings a world direction into its rest frame, heel
    /// included. Local (1, 0, 1) gives a yaw of 45; the length of the direction does not matter.
    /// </summary>
    private Aim AimAlong(Vector3 direction)
    {
        var local = Vector3.Transform(direction, Quaternion.Conjugate(Node.Rotation));
        float level = MathF.Sqrt(local.X * local.X + local.Z * local.Z);
        return new Aim(MathF.Atan2(local.X, local.Z) * Angles.ToDegrees, MathF.Atan2(local.Y, level) * Angles.ToDegrees);
    }

    private bool CanTurnTo(float yaw) => yaw >= MinYawRotation && yaw <= MaxYawRotation;

    /// <summary>Returns the degrees that are left. Only a full circle lets the mount take the short way through its back.</summary>
    private float Turn(float to, float seconds)
    {
        // From 170 to -170 a full circle goes 20 degrees through the back; a limited mount goes
        // 340 through the front, since its back is barred.
        float error = TurnsFullCircle ? Angles.Difference(Yaw, to) : to - Yaw,
            most = YawSpeed * seconds;
        float yaw = MathF.Abs(error) <= most ? to : Yaw + MathF.CopySign(most, error);
        // Wrapping brings a yaw of 190 back to -170, which keeps it comparable with the limits.
        yaw = TurnsFullCircle ? Angles.Difference(0, yaw) : Math.Clamp(yaw, MinYawRotation, MaxYawRotation);
        _angles = _angles with { Yaw = yaw };
        return MathF.Abs(Angles.Difference(yaw, to));
    }

    private float Elevate(float to, float seconds)
    {
        float most = PitchSpeed * seconds;
        // The inner clamp limits the step, the outer one the range. The error is measured to the
        // unclamped wish, so a target that is too high keeps the gun unlocked.
        float elevation = Math.Clamp(Math.Clamp(to, Elevation - most, Elevation + most), MinPitchRotation, MaxPitchRotation);
        _angles = _angles with { Elevation = elevation };
        return MathF.Abs(to - elevation);
    }

    /// <summary>Anti-aircraft guns don't swing: they point at once where the plane will be.</summary>
    private void PredictPlanePosition()
    {
        if (GetTarget() is not { } target || ProjectileSpeed == 0)
            return;
        // The ping is in milliseconds and counts twice: 100 adds 0.2 seconds.
        float time = Vector3.Distance(Node.Position, target.Position) / ProjectileSpeed + 2 * HWManager.ping / 1000f;
        TargetPosition =
            target.Get<IFlakTarget>()?.GetPlanePreditPosition(time) ?? target.Position + (_targetBody?.Velocity ?? default) * time;
        // Setting the previous angles too leaves nothing to interpolate, and showing them now
        // turns the muzzles before LaunchShoot reads them.
        ShowAngles(_angles = _previousAngles = AimAlong(TargetPosition - _axis.Position));
    }

    /// <summary>
    /// The wrapped difference carries a yaw from 179 to -179 over 180 instead of back through 0.
    /// The drawn pose lags behind _angles, which is why OnStep shows _angles again before it
    /// updates.
    /// </summary>
    private void ShowAnglesBetweenSteps()
    {
        float fraction = Engine.Time.StepFraction;
        ShowAngles(
            new Aim(
                _previousAngles.Yaw + Angles.Difference(_previousAngles.Yaw, Yaw) * fraction,
                float.Lerp(_previousAngles.Elevation, Elevation, fraction)
            )
        );
    }

    private void ShowAngles(Aim aim)
    {
        if (aim.Yaw != _shownAngles.Yaw)
            _body.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, aim.Yaw * Angles.ToRadians);
        // The sign is turned because a positive rotation about X tips the forward Z axis down.
        if (aim.Elevation != _shownAngles.Elevation)
            _axis.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitX, -aim.Elevation * Angles.ToRadians);
        _shownAngles = aim;
    }

    private readonly record struct Aim(float Yaw, float Elevation);
}
