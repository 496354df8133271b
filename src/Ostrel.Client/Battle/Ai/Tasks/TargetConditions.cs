using Keel;

namespace Ostrel.Client.Battle;

/// <summary>A condition on the robot's current enemy.</summary>
public abstract class TargetCondition : ShipCondition
{
    public Shared<Node> target = new();

    protected void DropTarget() => Ship.AimAt(target.Value = null, withRacks: true);
}

/// <summary>The target is afloat and spotted; else it is dropped.</summary>
[TaskGroup(RobotSenses.ShipAI)]
public sealed class CheckAlive : TargetCondition
{
    protected override bool Holds()
    {
        if (target.Present is not { } enemy)
            return false;
        if (enemy.Get<GameShip>() is { isSunk: false, Lighten: true })
            return true;
        DropTarget();
        return false;
    }
}

/// <summary>Turns on the last attacker, if she is nearer than the target.</summary>
[TaskGroup(RobotSenses.ShipAI)]
public sealed class CheckIfBeingAttacked : TargetCondition
{
    protected override bool Holds()
    {
        if (Ship.HostileAttacker is not { } attacker || target.Present is { } enemy && Node.DistanceTo(attacker) >= Node.DistanceTo(enemy))
            return false;
        Ship.AimAt(target.Value = attacker, withRacks: true);
        Ship.Hull.AttackerTranform = null;
        return true;
    }
}

/// <summary>The target is spotted and within a part of the weapons' range.</summary>
[TaskGroup(RobotSenses.ShipAI)]
public sealed class WithinRange : TargetCondition
{
    public float rate = 1;

    protected override bool Holds() =>
        target.Present is { } enemy && enemy.Get<GameShip>() is not { Lighten: false } && Node.DistanceTo(enemy) <= Ship.WeaponRange * rate;
}

[TaskGroup(RobotSenses.ShipAI)]
public sealed class WithinScanRange : TargetCondition
{
    protected override bool Holds() =>
        target.Present is { } enemy && Node.DistanceTo(enemy) < GameUtil.GetGameLengthByWorldLength(Ship.radarScanRange) + 2;
}

/// <summary>Holds for so many ticks of one lock, then drops the target.</summary>
public sealed class CheckLockTimeout : TargetCondition
{
    public Shared<int> duration = new();
    public int timeout;

    protected override bool Holds()
    {
        if (++duration.Value <= timeout)
            return true;
        duration.Value = 0;
        DropTarget();
        return false;
    }
}

/// <summary>The target is on the surface.</summary>
public sealed class CheckUpWater : TargetCondition
{
    protected override bool Holds() => target.Present is { IsSurfaced: true };
}
