using Keel;
using Ostrel.Client.Battle;
using AttackMode = Ostrel.Client.Battle.DDControlPanel.AttackMode;

namespace Ostrel.Client.Tutorials;

/// <remarks>Torpedoes: choose them, and bring the tubes to bear.</remarks>
public sealed partial class BattleTutorial
{
    private GameShip _target = null!;

    private IEnumerable<Wait> TorpedoLockFirst()
    {
        _target = Target(torpedoFirstEnmy, "Satsuma", bearing: 85, distance: 55, hits: 1);
        return Hold(LookAt(_target, "lesson_look_battleship"));
    }

    private IEnumerable<Wait> TorpedoKillFirst()
    {
        using IDisposable held = HoldShip();
        Arm("B_Fire", "B_Torpedo");
        foreach (Wait wait in LaunchUntilSunk())
            yield return wait;
    }

    /// <summary>On the other side of the ship, so that the player sees the tubes swing.</summary>
    private IEnumerable<Wait> TorpedoLockSecond()
    {
        using IDisposable held = HoldShip();
        _target = Target(torpedoSecondEnmy, "Satsuma", bearing: -95, distance: 65, hits: 1);
        foreach (Wait wait in LookAt(_target, "lesson_look_other_side"))
            yield return wait;
    }

    private IEnumerable<Wait> TorpedoKillSecond() => Hold(LaunchUntilSunk());

    private IEnumerable<Wait> LaunchUntilSunk()
    {
        Screen.PointAt(_target.Node);
        while (!_target.isSunk)
        {
            bool isChosen = Panel.Mode == AttackMode.B_Torpedo;
            if (isChosen)
                Say("lesson_launch");
            else
                Say("lesson_torpedoes", Button("B_Torpedo"));
            yield return Wait.Until(() => _target.isSunk || Panel.Mode == AttackMode.B_Torpedo != isChosen);
        }
    }

    private IEnumerable<Wait> Hold(IEnumerable<Wait> steps)
    {
        using IDisposable held = HoldShip();
        foreach (Wait wait in steps)
            yield return wait;
    }
}
