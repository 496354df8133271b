/*
 * Decides in each tick whether a robot ship's guns, torpedoes, depth charges or mines are fired.
 * FireTask.OnTick makes the tests common to all weapons and only then calls the subclass's Fire,
 * which picks the mounts. Guns and torpedoes need a target that CanReach accepts, while DropTask
 * relies on the state of each rack alone. Because the tick succeeds even when nothing was fired, a
 * parent task cannot tell from the result whether a shot was made.
 */
using System.Numerics;
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <summary>Gives the order to fire when it makes sense, and succeeds either way.</summary>
public abstract class FireTask : ShipAction
{
    protected abstract bool IsBroken { get; }

    protected abstract void Fire();

    protected sealed override BehaviorStatus OnTick()
    {
        // Only PVP depends on the connection; in other modes a lost one does not hold fire.
        bool isCutOff = BattleManager.Mode == BattleManager.BattleMode.PVP && !HWManager.isConnected;
        if (!Ship.stopFire && !IsBroken && !Ship.isSunk && !isCutOff)
            Fire();
        return BehaviorStatus.Success;
    }

    /// <summary>The point is in range, and nothing of the layers is in the way.</summary>
    protected bool CanReach(Vector3 point, float kilometres, string[] layers) =>
        Vector3.Distance(Node.Position, point) <= GameUtil.GetGameLengthByWorldLength(kilometres)
        && !Engine.Physics.Linecast(Node.Position, point, out _, Ship.Mask(layers));

    /// <summary>As for a point; a target that has dived by more than its own height is out of reach.</summary>
    protected bool CanReach(Node target, float kilometres, string[] layers) =>
        target.Position.Y >= -(target.Get<BoxCollider>()?.Size.Y ?? 0) && CanReach(target.Position, kilometres, layers);
}

[TaskGroup(RobotSenses.ShipAI)]
public sealed class FireGun : FireTask
{
    public Shared<Node> target = new();

    [LayerNames]
    public string[] layer = ["Terrain"];

    protected override bool IsBroken => Ship.IsGunDamaged;

    protected override void Fire()
    {
        if (target.Present is not { } enemy || !CanReach(enemy, Ship.gunMaxRange, layer))
            return;
        // Armour-piercing shells need a battleship on this side and a battleship or cruiser on the
        // other. A battleship firing at a destroyer, or a cruiser firing at anything, uses HE.
        bool pierces =
            Ship.ShipType == GameShip.GameShipType.Battleship
            && enemy.Get<GameShip>()?.ShipType is GameShip.GameShipType.Battleship or GameShip.GameShipType.Cruiser;
        bool hasFired = false;
        foreach (LSTurret gun in Ship.Weapons.MainGuns)
        {
            if (!gun.IsReloadReady() || !gun.IsTargetLocked())
                continue;
            // The shell type must be set before Fire, since the target may have changed since this
            // gun's last shot.
            gun.HE = !pierces;
            gun.Fire();
            hasFired = true;
        }
        // One reveal covers the whole salvo, and a tick in which no gun was ready and locked does
        // not give the ship away.
        if (hasFired && BattleManager.IsMatch)
            Ship.RevealByGunfire();
        // This is reached only after the main guns' CanReach test, so land in the way silences the
        // secondaries too, even at short range.
        if (Node.DistanceTo(enemy) < GameUtil.GetGameLengthByWorldLength(Ship.viceGunMaxRange))
            FireSecondaries();
    }

    private void FireSecondaries()
    {
        foreach (LSTurret gun in Ship.Weapons.SecondaryGuns)
        {
            if (!gun.IsReloadReady() || !gun.IsTargetLocked())
                continue;
            // A gun that loses the draw goes into a short reload instead of staying ready.
            // Otherwise it would draw again in the next tick, and a chance of 0.3 would grow to
            // about 0.66 within three ticks.
            if (Engine.Random.NextSingle() < Ship.viceGunFireProbability)
                gun.Fire();
            else
                gun.UnsafeLetTurretInShortReload();
        }
    }
}

/// <summary>Orders all loaded launchers to fire; each does once it bears.</summary>
[TaskGroup(RobotSenses.ShipAI)]
public sealed class FireTorpedo : FireTask
{
    public Shared<Node> target = new();

