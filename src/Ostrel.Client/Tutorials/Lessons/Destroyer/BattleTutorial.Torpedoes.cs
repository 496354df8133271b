using System.Numerics;
using Keel;
using Ostrel.Client.Battle;
using AttackMode = Ostrel.Client.Battle.DDControlPanel.AttackMode;

namespace Ostrel.Client.Tutorials;

/// <remarks>Torpedoes: choose them, and bring the tubes to bear.</remarks>
public sealed partial class BattleTutorial
{
    /// <summary>Degrees between the fan and the white lines at which they count as covered, and at which no longer.</summary>
    private const float OnLines = 2,
        OffLines = 4;

    private const int HalfAhead = 1;
    private const float LongWay = 500;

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
        _target.HoldMove(this, isHeld: false);
        _target.Helm.Stall = HalfAhead;
        _target.Helm.TargetPosition = _target.Node.Position + _target.Node.Forward * LongWay;
        Run(HeaveTo(_target, farEnough: 110));
        foreach (Wait wait in LookAt(_target, "lesson_look_other_side"))
            yield return wait;
    }

    /// <summary>The player's ship is held: whoever takes his time must still find the other one within reach, and not behind land.</summary>
    private IEnumerable<Wait> HeaveTo(GameShip ship, float farEnough)
    {
        yield return Wait.Until(() =>
            ship.isSunk || Vector3.Distance(ship.Node.Position, Own.Node.Position) > farEnough || !IsOpenWaterTo(ship.Node.Position)
        );
        ship.HoldMove(this);
    }

    private IEnumerable<Wait> TorpedoKillSecond() => Hold(LaunchUntilSunk());

    private IEnumerable<Wait> LaunchUntilSunk()
    {
        while (!_target.isSunk)
        {
            bool isLocked = Own.Radar.lockTarget == _target,
                isChosen = Panel.Mode == AttackMode.B_Torpedo,
                isAimed = isChosen && AreTubesLoaded() && FanOffLines() < OnLines;
            if (!isChosen)
                Say("lesson_torpedoes", Button("B_Torpedo"));
            else if (isAimed)
                Say("lesson_launch");
            else
                Say("lesson_torpedo_lines");
            // Beside the white lines it would only mislead.
            Screen.PointAt(isLocked ? null : _target.Node);
            yield return Wait.Until(() =>
                _target.isSunk
                || Own.Radar.lockTarget == _target != isLocked
                || Panel.Mode == AttackMode.B_Torpedo != isChosen
                || isChosen && (isAimed ? FanOffLines() > OffLines : AreTubesLoaded() && FanOffLines() < OnLines)
            );
        }
    }

    private LSTurret? ChosenTubes() => Own.Node.Need<DDFireController>().CurrentTorpedoTurret;

    private bool AreTubesLoaded() => ChosenTubes() is { } tubes && tubes.IsReloadReady() && tubes.IsInTargetSector();

    private float FanOffLines() =>
        ChosenTubes() is { } tubes
            ? MathF.Abs(
                Angles.Difference(
                    Angles.YawOf(tubes.BodyAxis.Forward),
                    TorpedoRange.LeadYaw(tubes.Node.Position, _target, tubes.ProjectileSpeed)
                )
            )
            : 180;

    private IEnumerable<Wait> Hold(IEnumerable<Wait> steps)
    {
        using IDisposable held = HoldShip();
        foreach (Wait wait in steps)
            yield return wait;
    }
}
