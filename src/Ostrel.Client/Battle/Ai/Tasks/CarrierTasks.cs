using System.Numerics;
using Keel;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <summary>
/// Picks the enemy for an air strike, spotted or not: the most damaged, else the nearest. It fails when it has one, and succeeds when
/// there is none.
/// </summary>
public sealed class CarrierLockTheTarget : ShipCondition
{
    public Shared<Node> AttackTarget = new();

    private readonly List<GameShip> _candidates = new(12);

    protected override bool Holds()
    {
        _candidates.Clear();
        GameShip? nearest = null;
        foreach (GameShip other in Ship.Battle.GetAllShips())
        {
            if (!other.IsAlive() || !other.IsEnemyOf(Ship) || other.InSmoke || !other.Node.IsSurfaced)
                continue;
            _candidates.Add(other);
            if (nearest is null || Node.DistanceTo(other.Node) < Node.DistanceTo(nearest.Node))
                nearest = other;
        }
        GameShip? weakest = GameUtil.GetMinDurabilityRateGameShip(_candidates);
        // Durability is kept in whole points, and its maximum may have a fraction.
        AttackTarget.Value = (weakest is not null && weakest.durability - weakest.CurDurability >= 1 ? weakest : nearest)?.Node;
        return nearest is null;
    }
}

/// <summary>Launches one squadron at a time, bombers first, with a pause after each. Always succeeds.</summary>
public sealed class AttackTargetWithPlane : ShipAction
{
    public Shared<Node> AttackTarget = new();

    private int _interval,
        _ticksLeft;

    protected override void OnSetUp() => _interval = int.TryParse(ClientConfig.GetValue("carrier_ai_delay"), out int ticks) ? ticks : 0;

    protected override BehaviorStatus OnTick()
    {
        _ticksLeft = Math.Max(_ticksLeft - 1, 0);
        if (
            _ticksLeft > 0
            || Ship.IsOnFire
            || Ship.stopFire
            || AttackTarget.Present?.Get<GameShip>() is not { } enemy
            || Node.Get<CarrierPlaneController>() is not { IsDeckBusy: false } deck
            || (FirstReady(deck, PlaneType.Bomber) ?? FirstReady(deck, PlaneType.Torpedo)) is not { } squadron
        )
            return BehaviorStatus.Success;
        if (squadron is GameTorpedoPlane torpedoes)
            torpedoes.FireDirection = GameTorpedoPlane.BeamRun(squadron.Node.Position, enemy);
        squadron.GoToAttack(enemy);
        _ticksLeft = _interval;
        return BehaviorStatus.Success;
    }

    private static GamePlane? FirstReady(CarrierPlaneController deck, PlaneType type)
    {
        foreach (GamePlane plane in deck.Planes)
            if (plane.PlaneType == type && plane.State == PlaneState.Ready)
                return plane;
        return null;
    }
}

/// <summary>Fails when an enemy has hit the carrier, and makes her the target; also fails while the carrier flees.</summary>
public sealed class CheckIfCarrierBeingAttacked : TargetCondition
{
    public Shared<bool> BeingAttacked = new();

    protected override bool Holds()
    {
        if (BeingAttacked.Value)
            return false;
        if (Ship.HostileAttacker is not { } attacker)
            return true;
        target.Value = attacker;
        return false;
    }
}

/// <summary>Withdraws to a kilometre behind the spawn point.</summary>
public sealed class CarrierBackAway : ShipMovement
{
    protected override void OnEnter()
    {
        base.OnEnter();
        Vector3 back = Ship.locationPos - new Vector3(Ship.Battle.MapSize.X, 0, Ship.Battle.MapSize.Y) / 2;
        Destination = Ship.locationPos + back / MathF.Max(back.Length(), 1e-3f) * GameUtil.GetGameLengthByWorldLength(1);
    }

    protected override BehaviorStatus OnTick() => BehaviorStatus.Running;
}

/// <summary>Lies still.</summary>
public sealed class CarrierWait : ShipAction
{
    protected override BehaviorStatus OnTick()
    {
        Ship.HoldMove(this);
        return BehaviorStatus.Running;
    }

    protected override void OnExit() => Ship.HoldMove(this, isHeld: false);
}
