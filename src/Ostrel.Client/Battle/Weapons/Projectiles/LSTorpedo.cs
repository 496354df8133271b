/*
 * Runs a torpedo from its launch through the air into the water, where Steer turns it towards its
 * heading and depth. Fly sweeps each step and hands a hit to Collide, which decides between a dud
 * and an explosion. EnterWater marks the change of phase and restarts Age, so LifeTime limits only
 * the run in the water.
 */
using System.Numerics;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Models;

namespace Ostrel.Client.Battle;

/// <summary>
/// A torpedo: falls to the sea, turns to its heading and depth, and runs until it strikes or its range is used up. Close to where it
/// was launched it is a dud.
/// </summary>
public sealed partial class LSTorpedo : LSProjectile
{
    private const float DepthTolerance = 0.1f,
        DiveAngle = 30;

    private Node _track = null!;
    /// <summary>
    /// Angles are in degrees, and a positive pitch points down. Steer rebuilds the node's rotation
    /// from _pitch and _yaw; _heading is the yaw it turns to.
    /// </summary>
    private float _speed,
        _heading,
        _yaw,
        _pitch,
        _targetDepth;

    public enum TorpedoState
    {
        Torpedo_Unknown = 0,
        Torpedo_Air = 1,
        Torpedo_Surface = 2,
        Torpedo_Subwater = 3,
    }

    /// <summary>Degrees a second.</summary>
    public float rotationSpeed = 60;

    public TorpedoState state { get; private set; }

    /// <summary>The squadron that dropped it; 0 for a ship's.</summary>
    public int WeaponLauncherId { get; private set; }

    public Vector3 LaunchPosition { get; private set; }

    /// <summary>The distance it has run as drawn, in arming distances: 1 where it arms.</summary>
    public float ArmingProgress => Vector3.Distance(Node.Position, LaunchPosition) / ProtectDistance;

    private static float ProtectDistance => GameDataManager.ShareManager.GetTorpedoProtectDistance();

    /// <summary>
    /// Measured in a straight line from the launch point, the fall included, so a torpedo that
    /// turns back can come within it again.
    /// </summary>
    public bool IsInProtectDistance() => Vector3.Distance(Position, LaunchPosition) < ProtectDistance;

    internal override void Launch(in SyncLaunchData_t launch)
    {
        // Must be off before base.Launch switches the node on, or a reused torpedo would draw its
        // track in the air.
        _track.Active = false;
        // Sets the rotation from which _pitch and _yaw are read below. The target depth is a
        // height of 0 or less: -4 stays, 3 becomes 0.
        base.Launch(launch);
        (WeaponLauncherId, LaunchPosition) = (launch.WeaponLauncherId, launch.position);
        (_speed, _heading, _targetDepth) = (launch.speed, launch.targetEuler.Y, MathF.Min(launch.targetDepth, 0));
        (_pitch, _yaw) = (Node.LocalAngles.X, Node.LocalAngles.Y);
        state = TorpedoState.Torpedo_Air;
        if (Position.Y <= 0)
            EnterWater();
        StartWatch();
        Container.TorpedoLaunched.Raise(this);
    }

    internal override void Describe(in HullHit hit, UnderAttackPacket report) =>
        (report.AttackType, report.WeaponLauncherId) = (
            WeaponLauncherId == 0 ? BattleAttackType.torpedo : BattleAttackType.plane_torpedo,
            WeaponLauncherId
        );

    protected override void OnCreated()
    {
        base.OnCreated();
        Show(OrdnanceModels.Torpedo, scale: 1.3f);
        _track = BattleEffects.Attach(Effect.TorpedoTrack, Look);
    }

    protected override void Fly(float seconds)
    {
        bool isFalling = state == TorpedoState.Torpedo_Air;
        if (Sweep(isFalling ? Fall(seconds) : Steer(seconds), out HullHit? hull))
            Collide(hull);
        else if (isFalling && Position.Y <= 0)
            EnterWater();
        else if (!isFalling && Age > LifeTime)
            ExplodeInWater();
    }

    /// <summary>Its range counts from here.</summary>
    private void EnterWater()
    {
        // Fall stops at exactly 0, so a dropped torpedo is Torpedo_Surface and keeps that state
        // even when it dives. Only a launch below the sea gives Torpedo_Subwater.
        state = Position.Y < 0 ? TorpedoState.Torpedo_Subwater : TorpedoState.Torpedo_Surface;
        (Age, _track.Active) = (0, true);
        if (state == TorpedoState.Torpedo_Surface && Look.Active)
            BattleEffects.Play(Effect.SmallSplash, Position);
    }

    /// <summary>Returns where the step ends.</summary>
    private Vector3 Steer(float seconds)
    {
        float above = Position.Y - _targetDepth,
            most = rotationSpeed * seconds;
        bool isAtDepth = MathF.Abs(above) <= DepthTolerance;
        // Too high means nose down. At 60 degrees a second, a step of 0.02 seconds changes the
        // pitch by at most 1.2 degrees.
        _pitch = isAtDepth ? 0 : Math.Clamp(MathF.CopySign(DiveAngle, above), _pitch - most, _pitch + most);
        _yaw += Math.Clamp(Angles.Difference(_yaw, _heading), -most, most);
        Node.Rotation = Angles.ToRotation(_pitch, _yaw);
        Velocity = Node.Forward * _speed;
        Vector3 to = Position + Velocity * seconds;
        // A change of sign means the step crossed the depth: with a target of -4, going from -3.8
        // to -4.1 gives 0.2 * -0.1. The height is then set to -4, which keeps it from swinging
        // about the target.
        bool reachesDepth = isAtDepth || above * (to.Y - _targetDepth) < 0;
        return reachesDepth ? to with { Y = _targetDepth } : to;
    }

    private void Collide(HullHit? hull)
    {
        // A dud is removed at once, with no strike or explosion. Land has no such exception and
        // sets the torpedo off even close to the launch.
        if (hull is not null && IsInProtectDistance())
        {
            Stop();
            Remove();
            return;
        }
        if (hull is { } hit)
            Strike(hit, BattleMedal.TorpedoHitEnemy);
        ExplodeInWater();
    }
}
