/*
 * Runs the secondary guns on two timers while the control is shown. ChooseTargets gives each gun a
 * target once a second, and FireNext lets one gun try its luck every half second. They work
 * together only through the target stored in each gun, so a target may have sunk or moved behind
 * land since it was chosen; FireNext therefore checks again before a shot.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>The secondary guns of the player's ship. They choose targets and fire by themselves, one gun after the other.</summary>
public sealed class SecondaryBattery() : ShipControl(ShipDriver.Player)
{
    private const double ChoiceSeconds = 1,
        RoundSeconds = 0.5;
    private const float Submerged = -0.3f;

    private int _last;
    private uint _land;

    private List<LSTurret> Guns => Ship.Weapons.SecondaryGuns;

    protected override void OnShown()
    {
        // Without guns no timer starts, which also keeps FireNext from dividing by zero.
        if (Guns.Count == 0)
            return;
        _land = Engine.Layers.Mask("Terrain", "rock");
        Schedule(ChooseTargets, after: 0, every: ChoiceSeconds);
        Schedule(FireNext, after: RoundSeconds, every: RoundSeconds);
    }

    protected override void OnHidden()
    {
        Unschedule(ChooseTargets);
        Unschedule(FireNext);
    }

    private void ChooseTargets()
    {
        foreach (LSTurret gun in Guns)
            if (TargetFor(gun)?.Node is var target && target != gun.GetTarget())
                gun.SetTarget(target);
    }

    /// <summary>The locked ship if the gun reaches her, else the nearest that it does.</summary>
    private GameShip? TargetFor(LSTurret gun)
    {
        // Reaches reads this variable, and the loop lowers it with each hit. With a range of 500,
        // a ship at 400 is taken, then one at 300, and one at 350 after that is refused.
        float range = GameUtil.GetGameLengthByWorldLength(Ship.viceGunMaxRange);
        if (Ship.Radar.lockTarget is { } locked && Reaches(locked))
            return locked;
        GameShip? nearest = null;
        foreach (GameShip other in Ship.Radar.ScanTargets)
            if (Reaches(other))
                (nearest, range) = (other, DistanceTo(other));
        return nearest;

        bool Reaches(GameShip other) => gun.IsTargetInYawSector(other) && IsAfloat(other) && DistanceTo(other) < range;
    }

    private void FireNext()
    {
        if (Ship.stopFire || Ship.IsViceGunDamaged || !Guns.Exists(static gun => gun.GetTarget() is not null))
            return;
        // Moves on before the tests, so a gun that cannot fire loses its turn and does not hold up
        // the others. With three guns the order is 1, 2, 0.
        _last = (_last + 1) % Guns.Count;
        LSTurret next = Guns[_last];
        if (!next.CanFire())
            return;
        // The draw comes first and the line-of-sight test last, so the physics query runs only
        // when all else allows a shot.
        if (
            Engine.Random.NextSingle() < Ship.viceGunFireProbability
            && next.GetTarget()?.Get<GameShip>() is { } target
            && IsAfloat(target)
            && !Engine.Physics.Linecast(Ship.MastPosition, target.Node.Position, out _, _land)
        )
        {
            next.Fire();
            AttackReport.Send(next, next.WeaponsCount, []);
        }
        else
            next.UnsafeLetTurretInShortReload();
    }

    /// <summary>
    /// A ship that is not sunk but lies lower than the limit, such as a dived submarine, is no
    /// target.
    /// </summary>
    private static bool IsAfloat(GameShip ship) => !ship.isSunk && ship.Node.Position.Y > Submerged;

    private float DistanceTo(GameShip other) => Vector3.Distance(Node.Position, other.Node.Position);
}
