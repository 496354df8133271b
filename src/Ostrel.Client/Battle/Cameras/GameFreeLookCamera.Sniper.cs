using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <remarks>
/// The sniper view. On a gun ship the player's vertical motion sets a range: the camera rises with it and looks at the sea that far away.
/// </remarks>
public sealed partial class GameFreeLookCamera
{
    private const float SniperTurnSmoothing = 20,
        LowestHeight = 1,
        HazeInSniper = 0.725f,
        WidestSniperFOVAngle = 20,
        OpeningRate = 0.75f;

    /// <summary>In kilometres: the nearest aim, and the gun range at which the view tilts by <see cref="MaxTiltAngle"/>.</summary>
    public float MinRange = 1,
        MaxRange = 30;
    public float MaxTiltAngle = 4;

    /// <summary>The field of view with a locked target, and without.</summary>
    public float MinFOVAngle = 3.75f,
        MaxFOVAngle = 7.5f;
    public float ZoomSeconds = 0.14f;

    private float _range,
        _shownRange,
        _zoomVelocity,
        _usualVisibility;

    public bool UnderSniper
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            GameShip.playerShip?.SetShipBodyMeshVisible(!value);
            if (Engine.Graphics.Sky is { } sky)
                sky.Visibility = value ? (_usualVisibility = sky.Visibility) / HazeInSniper : _usualVisibility;
            if (value)
                PredictTarget();
            else
                JumpToOrbit();
        }
    }

    /// <summary>The player's ship unless she is a submarine, whose sniper view tilts freely.</summary>
    private static GameShip? GunShip => GameShip.playerShip is { ShipType: not GameShip.GameShipType.Submarine } ship ? ship : null;

    private float NearestRange => GameUtil.GetGameLengthByWorldLength(MinRange);

    private float FarthestRange => MathF.Max(GameUtil.GetGameLengthByWorldLength(GunShip?.gunMaxRange ?? 0), NearestRange + 1);

    /// <summary>Aims where shells would meet the locked target; without one, three quarters of the way out.</summary>
    public void PredictTarget()
    {
        _range = float.Lerp(NearestRange, FarthestRange, OpeningRate);
        if (GunShip is { } ship && HandCamera.Target?.Get<GameShip>() is { } target)
        {
            Vector3 way = (Lead.PointFor(ship, target) - ship.Node.Position) with { Y = 0 };
            _look = LookAngleOf(way);
            _range = Math.Clamp(way.Length(), NearestRange, FarthestRange);
        }
        _shownRange = _range;
    }

    /// <summary>How high the rig rides: by the range in a gun ship's sniper view, else as given.</summary>
    public float GetTargetHeightUnderSniper(float usualHeight)
    {
        if (!UnderSniper || GunShip is not { } ship)
            return usualHeight;
        float highest = MathF.Tan(ship.gunMaxRange / MaxRange * MaxTiltAngle * Angles.ToRadians) * FarthestRange;
        return float.Lerp(LowestHeight, MathF.Max(highest, LowestHeight), (_range - NearestRange) / (FarthestRange - NearestRange));
    }

    /// <summary>Moves the aim out by as much as the sea slides under a view raised by that angle.</summary>
    private void ChangeRange(float degrees)
    {
        float height = GetTargetHeightUnderSniper(LowestHeight);
        _range = Math.Clamp(_range * MathF.Exp(degrees * TiltPerTurn * Angles.ToRadians * _range / height), NearestRange, FarthestRange);
    }

    /// <summary>From the height that the rig really has: the aim is true while it still climbs, and while the ship heaves.</summary>
    private float TiltToRange(float caughtUp)
    {
        _shownRange = float.Lerp(_shownRange, _range, caughtUp);
        return MathF.Atan2(HandCamera.Rig.Position.Y, _shownRange) * Angles.ToDegrees;
    }

    /// <summary>Wide enough for the whole target to stay in the picture while the player leads her at her top speed.</summary>
    private float FieldThatHolds(GameShip target)
    {
        if (GunShip is not { } ship)
            return MinFOVAngle;
        float distance = Vector3.Distance(ship.Node.Position, target.Node.Position),
            across = GameUtil.GetMpsByKt(target.maxVelocity) * Lead.FlightTime(ship, distance) + target.ShipLength / 2;
        // A third of the picture's half width is left to the dark rim.
        return 2 * MathF.Atan2(across * 1.5f * Eye.PictureSize.Y / Eye.PictureSize.X, distance) * Angles.ToDegrees;
    }

    /// <summary>Eases the logarithm, so that the picture grows evenly.</summary>
    private void Zoom(float seconds)
    {
        float wanted =
            !UnderSniper ? NormalFOVAngle
            : HandCamera.Target?.Get<GameShip>() is { } target ? Math.Clamp(FieldThatHolds(target), MinFOVAngle, WidestSniperFOVAngle)
            : MaxFOVAngle;
        Eye.FieldOfView = MathF.Exp(Smoothing.Damp(MathF.Log(Eye.FieldOfView), MathF.Log(wanted), ref _zoomVelocity, ZoomSeconds, seconds));
    }
}
