using System.Collections;

namespace Keel;

/// <summary>A node of a template, bound: everything that can be known before a copy is made.</summary>
internal sealed class NodePlan(string name, NodePlan? parent)
{
    public string Name { get; set; } = name;

    public NodePlan? Parent { get; set; } = parent;

    public Pose Pose { get; set; } = Pose.Identity;

    public bool Active { get; set; } = true;

    public int? Layer { get; set; }

    public string? Tag { get; set; }

    /// <summary>Not made with the others; a field of the type <see cref="Template"/> names it.</summary>
    public Template? AsTemplate { get; set; }

    /// <summary>Where lines below a copy of this template go.</summary>
    public NodePlan? Slot { get; set; }

    public List<ComponentPlan> Components { get; } = [];

    public List<NodePlan> Children { get; } = [];

    public int Index { get; set; }

    /// <summary>
    /// The node that a path means, seen from here: looked for on this node, below it, then on and below each parent up to
    /// <paramref name="top"/>, but never beyond the template that this node is part of.
    /// </summary>
    public NodePlan? Resolve(string path, NodePlan top)
    {
        if (path == ".")
            return this;
        if (path == "..")
            return Parent;
        string[] names = path.Split('/');
        for (NodePlan? from = this; from is not null; from = from.Parent)
        {
            NodePlan? found = from.Name == names[0] ? from : from.Descendant(names[0]);
            for (int i = 1; found is { AsTemplate: null } && i < names.Length; i++)
                found = found.Children.Find(c => c.Name == names[i]);
            if (found is not null)
                return found;
            if (from == top || from.AsTemplate is not null)
                return null;
        }
        return null;
    }

    public NodePlan? Descendant(string name)
    {
        foreach (NodePlan child in Children)
            if (child.Name == name)
                return child;
        foreach (NodePlan child in Children)
            if (child.AsTemplate is null && child.Descendant(name) is { } found)
                return found;
        return null;
    }

    /// <summary>The nearest component at or above that has the method.</summary>
    public NamedCall? FindCall(string method)
    {
        for (NodePlan? n = this; n is not null; n = n.Parent)
            foreach (ComponentPlan c in n.Components)
                if (ComponentType.Of(c.Class.Type).FindCall(method) is { } call)
                    return call;
        return null;
    }
}

internal sealed class ComponentPlan(ComponentClass componentClass, NodePlan node)
{
    public ComponentClass Class { get; } = componentClass;

    public NodePlan Node { get; } = node;

    public List<ValuePlan> Values { get; } = [];

    public int Index { get; set; }

    public void Set(ValuePlan value)
    {
        Values.RemoveAll(v => v.Member == value.Member);
        Values.Add(value);
    }
}

/// <summary>A field to set: what was written, and from the end of its file on what it means.</summary>
internal sealed class ValuePlan(ComponentPlan component, Member member, string text, Place place)
{
    public ComponentPlan Component { get; } = component;

    public Member Member { get; } = member;

    public string Text { get; } = text;

    public Place Place { get; } = place;

    public IPlannedValue? Value { get; set; }
}

/// <summary>The nodes and components of one copy, by the numbers that the plans have.</summary>
internal readonly record struct Copy(Node[] Nodes, Component?[] Components);

internal interface IPlannedValue
{
    object? For(in Copy copy);
}

internal sealed class Constant(object? value) : IPlannedValue
{
    public object? Value { get; } = value;

    public object? For(in Copy copy) => Value;
}

internal sealed class NodeReference(NodePlan node) : IPlannedValue
{
    public object? For(in Copy copy) => copy.Nodes[node.Index];
}

internal sealed class ComponentReference(ComponentPlan component) : IPlannedValue
{
    public object? For(in Copy copy) => copy.Components[component.Index];
}

/// <summary>A list: each copy gets its own, since its owner may change it.</summary>
internal sealed class PlannedList(Type element, bool asArray, IPlannedValue[] items) : IPlannedValue
{
    private readonly Type _listType = typeof(List<>).MakeGenericType(element);

    public object For(in Copy copy)
    {
        IList list = asArray ? Array.CreateInstance(element, items.Length) : (IList)Activator.CreateInstance(_listType)!;
        for (int i = 0; i < items.Length; i++)
        {
            if (asArray)
                list[i] = items[i].For(copy);
            else
                list.Add(items[i].For(copy));
        }
        return list;
    }
}
