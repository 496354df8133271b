using System.Collections.Concurrent;
using System.Reflection;

namespace Keel;

/// <summary>A component class as templates see it: found by name, made, and set field by field.</summary>
internal sealed class ComponentClass
{
    private static readonly ConcurrentDictionary<Type, ComponentClass> s_known = new();

    private readonly Dictionary<string, Member> _members = new(StringComparer.OrdinalIgnoreCase);
    private readonly ConstructorInvoker? _constructor;

    private ComponentClass(Type type)
    {
        Type = type;
        const BindingFlags any = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;
        ConstructorInfo? constructor = type.GetConstructor(any, []);
        if (constructor is not null && !type.IsAbstract)
            _constructor = ConstructorInvoker.Create(constructor);
        for (Type? t = type; t is not null && t != typeof(object); t = t.BaseType)
        {
            const BindingFlags own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.DeclaredOnly;
            foreach (PropertyInfo p in t.GetProperties(own))
                if (p.GetIndexParameters().Length == 0 && (p.SetMethod is { IsPublic: true } || Member.IsSignal(p.PropertyType)))
                    _members.TryAdd(p.Name, new Member(p));
            foreach (FieldInfo f in t.GetFields(own))
                if (!f.IsInitOnly || Member.IsSignal(f.FieldType))
                    _members.TryAdd(f.Name, new Member(f));
        }
    }

    public Type Type { get; }

    public bool CanBeMade => _constructor is not null;

    public static ComponentClass Of(Type type) => s_known.GetOrAdd(type, static t => new ComponentClass(t));

    public Member? Find(string name) => _members.GetValueOrDefault(name);

    public Component Make() => (Component)_constructor!.Invoke();
}

/// <summary>A public field or property that a template may set.</summary>
internal sealed class Member
{
    private readonly FieldInfo? _field;
    private readonly MethodInvoker? _setter;
    private readonly MethodInvoker? _getter;

    public Member(PropertyInfo property)
        : this(property, property.PropertyType)
    {
        if (property.SetMethod is not null)
            _setter = MethodInvoker.Create(property.SetMethod);
        if (property.GetMethod is not null)
            _getter = MethodInvoker.Create(property.GetMethod);
    }

    public Member(FieldInfo field)
        : this(field, field.FieldType) => _field = field;

    private Member(MemberInfo member, Type type)
    {
        Name = member.Name;
        Type = type;
        NamesA = member.GetCustomAttribute<NameOfAttribute>()?.Kind;
    }

    public string Name { get; }

    public Type Type { get; }

    /// <summary>What kind of thing the text names, if it names one: see <see cref="NameOfAttribute"/>.</summary>
    public string? NamesA { get; }

    public static bool IsSignal(Type type) => typeof(ISignal).IsAssignableFrom(type);

    public ISignal? GetSignal(Component component) =>
        !IsSignal(Type) ? null : (ISignal?)(_field is not null ? _field.GetValue(component) : _getter!.Invoke(component));

    public void Set(Component component, object? value)
    {
        if (_field is not null)
            _field.SetValue(component, value);
        else
            _setter!.Invoke(component, value);
    }
}

/// <summary>
/// Marks a string that names something, like a sprite or a translated text, so that the content check can report when there is
/// no such thing. <see cref="Assets.KnownNames"/> has the known names.
/// </summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Field | AttributeTargets.Parameter | AttributeTargets.Method)]
public sealed class NameOfAttribute(string kind) : Attribute
{
    public string Kind { get; } = kind;
}
