/*
 * Provides the gunnery steps and the building blocks that the cruiser and torpedo steps share with
 * them. Sink is the short way: spawn a target, wait for the lock, wait for a gun that can fire,
 * then wait until she is sunk. KillFourth takes the long way, through the change of shells and the
 * telescope loop. The blocks are iterators, so calling one does nothing by itself: the caller has
 * to pass its waits on.
 */
using Keel;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Tutorials;

/// <remarks>The guns: turn the view, fire, and use the telescope.</remarks>
public sealed partial class BattleTutorial
{
    private IEnumerable<Wait> KillFirst() =>
        Sink(firstEnemyPlayerId, EasyTarget, bearing: -60, distance: 60, hits: 2, "lesson_look_target", "lesson_fire");

    private IEnumerable<Wait> KillSecond() =>
        Sink(secondEnemyPlayerId, EasyTarget, bearing: 80, distance: 60, hits: 3, "lesson_look_enemy", "lesson_fire");

    /// <summary>A cruiser far away, for the telescope and the other shells.</summary>
    private IEnumerable<Wait> KillFourth()
    {
        using IDisposable held = HoldShip();
        GameShip target = Target(fourthEnemyPlayerId, "Emden", bearing: -50, distance: 125, hits: 4);
        foreach (Wait wait in LookAt(target, "lesson_look_far"))
            yield return wait;
        foreach (Wait wait in LoadArmorPiercing())
            yield return wait;
        // The guns come back only now, as the change of shells may have taken them away.
        Arm("B_Fire", "B_HEAP", "B_Sniper");
        Screen.Armor.Target = target;
        foreach (Wait wait in SinkByTelescope(target, "lesson_telescope", "lesson_telescope_armor", "lesson_telescope_fire"))
            yield return wait;
    }

    private IEnumerable<Wait> LoadArmorPiercing()
    {
        // With armor-piercing shells already loaded nothing is said and the armed weapons stay as
        // they were, so callers arm what they need afterwards.
        if (!Panel.isHE)
            yield break;
        // Without the guns: whoever sank her first would miss the rest of the lesson.
        Arm("B_HEAP");
        Say("lesson_shells", Button("AP"));
        yield return Wait.Until(() => !Panel.isHE);
    }

    /// <param name="fire">Said until his first shot; <paramref name="goOn"/> from then on.</param>
    private IEnumerable<Wait> SinkByTelescope(
        GameShip target,
        [NameOf("text")] string open,
        [NameOf("text")] string fire,
        [NameOf("text")] string goOn
    )
    {
        // Both only go from false to true. Together they make the flight with the shells happen
        // once, after the first shot through the telescope.
        bool hasFired = false,
            hasWatched = false;
        // The event belongs to the class and outlives this step. The finally below takes the
        // handler off again, also when the enumerator is disposed halfway.
        DDControlPanel.On_AttackButtonClicked.Add(OnAttack);
        try
        {
            while (!target.isSunk)
            {
                // What the words of this pass are based on. The wait below compares against these
                // two and wakes when either is out of date.
                bool isOpen = Panel.isUnderSniper,
                    isLocked = Own.Radar.lockTarget == target;
                if (!isOpen)
                    Say(open, Button("B_Sniper"));
                else if (isLocked)
                    Say(hasWatched ? goOn : fire);
                else
                    Say("lesson_look_target");
                // Inside, it would lie below the words.
                Screen.PointAt(isOpen && isLocked ? null : target.Node);
                // The lock counts only while the telescope is open, because with it closed the
                // words are the same either way. If the player closes it, the next pass asks him
                // to open it again.
                yield return Wait.Until(() =>
                    Panel.isUnderSniper != isOpen
                    || isOpen && Own.Radar.lockTarget == target != isLocked
                    || target.isSunk
                    || IsFirstShotOut()
                );
                if (!IsFirstShotOut())
                    continue;
                // Set before the flight, so that IsFirstShotOut turns false and shells still in
                // the air cannot start a second one.
                hasWatched = true;
                foreach (Wait wait in FlyWithShells())
                    yield return wait;
                // FlyWithShells has closed the telescope, and he should not have to open it again
                // himself.
                if (!target.isSunk)
                    OpenTelescope();
            }
        }
        finally
        {
            DDControlPanel.On_AttackButtonClicked.Remove(OnAttack);
        }
        NotificationCenter.DefaultCenter.Announce(SniperTopics.Close);

        void OnAttack(string weapon) => hasFired |= Panel.isUnderSniper;

        // The click alone is not enough, since it may come while no gun can fire; a shell has to
        // be in the air as well.
        bool IsFirstShotOut() => hasFired && !hasWatched && ShellTracker.Shells().Any();
    }

    private void OpenTelescope()
    {
        if (!Panel.isUnderSniper)
            Engine.Singles.Need<SniperViewController>().OnSniperButtonClicked();
    }

    /// <summary>Shows a beginner where his shells go, and how long they take.</summary>
    private IEnumerable<Wait> FlyWithShells()
    {
        GameCameraController rig = Engine.Singles.Need<GameCameraController>();
        // The telescope is closed before the camera sets off after the shells; the caller opens it
        // again.
        NotificationCenter.DefaultCenter.Announce(SniperTopics.Close);
        Say("lesson_watch_shells");
        Screen.Overlay.HideDisplays(rig);
        rig.PlayTrackAnimation();
        // It lets a salvo leave the barrels first.
        yield return Wait.Seconds(1);
        // The rig being enabled again marks the end of the flight, and only then do the displays
        // come back.
        yield return Wait.Until(() => rig.IsRigEnabled);
        Screen.Overlay.ShowDisplays(rig);
    }

    private IEnumerable<Wait> Sink(
        long id,
        string type,
        float bearing,
        float distance,
        float hits,
        [NameOf("text")] string look,
        [NameOf("text")] string fire
    )
    {
        using IDisposable held = HoldShip();
        GameShip target = Target(id, type, bearing, distance, hits);
        foreach (Wait wait in LookAt(target, look))
            yield return wait;
        // Only after the lock, so that the guns are not offered before there is something to aim
        // at.
        Arm("B_Fire");
        foreach (Wait wait in AwaitGuns())
            yield return wait;
        Say(fire, Button("B_Fire"));
        yield return Wait.Until(() => target.isSunk);
    }

    /// <summary>A click that fires nothing would puzzle a beginner.</summary>
    private IEnumerable<Wait> AwaitGuns()
    {
        // One gun that can fire is enough; the others may still be turning or loading.
        if (Own.Weapons.MainGuns.Exists(MountReadiness.CanFire))
            yield break;
        Say("lesson_guns_turn");
        yield return Wait.Until(() => Own.Weapons.MainGuns.Exists(MountReadiness.CanFire));
    }

    /// <summary>
    /// The hull is measured in hits of the player's own guns: at a gun damage of 100, three hits
    /// make 300. A stronger ship therefore does not shorten the lesson.
    /// </summary>
    private GameShip Target(long id, string type, float bearing, float distance, float hits) =>
        CreateBattleTutorialTargetShip(id, type, WaterAt(bearing, distance), hits * Own.gunDamage);

    /// <summary>Waits until the guns are locked on a ship. A pointer leads the view to her.</summary>
    private IEnumerable<Wait> LookAt(GameShip target, [NameOf("text")] string line)
    {
        Say(line);
        Screen.PointAt(target.Node);
        // Waits for this very ship, so a lock on another one does not count.
        yield return Wait.Until(() => Own.Radar.lockTarget == target);
    }
}
