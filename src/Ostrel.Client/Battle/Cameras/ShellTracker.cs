using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Takes the camera from the rig to fly behind the middle shell of the player's salvo, and stays a moment where it fell.</summary>
public sealed class ShellTracker : Component
{
    private const float StartAfter = 0.5f,
        Behind = 11,
        LingerSeconds = 1;

    private bool _isTracking;

    public void Play(GameCameraController rig) => Run(Track(rig));

    private static Node? MiddleShell()
    {
        List<Node> shells =
        [
            .. ProjectilesContainer
                .Instance.GetPlayerBulletsConatiner(BattleManager.Current.LocalPlayerId)
                .Children.Where(static shell => shell.Active),
        ];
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
        while (shell.Exists() && shell.Active)
        {
            (eye.Position, eye.Rotation) = (shell.Position - shell.Forward * Behind + shell.Up, shell.Rotation);
            yield return Wait.Frame;
        }
        yield return Wait.Seconds(LingerSeconds);
        rig.SetEnable(true);
        _isTracking = false;
    }
}
