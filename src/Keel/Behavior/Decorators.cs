namespace Keel;

/// <summary>Swaps success and failure.</summary>
internal sealed class Not : DecoratorTask
{
    protected override BehaviorStatus OnTick() =>
        TickChild() switch
        {
            BehaviorStatus.Success => BehaviorStatus.Failure,
            BehaviorStatus.Failure => BehaviorStatus.Success,
            var status => status,
        };
}

/// <summary>Aborts its child after so many ticks, and succeeds then.</summary>
internal sealed class Limit : DecoratorTask
{
    public int Ticks = 1;

    private int _left;

    protected override void OnEnter() => _left = Ticks;

    protected override BehaviorStatus OnTick() =>
        TickChild() is var status && status == BehaviorStatus.Running && --_left <= 0 ? BehaviorStatus.Success : status;
}
