using Keel;
using Ostrel.Client.Battle;
using AttackMode = Ostrel.Client.Battle.DDControlPanel.AttackMode;

namespace Ostrel.Client.Tutorials;

/// <remarks>The hunt for a submarine: see her, sail over her, and drop depth charges.</remarks>
public sealed partial class BattleTutorial
{
    /// <summary>The charges reach her from here. They fall over the stern, and the ship stays where she is.</summary>
    private const float ChargeReach = 6,
        WayLeft = 0.15f;

    private const float Nearby = 25;

    private IEnumerable<Wait> FindSubmarine()
    {
        using IDisposable held = HoldShip();
        Arm();
        _target = Target(antisubmarineEnemyId, "I-1", bearing: 25, distance: 48, hits: 1);
        _target.oxygenConsumption = 0;
        _target.Helm.Depth = 1;
        Say("lesson_submarine");
        Cinema film = Screen.Cinema;
        film.Play(film.Circle(_target, from: 150, to: 70, lengths: 1.1f, seconds: 5), static () => { });
        yield return Wait.While(() => film.IsPlaying);
        Say("lesson_submarine_look");
        Screen.PointAt(_target.Node);
        // Guns do not lock on a dived submarine.
        yield return Wait.Until(() => IsInView(_target));
    }

    private IEnumerable<Wait> MoveToSubmarine()
    {
        Screen.PointAt(_target.Node);
        return SailTo(_target.Node, () => DistanceFromStern() < ChargeReach, Advise, FollowPlayer);

        void Advise()
        {
            Tell("lesson_submarine_reach");
            // At full speed she would circle the submarine.
            if (DistanceFromStern() < Nearby && JoystickController.Own is { OrderedStall: > HalfAhead } helm)
                helm.UnSafeSetStall = HalfAhead;
        }

        void FollowPlayer()
        {
            float depth = _target.Node.Position.Y;
            _target.Node.Need<GameShipRemote>().Place(WaterAt(bearing: 25, distance: 48) with { Y = depth }, _target.Node.Rotation);
        }
    }

    /// <summary>The ship stays above her: at speed she would be gone before the player has found the key.</summary>
    private IEnumerable<Wait> FireDepthCharges()
    {
        using IDisposable held = HoldShip();
        Own.Body.Velocity *= WayLeft;
        Own.Weapons.DepthChargeRacks.ForEach(static rack => rack.AutoReload = true);
        Arm("B_Fire", "B_Depthcharge");
        while (!_target.isSunk)
        {
            bool isChosen = Panel.Mode == AttackMode.B_Depthcharge;
            if (isChosen)
                Say("lesson_drop");
            else
                Say("lesson_depth_charges", Button("B_Depthcharge"));
            yield return Wait.Until(() => _target.isSunk || Panel.Mode == AttackMode.B_Depthcharge != isChosen);
        }
    }

    private IEnumerable<Wait> SwitchToGuns()
    {
        Arm("B_Fire", "B_Depthcharge", "B_Torpedo");
        Say("lesson_back_to_guns", Button("B_Fire"));
        yield return Wait.Until(() => Panel.Mode == AttackMode.B_Fire);
    }

    private float DistanceFromStern() => ((_target.Node.Position - Own.TailPosition) with { Y = 0 }).Length();
}
