namespace Orvanta.Common;

/// <summary>The string is a topic of the <see cref="NotificationCenter"/>. The build refuses a literal here: pass a constant.</summary>
[AttributeUsage(AttributeTargets.Parameter | AttributeTargets.Property | AttributeTargets.Field)]
public sealed class TopicAttribute : Attribute;

/// <summary>The string is the key of an item. The build checks constant values against the item table.</summary>
[AttributeUsage(AttributeTargets.Parameter | AttributeTargets.Property | AttributeTargets.Field)]
public sealed class ItemKeyAttribute : Attribute;

/// <summary>Allows calls by name for which no component has a method.</summary>
[AttributeUsage(AttributeTargets.Assembly)]
public sealed class UnheardCallsAttribute(params string[] methods) : Attribute
{
    public IReadOnlyList<string> Methods { get; } = methods;
}

/// <summary>Allows a mutable static that all games of a process share on purpose.</summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Field | AttributeTargets.Event)]
public sealed class ProcessWideAttribute(string reason) : Attribute
{
    public string Reason { get; } = reason;
}
