using Keel;

namespace Ostrel.Client.Battle;

/// <summary>
/// Keeps its child from firing for a part of the time while the target is a person in a ship of a low grade. Robots among themselves
/// fight at full pace.
/// </summary>
public sealed class SpareBeginner : DecoratorTask
{
    /// <summary>Longer than a battleship's reload, or the pauses would cost her nothing.</summary>
    private const float CycleSeconds = 30;

    public Shared<Node> target = new();

    /// <summary>The part of the time without fire, for each grade from the first.</summary>
    public float[] pauses = [0.65f, 0.6f, 0.45f, 0.25f];

    private float _phase;

    protected override void OnSetUp() => _phase = Engine.Random.NextSingle();

    protected override BehaviorStatus OnTick()
    {
        long grade = target.Present?.Get<GameShip>() is { playerId: > 0, Driver: not ShipDriver.Robot } person
            ? person.shipProto?.Stars ?? 0
            : 0;
        float pause = grade >= 1 && grade <= pauses.Length ? pauses[grade - 1] : 0;
        return (Engine.Time.Now / CycleSeconds + _phase) % 1 < pause ? BehaviorStatus.Success : TickChild();
    }
}
