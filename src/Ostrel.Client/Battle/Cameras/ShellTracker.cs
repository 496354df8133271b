using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Takes the camera from the rig to fly behind the middle shell of the player's salvo, and stays a moment where it fell.</summary>
public sealed class ShellTracker : Component
{
    private const float StartAfter = 0.5f,
        Behind = 11,
        LingerSeconds = 1.5f;

    /// <summary>Above the waves: a shell goes on below them.</summary>
    private const float LowestHeight = 2.5f;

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

    private IEnumerable<Wait> Track(GameCameraController rig)
    {
        yield return Wait.Seconds(StartAfter);
        if (_isTracking || !rig.IsRigEnabled || MiddleShell() is not { } shell)
            yield break;
        _isTracking = true;
        rig.SetEnable(false);
        Node eye = rig.FreeCamera.Eye.Node;
        while (IsFlying(shell))
        {
            Node seen = shell.Node;
            Vector3 place = seen.Position - seen.Forward * Behind + seen.Up;
            (eye.Position, eye.Rotation) = (place with { Y = MathF.Max(place.Y, LowestHeight) }, seen.Rotation);
            yield return Wait.Frame;
        }
        yield return Wait.Seconds(LingerSeconds);
        rig.SetEnable(true);
        _isTracking = false;
    }
}
