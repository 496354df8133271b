namespace Keel;

/// <summary>Has one or more children.</summary>
public abstract class CompositeTask : BehaviorTask
{
    private protected CompositeTask() { }

    /// <summary>Ticks the children from the first until one gives another result, and aborts those behind it.</summary>
    private protected BehaviorStatus TickWhile(BehaviorStatus goesOn)
    {
        foreach (BehaviorTask child in Children)
        {
            if (child.Tick() == goesOn)
                continue;
            AbortAfter(child);
            return child.Status;
        }
        return goesOn;
    }

    private protected void AbortAfter(BehaviorTask child)
    {
        for (int i = Children.Length - 1; Children[i] != child; i--)
            Children[i].Abort();
    }
}

/// <summary>The first child that does not fail. Every tick starts at the top, so an earlier child takes over from a later one.</summary>
internal sealed class Selector : CompositeTask
{
    protected override BehaviorStatus OnTick() => TickWhile(BehaviorStatus.Failure);

    /// <summary>The old action exits first: afterwards it would undo what the new one has ordered.</summary>
    private protected override void OnActionStarting(BehaviorTask child) => AbortAfter(child);
}

/// <summary>All children in turn, from the top in every tick: a running action is aborted once a condition above it fails.</summary>
internal sealed class While : CompositeTask
{
    protected override BehaviorStatus OnTick() => TickWhile(BehaviorStatus.Success);
}

/// <summary>All children in turn until one fails. A child that has succeeded is not asked again in the same run.</summary>
internal sealed class Sequence : CompositeTask
{
    private int _current;

    protected override void OnEnter() => _current = 0;

    protected override BehaviorStatus OnTick()
    {
        for (; _current < Children.Length; _current++)
            if (Children[_current].Tick() is var status and not BehaviorStatus.Success)
                return status;
        return BehaviorStatus.Success;
    }
}

/// <summary>Every child in every tick, whatever their results. Runs until it is aborted.</summary>
internal sealed class Together : CompositeTask
{
    protected override BehaviorStatus OnTick()
    {
        foreach (BehaviorTask child in Children)
            child.Tick();
        return BehaviorStatus.Running;
    }
}
