namespace Keel;

public enum BehaviorStatus
{
    Inactive = 0,
    Failure = 1,
    Success = 2,
    Running = 3,
}

/// <summary>One line of a behaviour tree. Its public fields are set by name from the tree's file.</summary>
public abstract class BehaviorTask
{
    private protected BehaviorTask() { }

    /// <summary>The result of the last tick; inactive before the first and after an abort.</summary>
    public BehaviorStatus Status { get; private set; }

    /// <summary>The node that the tree drives.</summary>
    protected Node Node { get; private set; } = null!;

    protected Engine Engine => Node.Engine;

    internal BehaviorTask[] Children { get; set; } = [];

    private BehaviorTask? Parent { get; set; }

    /// <summary>Once, when the tree is loaded onto its node.</summary>
    protected virtual void OnSetUp() { }

    /// <summary>Before the first tick of each run.</summary>
    protected virtual void OnEnter() { }

    protected abstract BehaviorStatus OnTick();

    /// <summary>After the last tick of a run, or when the run is aborted.</summary>
    protected virtual void OnExit() { }

    /// <summary>The node has touched something while this task runs.</summary>
    protected virtual void OnContact(in Contact contact) { }

    internal void SetUp(Node node, BehaviorTask? parent)
    {
        (Node, Parent) = (node, parent);
        OnSetUp();
        foreach (BehaviorTask child in Children)
            child.SetUp(node, this);
    }

    internal BehaviorStatus Tick()
    {
        if (Status != BehaviorStatus.Running)
        {
            if (this is ActionTask)
                for (BehaviorTask branch = this; branch.Parent is not null; branch = branch.Parent)
                    branch.Parent.OnActionStarting(branch);
            OnEnter();
        }
        Status = OnTick();
        if (Status != BehaviorStatus.Running)
            Exit();
        return Status;
    }

    internal void Abort()
    {
        if (Status != BehaviorStatus.Running)
            return;
        Status = BehaviorStatus.Inactive;
        Exit();
    }

    internal void Touch(in Contact contact)
    {
        if (Status != BehaviorStatus.Running)
            return;
        OnContact(contact);
        foreach (BehaviorTask child in Children)
            child.Touch(contact);
    }

    /// <summary>An action at or below that child is about to start.</summary>
    private protected virtual void OnActionStarting(BehaviorTask child) { }

    private void Exit()
    {
        foreach (BehaviorTask child in Children)
            child.Abort();
        OnExit();
    }
}

/// <summary>Does something, and may keep running over several ticks.</summary>
public abstract class ActionTask : BehaviorTask;

/// <summary>Succeeds or fails at once.</summary>
public abstract class ConditionTask : BehaviorTask
{
    protected abstract bool Holds();

    protected sealed override BehaviorStatus OnTick() => Holds() ? BehaviorStatus.Success : BehaviorStatus.Failure;
}

/// <summary>Has exactly one child, and decides when it runs or what its result means.</summary>
public abstract class DecoratorTask : BehaviorTask
{
    protected BehaviorStatus TickChild() => Children[0].Tick();
}

/// <summary>Puts a task class into a group: trees then call it "Group.Class".</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class TaskGroupAttribute(string name) : Attribute
{
    public string Name { get; } = name;
}

/// <summary>Marks a task's list of texts as names of layers, so that the content check refuses unknown ones.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class LayerNamesAttribute : Attribute;

/// <summary>
/// A variable that the tasks of one tree share. A task's field of this type is bound to the variable of the field's name, unless the
/// file says <c>field=@other</c> or gives a constant.
/// </summary>
public sealed class Shared<T>
{
    public T? Value;
}
