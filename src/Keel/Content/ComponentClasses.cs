namespace Keel;

/// <summary>All component classes of the program by name. Two of the same name are distinguished by "Namespace.Name".</summary>
internal static class ComponentClasses
{
    private static readonly ClassIndex s_index = new(typeof(Component), static type => type.FullName!.Replace('+', '.'));

    /// <inheritdoc cref="ClassIndex.Find"/>
    public static ComponentClass? Find(string name, out string? problem) =>
        s_index.Find(name, out problem) is { } type ? ComponentClass.Of(type) : null;
}
