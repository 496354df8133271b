using System.Collections.Concurrent;
using System.Reflection;

namespace Keel;

[Flags]
internal enum Phases
{
    None = 0,
    Step = 1,
    Frame = 2,
    Late = 4,
    End = 8,
}

/// <summary>
/// What the engine knows of a component class, read once: the callbacks it overrides and the methods that can be
/// called by name. It also holds the live components of the class, so that a call to everybody searches no scene.
/// </summary>
internal sealed class ComponentType
{
    private static readonly ConcurrentDictionary<Type, ComponentType> s_known = new();

    private readonly ConcurrentDictionary<string, NamedCall?> _calls = new();
    private readonly Type _type;

    private ComponentType(Type type)
    {
        _type = type;
        Phases =
            (Overrides("OnStep") ? Phases.Step : 0)
            | (Overrides("OnFrame") ? Phases.Frame : 0)
            | (Overrides("OnLateFrame") ? Phases.Late : 0)
            | (Overrides("OnFrameEnd") ? Phases.End : 0);
        Single = type.GetCustomAttribute<SingleAttribute>();
    }

    public Phases Phases { get; }

    public SingleAttribute? Single { get; }

    public static ComponentType Of(Type type) => s_known.GetOrAdd(type, static t => new ComponentType(t));

    public void Enlist(Component component) => component.Engine.Receivers.Add(this, component);

    public void Dismiss(Component component) => component.Engine.Receivers.Remove(this, component);

    /// <summary>The method of that name with no or one argument, or null.</summary>
    public NamedCall? FindCall(string name) => _calls.GetOrAdd(name, static (n, t) => NamedCall.Find(t, n), _type);

    private bool Overrides(string callback) =>
        _type.GetMethod(callback, BindingFlags.Instance | BindingFlags.NonPublic)!.DeclaringType != typeof(Component);
}

/// <summary>A method that is called by its name, bound once.</summary>
internal sealed class NamedCall
{
    private readonly MethodInvoker _invoker;
    private readonly Type? _argument;

    private NamedCall(MethodInfo method)
    {
        _invoker = MethodInvoker.Create(method);
        _argument = method.GetParameters() is [var only] ? only.ParameterType : null;
    }

    public static NamedCall? Find(Type type, string name)
    {
        for (Type? t = type; t is not null && t != typeof(Component); t = t.BaseType)
        {
            const BindingFlags any = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;
            foreach (MethodInfo m in t.GetMethods(any | BindingFlags.DeclaredOnly))
                if (m.Name == name && !m.IsGenericMethodDefinition && m.GetParameters().Length <= 1)
                    return new NamedCall(m);
        }
        return null;
    }

    public object? Invoke(Component receiver, object? argument) =>
        _argument is null ? _invoker.Invoke(receiver) : _invoker.Invoke(receiver, argument);
}
