using Keel;
using Ostrel.Client.Battle;
using AttackMode = Ostrel.Client.Battle.DDControlPanel.AttackMode;

namespace Ostrel.Client.Tutorials;

/// <remarks>Torpedoes: choose them, and bring the tubes to bear.</remarks>
public sealed partial class BattleTutorial
{
    /// <summary>In degrees.</summary>
    private const float FanTolerance = 3;

    private const float HalfAhead = 1;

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

    /// <summary>On the other side of the ship, so that the player sees the tubes swing. She sails, and the white lines run ahead of her.</summary>
    private IEnumerable<Wait> TorpedoLockSecond()
    {
        using IDisposable held = HoldShip();
        _target = Target(torpedoSecondEnmy, "Satsuma", bearing: -95, distance: 65, hits: 1);
        _target.stopMove = false;
        _target.Physics.Stall = HalfAhead;
        foreach (Wait wait in LookAt(_target, "lesson_look_other_side"))
            yield return wait;
    }

    private IEnumerable<Wait> TorpedoKillSecond() => Hold(LaunchUntilSunk());

    private IEnumerable<Wait> LaunchUntilSunk()
    {
        Screen.PointAt(_target.Node);
        while (!_target.isSunk)
        {
            bool isChosen = Panel.Mode == AttackMode.B_Torpedo,
                isAimed = IsFanOnLines();
            if (!isChosen)
                Say("lesson_torpedoes", Button("B_Torpedo"));
            else if (isAimed)
                Say("lesson_launch");
            else
                Say("lesson_torpedo_lines");
            yield return Wait.Until(() =>
                _target.isSunk || Panel.Mode == AttackMode.B_Torpedo != isChosen || isChosen && !isAimed && IsFanOnLines()
            );
        }
    }

    /// <summary>The tubes are loaded, and their marks on the water cover those of the lead.</summary>
    private bool IsFanOnLines() =>
        Own.Node.Get<DDFireController>()?.CurrentTorpedoTurret is { } tubes
        && tubes.IsReloadReady()
        && tubes.IsInTargetSector()
        && MathF.Abs(
            Angles.Difference(
                Angles.YawOf(tubes.BodyAxis.Forward),
                TorpedoRange.LeadYaw(tubes.Node.Position, _target, tubes.ProjectileSpeed)
            )
        ) < FanTolerance;

    private IEnumerable<Wait> Hold(IEnumerable<Wait> steps)
    {
        using IDisposable held = HoldShip();
        foreach (Wait wait in steps)
            yield return wait;
    }
}