    [LayerNames]
    public string[] layer = ["Terrain", "rock"];

    protected override bool IsBroken => Ship.IsTorpedoDamaged;

    protected override void Fire()
    {
        // One draw decides for all launchers together, and it is repeated in each tick, so the
        // probability is per tick and not per torpedo.
        if (
            Engine.Random.NextSingle() > Ship.aiFireTorpedoProbability
            || target.Present is not { } enemy
            || !CanReach(enemy, Ship.torpedoRange, layer)
        )
            return;
        foreach (LSTurret launcher in Ship.Weapons.TorpedoTubes)
        {
            launcher.EnablePrediction = true;
            if (launcher.IsReloadReady())
                launcher.Fire();
        }
    }
}

/// <summary>Fires one torpedo from the bow or the stern, whichever points at the target.</summary>
[TaskGroup(RobotSenses.SubmarineAI)]
public sealed class SubmarineFireTorpedo : FireTask
{
    private const float TubeArc = 60;

    public Shared<Node> Target = new();

    /// <summary>The chance of a shot in each tick.</summary>
    public float fireRate = 0.5f;

    [LayerNames]
    public string[] layer = ["Terrain", "rock", "Ship"];

    protected override bool IsBroken => Ship.IsTorpedoDamaged;

    protected override void OnSetUp() => Ship.Weapons.TorpedoTubes.ForEach(static tube => tube.EnablePrediction = true);

    protected override void Fire()
    {
        if (Engine.Random.NextSingle() > fireRate || Target.Present is not { } enemy)
            return;
        // The angle off the bow picks the tubes: 45 degrees gives the bow, 130 the stern (120 and
        // up), and 90 gives null, which the list pattern below rejects just like an empty list.
        List<LSTurret>? tubes = Angles.Between(Node.Forward, enemy.Position - Node.Position) switch
        {
            <= TubeArc => Ship.Weapons.BowTubes,
            >= 180 - TubeArc => Ship.Weapons.SternTubes,
            _ => null,
        };
        // Range and line of sight are tested to the point the first tube aims at, not to the
        // enemy's position. The "Ship" layer makes a vessel in between hold the shot.
        if (tubes is not [var first, ..] || !CanReach(first.TargetPosition, Ship.torpedoRange, layer))
            return;
        if (tubes.Find(static tube => tube.IsTargetLocked() && tube.IsReloadReady()) is not { } ready)
            return;
        // Depth is a height here, so it is negative for a submerged target. It has to be set
        // before the tube fires.
        ready.TargetDepth = enemy.IsSurfaced ? 0 : enemy.Position.Y;
        ready.Fire();
    }
}

/// <summary>Drops all that is ready. Under auto combat it counts towards the player's statistics.</summary>
public abstract class DropTask(LSTurret.Projectile_Type kind, BattleAttackType reported) : FireTask
{
    protected override void Fire()
    {
        int count = 0;
        foreach (LSTurret rack in Ship.Weapons.Group(kind))
        {
            if (!rack.IsReloadReady() || !rack.IsTargetLocked() || rack.AmmunitionCount == 0)
                continue;
            rack.Fire();
            // A rack counts with all its weapons: two racks of four give one report with a count
            // of 8.
            count += rack.WeaponsCount;
        }
        if (count > 0 && Ship.IsLocalPlayer)
            Ship.Battle.SendAttackPackets(
                new BattleAttack
                {
                    Type = reported,
                    Count = count,
                    At = OnlineManager.ServerNowTimestamp,
                }
            );
    }
}

[TaskGroup(RobotSenses.ShipAI)]
public sealed class FireDepthCharge() : DropTask(LSTurret.Projectile_Type.DepthCharge, BattleAttackType.depth_charge)
{
    protected override bool IsBroken => Ship.IsDepthChargeDamaged;
}

[TaskGroup(RobotSenses.SubmarineAI)]
public sealed class FireMine() : DropTask(LSTurret.Projectile_Type.Mine, BattleAttackType.mine)
{
    /// <summary>
    /// No damage flag holds mines back; the common tests in OnTick and those for each rack still
    /// apply.
    /// </summary>
    protected override bool IsBroken => false;
}
