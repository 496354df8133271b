using System.Reflection;

namespace Keel;

/// <summary>The tasks of a <see cref="BehaviorSource"/> at work on one node. Nothing ticks it but its owner.</summary>
public sealed class BehaviorTree
{
    private readonly Dictionary<string, object> _variables = new(StringComparer.OrdinalIgnoreCase);
    private readonly BehaviorTask _root;

    public BehaviorTree(BehaviorSource source, Node node)
    {
        _root = Make(source.Root);
        _root.SetUp(node, null);
    }

    /// <summary>The actions that are running, for tests and debugging.</summary>
    public IEnumerable<ActionTask> RunningActions => Running(_root).OfType<ActionTask>();

    /// <summary>A tree that has ended starts again with the next tick.</summary>
    public BehaviorStatus Tick() => _root.Tick();

    /// <summary>Lets the running tasks exit.</summary>
    public void Abort() => _root.Abort();

    /// <summary>Forwards the begin of a contact to the running tasks.</summary>
    public void Touch(in Contact contact) => _root.Touch(contact);

    /// <summary>Null if no task uses a variable of that name and type.</summary>
    public Shared<T>? Variable<T>(string name) => _variables.GetValueOrDefault(name) as Shared<T>;

    private static IEnumerable<BehaviorTask> Running(BehaviorTask task) =>
        task.Status == BehaviorStatus.Running ? task.Children.SelectMany(Running).Prepend(task) : [];

    private BehaviorTask Make(TaskPlan plan)
    {
        var task = (BehaviorTask)Activator.CreateInstance(plan.Class)!;
        foreach ((FieldInfo field, object value) in plan.Values)
            field.SetValue(task, value);
        foreach ((FieldInfo field, string? name, object? constant) in plan.Variables)
        {
            if (name is null || !_variables.TryGetValue(name, out object? variable))
                variable = Activator.CreateInstance(field.FieldType)!;
            if (name is null)
                field.FieldType.GetField(nameof(Shared<>.Value))!.SetValue(variable, constant);
            else
                _variables[name] = variable;
            field.SetValue(task, variable);
        }
        task.Children = [.. plan.Children.Select(Make)];
        return task;
    }
}

/// <summary>A <c>*.behavior</c> file that was read and checked. docs/robots.md describes the format.</summary>
public sealed class BehaviorSource
{
    internal BehaviorSource(TaskPlan root) => Root = root;

    internal TaskPlan Root { get; }
}

internal sealed class TaskPlan(Type type)
{
    public Type Class { get; } = type;

    public List<(FieldInfo Field, object Value)> Values { get; } = [];

    /// <summary>Each has the name of a shared variable, or else a constant.</summary>
    public List<(FieldInfo Field, string? Name, object? Constant)> Variables { get; } = [];

    public List<TaskPlan> Children { get; } = [];
}
