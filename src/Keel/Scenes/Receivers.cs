namespace Keel;

/// <summary>
/// Calls by method name, with no or one argument: to one node, down a tree, up the parents, or to everybody. A call
/// needs no receiver, and a failing receiver is logged while the others still run. Inactive nodes are not called.
/// </summary>
public sealed class Receivers
{
    private readonly Engine _engine;
    private readonly Dictionary<ComponentType, List<Component>> _live = [];
    private readonly Dictionary<string, List<ComponentType>> _typesByCall = [];

    internal Receivers(Engine engine) => _engine = engine;

    /// <summary>Calls every live component of all scenes that has the method, and returns how many were called.</summary>
    public int Broadcast([NameOf("method")] string method, object? argument = null) => Broadcast(method, argument, null);

    /// <summary>As above, and passes every receiver's result to <paramref name="onAnswer"/>.</summary>
    public int Broadcast([NameOf("method")] string method, object? argument, Action<object?>? onAnswer)
    {
        if (!_typesByCall.TryGetValue(method, out List<ComponentType>? types))
        {
            types = _live.Keys.Where(t => t.FindCall(method) is not null).ToList();
            _typesByCall.Add(method, types);
        }
        List<Component> receivers = _engine.Scheduler.RentComponents();
        foreach (ComponentType type in types)
        foreach (Component c in _live[type])
            if (c.Node.ActiveInTree)
                receivers.Add(c);
        int called = 0;
        foreach (Component c in receivers)
            if (Call(c, method, argument, onAnswer))
                called++;
        _engine.Scheduler.ReturnComponents(receivers);
        return called;
    }

    internal bool Call(Component receiver, string method, object? argument, Action<object?>? onAnswer = null)
    {
        if (receiver.IsDestroyed || !receiver.IsCreated || receiver.Type.FindCall(method) is not { } call)
            return false;
        try
        {
            object? answer = call.Invoke(receiver, argument);
            onAnswer?.Invoke(answer);
        }
        catch (Exception e)
        {
            _engine.Log.Error($"{receiver}: {method} failed", e);
        }
        return true;
    }

    internal void Add(ComponentType type, Component component)
    {
        if (!_live.TryGetValue(type, out List<Component>? list))
        {
            _live.Add(type, list = []);
            foreach ((string method, List<ComponentType> types) in _typesByCall)
                if (type.FindCall(method) is not null)
                    types.Add(type);
        }
        component.LiveIndex = list.Count;
        list.Add(component);
    }

    internal void Remove(ComponentType type, Component component)
    {
        List<Component> list = _live[type];
        Component last = list[^1];
        list[component.LiveIndex] = last;
        last.LiveIndex = component.LiveIndex;
        list.RemoveAt(list.Count - 1);
    }
}

public sealed partial class Node
{
    /// <summary>Calls the method of that name on this node's components; nobody needs to have it.</summary>
    public bool Send([NameOf("method")] string method, object? argument = null)
    {
        if (!ActiveInTree)
            return false;
        bool any = false;
        for (int i = 0; i < _components.Count; i++)
            any |= Engine.Receivers.Call(_components[i], method, argument);
        return any;
    }

    /// <summary>Calls the method on this node and everything below it.</summary>
    public void SendDown([NameOf("method")] string method, object? argument = null)
    {
        if (!ActiveInTree)
            return;
        Send(method, argument);
        for (int i = 0; i < _children.Count; i++)
            _children[i].SendDown(method, argument);
    }

    /// <summary>Calls the method on this node and all its parents.</summary>
    public void SendUp([NameOf("method")] string method, object? argument = null)
    {
        for (Node? n = this; n is not null; n = n.Parent)
            n.Send(method, argument);
    }
}

public abstract partial class Component
{
    internal int LiveIndex { get; set; }
}
