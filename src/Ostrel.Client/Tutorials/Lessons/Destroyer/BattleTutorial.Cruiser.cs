/*
 * Stages two gun duels, one after the other, each of which holds the player's ship, puts a new
 * cruiser into _target and ends when she is sunk. The first is fought from the normal view with
 * armor-piercing shells; the second cruiser is let loose and fought through the telescope loop
 * that the gunnery steps use too.
 */
using Keel;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Tutorials;

/// <remarks>A duel with two cruisers, of which the second fights back.</remarks>
public sealed partial class BattleTutorial
{
    private const string Cruiser = "Albany";

    private IEnumerable<Wait> SinkCruiser()
    {
        using IDisposable held = HoldShip();
        // On the beam, so that all guns bear.
        _target = Target(cruiserEnemyId, Cruiser, bearing: 65, distance: 110, hits: 3);
        Say("lesson_duel");
        Cinema film = Screen.Cinema;
        film.Play(film.Circle(_target, from: 140, to: 60, lengths: 1.1f, seconds: 5), static () => { });
        yield return Wait.While(() => film.IsPlaying);
        foreach (Wait wait in LookAt(_target, "lesson_duel_look"))
            yield return wait;
        foreach (Wait wait in LoadArmorPiercing())
            yield return wait;
        // Has to follow LoadArmorPiercing, which may have left only the shell switch armed.
        Arm("B_Fire", "B_HEAP", "B_Sniper");
        foreach (Wait wait in AwaitGuns())
            yield return wait;
        Say("lesson_duel_fire", Button("B_Fire"));
        yield return Wait.Until(() => _target.isSunk);
    }

    private IEnumerable<Wait> SinkSecondCruiser()
    {
        using IDisposable held = HoldShip();
        _target = Target(cruiserSecondEnemyId, Cruiser, bearing: -65, distance: 110, hits: 9);
        foreach (Wait wait in LookAt(_target, "lesson_duel_second"))
            yield return wait;
        // Released only after the lock, so that she does not open fire while the player still
        // looks for her.
        _target.Captain.Enabled = true;
        _target.HoldMove(this, isHeld: false);
        _target.HoldFire(this, isHeld: false);
        // Runs beside the duel without being waited for. She starts at 110 and is held again
        // beyond 140, or when land comes between.
        Run(HeaveTo(_target, farEnough: 140));
        foreach (Wait wait in SinkByTelescope(_target, "lesson_duel_telescope", "lesson_duel_lead", "lesson_duel_knots"))
            yield return wait;
    }
}
