using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>
/// Takes the camera from the rig to fly behind the middle shell of the player's salvo, with an eye on where it falls, and stays there for
/// a moment.
/// </summary>
public sealed class ShellTracker : Component
{
    private const float StartAfter = 0.5f,
        Behind = 22,
        Above = 5,
        LingerSeconds = 1.5f;

    private bool _isTracking;

    public void Play(GameCameraController rig) => Run(Track(rig));

    /// <summary>The player's shells in the air.</summary>
    internal static IEnumerable<LSBullet> Shells() =>
        ProjectilesContainer
            .Instance.GetPlayerBulletsConatiner(BattleManager.Current.LocalPlayerId)
            .Children.Select(static shell => shell.Need<LSBullet>())
            .Where(IsFlying);

    /// <summary>A shell that has fallen stays for a while, and may be fired again right after.</summary>
    private static bool IsFlying(LSBullet shell) => shell is { IsDestroyed: false, exploding: false, Node.Active: true };

    private static LSBullet? MiddleShell()
    {
        List<LSBullet> shells = [.. Shells()];
        Vector3 middle = shells.Aggregate(Vector3.Zero, static (sum, shell) => sum + shell.Position) / Math.Max(shells.Count, 1);
        return shells.MinBy(shell => Vector3.DistanceSquared(shell.Position, middle));
    }

    /// <summary>On the sea, if nothing stops it before.</summary>
    private static Vector3 PlaceOfFall(LSBullet shell)
    {
        float gravity = -shell.Engine.Physics.Gravity.Y,
            rise = shell.Velocity.Y,
            seconds = (rise + MathF.Sqrt(rise * rise + 2 * gravity * shell.Position.Y)) / gravity;
        return (shell.Position + shell.Velocity * seconds) with { Y = 0 };
    }

    private IEnumerable<Wait> Track(GameCameraController rig)
    {
        yield return Wait.Seconds(StartAfter);
        if (_isTracking || !rig.IsRigEnabled || MiddleShell() is not { } shell)
            yield break;
        _isTracking = true;
        rig.SetEnable(false);
        Node eye = rig.FreeCamera.Eye.Node;
        Vector3 fall = PlaceOfFall(shell),
            way = Vector3.Normalize((fall - shell.Position) with { Y = 0 });
        while (IsFlying(shell))
        {
            eye.Position = shell.Node.Position - way * Behind + Vector3.UnitY * Above;
            eye.Rotation = Angles.LookAlong(fall - eye.Position);
            yield return Wait.Frame;
        }
        yield return Wait.Seconds(LingerSeconds);
        rig.SetEnable(true);
        _isTracking = false;
    }
}
