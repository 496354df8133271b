using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Dives to the first depth level; gives up while the boat touches something.</summary>
[TaskGroup(RobotSenses.SubmarineAI)]
public sealed class SubmarineDive : ShipAction
{
    /// <summary>The ballast levels the boat off a little above the level, which she would never pass.</summary>
    private const float Tolerance = 0.25f;

    protected override BehaviorStatus OnTick()
    {
        if (Ship.Helm.CollisionOccur || Node.Position.Y <= Ship.Helm.Level1Depth + Tolerance)
            return BehaviorStatus.Success;
        Ship.Helm.Depth = 1;
        return BehaviorStatus.Running;
    }
}

/// <summary>Surfaces, and slips out from under whatever is in the way.</summary>
[TaskGroup(RobotSenses.SubmarineAI)]
public sealed class SubmarineFloat : ShipAction
{
    protected override BehaviorStatus OnTick()
    {
        // Also at the surface: a dive that has only just been ordered would otherwise go on.
        Ship.Helm.Depth = 0;
        if (Node.Position.Y >= -0.2f)
            return BehaviorStatus.Success;
        if (Ship.Helm.CollisionOccur)
            Ship.Helm.TargetPosition = Node.Position + Node.Forward * 80;
        return BehaviorStatus.Running;
    }
}

[TaskGroup(RobotSenses.SubmarineAI)]
public sealed class IfLackOfOxygen : ShipCondition
{
    public float OxygenPercentageThreshold = 0.333f;

    protected override bool Holds() => Ship.CurOxygen < Ship.oxygenCapability * OxygenPercentageThreshold;
}

/// <summary>In a match: there is more air than the threshold, and an enemy to dive for. Else: the tank is full.</summary>
[TaskGroup(RobotSenses.SubmarineAI)]
public sealed class IfOxygenSufficent : TargetCondition
{
    public float OxygenPercentageThreshold = 1;
    public bool isPVP;

    protected override bool Holds() =>
        isPVP
            ? Ship.CurOxygen > Ship.oxygenCapability * OxygenPercentageThreshold && (target.Present ?? Ship.HostileAttacker) is not null
            // Oxygen is kept in whole points, and the capacity may have a fraction.
            : Ship.oxygenCapability - Ship.CurOxygen < 1;
}
