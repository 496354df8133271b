using System.Reflection;

namespace Keel;

/// <summary>All component classes of the program by name. Two of the same name are told apart by "Namespace.Name".</summary>
internal static class ComponentClasses
{
    private static readonly Lock s_lock = new();
    private static readonly HashSet<Assembly> s_seen = [];
    private static readonly Dictionary<string, List<Type>> s_byName = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>The class of that name; none with a message if there is no such class, or more than one.</summary>
    public static ComponentClass? Find(string name, out string? problem)
    {
        lock (s_lock)
        {
            List<Type> found = Match(name);
            if (found.Count == 0 && LookAround())
                found = Match(name);
            problem = found.Count > 1 ? $"'{name}' may be {found[0].FullName} or {found[1].FullName}" : null;
            return found.Count == 1 ? ComponentClass.Of(found[0]) : null;
        }
    }

    private static List<Type> Match(string name)
    {
        if (!s_byName.TryGetValue(name[(name.LastIndexOf('.') + 1)..], out List<Type>? sameName))
            return [];
        if (!name.Contains('.'))
            return sameName;
        return sameName.FindAll(t => ("." + FullName(t)).EndsWith("." + name, StringComparison.OrdinalIgnoreCase));
    }

    private static string FullName(Type type) => type.FullName!.Replace('+', '.');

    /// <summary>Takes in assemblies that were loaded since; false if there are none.</summary>
    private static bool LookAround()
    {
        Assembly keel = typeof(Component).Assembly;
        bool any = false;
        foreach (Assembly assembly in AppDomain.CurrentDomain.GetAssemblies())
        {
            if (assembly.IsDynamic || !s_seen.Add(assembly))
                continue;
            bool usesKeel = Array.Exists(assembly.GetReferencedAssemblies(), r => r.Name == keel.GetName().Name);
            if (assembly != keel && !usesKeel)
                continue;
            any = true;
            foreach (Type type in assembly.GetTypes())
            {
                if (!type.IsSubclassOf(typeof(Component)) || type.IsGenericTypeDefinition)
                    continue;
                if (!s_byName.TryGetValue(type.Name, out List<Type>? sameName))
                    s_byName.Add(type.Name, sameName = []);
                sameName.Add(type);
            }
        }
        return any;
    }
}
