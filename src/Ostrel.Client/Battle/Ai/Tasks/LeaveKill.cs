using Keel;

namespace Ostrel.Client.Battle;

/// <summary>
/// Holds its child's fire on a ship of a low grade that a person keeps hitting and has nearly sunk: a beginner should get the kills that he
/// worked for.
/// </summary>
public sealed class LeaveKill : DecoratorTask
{
    private const int HighestGrade = 3;

    /// <summary>After so long without a hit by a person, robots finish her off.</summary>
    private const double Patience = 10;

    public Shared<Node> target = new();

    /// <summary>The share of the durability from which she is left to him.</summary>
    public float durability = 0.2f;

    protected override BehaviorStatus OnTick() =>
        target.Present?.Get<GameShip>() is { shipProto.Stars: <= HighestGrade } prey
        && prey.DurabilityRate < durability
        && Engine.Time.Now - prey.HitByPersonAt < Patience
            ? BehaviorStatus.Success
            : TickChild();
}
